#pragma once

#include "engine/base/Single.h"

// How strong this device is, by its memory: from 0, the weakest, to 3. Measured once in each run.
class DeviceManager : public engine::Singleton<DeviceManager> {
public:
    DeviceManager();

    const int& getDeviceLevel() const { return _level; }
    void statisticsDeviceMemory() const;   // reports the memory, once for each install

private:
    int _level = 3;
};

#pragma once

#include "engine/base/Value.h"
#include "game/zyream/timeline/PropertySwitches.h"
#include "game/zyream/timeline/SoundPort.h"

// The sounds of timelines, posted to the sound port while the engine's switch for scene sounds is on.
namespace zyream {

// The event is named like the sound file, without its extension.
class ZYRSoundEffect : public ChangeTo<ZYRSoundEffect, std::string> {
public:
    static ZYRSoundEffect* actionWithSoundFile(const std::string& file);
    void update(float) override;
};

struct WiseEvent {
    std::string bankFile, name;
    bool force = false;   // also while the same event still plays
    SoundPort::Parameters parameters;
};

class ZYRWiseEffect : public ChangeTo<ZYRWiseEffect, WiseEvent> {
public:
    // Parameters are lists of a name and a number; shorter ones are skipped.
    static ZYRWiseEffect* actionWithConfig(std::string bankFile, std::string event, bool force,
                                           const engine::ValueList& parameters);
    void update(float) override;
};

}   // namespace zyream

#pragma once

#include <string>

class DeviceIdUtils {
public:
    // The id under which reports speak of this device: once found, the same for the install's whole life. "" until
    // then.
    static std::string getDeviceId();
};

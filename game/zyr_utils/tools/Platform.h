#pragma once

#include <string>

namespace zyrutils {

// The game's line to the phone's own log.
class Platform {
public:
    static Platform* getInstance();

    void reportLog(const std::string& message);
};

}   // namespace zyrutils

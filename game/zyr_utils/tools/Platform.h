#pragma once

#include "engine/base/Single.h"

#include <string>

namespace zyrutils {

// The game's line to the phone's own log.
class Platform : public engine::Singleton<Platform> {
public:
    void reportLog(const std::string& message);
};

}   // namespace zyrutils

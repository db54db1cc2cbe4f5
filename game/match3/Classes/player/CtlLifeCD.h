#pragma once

#include "engine/base/Single.h"

#include <array>
#include <string>

// The quarter of an hour that a lost life takes to come back: when it began, and what is left of it as text.
class CtlLifeCD : public engine::Singleton<CtlLifeCD> {
public:
    void start();   // unless it runs, or no life is missing
    void stop();
    std::string getCDStr() const;   // "00:00" when it is over

    static std::string formatTimeWithSecond(long seconds);          // "14:05", without the hours
    static std::array<std::string, 3> getDeltaTime(long seconds);   // hours, minutes, seconds
};

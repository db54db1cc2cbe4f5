#pragma once

#include "engine/app/Runner.h"
#include "host/robot/Sight.h"

#include <algorithm>
#include <string>

// Looks at the screen and touches it, by the names and words of scene files.
namespace audience {

inline int count(const std::string& word) {
    return int(std::ranges::count_if(robot::look(), [&](const auto& thing) { return robot::means(word, thing); }));
}

inline bool sees(const std::string& word) {
    return count(word) > 0;
}

// False when it isn't there.
inline bool tap(const std::string& key) {
    for (const robot::Thing& thing : robot::look()) {
        if (std::ranges::count(thing.keys, key) == 0) continue;
        engine::Runner::current()->tap(thing.middle());
        return true;
    }
    return false;
}

}   // namespace audience

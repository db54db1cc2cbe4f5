#include "host/roaming/Game.h"

namespace roaming {

const robot::Thing* reachable(const Screen& screen, std::string_view key) {
    for (const robot::Thing& thing : screen)
        if (!thing.isCovered && thing.hasKey(key)) return &thing;
    return nullptr;
}

const robot::Thing* shown(const Screen& screen, std::string_view key) {
    for (const robot::Thing& thing : screen)
        if (thing.hasKey(key)) return &thing;
    return nullptr;
}

void doubtOverlaps(const Screen& screen, std::span<const std::string_view> windows, Doubts& doubts) {
    std::string open;
    int count = 0;
    for (const robot::Thing& thing : screen)
        for (const std::string_view key : windows)
            if (thing.hasKey(key)) open += (count++ ? " over " : "") + std::string(key);
    if (count > 1) doubts.push_back("windows lie on each other: " + open);
}

}   // namespace roaming

#include "host/roaming/Game.h"

namespace roaming {

const robot::Thing* reachable(const Screen& screen, std::string_view key) {
    for (const robot::Thing& thing : screen)
        if (!thing.isCovered && thing.hasKey(key)) return &thing;
    return nullptr;
}

}   // namespace roaming

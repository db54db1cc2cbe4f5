/*
 * Keeps a locked list of destroyers for the single objects alive and runs them from the newest
 * back.
 */
#include "engine/base/Single.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

struct Registry {
    std::mutex mutex;
    std::vector<void (*)()> ends;   // oldest first
};
Registry& registry() {
    static auto* all = new Registry;   // single objects may end after the static ones
    return *all;
}

}   // namespace

namespace detail {

void registerSingle(void (*end)()) {
    const std::lock_guard lock(registry().mutex);
    registry().ends.push_back(end);
}

void forgetSingle(void (*end)()) {
    const std::lock_guard lock(registry().mutex);
    std::erase(registry().ends, end);
}

}   // namespace detail

void endSingles() {
    for (;;) {
        void (*end)() = nullptr;
        {
            const std::lock_guard lock(registry().mutex);
            if (registry().ends.empty()) return;
            end = registry().ends.back();
        }
        // Called without the lock, since it takes its own entry out through forgetSingle. The list
        // is read afresh each round, so objects made by a destructor end too.
        end();
    }
}

}   // namespace engine

#pragma once

#include "engine/base/Life.h"
#include "game/texture_merge/packer/PackImages.h"

#include <deque>
#include <functional>
#include <vector>

namespace tp {

class Area;

// Merges areas, one at a time and in the order asked for. A merge that fails is tried again behind the others, a few
// times; then the area keeps the sheets that it has, and its record stays pending until the game's next start.
class MergeCenter {
public:
    // `onMerged` runs when an area's new atlases are in place.
    explicit MergeCenter(std::function<void(Area&)> onMerged) : _onMerged(std::move(onMerged)) {}

    // Of what its record says when its turn comes: so an area waits only once. It outlives this object.
    void startMerge(Area& area);
    bool isWaiting(const Area& area) const;
    void whenIdle(std::function<void()> f);

private:
    struct Task {
        Area* area = nullptr;
        int failures = 0;
    };

    void checkDealATask();
    void prepareAtlases(const pkr::PackCfg& cfg, std::vector<pkr::PackedPage> pages);
    void finishTask(bool succeeded);

    std::function<void(Area&)> _onMerged;
    std::deque<Task> _waiting;
    Task _current;
    std::vector<std::function<void()>> _onIdle;
    engine::Life _life;
};

}   // namespace tp

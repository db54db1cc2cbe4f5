#include "game/base_world/map/BlockZorderMgr.h"

#include "engine/schedule/Scheduler.h"
#include "game/base_world/Listeners.h"

#include <utility>

namespace bworld {

BlockZorderMgr::BlockZorderMgr() {
    engine::scheduler().every(this, "schedule_key_block_zorder_mgr", 0, [this](float seconds) { update(seconds); });
}

BlockZorderMgr::~BlockZorderMgr() {
    engine::scheduler().cancelAll(this);
}

void BlockZorderMgr::update(float) {
    if (std::exchange(_isChanged, false)) notifyObservers();
}

void BlockZorderMgr::notifyObservers() {
    tellEach(_observers, [](BlockZorderObserver& observer) { observer.onBlockZorderChanged(); });
}

}   // namespace bworld

#include "game/texture_merge/areas/MergeCenter.h"

#include "game/texture_merge/areas/Area.h"

#include <algorithm>
#include <utility>

namespace tp {

namespace {
constexpr int kMostTries = 3;
}

void MergeCenter::startMerge(Area& area) {
    if (!isWaiting(area)) _waiting.push_back({&area});
    checkDealATask();
}

bool MergeCenter::isWaiting(const Area& area) const {
    return std::ranges::count(_waiting, &area, &Task::area) > 0;
}

void MergeCenter::checkDealATask() {
    if (_current.area || _waiting.empty()) return;
    _current = _waiting.front();
    _waiting.pop_front();
    const auto onPacked = [this](std::vector<pkr::PackedPage> pages) {
        _upload.start(std::move(pages), [this](const std::vector<Atlas>& atlases) { finishTask(atlases); });
    };
    pkr::packImages(_current.area->makePackCfg(), _life.guard(onPacked));
}

void MergeCenter::finishTask(const std::vector<Atlas>& atlases) {
    Task task = std::exchange(_current, {});
    if (!atlases.empty()) {
        task.area->install(atlases);
        _onMerged(*task.area);
    } else if (++task.failures < kMostTries && !isWaiting(*task.area)) {
        _waiting.push_back(task);
    }
    checkDealATask();
}

}   // namespace tp

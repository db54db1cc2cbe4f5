/*
 * Takes areas one by one from their records to installed atlases. checkDealATask() picks the first
 * waiting task and has it packed, prepareAtlases() makes images of the pages on a worker, and
 * Area::install() puts them in place. finishTask() reports success or queues the task again, then
 * starts the next. _current.area stays set throughout, which keeps a second merge from starting.
 */
#include "game/texture_merge/areas/MergeCenter.h"

#include "engine/threads/Tasks.h"
#include "game/texture_merge/areas/Area.h"
#include "game/texture_merge/areas/SourceStamp.h"

#include <algorithm>
#include <memory>
#include <utility>

using namespace engine;

namespace tp {

namespace {

constexpr int kMostTries = 3;

Atlas toAtlas(pkr::PackedPage page) {
    Image* image = Image::fromPixels(std::move(page.pixels.bytes), page.pixels.width, page.pixels.height);
    if (image) {
        image->setPath(page.imagePath);
        image->stage();
    }
    return {std::move(page.plistPath), std::move(page.plistData), image};
}

}   // namespace

void MergeCenter::startMerge(Area& area) {
    // An area whose merge is under way isn't in the queue, so a new request gives it a second
    // turn.
    if (!isWaiting(area)) _waiting.push_back({&area});
    checkDealATask();
}

bool MergeCenter::isWaiting(const Area& area) const {
    return std::ranges::count(_waiting, &area, &Task::area) > 0;
}

void MergeCenter::whenIdle(std::function<void()> f) {
    if (_current.area) return _onIdle.push_back(std::move(f));
    f();
}

void MergeCenter::checkDealATask() {
    if (_current.area || _waiting.empty()) return;
    _current = _waiting.front();
    _waiting.pop_front();
    const pkr::PackCfg cfg = _current.area->makePackCfg();
    const auto onPacked = [this, cfg](std::vector<pkr::PackedPage> pages) {
        if (pages.empty())
            finishTask(false);
        else
            prepareAtlases(cfg, std::move(pages));
    };
    pkr::packImages(cfg, _life.guard(onPacked));
}

void MergeCenter::prepareAtlases(const pkr::PackCfg& cfg, std::vector<pkr::PackedPage> pages) {
    const auto atlases = std::make_shared<std::vector<Atlas>>();
    auto prepare = [atlases, cfg, pages = std::move(pages)]() mutable {
        writeSourceStamp(cfg);
        for (pkr::PackedPage& page : pages) atlases->push_back(toAtlas(std::move(page)));
    };
    const auto install = [this, atlases] {
        _current.area->install(*atlases, _life.guard([this](bool installed) { finishTask(installed); }));
    };
    tasks().add(Queue::packing, std::move(prepare), _life.guard(install));
}

void MergeCenter::finishTask(bool succeeded) {
    // Freed before _onMerged runs, so that a merge asked for in there can start at once.
    Task task = std::exchange(_current, {});
    if (succeeded) {
        _onMerged(*task.area);
    } else if (++task.failures < kMostTries && !isWaiting(*task.area)) {
        // Failures 1 and 2 lead here, the third doesn't. An area that waits already has a newer
        // entry, whose count starts at 0.
        _waiting.push_back(task);
    }
    checkDealATask();
    // Going through whenIdle() puts them back if another merge has just started, so the list is
    // taken out before the loop.
    for (std::function<void()>& f : std::exchange(_onIdle, {})) whenIdle(std::move(f));
}

}   // namespace tp

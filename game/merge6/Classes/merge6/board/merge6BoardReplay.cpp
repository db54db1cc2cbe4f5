#include "engine/actions/act.h"
#include "engine/base/Log.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"

using namespace engine;
using namespace board;

// A recorded game plays as its player did: with the same pauses, along the same paths, onto the same slots.
// Its steps come from outside, so each is checked; one that makes no sense here ends the show.
//
// Layers come forward at the beginning of the next step: the dealer's own steps, which tell what lies in them, are
// recorded after the move that called for them.

// What drags and drags back have in common: pause, shelf, slot, two numbers for the end, duration, path.
struct merge6Board::RecordedDrag {
    RefPtr<merge6Container> source;
    RefPtr<merge6Tile> tile;
    Vec2 end;   // as all points, on the source shelf
    float seconds = 0;
    std::vector<Vec2> path;
};

namespace {

constexpr Vec2 kExtraShelf{230, 740};   // above all others, where the level's scene puts it for the player

void nextStep() {
    OperationRecord::getInstance()->goToNextStep();
}

}   // namespace

bool merge6Board::readDrag(const IntList& ints, RecordedDrag& drag) const {
    if (ints.size() >= 6) drag.source = findContainer(ints[1]);
    if (drag.source) drag.tile = drag.source->getTilePointerByIndex(ints[2]);
    if (!drag.tile) {
        log("merge6: the recorded game moves goods that aren't there");
        return false;
    }
    drag.seconds = float(std::max(ints[5], 0)) / 1000;
    for (size_t i = 6; i + 1 < ints.size(); i += 2) drag.path.emplace_back(float(ints[i]), float(ints[i + 1]));
    return true;
}

void merge6Board::playAfterPause(const char* step, int milliseconds, std::function<void()> f) {
    const std::string key =
        std::string("merge6Board::") + step + "-" + std::to_string(OperationRecord::getInstance()->getStep());
    once(key, float(std::max(milliseconds, 0)) / 1000, [f = std::move(f)](float) { f(); });
}

void merge6Board::moveRecorded(const RecordedDrag& drag, std::function<void()> arrived) {
    const float seconds = drag.seconds / float(drag.path.size() + 1);
    std::vector<FiniteAction*> way;
    for (const Vec2 point : drag.path) way.push_back(act::moveTo(seconds, point));
    way.push_back(act::moveTo(seconds, drag.end));
    way.push_back(act::call(std::move(arrived)));
    drag.tile->run(act::sequence(way));
}

void merge6Board::runPlayScreenStepDrag(const IntList& ints) {
    checkRefreshTiles();
    RecordedDrag drag;
    if (!readDrag(ints, drag)) return;
    const RefPtr<merge6Container> target = findContainer(ints[3]);
    if (!target) return log("merge6: the recorded game knows a shelf %d that isn't there", ints[3]);
    const Vec2 slot = target->getTilePosition(ints[4]);
    for (const auto& shelf : _containers) shelf->turnTo(drag.source, target);

    const auto put = [this, target, slot] {
        const RefPtr<merge6Tile> tile = _dragTile;
        if (tile && tryPut(target, tile, true, target->toWorld(slot + goodsSize().toVec() / 2))) {
            setCurrentDragTileClean();
            target->checkRemoveTiles();
            checkContainerFeatureWork(target);
            dealer().shelvesSnapshot = getAllContainerPoolIDAndTiles();
        } else {
            setCurrentDragTileBack();
        }
        nextStep();
    };
    playAfterPause("runPlayScreenStepDrag", ints[0], [this, drag, target, slot, put]() mutable {
        drag.end = drag.source->toLocal(target->toWorld(slot));
        take(drag.source, drag.tile, nullptr);
        moveRecorded(drag, put);
    });
}

void merge6Board::runPlayScreenStepDragBack(const IntList& ints) {
    checkRefreshTiles();
    RecordedDrag drag;
    if (!readDrag(ints, drag)) return;
    drag.end = Vec2(float(ints[3]), float(ints[4])) / 100;
    for (const auto& shelf : _containers) shelf->turnTo(drag.source, nullptr);
    playAfterPause("runPlayScreenStepDragBack", ints[0], [this, drag] {
        take(drag.source, drag.tile, nullptr);
        moveRecorded(drag, [this] {
            setCurrentDragTileBack();
            nextStep();
        });
    });
}

void merge6Board::runPlayScreenStepAdButton(const IntList& ints) {
    merge6Container* shelf = ints.size() >= 2 ? findContainer(ints[0]) : nullptr;
    if (!shelf) return log("merge6: the recorded game opens a shelf that isn't there");
    shelf->openByVideo(ints[1]);
    nextStep();
}

void merge6Board::runPlayScreenStepUseItem(int type, const IntList& ints) {
    const bool needsMore = type == OperationRecord::kDeleteGroup || type == OperationRecord::kMagicWand;
    if (type < OperationRecord::kAddShelf || type > OperationRecord::kMagicWand || ints.size() < (needsMore ? 2 : 1))
        return log("merge6: the recorded game uses an unknown item %d", type);
    checkRefreshTiles();
    playAfterPause("runPlayScreenStepUseItem", ints[0], [this, type, ints] {
        switch (type) {
        case OperationRecord::kAddShelf: useItemAddTempContainer(toWorld(kExtraShelf)); break;
        case OperationRecord::kAddTime: useItemAddLevelOverTime(); break;
        case OperationRecord::kDeleteGroup: removeGroup(ints[1]); break;
        case OperationRecord::kRefresh: boardRefreshLevelDataCORE(); break;
        case OperationRecord::kMagicWand:
            exchangeTypes(dealer().changeTilesTypeToTypeForItem({ints.begin() + 2, ints.end()}, ints[1]));
            break;
        }
        nextStep();
    });
}

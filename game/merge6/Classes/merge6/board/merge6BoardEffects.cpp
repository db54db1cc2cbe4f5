/*
 * Carries the effects of a clear to other parts of the board and leads a new player through the
 * first moves. checkContainerFeatureWork() runs after shelves were checked for clears and passes
 * cleared rows on to the glass and spent keys on to a locked shelf; combo, goal and key events
 * arrive through the listeners instead. A flying key raises _locks, which holds off new touches
 * until it lands. The guide keeps its state in _guideStep and _guideLayer, which the drag code
 * reads to limit what can be taken and where it may go.
 */
#include "engine/actions/act.h"
#include "engine/files/Settings.h"
#include "engine/textures/SpriteFrames.h"
#include "game/merge6/Classes/merge6/board/BoardEvents.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <algorithm>

using namespace engine;
using namespace board;
namespace scene = merge6::scene;
namespace function = merge6::function;
namespace variable = merge6::variable;

// What a clear sets off elsewhere on the board, and the hand that shows a new player the first moves.

namespace {

constexpr const char* kGuideKey = "merge6_level_Guide_FirstTime_SaveKey";
constexpr std::string_view kComboKey = "merge6_level_remove_combocount_SaveKey";
constexpr float kComboPause = 10;   // seconds without a clear that end a combo

}   // namespace

void merge6Board::listenToShelves() {
    _listeners = {events().listen(merge6::kKeyDisarmed, [this] { onKeyDisarmed(); }),
                  events().listen(merge6::kComboCleared, [this] { onCombo(); }),
                  events().listen(merge6::kGoalProgressed, [this] { onGoalProgress(); })};
}

void merge6Board::checkContainerFeatureWork(merge6Container* shelf) {
    for (merge6Container* row : shelf->getShelves())
        if (row->getFullTilesRemove()) {
            // The mark is taken off before the hit, so one clear strikes the glass once even
            // though this method is called again for the same shelf.
            row->setFullTilesRemove(false);
            hitGlass(row);
        }
    for (const Vec2 key : shelf->takeSpentKeys()) playRemoveContainerLockedAnim(key);
}

// --- Glass ---

void merge6Board::hitGlass(merge6Container* clearedShelf) {
    const auto centreOf = [](const merge6Container* shelf) {
        return shelf->toWorld(shelf->getContentSize().toVec() / 2);
    };
    // One clear hits one shelf, the first in board order that answers a hit. A hit that doesn't
    // open the glass still ends the search, just without a flash.
    for (const auto& shelf : _containers) {
        const auto [isHit, opened] = shelf->removeGlassLidOneByOne();
        if (!isHit) continue;
        if (opened) playRemoveContainerGlassAnim(centreOf(opened), centreOf(clearedShelf));
        return;
    }
}

void merge6Board::playRemoveContainerGlassAnim(Vec2 glassCentre, Vec2 clearedCentre) {
    std::vector<SpriteFrame*> frames;
    // Frames that can't be found are left out, so the flash may be shorter; with none at all it is
    // skipped.
    for (int i = 1; i <= 7; ++i)
        if (SpriteFrame* frame = spriteFrames().findOrLoad("m6_flashing_" + std::to_string(i) + ".png"))
            frames.push_back(frame);
    if (frames.empty()) return;
    const Vec2 from = toLocal(clearedCentre), way = toLocal(glassCentre) - from;
    Sprite* flash = Sprite::fromFrame(frames[0]);
    // Held by the middle of its top edge at the cleared shelf, so that scaling and turning move
    // just the far end, towards the glass.
    flash->setAnchorPoint({0.5f, 1});
    flash->setPosition(from);
    // Stretches the picture over the whole way: 300 points with a frame 100 high give a scale of
    // 3. The check avoids dividing by a height of 0.
    if (flash->getContentSize().height > 0) flash->setScaleY(way.length() / flash->getContentSize().height);
    // Unturned, the picture hangs straight down. Glass right below has an angle of -90 degrees,
    // which gives 90 - 90 = 0; glass to the right has angle 0 and gives -90.
    flash->setRotation(-way.angle() * 180 / kPi - 90);
    add(flash, 9999);
    flash->run(act::sequence(act::animate(FrameAnimation::create(frames, 0.1f)), act::removeSelf()));
}

// --- Keys and locks ---

void merge6Board::playRemoveContainerLockedAnim(Vec2 keyPoint) {
    merge6Container* locked = nullptr;
    for (const auto& shelf : _containers)
        if ((locked = shelf->getContainerByFeature(merge6::kContainerFeatureLocked))) break;
    // Leaves before _locks is raised, since without a flying key nothing would lower it again.
    if (!locked) return;
    // Marked at once, while the lock itself stays until the key arrives 0.4 seconds later.
    locked->setContainerSignToRemoveFeature(true);
    ++_locks;

    Sprite* key = picture("containerKeyTile.png");
    key->setPosition(toLocal(keyPoint));
    add(key, 99);
    const Vec2 target = toLocal(locked->toWorld(locked->getContentSize().toVec() / 2));
    // Holds its own reference, so the shelf still exists when the key lands. The count goes down
    // here to match the one above; a missed step would keep the board closed to touches.
    const auto open = [this, shelf = RefPtr<merge6Container>(locked)] {
        --_locks;
        shelf->removeContainerFeature(merge6::kContainerFeatureLocked);
    };
    key->run(act::sequence(act::moveTo(0.4f, target), act::call(open), act::removeSelf()));
}

void merge6Board::onKeyDisarmed() {
    // Takes the id and resets it to 0 in one step, so the same key isn't handled twice.
    const int tileId = std::exchange(dealer().levelUsingKeyTileID, 0);
    for (const auto& shelf : _containers)
        if (shelf->removeTileKeySPByTTID(tileId)) return;
}

// --- Combo and goals ---

void merge6Board::onCombo() {
    merge6::playRecords().setMaxComboForRecord(_level);
    // Each clear starts the pause afresh: after clears at 0 and 8 seconds the combo ends at 18,
    // not at 10.
    cancel(kComboKey);
    once(kComboKey, kComboPause, [this](float) {
        dealer().levelComboSoundIndex = 0;
        // The maximum is noted before endCombo() closes the combo it belongs to.
        merge6::playRecords().setMaxComboForRecord(_level);
        merge6::playRecords().endCombo();
    });
}

void merge6Board::onGoalProgress() {
    const int level = dealer().getLevelID();
    Node* node = _root->getLevelNode();
    playOnce(node, 0, node->toWorld({0, 0}), scene::kStarFlight, scene::kStarFlightTimeline);
    merge6::round1::addMiniSceneLevelCounts(level);
    // The star is on its way; the bar grows when it arrives. The level outlives its timers.
    node->once("scTEst", 1, [root = _root, level](float) {
        // Reads the counts on arrival, so clears made during the star's flight are already in
        // them. It uses the root and the level number but not the board, which may be gone by
        // then.
        const int wanted = merge6::round1::getGoal(level);
        const int collected =
            countsAllClears() ? dealer().levelCollectCount : merge6::round1::getMiniSceneLevelCounts(level);
        // The bar gets its numbers first, then the script that fits them: 2 of 3 goes on
        // collecting, 3 of 3 is done.
        root->runLevelScript(std::string(function::kGoalBarGrows),
                             {{std::string(variable::kCollected), std::to_string(collected)},
                              {std::string(variable::kGoal), std::to_string(wanted)}});
        root->runLevelScript(std::string(collected < wanted ? function::kGoalBarCollects : function::kGoalBarDone));
    });
}

// --- First moves ---

void merge6Board::startGuide() {
    // Shown in story level 1 until it has been completed once. If its scene file is missing,
    // _guideStep stays 0 and the player may move freely.
    Node* place = _root->getRootOutNode();
    if (!place || _level != 1 || merge6::levelState().type != kStoryRound1Level || settings().getBool(kGuideKey))
        return;
    _guideLayer = loadLayer(scene::kGuide);
    if (!_guideLayer) return;
    Node* level = _root->getLevelNode();
    _guideLayer->setAnchorPoint({0, 0});
    // The place belongs to another node than the layer's parent, so its origin is taken through
    // world coordinates.
    _guideLayer->setPosition(level->toLocal(place->toWorld({0, 0})));
    level->add(_guideLayer, 9999);
    // The guide starts a moment after the board, so a piece may already be in the player's hand,
    // and perhaps not the one the first step asks for.
    setCurrentDragTileBack();
    showGuide();
    _guideStep = 0;
    gotoNextGuideStep();
}

void merge6Board::gotoNextGuideStep() {
    // Steps 1 and 2 play their timelines; the next call makes it 3, past the table's end, and
    // closes the guide. The setting is saved only there, so a guide that was broken off is shown
    // again.
    if (++_guideStep > std::ssize(kGuideSteps)) {
        endGuide();
        settings().setBool(kGuideKey, true);
        return;
    }
    _guideLayer->playAnim(std::string(kGuideSteps[_guideStep - 1].timeline));
}

// Not over the panels, nor while the player does what it shows.
void merge6Board::showGuide() {
    if (_guideLayer) _guideLayer->setVisible(!_paused && !_dragTile);
}

void merge6Board::endGuide() {
    // Step 0 lifts the limits on taking and dropping. The layer's pointer is emptied before
    // leave(), so calling this again does no harm.
    _guideStep = 0;
    if (_guideLayer) std::exchange(_guideLayer, nullptr)->leave();
}

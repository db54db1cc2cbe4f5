/*
 * Builds the pop-up and turns a tap on play into a running level. The callback comes first, then
 * the trigger decides: unset does no more, a restart builds the level in the running scene, and
 * the rest push a new scene that starts out with a picture of the old one. In that last case the
 * pop-up is removed when the new scene has been entered.
 */
#include "game/match3/Classes/UI/panels/LyPopupLevel.h"

#include "engine/app/Stage.h"
#include "engine/render/Canvas.h"
#include "engine/sprites/Sprite.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/boosters/IG_BoostGiftEgg.h"
#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <utility>

using namespace engine;
using match3::Match3GameSystem;

namespace {

// The curtain falls over what the player saw last. The pop-up stays until then, and its picture leaves like a level
// that was played before.
Scene* pushLevelScene() {
    Scene* scene = Scene::create();
    if (const Canvas* canvas = Canvas::ofScene()) {
        Sprite* picture = Sprite::fromTexture(canvas->getTexture());
        picture->setFlippedY(true);   // a canvas keeps its bottom row first
        picture->setPosition(picture->getContentSize().toVec() / 2);
        scene->add(picture, 0, LyGame::kTag);
    }
    scene->setEntered([scene] {
        // Cleared so that a later entry doesn't remove a board again. That may destroy the running
        // lambda, so nothing captured may be used from here on.
        scene->setEntered({});
        Match3GameSystem::getInstance()->removeLevelBoard();
    });
    stage().push(scene);
    return scene;
}

}   // namespace

LyPopupLevel* LyPopupLevel::Layer(kLyPopupLevelTriggerType trigger) {
    using zyrutils::screenClass;
    auto* popup =
        zyrutils::readScreen<LyPopupLevel>("lyPopupLevel.zyream", {screenClass<LyPopupLevel>("LyPopupLevel"),
                                                                   screenClass<IG_BoostGiftEgg>("IG_BoostGiftEgg")});
    // Set after loading, so while the screen is being read the trigger is still kPopupUnset.
    // onEnter() sees the real one.
    if (popup) popup->_triggerType = trigger;
    return popup;
}

void LyPopupLevel::onEnter() {
    EggPanel::onEnter();
    setLyType(1);
    if (_triggerType != kPopupUnset) M3LevelBoardEventStatisticalManager::getInstance()->m3LevelBoardOpen(_triggerType);
}

void LyPopupLevel::onCloseClick() {
    Match3GameSystem::getInstance()->removeLevelBoard();
}

void LyPopupLevel::onPlayClick() {
    // The callback or removeLevelBoard() may drop the last reference, and members are read after
    // the callback.
    const RefPtr<Node> held(this);
    if (_playCallback) _playCallback();
    if (_triggerType == kPopupUnset) return;

    Match3GameSystem& system = *Match3GameSystem::getInstance();
    if (_triggerType == kPopupRestart) {
        system.createMainM3Game(stage().scene());
        system.removeLevelBoard();
    } else if (!std::exchange(_isPlayed, true)) {
        // The pop-up outlives this tap, and a second one must not push a second scene.
        system.createMainM3Game(pushLevelScene());
        if (system.getMatch3GameDelegate()) system.getMatch3GameDelegate()->m3GameOnStart();
    }
}

#include "game/match3/Classes/UI/panels/LyPopupLevel.h"

#include "engine/app/Stage.h"
#include "game/match3/Classes/boosters/IG_BoostGiftEgg.h"
#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

using namespace engine;
using match3::Match3GameSystem;

LyPopupLevel* LyPopupLevel::Layer(kLyPopupLevelTriggerType trigger) {
    using zyrutils::screenClass;
    auto* popup =
        zyrutils::readScreen<LyPopupLevel>("lyPopupLevel.zyream", {screenClass<LyPopupLevel>("LyPopupLevel"),
                                                                   screenClass<IG_BoostGiftEgg>("IG_BoostGiftEgg")});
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
    const RefPtr<Node> held(this);
    if (_playCallback) _playCallback();
    if (_triggerType == kPopupUnset) return;

    Match3GameSystem& system = *Match3GameSystem::getInstance();
    const bool restarts = _triggerType == kPopupRestart;
    Scene* scene = restarts ? stage().scene() : Scene::create();
    if (!restarts) stage().push(scene);
    system.createMainM3Game(scene);
    system.removeLevelBoard();
    if (!restarts && system.getMatch3GameDelegate()) system.getMatch3GameDelegate()->m3GameOnStart();
}

/*
 * Hides the change between map and level behind an animated curtain. `open` puts the node on the
 * running scene, and entering it starts a chain of timed steps: the curtain closes, the old level
 * leaves, the new one is built or the scene is popped, and the curtain opens and removes itself.
 * `_resType` picks the branch, and changes on the way if no level can be made. Each step schedules
 * the next, so the node must stay alive throughout.
 */
#include "game/match3/Classes/UI/game/AppLoading.h"

#include "engine/app/Stage.h"
#include "engine/events/Touch.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/match3/Classes/pools/ResCoreInit.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/match3/Classes/statistics/M3LevelFirebaseDataCache.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kZ = 999;
constexpr float kFrame = 1 / 60.f;

}   // namespace

AppLoading* AppLoading::Layer(ResLoadType type) {
    AppLoading* loading = createRef<AppLoading>();
    loading->setResType(type);
    loading->setTag(kTag);
    loading->setLocalZ(kZ);
    TouchListener::cover(loading);
    return loading;
}

AppLoading* AppLoading::open(ResLoadType type) {
    // Null both when a curtain is already up and when no scene runs, so callers must check before
    // they use it.
    if (!stage().scene() || isOpen()) return nullptr;
    AppLoading* loading = Layer(type);
    stage().scene()->add(loading);
    return loading;
}

bool AppLoading::isOpen() {
    return stage().scene() && stage().scene()->childTagged(kTag);
}

void AppLoading::onEnter() {
    Node::onEnter();
    // Entering again, as when `leaveLevel` moves the node to the overlay, must not start the steps
    // anew.
    if (std::exchange(_started, true)) return;
    // A level that the player leaves plays no further: nothing may open behind the curtain.
    if (Node* level = getParent()->childTagged(LyGame::kTag)) level->cleanUp();
    setPosition(getParent()->getContentSize().toVec() / 2);
    _curtain = zyrutils::TarnixSpine::createWithBinaryFile("s_appLoading.skel", "s_appLoading.atlas", 1.2f);
    add(_curtain);
    play("in", [this] { onCovered(); });
}

void AppLoading::play(const std::string& animation, std::function<void()> then) {
    // The zero update applies the first pose at once. Without a curtain the time is 0, so `then`
    // still runs and the loading doesn't stall.
    if (_curtain && _curtain->play(0, animation, false)) _curtain->update(0);
    once(animation, _curtain ? _curtain->getAnimTime(animation) : 0, [then = std::move(then)](float) { then(); });
}

void AppLoading::onCovered() {
    // The old level is removed only now that it is hidden, and a frame passes before the pool is
    // checked and the next step begins.
    if (Node* level = stage().scene()->childTagged(LyGame::kTag)) level->leave();
    once("AppLoading_onEnter", kFrame, [this](float) {
        CtlGamePool::getInstance()->checkPool();
        onLoadEnd();
    });
}

void AppLoading::onLoadEnd() {
    if (_resType == kLoadMap)
        leaveLevel();
    else
        enterLevel();
    // Reads `_resType` when it runs, not before: after a failed `enterLevel` it is `kLoadMap`, and
    // the event for the map is sent.
    const auto finish = [this] {
        once("removeFromParent", 2 * kFrame, [this](float) { leave(); });
        events().send(_resType == kLoadMap ? m3::event::kEnterMap : m3::event::kEnterGame);
    };
    once("open", 2 * kFrame, [this, finish](float) { play("out", finish); });
}

void AppLoading::enterLevel() {
    ResCoreInit::getInstance()->loadRes();
    LyGame* game = LyGame::Layer();
    // With no level to show, the curtain turns into one that leads to the map, instead of opening
    // on an empty scene.
    if (!game) {
        _resType = kLoadMap;
        return leaveLevel();
    }
    CtlAudioMgr::getInstance()->playBGM();
    stage().scene()->add(game);
    M3Sdk::getInstance()->reportLevel(M3Sdk::Report::start);
    M3LevelFirebaseDataCache::getInstance()->addM3LevelPlayCnt(M3GVar::_lvId);
    M3LevelEventStatisticalCenter::getInstance()->m3LevelStart(M3GVar::_lvId);
}

void AppLoading::leaveLevel() {
    CtlAudioMgr::getInstance()->stopBGM();
    // Must come before the pop, while the scene that holds this node is still there.
    stage().overlay()->add(this, 0);   // it outlives the level's scene, and opens over the map
    stage().pop();
    if (match3::Match3GameDelegate* host = match3::Match3GameSystem::getInstance()->getMatch3GameDelegate())
        host->m3GameOnExit();
}

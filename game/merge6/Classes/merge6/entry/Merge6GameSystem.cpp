#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"

#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/Sprite.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <algorithm>

using namespace engine;

namespace {

merge6Main* runningLevel() {
    return dynamic_cast<merge6Main*>(getMainLayerPointer());
}

// Covers the window also where the picture is smaller. A plain node when it is missing.
Node* backdrop(const std::string& frameName) {
    Sprite* picture = Sprite::fromName(frameName);
    if (!picture) return Node::create();
    const Size window = stage().getVisibleSize(), size = picture->getContentSize();
    picture->setPosition(window.toVec() / 2);
    picture->setScale(std::max(window.width / size.width, 1.f), std::max(window.height / size.height, 1.f));
    return picture;
}

}   // namespace

namespace merge6 {

Merge6GameSystem::Merge6GameSystem() {
    initData();
}

void Merge6GameSystem::initData() {
    _abTest.initABTest();
    initUserGroupConfig(_abTest.group);
}

void Merge6GameSystem::preloadInBackground() {
    _proController.preloadResourcesWithLoading("preload.txt", true, {});
}

void Merge6GameSystem::preloadRes() {
    preloadInBackground();
    _proController.plistImageAsyncCallbackForAllPlistFile();
}

void Merge6GameSystem::bookWinOfLastRun() {
    merge6Main::bookWinOfLastRun();
}

merge6Main* Merge6GameSystem::startGame(GameType type, int level, const std::function<void()>& won) {
    if (isBusy()) return nullptr;
    _busy = true;
    preloadRes();
    if (_delegate) _delegate->mergeGameOnStart();

    merge6Main* main = merge6Main::create();
    main->setMiniGameWinCallback(won);
    // Known before its scripts run, for they may start the level at once.
    setMainLayerPointer(main);
    if (main->startVorbelLayer(type, level)) return main;
    setMainLayerPointer(nullptr);
    return nullptr;
}

bool Merge6GameSystem::startMerge6Game() {
    merge6Main* level = startGame(kHomeLevel, -1);
    if (!level) return false;
    Scene* scene = Scene::create();
    scene->add(level);
    stage().push(scene);
    return true;
}

bool Merge6GameSystem::createAdMerge6Game(Node* parent, const int& level, const std::function<void()>& won) {
    merge6Main* main = startGame(kMiniGameLevel, level, won);
    if (main) parent->add(main);
    return main;
}

bool Merge6GameSystem::createMerge6GameForIntro1(Node* parent, const int& step, std::string frameName) {
    merge6Main* level = startGame(kStoryRound1Level, round1::getMiniSceneLevel(step));
    if (!level) return false;
    if (!frameName.empty()) _introFrameName = std::move(frameName);
    parent->add(backdrop(_introFrameName));
    parent->add(level);
    return true;
}

bool Merge6GameSystem::createMerge6GameForIntro2(Node* parent) {
    merge6Main* level = startGame(kStoryRound2Level, -1);
    if (level) parent->add(level);
    return level;
}

bool Merge6GameSystem::playRecordedGame(const std::string& path) {
    if (isBusy()) return false;
    levelState().isReplay = true;   // the level takes it back when it closes
    if (!startMerge6Game()) {
        levelState().isReplay = false;
        return false;
    }
    runningLevel()->playStartOperationRecord(path);
    return true;
}

void Merge6GameSystem::onAdMerge6GameQuit() {
    _busy = false;
    merge6Main* level = runningLevel();
    if (!level) return;
    audio().stopAll();
    level->onMiniLevelQuit();
}

std::optional<GameType> Merge6GameSystem::getRunningType() const {
    const merge6Main* level = runningLevel();
    return level ? std::optional(level->getType()) : std::nullopt;
}

bool Merge6GameSystem::isReplayShown() const {
    return runningLevel() && isReplay();
}

bool Merge6GameSystem::isBusy() const {
    return _busy && runningLevel();
}

}   // namespace merge6

void pro_applicationDidEnterBackground() {
    if (merge6Main* level = runningLevel()) {
        level->saveSystemCfg();
        level->saveMBoardData();
    }
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
}

void pro_applicationWillEnterForeground() {
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
}

#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"

#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/base/Single.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/Sprite.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/merge6/Classes/merge6/entry/UnbookedWin.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"

using namespace engine;

namespace {

merge6Main* runningLevel() {
    return dynamic_cast<merge6Main*>(getMainLayerPointer());
}

// In the middle of the window; a plain node when the picture is missing.
Node* backdrop(const std::string& frameName) {
    Node* node = merge6Config::getInstance()->getSpriteInFrameOrPic(frameName);
    if (!node) node = Node::create();
    node->setPosition(stage().getVisibleSize().toVec() / 2);
    return node;
}

}   // namespace

namespace merge6 {

Merge6GameSystem* Merge6GameSystem::getInstance() {
    return Single<Merge6GameSystem>::get();
}

void Merge6GameSystem::destroyInstance() {
    Single<Merge6GameSystem>::end();
}

Merge6GameSystem::Merge6GameSystem() {
    initData();
}

void Merge6GameSystem::initData() {
    _abTest.initABTest();
    initUserGroupConfig(_abTest.group);
}

void Merge6GameSystem::preloadRes() {
    _proController.preloadResourcesWithLoading("preload.txt", true, {});
    _proController.plistImageAsyncCallbackForAllPlistFile();
}

void Merge6GameSystem::setMerge6GameDelegate(Merge6GameDelegate* delegate) {
    _delegate = delegate;
    if (delegate) unbookedwin::book(*delegate);
}

bool Merge6GameSystem::enter(bool miniGame, bool sideGame, bool goalLevel) {
    if (_busy) return false;
    _busy = true;
    preloadRes();
    if (_delegate) _delegate->mergeGameOnStart();
    merge6Config& config = *merge6Config::getInstance();
    config.miniGameFlag = miniGame;
    config.sideGameFlag = sideGame;
    config.goalLevelFlag = goalLevel;
    return true;
}

void Merge6GameSystem::startMerge6Game() {
    if (enter(false, false, false)) StartGame(kHomeLevel, -1, {});
}

void Merge6GameSystem::createAdMerge6Game(Node* parent, const int& level, const std::function<void()>& won) {
    if (!enter(true, true, false)) return;
    StartGame(kMiniGameLevel, level, won);
    parent->add(getMainLayerPointer());
}

void Merge6GameSystem::createMerge6GameForIntro1(Node* parent, const int&, std::string frameName) {
    if (!enter(false, true, true)) return;
    if (!frameName.empty()) _introFrameName = std::move(frameName);
    StartGame(kStoryRound1Level, merge6Config::getInstance()->getMiniSceneLevel(), {});
    Node* behind = backdrop(_introFrameName);
    parent->add(behind);
    // The level covers the window, however large the backdrop is.
    Node* level = getMainLayerPointer();
    level->setPosition(behind->toLocal({0, 0}));
    behind->add(level);
}

void Merge6GameSystem::createMerge6GameForIntro2(Node* parent) {
    if (!enter(false, false, false)) return;
    StartGame(kStoryRound2Level, -1, {});
    parent->add(getMainLayerPointer());
}

void Merge6GameSystem::onAdMerge6GameQuit() {
    _busy = false;
    merge6Main* level = runningLevel();
    if (!level) return;
    audio().stopAll();
    level->onMiniLevelQuit();
}

void Merge6GameSystem::setMusicEnabled(bool enabled) {
    merge6Config::getInstance()->musicOn = enabled;
}

void Merge6GameSystem::setSoundEnabled(bool enabled) {
    merge6Config::getInstance()->soundOn = enabled;
}

void playRecordedGame(const std::string& path) {
    Merge6GameSystem* system = Merge6GameSystem::getInstance();
    if (system->isBusy()) return;
    isPlayOperationRecord = true;   // the level takes it back when it closes
    system->startMerge6Game();
    if (merge6Main* level = runningLevel()) level->playStartOperationRecord(path);
}

}   // namespace merge6

void StartGame(GameType type, int level, const std::function<void()>& won) {
    merge6Main* main = merge6Main::create();
    // Known before its scripts run, for they may start the level at once.
    setMainLayerPointer(main);
    if (type != kHomeLevel) {
        main->setMiniGameWinCallback(won);
        main->startVorbelLayer(type, level);
        return;
    }
    Scene* scene = Scene::create();
    scene->add(main);
    main->startVorbelLayer(type, level);
    stage().push(scene);
}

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

#include "game/app/GameApplication.h"

#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/app/BigFile.h"
#include "game/app/launch/ReleaseGameLauncher.h"
#include "game/audio/ZyrWise.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"

using namespace engine;

namespace {

constexpr float kFrameSeconds = 1 / 60.f;

}   // namespace

void GameApplication::fitWindow() {
    const Size window = stage().getSizeInPixels();
    const bool tall = window.height * kDrawnFor.width > window.width * kDrawnFor.height;
    stage().setDesignSize(kDrawnFor, tall ? Fit::width : Fit::height);
}

GameApplication::GameApplication() = default;

GameApplication::~GameApplication() {
    if (_launcher && _launcher->isInitSdk()) ZyrWise::getInstance()->applicationWillTerminate();
}

bool GameApplication::applicationDidFinishLaunching() {
    BigFile::getInstance();   // before any other file is read
    if (!stage().hasView()) stage().createView("Plumvale");
    fitWindow();
    stage().setFrameInterval(kFrameSeconds);
    files().addSearchPath(files().getWritablePath(), true);
    files().addSearchPath("Res_Sound", true);

    Scene* scene = Scene::create();
    stage().run(scene);
    _launcher = std::make_unique<ReleaseGameLauncher>();
    return _launcher->launchGame(scene);
}

void GameApplication::applicationDidEnterBackground() {
    stage().pause();
    if (!_launcher || !_launcher->isInitSdk()) return;
    ZyrWise::getInstance()->applicationDidEnterBackground();
    CorvaneSdk::getInstance()->applicationDidEnterBackground();
}

void GameApplication::applicationWillEnterForeground() {
    stage().resume();
    if (!_launcher || !_launcher->isInitSdk()) return;
    ZyrWise::getInstance()->applicationWillEnterForeground();
    CorvaneSdk::getInstance()->applicationWillEnterForeground();
}

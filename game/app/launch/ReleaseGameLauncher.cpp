#include "game/app/launch/ReleaseGameLauncher.h"

#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/app/SystemManager.h"
#include "game/app/launch/People.h"
#include "game/app/map/MapUIController.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/base_world/tasks/TaskPlayer.h"
#include "game/minigames/MiniGame2System.h"

#include <string>
#include <utility>

using namespace engine;

namespace {

// The loading page is seen before anything that takes long begins.
constexpr float kPageFirst = 0.1f;

}   // namespace

bool ReleaseGameLauncher::_createGame(Scene* scene) {
    TextureLiteManager::getInstance()->checkCleanPlistScaleSaveDir();
    _loading = LaunchLoadingUIController::create();
    _loading->popLaunchLoadingPage(scene);
    scene->once("startLoadResAsync", kPageFirst, _life.guard([this, scene](float) { startLoading(scene); }));
    return true;
}

void ReleaseGameLauncher::startLoading(Scene* scene) {
    _initGameEnvironment();
    MapUIController::getInstance()->updateVorbelGlobalDataVars();
    SystemManager::getInstance()->initDelegates();
    _loading->startLoadResAsync(_life.guard([this, scene = RefPtr<Scene>(scene)] { onLoaded(scene); }));
}

// The map isn't seen before it is entered, and so costs no frame its time.
void ReleaseGameLauncher::onLoaded(Scene* scene) {
    const auto loading = std::exchange(_loading, nullptr);
    Node* map = loading->getMapNd();
    map->setVisible(false);
    scene->add(map);
    if (ministory2::MiniGame2System::getInstance()->isMiniStoryAllFinished())
        _popLaunchWelcomePage(scene, map);
    else
        startEntryStory(scene, map);
}

// The stories play in a scene above the map's. The map is entered when they give it free.
void ReleaseGameLauncher::startEntryStory(Scene* mapScene, Node* map) {
    Scene* scene = Scene::create();
    stage().push(scene);
    ministory2::MiniGame2System::getInstance()->startEntryMiniStory(scene);
    mapScene->setEntered(_life.guard([this, mapScene, map] {
        mapScene->setEntered({});
        _onEnterMap(map);
    }));
}

void ReleaseGameLauncher::_popLaunchWelcomePage(Scene* scene, Node* map) {
    _welcome = LaunchWelcomePageController::create();
    _welcome->popLaunchWelcomePage(scene, _life.guard([this, map] {
        _welcome = nullptr;
        _onEnterMap(map);
    }));
    AudioPlayer::getInstance()->playSFX("PV_sound_ccb_wexoMainLayer1");
}

void ReleaseGameLauncher::_onEnterMap(Node* map) {
    map->setVisible(true);
    if (std::exchange(_mapEntered, true)) return;
    _createRole();
    bworld::TaskPlayer::getInstance()->resumeAutoTask();
    AudioPlayer::getInstance()->playMapBGM();
}

void ReleaseGameLauncher::_createRole() {
    for (const char* name : kPeople) bringToMap(name);
}

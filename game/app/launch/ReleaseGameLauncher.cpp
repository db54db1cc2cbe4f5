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
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <string>
#include <utility>

using namespace engine;
using zyrutils::TarnixLayer;

namespace {

// The loading page is seen before anything that takes long begins.
constexpr float kPageFirst = 0.1f;

constexpr char kCurtain[] = "curtain.zyream", kCloses[] = "closes", kOpens[] = "opens";

// Over all that the scene shows. Without its file it is an empty layer that takes no time.
TarnixLayer* addCurtain(Scene* scene) {
    TarnixLayer* curtain = TarnixLayer::Layer(kCurtain);
    if (!curtain) curtain = createRef<TarnixLayer>();
    scene->add(curtain);
    return curtain;
}

// Who goes into a level meanwhile comes back to a home in full light.
void open(Scene* scene, TarnixLayer* curtain) {
    curtain->playAnimAndRemoveSelf(kOpens);
    scene->setEntered([scene, rest = WeakPtr(curtain)] {
        if (rest) rest->leave();
        scene->setEntered({});
    });
}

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

void ReleaseGameLauncher::onLoaded(Scene* scene) {
    const RefPtr<Node> map = _loading->getMapNd();
    if (ministory2::MiniGame2System::getInstance()->isMiniStoryAllFinished()) {
        _loading = nullptr;
        return _popLaunchWelcomePage(scene, map);
    }
    // The stories begin in the dark.
    TarnixLayer* curtain = addCurtain(scene);
    curtain->playAnim(kCloses, _life.guard([this, scene, map, curtain](float) {
        _loading = nullptr;
        startEntryStory(scene, map, curtain);
    }));
}

// The stories play in a scene above the map's. The map is entered when they give it free.
void ReleaseGameLauncher::startEntryStory(Scene* mapScene, const RefPtr<Node>& map, TarnixLayer* curtain) {
    Scene* scene = Scene::create();
    stage().push(scene);
    ministory2::MiniGame2System::getInstance()->startEntryMiniStory(scene);
    mapScene->setEntered(_life.guard([this, mapScene, map, curtain] { enterMap(mapScene, map, curtain); }));
}

void ReleaseGameLauncher::_popLaunchWelcomePage(Scene* scene, const RefPtr<Node>& map) {
    _welcome = LaunchWelcomePageController::create();
    _welcome->popLaunchWelcomePage(scene, _life.guard([this, scene, map] {
        _welcome = nullptr;
        enterMap(scene, map, addCurtain(scene));
    }));
    AudioPlayer::getInstance()->playSFX("PV_sound_ccb_wexoMainLayer1");
}

// The map comes on stage behind the closed curtain, and not before: its things greet the player when he can see them.
void ReleaseGameLauncher::enterMap(Scene* scene, Node* map, TarnixLayer* curtain) {
    scene->add(map, -1);
    open(scene, curtain);
    _onEnterMap();
}

void ReleaseGameLauncher::_onEnterMap() {
    if (std::exchange(_mapEntered, true)) return;
    _createRole();
    bworld::TaskPlayer::getInstance()->resumeAutoTask();
    AudioPlayer::getInstance()->playMapBGM();
}

void ReleaseGameLauncher::_createRole() {
    for (const char* name : kPeople) bringToMap(name);
}

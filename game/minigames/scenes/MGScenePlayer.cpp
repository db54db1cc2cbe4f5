#include "game/minigames/scenes/MGScenePlayer.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "game/minigames/MiniGameSystem.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

using namespace engine;

namespace minigame {

namespace {

constexpr char kEnter[] = "进入场景";
constexpr int kLayerZ = 1, kLayerTag = 999;

}   // namespace

void MGScenePlayer::setNotifyHandler(MGNotifyHandler* handler) {
    _notifyHandler.reset(handler ? handler : new MGNotifyHandler);
}

bool MGScenePlayer::play(int sceneId) {
    const std::string& file = MGConfManager::getInstance()->getScene(sceneId).fileName;
    auto* layer = zyrutils::ZUVorbelLayer::createVorbelLayer(file);
    if (!layer->getVorbelZyrManager()) {
        const int startLevel = MGDataManager::getInstance()->levels().getStartLevelId(sceneId);
        MiniGameSystem::getInstance()->getMiniGameDelegate()->exitMiniGameScene(sceneId, startLevel, false);
        return false;
    }
    _notifyHandler->beginScene(sceneId, layer);
    layer->registerOnNotify([handler = _notifyHandler](const auto& data) { handler->onNotifyDevelopment(data); });

    // Pushed before the script runs, for that may leave at once.
    Scene* scene = Scene::create();
    scene->add(layer, kLayerZ, kLayerTag);
    stage().push(scene);
    if (!layer->runBehaviacWhitFunName(kEnter).empty()) return true;
    log("the mini-game \"%s\" can't begin without the function \"%s\"", file.c_str(), kEnter);
    _notifyHandler->quitScene();
    return false;
}

}   // namespace minigame

#include "game/minigames/MiniGameSystem.h"

#include "engine/app/Services.h"
#include "engine/base/Single.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/minigames/board/MGMapBoardController.h"
#include "game/minigames/scenes/MGConfManager.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "game/minigames/scenes/MGScenePlayer.h"

using namespace engine;

namespace minigame {

namespace {

constexpr char kTablePicture[] = "table_ui.webp";

}   // namespace

MiniGameSystem::MiniGameSystem() : _scenePlayer(std::make_unique<MGScenePlayer>()) {
    MGDataManager::getInstance();   // the first scene's wait begins with the first launch
}

MiniGameSystem::~MiniGameSystem() {
    if (services()) _unloadUIRes();
}

void MiniGameSystem::showMiniGameIcon(Node* parent) {
    if (parent && MGConfManager::getInstance()->getSceneNum() > 0)
        MGMapBoardController::getInstance()->showIcon(parent);
}

bool MiniGameSystem::showMiniGameBoardWithFirstScene(Node* parent) {
    if (!parent || MGDataManager::getInstance()->getPlayableSceneId() != 0) return false;
    MGMapBoardController::getInstance()->showBoardWithOneScene(0, parent);
    return true;
}

bool MiniGameSystem::isBoardOpen() const {
    return MGMapBoardController::getInstance()->isBoardOpen();
}

bool MiniGameSystem::enterMiniGameScene() {
    const int id = MGDataManager::getInstance()->getPlayableSceneId();
    if (id == kNoScene || _scenePlayer->isPlaying()) return false;
    _delegate->enterMiniGameScene(id);
    _scenePlayer->setNotifyHandler(_delegate->getHandler(MGConfManager::getInstance()->getScene(id).notifyHandlerName));
    return _scenePlayer->play(id);
}

void MiniGameSystem::_unloadUIRes() {
    const MGConfManager* conf = Single<MGConfManager>::peek();
    for (int id = 0; conf && id < conf->getSceneNum(); ++id) {
        for (const std::string& picture : conf->getScene(id).uiResInGame) {
            spriteFrames().remove(picture);
            textures().remove(picture);
        }
    }
    spriteFrames().remove(kTablePicture);
}

std::vector<std::string> getMiniGameUIRes() {
    const int id = MGDataManager::getInstance()->getLatestSceneId();
    std::vector<std::string> pictures = MGConfManager::getInstance()->getScene(id).uiResInGame;
    pictures.emplace_back(kTablePicture);
    return pictures;
}

}   // namespace minigame

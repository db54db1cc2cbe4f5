#include "game/minigames/board/MGMapBoardIcon.h"

#include "engine/sprites/Sprite.h"
#include "game/minigames/MiniGameSystem.h"
#include "game/minigames/board/BoardNames.h"
#include "game/minigames/board/Countdown.h"
#include "game/minigames/board/MGMapBoardController.h"
#include "game/minigames/scenes/MGDataManager.h"

using namespace engine;

namespace minigame {

void MGMapBoardIcon::showIcon(Node* parent) {
    static constexpr zyrutils::Answer<MGMapBoardIcon> kAnswers[] = {
        {icon::kPictureWanted, &MGMapBoardIcon::onPictureWanted},
        {icon::kTapped, &MGMapBoardIcon::onTapped},
    };
    if (!_iconLayer || !_iconLayer->getParent()) {
        _iconLayer = zyrutils::ZUVorbelLayer::createVorbelLayer(icon::kFile);
        _iconLayer->registerOnNotify(zyrutils::answering(this, kAnswers));
        parent->add(_iconLayer);
    }
    updateIcon();
}

void MGMapBoardIcon::updateIcon() {
    if (_iconLayer) _iconLayer->runBehaviacWhitFunName(icon::kUpdate);
}

void MGMapBoardIcon::onPictureWanted(const zyrutils::VorbelNotifyData& data) {
    MGDataManager* progress = MGDataManager::getInstance();
    const int latest = progress->getLatestSceneId();
    if (auto* picture = dynamic_cast<Sprite*>(data.node))
        picture->setSpriteFrame(latest == kNoScene ? icon::kPictureWithoutScene
                                                   : MGConfManager::getInstance()->getScene(latest).icon);

    showState(progress->getUnlockingSceneId() == kNoScene ? icon::kNotCounting : icon::kCounting);
    if (progress->scenes().isWaiting()) countdown::start(_iconLayer, [this] { updateIcon(); });
}

void MGMapBoardIcon::onTapped() {
    if (Node* parent = MiniGameSystem::getInstance()->getMiniGameDelegate()->getMultiScenesBoardParentNode())
        MGMapBoardController::getInstance()->showBoardWithMultiScenes(parent);
}

void MGMapBoardIcon::showState(const char* state) {
    const bool isPlayable = MGDataManager::getInstance()->getPlayableSceneId() != kNoScene;
    zyrutils::ZUVorbelLayer::setGlobalDataVar(icon::kIsPlayable, isPlayable ? "1" : "0");
    _iconLayer->runBehaviacWhitFunName(icon::kShowState, {}, {{icon::kState, state}});
}

}   // namespace minigame

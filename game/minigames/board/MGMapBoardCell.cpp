#include "game/minigames/board/MGMapBoardCell.h"

#include "engine/controls/Control.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Textures.h"
#include "game/minigames/MiniGameSystem.h"
#include "game/minigames/board/BoardNames.h"
#include "game/minigames/board/Countdown.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

using namespace engine;
using zyrutils::VorbelNotifyData;
using zyrutils::ZUVorbelLayer;

namespace minigame::MGMapBoardCell {

namespace {

using State = MGDataManager::State;

std::string_view stateText(int index) {
    if (index >= MGConfManager::getInstance()->getSceneNum()) return cell::kMoreToCome;
    switch (MGDataManager::getInstance()->getSceneState(index)) {
    case State::completed: return cell::kCompleted;
    case State::playable: return cell::kPlayable;
    case State::unlocking: return cell::kUnlocking;
    default: return cell::kLocked;
    }
}

const std::string& getImgOnBoard(int id) {
    const MGScene& scene = MGConfManager::getInstance()->getScene(id);
    switch (MGDataManager::getInstance()->getSceneState(id)) {
    case State::completed: return scene.completedImg;
    case State::playable: return scene.playableImg;
    default: return scene.lockedImg;
    }
}

void onPictureWanted(const VorbelNotifyData& data) {
    auto* sprite = dynamic_cast<Sprite*>(data.node);
    const std::string& picture = getImgOnBoard(Value(data.notifyParam).toInt());
    if (sprite && !picture.empty()) sprite->setSpriteFrame(picture);
}

void onButtonState(const VorbelNotifyData& data) {
    if (auto* button = dynamic_cast<Control*>(data.node)) button->setEnabled(data.notifyParam == cell::kEnabled);
}

// While the player looks at the board.
void preloadScene(int id) {
    for (const std::string& picture : MGConfManager::getInstance()->getScene(id).uiResInGame)
        textures().addImageAsync(picture);
}

void onEnterTapped(const VorbelNotifyData&) {
    MiniGameSystem::getInstance()->enterMiniGameScene();
}

}   // namespace

ZUVorbelLayer* createCell() {
    ZUVorbelLayer* card = ZUVorbelLayer::createVorbelLayer(cell::kFile);
    card->registerOnNotify(zyrutils::answering({
        {cell::kPictureWanted, onPictureWanted},
        {cell::kButtonState, onButtonState},
        {cell::kEnterTapped, onEnterTapped},
    }));
    return card;
}

void updateCell(ZUVorbelLayer* card, int index) {
    countdown::stop(card);
    const std::string_view state = stateText(index);
    if (state == cell::kUnlocking) countdown::start(card, [card, index] { updateCell(card, index); });
    if (state == cell::kPlayable) preloadScene(index);
    card->runBehaviacWhitFunName(cell::kUpdate, {},
                                 {{cell::kState, std::string(state)}, {cell::kSceneId, std::to_string(index)}});
}

}   // namespace minigame::MGMapBoardCell

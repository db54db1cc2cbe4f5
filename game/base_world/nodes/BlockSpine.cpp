#include "game/base_world/nodes/BlockSpine.h"

#include "engine/threads/Tasks.h"
#include "game/base_world/nodes/BlockTextureMgr.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

namespace bworld {

using zyrutils::TarnixSpine;

BlockSpine* BlockSpine::create(const std::string& skeleton, const std::string& atlas) {
    auto* node = new BlockSpine(skeleton, atlas);
    node->autorelease();
    return node;
}

BlockSpine::~BlockSpine() {
    // In the next frame, when the figure has let go of it too.
    engine::runOnEngineThread(
        [name = _getTextureName()] { BlockTextureMgr::getInstance()->removeTextureForImage(name); });
}

bool BlockSpine::prepareUINode() {
    BlockTextureMgr::getInstance()->loadImageAsync(_getTextureName());
    return BlockTextureMgr::getInstance()->isLoadedForImage(_getTextureName());
}

engine::Node* BlockSpine::makeUINode() {
    BlockTextureMgr::getInstance()->loadImage(_getTextureName());
    return TarnixSpine::createWithBinaryFile(getFile(), getSheet());
}

void BlockSpine::startAnim(const std::string& name) {
    auto* figure = static_cast<TarnixSpine*>(getUINode());
    const bool takesTime = figure->getAnimTime(name) > 0;   // an unknown one would never end
    const TarnixSpine::Done end = [this] { _execAnimFinishCb(); };
    figure->playAnim(name, takesTime ? end : nullptr, /*removeSelf*/ false, /*loop*/ false, /*delay*/ 0, /*once*/ true);
    if (!takesTime) end();
}

}   // namespace bworld

#include "game/base_world/nodes/BlockScenes.h"

#include "game/base_world/DefineVar.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

namespace bworld {

using zyrutils::TarnixLayer;
using zyrutils::ZUVorbelLayer;

namespace {

constexpr const char* kEndTimer = "block.animation";

}   // namespace

BlockScene::Sheets BlockScene::loadSheets() const {
    const Block* block = getBlockHolder();
    BaseObject* object = block ? block->getObjectHolder() : nullptr;
    const ObjectArea* area = object ? object->getObjectArea() : nullptr;
    ObjectAreaMgr* areas = ObjectAreaMgr::getInstance();
    if (area && DefineVar::UseMergeTextureFeature && areas->checkAreaAndMergingIfNeedSomeObject(object, true) &&
        areas->IsMergedInArea(object, getSheet()))
        return {area->loadedMergePlists, area->loadedMergePlists};

    areas->loadBaseObject3StyleRes(object, getSheet());
    Sheets sheets;
    if (!getSheet().empty()) sheets.first.insert(getSheet());
    if (area) sheets.further = area->loadedMergePlists;
    return sheets;
}

// --- By timelines ---

BlockZyream* BlockZyream::create(const std::string& file, const std::string& sheet) {
    auto* node = new BlockZyream(file, sheet);
    node->autorelease();
    return node;
}

engine::Node* BlockZyream::makeUINode() {
    const Sheets sheets = loadSheets();
    return TarnixLayer::LayerBatchReader(getFile(), sheets.first, sheets.further);
}

void BlockZyream::startAnim(const std::string& name) {
    auto* layer = static_cast<TarnixLayer*>(getUINode());
    layer->cancel(kEndTimer);
    layer->playAnim(
        name, [this](float) { _execAnimFinishCb(); }, kEndTimer);
}

// --- By scripts ---

BlockVorbel* BlockVorbel::create(const std::string& file, const std::string& sheet, const std::string& delegateKey) {
    auto* node = new BlockVorbel(file, sheet);
    node->_delegateKey = delegateKey;
    node->autorelease();
    return node;
}

engine::Node* BlockVorbel::makeUINode() {
    const Sheets sheets = loadSheets();
    ZUVorbelLayer* layer = ZUVorbelLayer::creatBatchVorbelLayer(getFile(), sheets.first, sheets.further);
    if (layer->getChildren().empty()) return nullptr;
    _delegate = AssetVorbelDelegateFactory::createAssetVorbelDelegate(_delegateKey);
    layer->registerOnNotify([self = engine::WeakPtr<BlockVorbel>(this)](const zyrutils::VorbelNotifyData& data) {
        if (self) self->_delegate->onVorbelNotify(self, data);
        if (self && data.notifyName == names::kAnimationEnded) self->_execAnimFinishCb();
    });
    return layer;
}

void BlockVorbel::startAnim(const std::string& name) {
    if (static_cast<ZUVorbelLayer*>(getUINode())->runBehaviacWhitFunName(name).empty()) _execAnimFinishCb();
}

}   // namespace bworld

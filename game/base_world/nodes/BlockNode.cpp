#include "game/base_world/nodes/BlockNode.h"

#include "engine/threads/Tasks.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/objects/BaseObject.h"

#include <utility>

namespace bworld {

namespace {

constexpr const char* kCreateTimer = "SCHEDULEKEY_CREATE_UINODE_ASYNC";

}   // namespace

BlockNode::BlockNode(std::string file, std::string sheet) : _file(std::move(file)), _sheet(std::move(sheet)) {
    setVisible(false);
}

BlockNode::~BlockNode() = default;

void BlockNode::setBlockHolder(Block* block) {
    _block = block;
    _blockLife = block ? block->getLife().token() : std::weak_ptr<char>();
}

Block* BlockNode::getBlockHolder() const {
    return _blockLife.expired() ? nullptr : _block;
}

void BlockNode::setMap(BlockLayer* map) {
    _map = map;
}

// --- Sight ---

void BlockNode::show() {
    if (!isAreaReady()) return hide();
    _isInView = true;
    setVisible(!_isHeldBack);
    if (!_uiNode && !_hasFailed) every(kCreateTimer, 0, [this](float) { _createUINodeAsync(); });
    joinMap();
}

void BlockNode::hide() {
    _isInView = false;
    setVisible(false);
    cancel(kCreateTimer);
    // Off stage an animation stands still, and somebody may wait for its end.
    const Block* block = getBlockHolder();
    if (_map && !isStateChanged() && !(block && block->isHandleEvent())) detach();
}

void BlockNode::setHeldBack(bool held) {
    _isHeldBack = held;
    setVisible(_isInView && !held);
}

void BlockNode::screenCaptureShow() {
    _isInView = true;
    setVisible(true);
    _createUINode();
}

void BlockNode::joinMap() {
    if (_map && !getParent()) _map->add(this);
}

// --- Playing ---

void BlockNode::playAnim(const std::string& name, Done done) {
    _currentAnim = name;
    _finishCallback = std::move(done);
    if (_uiNode || isStateChanged())
        _playAnimRightNow();
    else
        _execAnimFinishCb();
}

void BlockNode::playAnimUntilLoadRes(const std::string& name, Done done) {
    _currentAnim = name;
    _finishCallback = std::move(done);
    if (isStateChanged()) _createUINode();
    if (_uiNode) _playAnimRightNow();
}

void BlockNode::forcePlayAnim(const std::string& name, Done done) {
    _currentAnim = name;
    _finishCallback = std::move(done);
    _playAnimRightNow();
}

void BlockNode::_playAnimRightNow() {
    _createUINode();
    if (!_uiNode) return _execAnimFinishCb();
    joinMap();
    startAnim(_currentAnim);
}

void BlockNode::_execAnimFinishCb() {
    if (!_finishCallback) return;
    engine::runOnEngineThread([self = engine::WeakPtr<BlockNode>(this), done = std::exchange(_finishCallback, {})] {
        if (self) done();
    });
}

// --- The picture ---

std::string BlockNode::textureNameOf(const std::string& sheet) {
    return sheet.substr(0, sheet.find('.')) + ".webp";
}

void BlockNode::_createUINode() {
    if (_uiNode || _hasFailed || !isAreaReady()) return;
    cancel(kCreateTimer);
    _uiNode = makeUINode();
    _hasFailed = !_uiNode;
    if (_uiNode) add(_uiNode);
}

void BlockNode::_createUINodeAsync() {
    if (prepareUINode() && (!_map || _map->mayMakePicture())) showPicture();
}

void BlockNode::makePictureNow() {
    if (isSet(kCreateTimer) && prepareUINode()) showPicture();
}

void BlockNode::showPicture() {
    _createUINode();
    if (_uiNode && !_currentAnim.empty()) startAnim(_currentAnim);
}

bool BlockNode::isStateChanged() const {
    const Block* block = getBlockHolder();
    return block && block->getObjectHolder()->isStateChanged();
}

bool BlockNode::isAreaReady() const {
    const Block* block = getBlockHolder();
    return !block || block->isAreaReady();
}

}   // namespace bworld

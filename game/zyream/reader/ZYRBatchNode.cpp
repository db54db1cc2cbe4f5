#include "game/zyream/reader/ZYRBatchNode.h"

#include "engine/base/Single.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <algorithm>

using namespace engine;

namespace zyream {

// --- ZYRBatchNodeManager ---

void ZYRBatchNodeManager::addListener(const std::string& file, ZYRBatchNodeListener* listener) {
    _listeners[file].push_back(listener);
}

void ZYRBatchNodeManager::removeListener(const std::string& file, ZYRBatchNodeListener* listener) {
    const auto found = _listeners.find(file);
    if (found == _listeners.end()) return;
    std::erase(found->second, listener);
    if (found->second.empty()) _listeners.erase(found);
}

void ZYRBatchNodeManager::removeListener(ZYRBatchNodeListener* listener) {
    for (auto& [file, listeners] : _listeners) std::erase(listeners, listener);
    std::erase_if(_listeners, [](const auto& entry) { return entry.second.empty(); });
}

void ZYRBatchNodeManager::dispatchEvent(const std::string& file, const SpriteFrames::Sheets& merged) {
    const auto found = _listeners.find(file);
    if (found == _listeners.end()) return;
    const std::vector<ZYRBatchNodeListener*> called = found->second;
    for (ZYRBatchNodeListener* listener : called) {
        const auto now = _listeners.find(file);
        if (now == _listeners.end()) return;
        if (std::ranges::find(now->second, listener) != now->second.end()) listener->onListener(merged);
    }
}

// --- ZYRBatchNode ---

ZYRBatchNode* ZYRBatchNode::create(Node* root, ZYRAnimationManager* manager, const SpriteFrames::Sheets& plists,
                                   const SpriteFrames::Sheets& merged) {
    auto* batch = new ZYRBatchNode;
    batch->autorelease();
    batch->_root = root;
    batch->_manager = manager;
    batch->_plists = plists;
    batch->_merged = merged;
    batch->_file = manager->getZYRFileName();
    ZYRBatchNodeManager::getInstance()->addListener(batch->_file, batch);
    return batch;
}

ZYRBatchNode::~ZYRBatchNode() {
    if (auto* manager = Single<ZYRBatchNodeManager>::peek()) manager->removeListener(_file, this);
}

void ZYRBatchNode::onListener(const SpriteFrames::Sheets& merged) {
    if (!merged.empty()) {
        if (!areMine(merged)) return;
        _merged = merged;
        if (_manager) _manager->setReaderPlist(_plists, _merged);
    }
    if (Node* root = _root) refreshTree(root);
    if (_manager) _manager->resetSpriteFrameOfAllChildrenAnimation();
}

// A merge may change the number of atlases, and so their names. But the same file may also stand in another area.
bool ZYRBatchNode::areMine(const SpriteFrames::Sheets& merged) const {
    return std::ranges::any_of(_merged, [&](const std::string& own) { return merged.contains(own); }) ||
           std::ranges::none_of(_merged, [](const std::string& own) { return spriteFrames().isLoaded(own); });
}

void ZYRBatchNode::refreshTree(Node* node) {
    refresh(node);
    for (const auto& child : node->getChildren())
        if (!child->getBatchNode()) refreshTree(child);
}

// A new picture picks a blend function; the scene's own one stays.
void ZYRBatchNode::refresh(Node* node) {
    if (auto* sprite = dynamic_cast<Sprite*>(node)) {
        const BlendFunc blend = sprite->getBlendFunc();
        if (refreshFrame(sprite)) sprite->setBlendFunc(blend);
    } else if (auto* progress = dynamic_cast<ProgressNode*>(node)) {
        sprite = progress->getSprite();
        if (!sprite) return;
        const BlendFunc blend = sprite->getBlendFunc();
        if (!refreshFrame(sprite)) return;
        progress->resetBySpriteFrame();
        sprite->setBlendFunc(blend);
    } else if (auto* emitter = dynamic_cast<QuadEmitter*>(node)) {
        const BlendFunc blend = emitter->getBlendFunc();
        emitter->resetTextureByKeyInfo(_merged);
        emitter->setBlendFunc(blend);
    }
}

// False for a picture that has no name.
bool ZYRBatchNode::refreshFrame(Sprite* sprite) {
    const SpriteFrame* old = sprite->getSpriteFrame();
    if (!old || old->getKeyName().empty()) return false;
    sprite->setSpriteFrame(spriteFrames().find(old->getKeyName(), _merged));   // null changes nothing
    return true;
}

}   // namespace zyream

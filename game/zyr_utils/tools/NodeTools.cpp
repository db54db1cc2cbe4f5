/*
 * Helpers that change or walk the engine's node tree: one puts a progress bar where a sprite was,
 * one visits a whole subtree, and one moves a node to another parent. The particle walk is the
 * general walk with a type filter on top.
 */
#include "game/zyr_utils/tools/NodeTools.h"

#include "engine/nodes/Node.h"
#include "engine/particles/Emitter.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"

namespace zyrutils {

engine::ProgressNode* createQxProgressTimeFromQxSprite(engine::Sprite* sprite, const _ProgressArgs& args) {
    engine::ProgressNode* progress = engine::ProgressNode::create(sprite);
    progress->setType(args.type);
    progress->setMidpoint(args.midpoint);
    progress->setBarChangeRate(args.barChangeRate);
    progress->setReverse(args.reverse);
    progress->setScale(sprite->getScaleX(), sprite->getScaleY());
    progress->setPosition(sprite->getPosition());
    progress->setRotation(sprite->getRotation());
    sprite->getParent()->add(progress);
    sprite->setVisible(false);
    return progress;
}

void iterateNode(engine::Node* node, const std::function<void(engine::Node*)>& f) {
    if (!node) return;
    // A copy, so that f may add or remove children while the loop runs. A child's own list is
    // taken after f has seen the child, so nodes that f puts below it are visited too.
    const auto children = node->getChildren();
    for (const auto& child : children) {
        f(child);
        iterateNode(child, f);
    }
}

void iterateParticles(engine::Node* node, const std::function<void(engine::Emitter*)>& f) {
    iterateNode(node, [&f](engine::Node* child) {
        if (auto* emitter = dynamic_cast<engine::Emitter*>(child)) f(emitter);
    });
}

void changeNodeParent(engine::Node* node, engine::Node* newParent) {
    // Detaching may drop the last other reference, so this one keeps the node alive until the new
    // parent has it.
    const engine::RefPtr<engine::Node> held = node;
    // Taken before detach, while the node still has the old parent to convert from.
    const engine::Vec2 place = node->getParent()->toWorld(node->getPosition());
    node->detach();
    newParent->add(node, 0);
    node->setPosition(newParent->toLocal(place));
}

}   // namespace zyrutils

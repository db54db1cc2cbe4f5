#pragma once

#include "engine/math/Vec.h"

#include <functional>

namespace engine {
class Emitter;
class Node;
class ProgressNode;
class Sprite;
}   // namespace engine

namespace zyrutils {

// As in engine::ProgressNode.
struct _ProgressArgs {
    engine::Vec2 midpoint, barChangeRate;
    bool reverse = false;
    int type = 0;
};

// Puts a progress bar with the sprite's picture in the sprite's place, and hides the sprite, which needs a parent.
engine::ProgressNode* createQxProgressTimeFromQxSprite(engine::Sprite* sprite, const _ProgressArgs& args);

// Calls `f` for everything below the node, parents before their children. `f` may change the tree.
void iterateNode(engine::Node* node, const std::function<void(engine::Node*)>& f);
void iterateParticles(engine::Node* node, const std::function<void(engine::Emitter*)>& f);

// Hands a node to another parent; on the screen it stays where it is, and its actions go on.
void changeNodeParent(engine::Node* node, engine::Node* newParent);

}   // namespace zyrutils

#pragma once

#include "engine/math/Math.h"

namespace engine {

class Node;

// Keeps drawing inside a rectangle of a node, whatever is drawn into: the window at any scale, or a canvas. May nest.
// For two draw calls round what is clipped. A turned rectangle clips by the upright box round it.
class ClipBox {
public:
    void set(const Rect& rect, const Mat4& transform);
    void begin();
    void end();

private:
    Vec3 _corners[4];   // in the world
    bool _wasClipping = false;
    int _oldBox[4] = {};
};

// Whether this point of the world lies outside the view of a clipping ancestor, so that nothing is seen or touched
// there.
bool isClippedAway(const Node* node, Vec2 point);

}   // namespace engine

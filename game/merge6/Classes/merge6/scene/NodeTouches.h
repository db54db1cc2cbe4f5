#pragma once

#include "engine/events/Touch.h"
#include "engine/math/Rect.h"
#include "engine/nodes/Node.h"

#include <functional>

// Touches of plain nodes, which need no control for it. What listens goes with its node.

using NodeTouchBegan = std::function<bool(engine::Touch*, engine::TouchEvent*)>;
using NodeTouchFollowed = std::function<void(engine::Touch*, engine::TouchEvent*)>;

// Edges count as inside. With `useSize` the area is `size`, else the node's own.
bool isTouchedInNode_TarnixLoader(const engine::Node* node, const engine::Touch* touch, bool useSize = false,
                                  engine::Size size = {});

// Functions may be empty.
void addSingleTouchListener_TarnixLoader(engine::Node* node, NodeTouchBegan began, NodeTouchFollowed moved,
                                         NodeTouchFollowed ended, NodeTouchFollowed cancelled, bool swallow);
// Keeps every touch from what is behind the node, or only those inside it. What `began` answers doesn't count.
void addSwallowTouchToNode_TarnixLoader(engine::Node* node, NodeTouchBegan began, NodeTouchFollowed ended,
                                        bool onlyInside, NodeTouchFollowed cancelled);
// Off: a touch that begins inside the node reaches neither its children nor what is behind it.
void setNodeUserEnable_TarnixLoader(engine::Node* node, bool enable);

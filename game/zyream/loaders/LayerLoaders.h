/*
 * Declares the loaders for layers: a base for the touch and accelerometer switches, and subclasses
 * that create a more special layer and add its properties.
 */
#pragma once

#include "engine/nodes/Layer.h"
#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"

namespace zyream {

// "QxLayer", and the base of the loaders of all screens.
class LayerLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
};

// Adds the blend function; the color itself is set by NodeLoader's handler for "color".
class LayerColorLoader : public LayerLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
};

// Takes two colors and two opacities, told apart by name; "color" and "opacity" still go on to
// NodeLoader.
class LayerGradientLoader : public LayerLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeColor3(const Property& property, engine::Color3 color) override;
    void onHandlePropTypeByte(const Property& property, uint8_t value) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
    void onHandlePropTypePoint(const Property& property, engine::Vec2 point) override;
};

// Its menus have no size until the file sets one.
class MenuLoader : public LayerLoader {
protected:
    // The result has to be a Layer, since the inherited handler for switches casts to it.
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
};

using BlockTouchLayerLoader = LoaderFor<QxBlockTouchLayer, LayerLoader>;

}   // namespace zyream

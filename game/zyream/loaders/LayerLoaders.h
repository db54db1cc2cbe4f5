#pragma once

#include "engine/nodes/Layer.h"
#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"

namespace zyream {

// "QxLayer", and the base of the loaders of all screens.
class LayerLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
};

class LayerColorLoader : public LayerLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
};

class LayerGradientLoader : public LayerLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeColor3(engine::Node* node, engine::Node* parent, const std::string& name, engine::Color3 color,
                                ZYRReader* reader) override;
    void onHandlePropTypeByte(engine::Node* node, engine::Node* parent, const std::string& name, uint8_t value,
                              ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
    void onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name, engine::Vec2 point,
                               ZYRReader* reader) override;
};

// Its menus have no size until the file sets one.
class MenuLoader : public LayerLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
};

using BlockTouchLayerLoader = LoaderFor<QxBlockTouchLayer, LayerLoader>;

}   // namespace zyream

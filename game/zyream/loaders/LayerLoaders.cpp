#include "game/zyream/loaders/LayerLoaders.h"

#include "engine/controls/Menu.h"
#include "game/zyream/loaders/Setters.h"

using namespace engine;

namespace zyream {

engine::Node* LayerLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Layer::create();
}

void LayerLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                                        ZYRReader* reader) {
    static constexpr Setter<Layer, bool> kSetters[] = {
        {"isTouchEnabled", &Layer::setTouchEnabled},
        {"isAccelerometerEnabled", &Layer::setAccelerometerEnabled},
    };
    // Older files carry switches for mouse and keyboard, which layers don't listen to.
    if (name == "isMouseEnabled" || name == "isKeyboardEnabled") return;
    if (!set(kSetters, node, name, check)) NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
}

engine::Node* LayerColorLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ColorLayer::create();
}

void LayerColorLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 engine::BlendFunc blend, ZYRReader* reader) {
    if (name != "blendFunc") return LayerLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
    static_cast<ColorLayer*>(node)->setBlendFunc(blend);
}

engine::Node* LayerGradientLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return GradientLayer::create();
}

void LayerGradientLoader::onHandlePropTypeColor3(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 engine::Color3 color, ZYRReader* reader) {
    static constexpr Setter<GradientLayer, Color3> kSetters[] = {
        {"startColor", &GradientLayer::setStartColor},
        {"endColor", &GradientLayer::setEndColor},
    };
    if (!set(kSetters, node, name, color)) LayerLoader::onHandlePropTypeColor3(node, parent, name, color, reader);
}

void LayerGradientLoader::onHandlePropTypeByte(engine::Node* node, engine::Node* parent, const std::string& name,
                                               uint8_t value, ZYRReader* reader) {
    static constexpr Setter<GradientLayer, uint8_t> kSetters[] = {
        {"startOpacity", &GradientLayer::setStartOpacity},
        {"endOpacity", &GradientLayer::setEndOpacity},
    };
    if (!set(kSetters, node, name, value)) LayerLoader::onHandlePropTypeByte(node, parent, name, value, reader);
}

void LayerGradientLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    engine::BlendFunc blend, ZYRReader* reader) {
    if (name != "blendFunc") return LayerLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
    static_cast<GradientLayer*>(node)->setBlendFunc(blend);
}

void LayerGradientLoader::onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name,
                                                engine::Vec2 point, ZYRReader* reader) {
    if (name != "vector") return LayerLoader::onHandlePropTypePoint(node, parent, name, point, reader);
    static_cast<GradientLayer*>(node)->setVector(point);
}

engine::Node* MenuLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    Menu* menu = Menu::create();
    if (menu) menu->setContentSize({});
    return menu;
}

}   // namespace zyream

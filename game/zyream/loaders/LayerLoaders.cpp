/*
 * Creates plain, colored and gradient layers and menus for a scene file, and sets the properties
 * that these have beyond a node's. Handlers try their own names first and then hand the property
 * to the base class, so position, size and the like are left to NodeLoader. Menus reuse the
 * layer's handlers and differ only in how they are created.
 */
#include "game/zyream/loaders/LayerLoaders.h"

#include "engine/controls/Menu.h"
#include "game/zyream/loaders/Setters.h"

using namespace engine;

namespace zyream {

engine::Node* LayerLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Layer::create();
}

// The early return for the old switches also keeps them out of the custom properties, where
// NodeLoader would store a switch it doesn't know.
void LayerLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    static constexpr Setter<Layer, bool> kSetters[] = {
        {"isTouchEnabled", &Layer::setTouchEnabled},
        {"isAccelerometerEnabled", &Layer::setAccelerometerEnabled},
    };
    // Older files carry switches for mouse and keyboard, which layers don't listen to.
    if (property.name == "isMouseEnabled" || property.name == "isKeyboardEnabled") return;
    if (!set(kSetters, property, check)) NodeLoader::onHandlePropTypeCheck(property, check);
}

engine::Node* LayerColorLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ColorLayer::create();
}

void LayerColorLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    if (property.name != "blendFunc") return LayerLoader::onHandlePropTypeBlendFunc(property, blend);
    static_cast<ColorLayer*>(property.node)->setBlendFunc(blend);
}

engine::Node* LayerGradientLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return GradientLayer::create();
}

void LayerGradientLoader::onHandlePropTypeColor3(const Property& property, engine::Color3 color) {
    static constexpr Setter<GradientLayer, Color3> kSetters[] = {
        {"startColor", &GradientLayer::setStartColor},
        {"endColor", &GradientLayer::setEndColor},
    };
    if (!set(kSetters, property, color)) LayerLoader::onHandlePropTypeColor3(property, color);
}

void LayerGradientLoader::onHandlePropTypeByte(const Property& property, uint8_t value) {
    static constexpr Setter<GradientLayer, uint8_t> kSetters[] = {
        {"startOpacity", &GradientLayer::setStartOpacity},
        {"endOpacity", &GradientLayer::setEndOpacity},
    };
    if (!set(kSetters, property, value)) LayerLoader::onHandlePropTypeByte(property, value);
}

// Handled here as well as in LayerColorLoader, because this class derives from LayerLoader and has
// to cast to GradientLayer.
void LayerGradientLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    if (property.name != "blendFunc") return LayerLoader::onHandlePropTypeBlendFunc(property, blend);
    static_cast<GradientLayer*>(property.node)->setBlendFunc(blend);
}

void LayerGradientLoader::onHandlePropTypePoint(const Property& property, engine::Vec2 point) {
    // A point with another name, such as "anchorPoint", goes on up to NodeLoader.
    if (property.name != "vector") return LayerLoader::onHandlePropTypePoint(property, point);
    static_cast<GradientLayer*>(property.node)->setVector(point);
}

engine::Node* MenuLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    Menu* menu = Menu::create();
    // This runs before the file's properties are applied, so a "contentSize" in the file still
    // replaces the empty size. A null menu is handed on as it is.
    if (menu) menu->setContentSize({});
    return menu;
}

}   // namespace zyream

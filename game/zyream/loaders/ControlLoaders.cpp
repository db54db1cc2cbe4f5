#include "game/zyream/loaders/ControlLoaders.h"

#include "engine/controls/Button.h"
#include "engine/controls/Menu.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/reader/LocalizationMgr.h"

using namespace engine;

namespace zyream {

namespace {

// The state that "PROPERTY|1" to "PROPERTY|3" is for; 0 for any other name.
int stateOf(const std::string& name, std::string_view property) {
    if (name.size() != property.size() + 2 || !name.starts_with(property) || name[property.size()] != '|') return 0;
    switch (name.back()) {
    case '1': return Control::normal;
    case '2': return Control::highlighted;
    case '3': return Control::disabled;
    default: return 0;
    }
}

}   // namespace

engine::Node* MenuItemImageLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ImageItem::create();
}

void MenuItemImageLoader::onHandlePropTypeBlock(engine::Node* node, engine::Node* parent, const std::string& name,
                                                const BlockData* block, ZYRReader* reader) {
    if (name != "block") return NodeLoader::onHandlePropTypeBlock(node, parent, name, block, reader);
    if (block) static_cast<ImageItem*>(node)->setCallback(boundTo(block->target, block->function));
}

void MenuItemImageLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                                bool check, ZYRReader* reader) {
    if (name != "isEnabled") return NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    static_cast<ImageItem*>(node)->setEnabled(check);
}

void MenuItemImageLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                                      engine::SpriteFrame* frame, ZYRReader* reader) {
    static constexpr Setter<ImageItem, SpriteFrame*> kSetters[] = {
        {"normalSpriteFrame", &ImageItem::setNormalFrame},
        {"selectedSpriteFrame", &ImageItem::setSelectedFrame},
        {"disabledSpriteFrame", &ImageItem::setDisabledFrame},
    };
    if (!set(kSetters, node, name, frame)) NodeLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
}

void ControlLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                                          ZYRReader* reader) {
    static constexpr Setter<Control, bool> kSetters[] = {
        {"enabled", &Control::setEnabled},
        {"selected", &Control::setSelected},
    };
    if (!set(kSetters, node, name, check)) NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
}

void ControlLoader::onHandlePropTypeBlockControl(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 const BlockControlData* block, ZYRReader* reader) {
    if (name != "qxControl") return NodeLoader::onHandlePropTypeBlockControl(node, parent, name, block, reader);
    static_cast<Control*>(node)->addTarget(block->target, block->function, uint32_t(block->controlEvents));
}

engine::Node* ControlButtonLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Button::create();
}

void ControlButtonLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                                bool check, ZYRReader* reader) {
    if (name != "zoomOnTouchDown") return ControlLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    static_cast<Button*>(node)->setZoomOnTouchDown(check);
}

void ControlButtonLoader::onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 const std::string& text, ZYRReader* reader) {
    const int state = stateOf(name, "title");
    if (!state) return ControlLoader::onHandlePropTypeString(node, parent, name, text, reader);
    static_cast<Button*>(node)->setTitle(text, state);
}

void ControlButtonLoader::onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                                  const std::string& font, ZYRReader* reader) {
    const int state = stateOf(name, "titleTTF");
    if (!state) return ControlLoader::onHandlePropTypeFontTTF(node, parent, name, font, reader);
    static_cast<Button*>(node)->setTitleFont(font, state);
}

void ControlButtonLoader::onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name,
                                                     float value, ZYRReader* reader) {
    const int state = stateOf(name, "titleTTFSize");
    if (!state) return ControlLoader::onHandlePropTypeFloatScale(node, parent, name, value, reader);
    static_cast<Button*>(node)->setTitleSize(value, state);
}

void ControlButtonLoader::onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name,
                                                engine::Vec2 point, ZYRReader* reader) {
    if (name != "labelAnchorPoint") return ControlLoader::onHandlePropTypePoint(node, parent, name, point, reader);
    static_cast<Button*>(node)->setLabelAnchorPoint(point);
}

void ControlButtonLoader::onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name,
                                               engine::Size size, ZYRReader* reader) {
    if (name != "preferedSize") return ControlLoader::onHandlePropTypeSize(node, parent, name, size, reader);
    static_cast<Button*>(node)->setPreferredSize(size);
}

void ControlButtonLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                                      engine::SpriteFrame* frame, ZYRReader* reader) {
    const int state = stateOf(name, "backgroundSpriteFrame");
    if (!state) return ControlLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    static_cast<Button*>(node)->setBackgroundFrame(frame, state);
}

void ControlButtonLoader::onHandlePropTypeColor3(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 engine::Color3 color, ZYRReader* reader) {
    const int state = stateOf(name, "titleColor");
    if (!state) return ControlLoader::onHandlePropTypeColor3(node, parent, name, color, reader);
    static_cast<Button*>(node)->setTitleColor(color, state);
}

void ControlButtonLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                                float value, ZYRReader* reader) {
    if (name != "scaleRatio") return ControlLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
    static_cast<Button*>(node)->setScaleRatio(value);
}

void ControlButtonLoader::onHandlePropTypeLocalization(engine::Node* node, engine::Node* parent,
                                                       const std::string& name, const engine::LocalizationModel& model,
                                                       ZYRReader* reader) {
    if (name != "localization") return ControlLoader::onHandlePropTypeLocalization(node, parent, name, model, reader);
    auto* button = static_cast<Button*>(node);
    button->setLocalizationModel(model);
    if (model.localized) button->setTitle(LocalizationMgr::getInstance()->getString(model));
}

engine::Node* ZYRNodeButtonLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ZYRNodeButton::create();
}

void ZYRNodeButtonLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                                bool check, ZYRReader* reader) {
    if (name != "zoomOnTouchDown") return ControlLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    static_cast<ZYRNodeButton*>(node)->setZoomOnTouchDown(check);
}

void ZYRNodeButtonLoader::onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name,
                                               engine::Size size, ZYRReader* reader) {
    if (name != "preferedSize") return ControlLoader::onHandlePropTypeSize(node, parent, name, size, reader);
    static_cast<ZYRNodeButton*>(node)->setPreferredSize(size);
}

void ZYRNodeButtonLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                                float value, ZYRReader* reader) {
    if (name != "scaleRatio") return ControlLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
    static_cast<ZYRNodeButton*>(node)->setScaleRatio(value);
}

}   // namespace zyream

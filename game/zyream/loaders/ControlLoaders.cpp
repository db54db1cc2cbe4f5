/*
 * Creates menu items and two kinds of button for a scene file and applies their properties.
 * NodeLoader converts each value and calls the handler for its kind; a handler here compares the
 * name and either sets the value on the node or passes the property to its base class. For buttons
 * that chain runs over ControlLoader to NodeLoader. The casts rest on createNode of the same
 * loader having made a node of the right type.
 */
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
    // The length must fit exactly, so that "titleTTF|1" isn't taken for "title". For "title" a
    // name needs 5 + 2 characters: "title|2" has them, with the bar at index 5 and the digit last,
    // and gives highlighted. Callers read 0 as no match, which rests on the three states not being
    // 0.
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

void MenuItemImageLoader::onHandlePropTypeBlock(const Property& property, const BlockData* block) {
    if (property.name != "block") return NodeLoader::onHandlePropTypeBlock(property, block);
    // The block is null when no function was found; the item then keeps the callback it has.
    if (block) static_cast<ImageItem*>(property.node)->setCallback(boundTo(block->target, block->function));
}

void MenuItemImageLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "isEnabled") return NodeLoader::onHandlePropTypeCheck(property, check);
    static_cast<ImageItem*>(property.node)->setEnabled(check);
}

void MenuItemImageLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    static constexpr Setter<ImageItem, SpriteFrame*> kSetters[] = {
        {"normalSpriteFrame", &ImageItem::setNormalFrame},
        {"selectedSpriteFrame", &ImageItem::setSelectedFrame},
        {"disabledSpriteFrame", &ImageItem::setDisabledFrame},
    };
    // The table picks the setter by name; a frame under another name goes on to NodeLoader.
    if (!set(kSetters, property, frame)) NodeLoader::onHandlePropTypeSpriteFrame(property, frame);
}

void ControlLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    static constexpr Setter<Control, bool> kSetters[] = {
        {"enabled", &Control::setEnabled},
        {"selected", &Control::setSelected},
    };
    // Names outside the table go on to NodeLoader, which knows "visible" and keeps unknown
    // switches as custom properties.
    if (!set(kSetters, property, check)) NodeLoader::onHandlePropTypeCheck(property, check);
}

void ControlLoader::onHandlePropTypeBlockControl(const Property& property, const BlockControlData* block) {
    if (property.name != "qxControl") return NodeLoader::onHandlePropTypeBlockControl(property, block);
    // NodeLoader::handleProperties skips this handler when no function was found, so the block
    // isn't null here.
    static_cast<Control*>(property.node)->addTarget(block->target, block->function, uint32_t(block->controlEvents));
}

engine::Node* ControlButtonLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Button::create();
}

void ControlButtonLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "zoomOnTouchDown") return ControlLoader::onHandlePropTypeCheck(property, check);
    static_cast<Button*>(property.node)->setZoomOnTouchDown(check);
}

void ControlButtonLoader::onHandlePropTypeString(const Property& property, const std::string& text) {
    const int state = stateOf(property.name, "title");
    // State 0 means that the name is no title for any of the states, so the base class gets it.
    if (!state) return ControlLoader::onHandlePropTypeString(property, text);
    static_cast<Button*>(property.node)->setTitle(text, state);
}

void ControlButtonLoader::onHandlePropTypeFontTTF(const Property& property, const std::string& font) {
    const int state = stateOf(property.name, "titleTTF");
    if (!state) return ControlLoader::onHandlePropTypeFontTTF(property, font);
    static_cast<Button*>(property.node)->setTitleFont(font, state);
}

void ControlButtonLoader::onHandlePropTypeFloatScale(const Property& property, float value) {
    // "titleTTFSize|3" gives the size for the disabled state. It comes as a FloatScale value,
    // while "scaleRatio" comes as a plain Float, so the two arrive in different handlers.
    const int state = stateOf(property.name, "titleTTFSize");
    if (!state) return ControlLoader::onHandlePropTypeFloatScale(property, value);
    static_cast<Button*>(property.node)->setTitleSize(value, state);
}

void ControlButtonLoader::onHandlePropTypePoint(const Property& property, engine::Vec2 point) {
    // This point is for the label inside the button; the button's own "anchorPoint" goes on to
    // NodeLoader.
    if (property.name != "labelAnchorPoint") return ControlLoader::onHandlePropTypePoint(property, point);
    static_cast<Button*>(property.node)->setLabelAnchorPoint(point);
}

void ControlButtonLoader::onHandlePropTypeSize(const Property& property, engine::Size size) {
    // Compared letter for letter, in just this spelling. Any other name, "contentSize" among them,
    // goes to the base class.
    if (property.name != "preferedSize") return ControlLoader::onHandlePropTypeSize(property, size);
    static_cast<Button*>(property.node)->setPreferredSize(size);
}

void ControlButtonLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    const int state = stateOf(property.name, "backgroundSpriteFrame");
    if (!state) return ControlLoader::onHandlePropTypeSpriteFrame(property, frame);
    static_cast<Button*>(property.node)->setBackgroundFrame(frame, state);
}

void ControlButtonLoader::onHandlePropTypeColor3(const Property& property, engine::Color3 color) {
    const int state = stateOf(property.name, "titleColor");
    if (!state) return ControlLoader::onHandlePropTypeColor3(property, color);
    static_cast<Button*>(property.node)->setTitleColor(color, state);
}

void ControlButtonLoader::onHandlePropTypeFloat(const Property& property, float value) {
    // A float with another name isn't lost: NodeLoader keeps it among the custom properties.
    if (property.name != "scaleRatio") return ControlLoader::onHandlePropTypeFloat(property, value);
    static_cast<Button*>(property.node)->setScaleRatio(value);
}

void ControlButtonLoader::onHandlePropTypeLocalization(const Property& property,
                                                       const engine::LocalizationModel& model) {
    if (property.name != "localization") return ControlLoader::onHandlePropTypeLocalization(property, model);
    auto* button = static_cast<Button*>(property.node);
    button->setLocalizationModel(model);
    // The model is stored on the button even when localized is false, and the title is then left
    // as it is. Otherwise the text is looked up now, so a title property that stands later in the
    // file is applied after it.
    if (model.localized) button->setTitle(LocalizationMgr::getInstance()->getString(model));
}

engine::Node* ZYRNodeButtonLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ZYRNodeButton::create();
}

void ZYRNodeButtonLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "zoomOnTouchDown") return ControlLoader::onHandlePropTypeCheck(property, check);
    static_cast<ZYRNodeButton*>(property.node)->setZoomOnTouchDown(check);
}

void ZYRNodeButtonLoader::onHandlePropTypeSize(const Property& property, engine::Size size) {
    if (property.name != "preferedSize") return ControlLoader::onHandlePropTypeSize(property, size);
    static_cast<ZYRNodeButton*>(property.node)->setPreferredSize(size);
}

void ZYRNodeButtonLoader::onHandlePropTypeFloat(const Property& property, float value) {
    if (property.name != "scaleRatio") return ControlLoader::onHandlePropTypeFloat(property, value);
    static_cast<ZYRNodeButton*>(property.node)->setScaleRatio(value);
}

}   // namespace zyream

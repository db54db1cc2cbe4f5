/*
 * Lays out a title and a background inside a control, chosen by its state. The setters store what
 * a state says in _looks and call requestLayout(), which resolves the present state through pick()
 * and getBackground(), sizes the button and places its parts. Changes of state come through
 * Control's setters, which call the same virtual requestLayout(); the overrides here then update
 * the press zoom, which visit() applies.
 */
#include "engine/controls/Button.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr float kTitleSize = 20;

// Behind what a scene puts on the button.
constexpr int kBackgroundZ = -2, kTitleZ = -1;

}   // namespace

Button* Button::create() {
    return createRef<Button>();
}

Button* Button::create(NineSlice* background) {
    Button* button = create();
    if (button) button->setBackground(background);
    return button;
}

Button* Button::create(const std::string& title, const std::string& font, float size) {
    Button* button = create();
    if (!button) return nullptr;
    button->setTitleFont(font);
    button->setTitleSize(size);
    button->setTitle(title);
    return button;
}

bool Button::init() {
    if (!Control::init()) return false;
    setIgnoreAnchorPointForPosition(false);
    setAnchorPoint({0.5f, 0.5f});
    setCascadeOpacityEnabled(true);
    setCascadeColorEnabled(true);
    // Until the label exists requestLayout() returns at once. The closing setPreferredSize() runs
    // the first layout.
    _title = Label::create();
    add(_title, kTitleZ);
    setPreferredSize({});
    return true;
}

// The fallback works member by member: a highlighted look with only a colour still takes title and
// font from the normal one.
template <class T> T Button::pick(int state, std::optional<T> Look::*member, T otherwise) const {
    for (const int from : {state, int(normal)}) {
        const auto look = _looks.find(from);
        if (look != _looks.end() && look->second.*member) return *(look->second.*member);
    }
    return otherwise;
}

void Button::setTitle(const std::string& title, int state) {
    _looks[state].title = title;
    requestLayout();
}

std::string Button::getTitle(int state) const {
    return pick(state, &Look::title, std::string());
}

void Button::setTitleFont(const std::string& font, int state) {
    _looks[state].font = font;
    requestLayout();
}

void Button::setTitleSize(float size, int state) {
    _looks[state].titleSize = size;
    requestLayout();
}

void Button::setTitleColor(Color3 color, int state) {
    _looks[state].titleColor = color;
    requestLayout();
}

Color3 Button::getTitleColor(int state) const {
    return pick(state, &Look::titleColor, Color3());
}

void Button::setBackground(NineSlice* background, int state) {
    Look& look = _looks[state];
    // Setting the same node again must not replace backgroundSize, as layout may have stretched
    // the node by now.
    if (look.background == background) return;
    const RefPtr<NineSlice> old = std::exchange(look.background, background);
    const auto usesOld = [&](const auto& entry) { return entry.second.background == old; };
    // One node may serve several states, so it leaves only when no look uses it any more.
    if (old && std::none_of(_looks.begin(), _looks.end(), usesOld)) old->leave();
    if (background) {
        look.backgroundSize = background->getContentSize();
        add(background, kBackgroundZ);
    }
    requestLayout();
}

void Button::setBackgroundFrame(SpriteFrame* frame, int state) {
    if (frame) setBackground(NineSlice::fromFrame(frame), state);
}

NineSlice* Button::getBackground(int state) const {
    for (const int from : {state, int(normal)}) {
        const auto look = _looks.find(from);
        if (look != _looks.end() && look->second.background) return look->second.background;
    }
    return nullptr;
}

void Button::setPreferredSize(Size size) {
    _preferred = size;
    requestLayout();
}

void Button::setLabelAnchorPoint(Vec2 anchor) {
    _labelAnchor = anchor;
    requestLayout();
}

void Button::setEnabled(bool enabled) {
    Control::setEnabled(enabled);
    zoom();
}

void Button::setSelected(bool selected) {
    Control::setSelected(selected);
    zoom();
}

void Button::setHighlighted(bool highlighted) {
    Control::setHighlighted(highlighted);
    zoom();
}

void Button::requestLayout() {
    if (!_title) return;
    const int state = getState();
    const std::string font = pick(state, &Look::font, std::string());
    const float size = pick(state, &Look::titleSize, kTitleSize);
    if (font != _title->getFontName() || size != _title->getFontSize()) _title->setFont(font, size);
    _title->setString(getTitle(state));
    _title->setColor(getTitleColor(state));

    NineSlice* background = getBackground(state);
    Size box = _preferred;
    // Without a preferred size the box takes the larger of title and background on each axis: a
    // title of 80 by 24 on a background of 60 by 40 gives 80 by 40. The recorded size is used
    // because the node's present one comes from the last layout.
    if (box == Size()) {
        box = _title->getContentSize();
        for (const auto& [_, look] : _looks) {
            if (!background || look.background != background) continue;
            box = {std::max(box.width, look.backgroundSize.width), std::max(box.height, look.backgroundSize.height)};
        }
    }
    // The base's version is called by name: the override in this class leads to setPreferredSize()
    // and back here without end.
    Control::setContentSize(box);
    const Vec2 center = Rect(Vec2(), box).center();
    _title->setAnchorPoint(_labelAnchor);
    _title->setPosition(center);
    // Backgrounds of other states stay children and are only hidden.
    for (const auto& [_, look] : _looks)
        if (look.background) look.background->setVisible(look.background == background);
    if (!background) return;
    background->setPreferredSize(box);
    background->setAnchorPoint({0.5f, 0.5f});
    background->setPosition(center);
}

// A selected button doesn't zoom, though selection has no look of its own.
void Button::zoom() {
    _pressZoom.set(_zoom && isHighlighted() && isEnabled() && !isSelected(), _scaleRatio);
}

// The zoom goes into a copy of the parent's transform, so the button's own scale isn't written to.
void Button::visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) {
    Mat4 grown = parentTransform;
    _pressZoom.apply(grown, flags);
    Control::visit(renderer, grown, flags);
}

// The base may take the highlight off, which ends in zoom(), so the reset comes last.
void Button::onExit() {
    Control::onExit();
    _pressZoom.reset();
}

}   // namespace engine

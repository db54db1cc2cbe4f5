/*
 * Creates check boxes, sliders and edit boxes and applies their pictures, values and callbacks.
 * Handlers match the property's name and pass unknown ones to WidgetLoader, which adds the
 * "bright" switch and leaves the rest to NodeLoader. Callbacks arrive as a name and a target;
 * functionFor looks the name up through the resolver and binds the result to the target before the
 * widget gets it. Pictures arrive as a list, where the position decides which part of the widget
 * gets which one.
 */
#include "game/zyream/loaders/WidgetLoaders.h"

#include "engine/controls/Widgets.h"
#include "game/zyream/loaders/Bindings.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/nodes/ZYREditBox.h"

#include <cmath>

using namespace engine;

namespace zyream {

namespace {

// Tells the widget whether the path names a sprite frame or an image file, which the path alone
// doesn't show.
PictureKind kindOf(const FramePath& path) {
    return path.isFrame ? PictureKind::spriteFrame : PictureKind::imageFile;
}

// A name that nobody knows gives an empty function, which then replaces what was set before.
template <class Member>
auto functionFor(const CallbacksData& callback, const ZYRReader* reader,
                 Member (ZYRSelectorResolver::*question)(Ref*, const std::string&)) {
    // The question is the resolver method to ask, so one template serves the three kinds of
    // widget, and the compiler takes the function's type from it. The lookup comes first, then the
    // tie to the same target.
    return boundTo(callback.target, resolve(question, callback.target, callback.name, reader));
}

}   // namespace

void WidgetLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    if (property.name != "bright") return NodeLoader::onHandlePropTypeIntegerLabeled(property, value);
    // An edit box has one picture for both.
    if (auto* widget = dynamic_cast<Widget*>(property.node)) widget->setBright(value != 0);
}

engine::Node* CheckBoxLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return CheckBox::create();
}

void CheckBoxLoader::onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) {
    auto* box = static_cast<CheckBox*>(property.node);
    // Fills consecutive pictures starting at first. A short list leaves the remaining pictures as
    // they were, and entries beyond count are ignored: two paths for "backgrounds" load the first
    // two of its three pictures.
    const auto loadFrom = [&](int first, int count) {
        for (int i = 0; i < count && i < int(frames.size()); ++i)
            box->loadPicture(CheckBox::Picture(first + i), frames[i].path, kindOf(frames[i]));
    };
    if (property.name == "backgrounds") return loadFrom(CheckBox::background, 3);
    if (property.name == "frontCross") return loadFrom(CheckBox::frontCross, 2);
    WidgetLoader::onHandlePropTypeFrameSet(property, frames);
}

void CheckBoxLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "isSelected") return WidgetLoader::onHandlePropTypeCheck(property, check);
    static_cast<CheckBox*>(property.node)->setSelected(check);
}

void CheckBoxLoader::onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) {
    // Stops before the name is looked at, so a missing callback neither clears the present one nor
    // reaches the base class.
    if (!callback) return;
    if (property.name != "clickEvent") return WidgetLoader::onHandlePropTypeCallbacks(property, callback);
    static_cast<CheckBox*>(property.node)
        ->setCallback(functionFor(*callback, property.reader, &ZYRSelectorResolver::onResolveZYRUICheckBoxSelector));
}

engine::Node* SliderLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    Slider* slider = Slider::create();
    // Turns off the slider's adapting to size, before its pictures are loaded.
    if (slider) slider->setAdaptSize(false);
    return slider;
}

void SliderLoader::onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) {
    auto* slider = static_cast<Slider*>(property.node);
    if (property.name == "bar") {
        // The first path is the bar and the second the progress bar. Either step is skipped when
        // the list is too short.
        if (frames.size() > 0) slider->loadBar(frames[0].path, kindOf(frames[0]));
        if (frames.size() > 1) slider->loadProgressBar(frames[1].path, kindOf(frames[1]));
    } else if (property.name == "ball") {
        if (frames.empty()) return;
        // The one picture is used for every state of the ball, from 0 up to ballCount.
        for (int ball = 0; ball < Slider::ballCount; ++ball)
            slider->loadBall(Slider::Ball(ball), frames[0].path, kindOf(frames[0]));
    } else {
        WidgetLoader::onHandlePropTypeFrameSet(property, frames);
    }
}

// For "percent" the number is used as it is, so 40 sets 40. Under another name it becomes a bool,
// 0 being false and 100 true, and takes the route of the check properties.
void SliderLoader::onHandlePropTypePercent(const Property& property, int percent) {
    // Files store some of a slider's switches as percentages.
    if (property.name != "percent") return onHandlePropTypeCheck(property, percent != 0);
    static_cast<Slider*>(property.node)->setPercent(percent);
}

void SliderLoader::onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) {
    if (!callback) return;
    if (property.name != "valueEvent") return WidgetLoader::onHandlePropTypeCallbacks(property, callback);
    // Binds through the resolver's slider question, so the function has the type that a slider
    // calls.
    static_cast<Slider*>(property.node)
        ->setCallback(functionFor(*callback, property.reader, &ZYRSelectorResolver::onResolveZYRUISliderSelector));
}

engine::Node* EditBoxLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return createRef<ZYREditBox>();
}

void EditBoxLoader::onHandlePropTypeString(const Property& property, const std::string& text) {
    // These two names are handled here; others continue to the base class.
    if (property.name == "placeHolder") return static_cast<ZYREditBox*>(property.node)->setPlaceHolder(text);
    if (property.name == "text") return static_cast<ZYREditBox*>(property.node)->setText(text);
    WidgetLoader::onHandlePropTypeString(property, text);
}

void EditBoxLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    if (property.name != "inputMode") return WidgetLoader::onHandlePropTypeIntegerLabeled(property, value);
    static_cast<ZYREditBox*>(property.node)->setInputMode(value);
}

void EditBoxLoader::onHandlePropTypeFontTTF(const Property& property, const std::string& font) {
    if (property.name != "fontName") return WidgetLoader::onHandlePropTypeFontTTF(property, font);
    static_cast<ZYREditBox*>(property.node)->setFontName(font);
}

void EditBoxLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "password") return WidgetLoader::onHandlePropTypeCheck(property, check);
    // Only a true sets the flag. A false leaves the input flag as it is and doesn't clear it.
    if (check) static_cast<ZYREditBox*>(property.node)->setInputFlag(EditBox::password);
}

void EditBoxLoader::onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) {
    if (property.name != "background") return WidgetLoader::onHandlePropTypeFrameSet(property, frames);
    // One background is taken, from the first path; an empty list keeps the present one.
    if (!frames.empty())
        static_cast<ZYREditBox*>(property.node)->loadBackgroundTexture(frames[0].path, kindOf(frames[0]));
}

void EditBoxLoader::onHandlePropTypeColor4(const Property& property, engine::Color4 color) {
    if (property.name != "fontColor") return WidgetLoader::onHandlePropTypeColor4(property, color);
    static_cast<ZYREditBox*>(property.node)->setFontColor(color);
}

void EditBoxLoader::onHandlePropTypeFloatScale(const Property& property, float value) {
    if (property.name != "fontSize") return WidgetLoader::onHandlePropTypeFloatScale(property, value);
    // Drops the fraction, so 18.7 becomes 18 and not 19.
    static_cast<ZYREditBox*>(property.node)->setFontSize(std::trunc(value));
}

void EditBoxLoader::onHandlePropTypeFloat(const Property& property, float value) {
    static constexpr Setter<ZYREditBox, float> kSetters[] = {
        {"insetLeft", &ZYREditBox::setInsetLeft},
        {"insetTop", &ZYREditBox::setInsetTop},
        {"insetRight", &ZYREditBox::setInsetRight},
        {"insetBottom", &ZYREditBox::setInsetBottom},
    };
    // The four insets are found by name in the table, and set returns false for other names, which
    // then go up.
    if (!set(kSetters, property, value)) WidgetLoader::onHandlePropTypeFloat(property, value);
}

void EditBoxLoader::onHandlePropTypeInteger(const Property& property, int value) {
    if (property.name != "maxLength") return WidgetLoader::onHandlePropTypeInteger(property, value);
    static_cast<ZYREditBox*>(property.node)->setMaxLength(value);
}

void EditBoxLoader::onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) {
    if (!callback) return;
    // Two events share this handler, and the flag remembers which of them it is for the choice at
    // the end.
    const bool isChange = property.name == "textChangedEvent";
    if (!isChange && property.name != "returnEvent") return WidgetLoader::onHandlePropTypeCallbacks(property, callback);
    auto* box = static_cast<ZYREditBox*>(property.node);
    // Whichever event comes first creates the delegate and hands it to the box; the second finds
    // it there, so both functions end up in one object.
    if (!box->getDelegate()) box->ownDelegate(std::make_unique<ZYREditBoxDelegate>());
    auto* delegate = dynamic_cast<ZYREditBoxDelegate*>(box->getDelegate());
    // A delegate of another kind is left in place, and the event is then not bound.
    if (!delegate) return;
    // Looked up once the delegate is known to fit, then moved into the slot for its event.
    auto function = functionFor(*callback, property.reader, &ZYRSelectorResolver::onResolveZYRUIEditBoxSelector);
    if (isChange)
        delegate->setTextChangeEvent(std::move(function));
    else
        delegate->setReturnEvent(std::move(function));
}

}   // namespace zyream

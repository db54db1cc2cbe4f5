#include "game/zyream/loaders/WidgetLoaders.h"

#include "engine/controls/Widgets.h"
#include "game/zyream/loaders/Bindings.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/nodes/ZYREditBox.h"

#include <cmath>

using namespace engine;

namespace zyream {

namespace {

PictureKind kindOf(const FramePath& path) {
    return path.isFrame ? PictureKind::spriteFrame : PictureKind::imageFile;
}

// A name that nobody knows gives an empty function, which then replaces what was set before.
template <class Member>
auto functionFor(const CallbacksData& callback, const ZYRReader* reader,
                 Member (ZYRSelectorResolver::*question)(Ref*, const std::string&)) {
    return boundTo(callback.target, resolve(question, callback.target, callback.name, reader));
}

}   // namespace

void WidgetLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name,
                                                  int value, ZYRReader* reader) {
    if (name != "bright") return NodeLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
    if (auto* widget = dynamic_cast<Widget*>(node)) widget->setBright(value != 0);
}

engine::Node* CheckBoxLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return CheckBox::create();
}

void CheckBoxLoader::onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const std::vector<FramePath>& frames, ZYRReader* reader) {
    auto* box = static_cast<CheckBox*>(node);
    const auto loadFrom = [&](int first, int count) {
        for (int i = 0; i < count && i < int(frames.size()); ++i)
            box->loadPicture(CheckBox::Picture(first + i), frames[i].path, kindOf(frames[i]));
    };
    if (name == "backgrounds") return loadFrom(CheckBox::background, 3);
    if (name == "frontCross") return loadFrom(CheckBox::frontCross, 2);
    WidgetLoader::onHandlePropTypeFrameSet(node, parent, name, frames, reader);
}

void CheckBoxLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                           bool check, ZYRReader* reader) {
    if (name != "isSelected") return WidgetLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    static_cast<CheckBox*>(node)->setSelected(check);
}

void CheckBoxLoader::onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                               const CallbacksData* callback, ZYRReader* reader) {
    if (!callback) return;
    if (name != "clickEvent") return WidgetLoader::onHandlePropTypeCallbacks(node, parent, name, callback, reader);
    static_cast<CheckBox*>(node)->setCallback(
        functionFor(*callback, reader, &ZYRSelectorResolver::onResolveZYRUICheckBoxSelector));
}

engine::Node* SliderLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    Slider* slider = Slider::create();
    if (slider) slider->setAdaptSize(false);
    return slider;
}

void SliderLoader::onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                            const std::vector<FramePath>& frames, ZYRReader* reader) {
    auto* slider = static_cast<Slider*>(node);
    if (name == "bar") {
        if (frames.size() > 0) slider->loadBar(frames[0].path, kindOf(frames[0]));
        if (frames.size() > 1) slider->loadProgressBar(frames[1].path, kindOf(frames[1]));
    } else if (name == "ball") {
        if (frames.empty()) return;
        for (int ball = 0; ball < Slider::ballCount; ++ball)
            slider->loadBall(Slider::Ball(ball), frames[0].path, kindOf(frames[0]));
    } else {
        WidgetLoader::onHandlePropTypeFrameSet(node, parent, name, frames, reader);
    }
}

void SliderLoader::onHandlePropTypePercent(engine::Node* node, engine::Node* parent, const std::string& name,
                                           int percent, ZYRReader* reader) {
    // Files store some of a slider's switches as percentages.
    if (name != "percent") return onHandlePropTypeCheck(node, parent, name, percent != 0, reader);
    static_cast<Slider*>(node)->setPercent(percent);
}

void SliderLoader::onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                             const CallbacksData* callback, ZYRReader* reader) {
    if (!callback) return;
    if (name != "valueEvent") return WidgetLoader::onHandlePropTypeCallbacks(node, parent, name, callback, reader);
    static_cast<Slider*>(node)->setCallback(
        functionFor(*callback, reader, &ZYRSelectorResolver::onResolveZYRUISliderSelector));
}

engine::Node* EditBoxLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return createRef<ZYREditBox>();
}

void EditBoxLoader::onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                           const std::string& text, ZYRReader* reader) {
    if (name == "placeHolder") return static_cast<ZYREditBox*>(node)->setPlaceHolder(text);
    if (name == "text") return static_cast<ZYREditBox*>(node)->setText(text);
    WidgetLoader::onHandlePropTypeString(node, parent, name, text, reader);
}

void EditBoxLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name,
                                                   int value, ZYRReader* reader) {
    if (name != "inputMode") return WidgetLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
    static_cast<ZYREditBox*>(node)->setInputMode(value);
}

void EditBoxLoader::onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                            const std::string& font, ZYRReader* reader) {
    if (name != "fontName") return WidgetLoader::onHandlePropTypeFontTTF(node, parent, name, font, reader);
    static_cast<ZYREditBox*>(node)->setFontName(font);
}

void EditBoxLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                                          ZYRReader* reader) {
    if (name != "password") return WidgetLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    if (check) static_cast<ZYREditBox*>(node)->setInputFlag(EditBox::password);
}

void EditBoxLoader::onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                             const std::vector<FramePath>& frames, ZYRReader* reader) {
    if (name != "background") return WidgetLoader::onHandlePropTypeFrameSet(node, parent, name, frames, reader);
    if (!frames.empty()) static_cast<ZYREditBox*>(node)->loadBackgroundTexture(frames[0].path, kindOf(frames[0]));
}

void EditBoxLoader::onHandlePropTypeColor4(engine::Node* node, engine::Node* parent, const std::string& name,
                                           engine::Color4 color, ZYRReader* reader) {
    if (name != "fontColor") return WidgetLoader::onHandlePropTypeColor4(node, parent, name, color, reader);
    static_cast<ZYREditBox*>(node)->setFontColor(color);
}

void EditBoxLoader::onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name,
                                               float value, ZYRReader* reader) {
    if (name != "fontSize") return WidgetLoader::onHandlePropTypeFloatScale(node, parent, name, value, reader);
    static_cast<ZYREditBox*>(node)->setFontSize(std::trunc(value));
}

void EditBoxLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                          float value, ZYRReader* reader) {
    static constexpr Setter<ZYREditBox, float> kSetters[] = {
        {"insetLeft", &ZYREditBox::setInsetLeft},
        {"insetTop", &ZYREditBox::setInsetTop},
        {"insetRight", &ZYREditBox::setInsetRight},
        {"insetBottom", &ZYREditBox::setInsetBottom},
    };
    if (!set(kSetters, node, name, value)) WidgetLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
}

void EditBoxLoader::onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name,
                                            int value, ZYRReader* reader) {
    if (name != "maxLength") return WidgetLoader::onHandlePropTypeInteger(node, parent, name, value, reader);
    static_cast<ZYREditBox*>(node)->setMaxLength(value);
}

void EditBoxLoader::onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const CallbacksData* callback, ZYRReader* reader) {
    if (!callback) return;
    const bool isChange = name == "textChangedEvent";
    if (!isChange && name != "returnEvent")
        return WidgetLoader::onHandlePropTypeCallbacks(node, parent, name, callback, reader);
    auto* box = static_cast<ZYREditBox*>(node);
    if (!box->getDelegate()) box->ownDelegate(std::make_unique<ZYREditBoxDelegate>());
    auto* delegate = dynamic_cast<ZYREditBoxDelegate*>(box->getDelegate());
    if (!delegate) return;
    auto function = functionFor(*callback, reader, &ZYRSelectorResolver::onResolveZYRUIEditBoxSelector);
    isChange ? delegate->setTextChangeEvent(std::move(function)) : delegate->setReturnEvent(std::move(function));
}

}   // namespace zyream

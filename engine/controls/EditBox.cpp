/*
 * Edits a text shown by a label that refresh() fills anew. open() takes the keyboard and a
 * listener for touches elsewhere; typed() and pressed() then lead to change(), which sets the text
 * and tells the delegate, or to close(). While _marked is set the whole text counts as selected,
 * so new letters replace it and a backspace clears it. shut() gives keyboard and listener back,
 * and serves closing, leaving and destruction alike.
 */
#include "engine/controls/EditBox.h"

#include "engine/app/Stage.h"
#include "engine/text/Direction.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr float kMargin = 5;   // points left and right of the text
constexpr float kFontSize = 20;
constexpr const char* kCursor = "|";
constexpr Color4 kMark{255, 255, 255, 64};   // a light shade of the text's own colour

// Works on characters, not bytes. Tabs and line breaks go too, so two typed lines run together.
std::string withoutControls(const std::string& text) {
    std::u32string characters = utf8::decode(text);
    std::erase_if(characters, [](char32_t c) { return c < 0x20 || c == 0x7F; });
    return utf8::encode(characters);
}

}   // namespace

EditBox* EditBox::create(Size size, NineSlice* background) {
    return createRef<EditBox>(size, background);
}

bool EditBox::init(Size size, NineSlice* background) {
    if (!Control::init()) return false;
    setIgnoreAnchorPointForPosition(false);
    setAnchorPoint({0.5f, 0.5f});
    setCascadeOpacityEnabled(true);
    _background = background;
    if (background) add(background, -1);
    _label = Label::create();
    _holderLabel = Label::create();
    add(_label);
    add(_holderLabel);
    // setFont() below already calls refresh(), which uses both labels and the mark, so all three
    // must exist by then. As a child of the label the mark moves with it and takes its colour.
    _mark = ColorLayer::create(kMark);
    _label->setCascadeColorEnabled(true);
    _label->setCascadeOpacityEnabled(true);
    _label->add(_mark, -1);
    setFont("", kFontSize);
    setPlaceHolderColor({128, 128, 128});
    setContentSize(size);
    return true;
}

EditBox::~EditBox() {
    // The keyboard callbacks hold a bare this, so they must go before the object does.
    shut();
}

// --- Look ---

void EditBox::setContentSize(Size size) {
    Control::setContentSize(size);
    layout();
}

void EditBox::layout() {
    // A size may arrive before init() has made the labels.
    if (!_label) return;
    const Size size = getContentSize();
    const Vec2 center = Rect(Vec2(), size).center();
    if (_background) {
        _background->setPreferredSize(size);
        _background->setAnchorPoint({0.5f, 0.5f});
        _background->setPosition(center);
    }
    refresh();
}

// A text that is too long shows its end while it is typed, else its beginning.
void EditBox::refresh() {
    std::u32string text = utf8::decode(_text);
    // One dot for each character; _text keeps the real ones.
    if (_inputFlag == password) text.assign(text.size(), U'•');
    const bool isMarked = _marked && !text.empty();
    const float room = getContentSize().width - 2 * kMargin;
    // Puts count characters into the label and tells whether they fit, cursor included. The label
    // keeps what the last call put in.
    const auto show = [&](size_t count) {
        const auto part = std::u32string_view(text).substr(_open ? text.size() - count : 0, count);
        _label->setString(utf8::encode(part) + (_open && !isMarked ? kCursor : ""));
        return _label->getContentSize().width <= room;
    };
    if (!show(text.size())) {
        size_t fits = 0, tooMany = text.size();
        // fits is taken to fit and tooMany is known not to; halving the gap finds the limit. With
        // 10 characters of which 5 fit it tries 5, 7 and 6. The last try may be one too many,
        // hence the final show().
        while (tooMany - fits > 1) {
            const size_t middle = (fits + tooMany) / 2;
            (show(middle) ? fits : tooMany) = middle;
        }
        show(fits);
    }
    _mark->setVisible(isMarked);
    _mark->setContentSize(_label->getContentSize());
    _holderLabel->setString(_placeHolder);
    _holderLabel->setVisible(_text.empty() && !_open);

    // An empty box follows the direction of its placeholder.
    const bool fromRight = goesRightToLeft(text.empty() ? utf8::decode(_placeHolder) : text);
    // Right-to-left text goes to the right unless the box is centred. In a box 200 wide room is
    // 190, so a side of 0, 0.5 or 1 puts the labels at x 5, 100 or 195.
    const float side = _align == HAlign::center ? 0.5f : _align == HAlign::right || fromRight ? 1 : 0;
    for (Label* label : {_label.get(), _holderLabel.get()}) {
        label->setAnchorPoint({side, 0.5f});
        label->setPosition(kMargin + room * side, getContentSize().height / 2);
    }
}

void EditBox::setFont(const std::string& name, float size) {
    _label->setFont(name, size);
    _holderLabel->setFont(name, size);
    refresh();
}

void EditBox::setFontColor(Color4 color) {
    _label->setColor(color.rgb());
    _label->setOpacity(color.a);
}

void EditBox::setPlaceHolderColor(Color4 color) {
    _holderLabel->setColor(color.rgb());
    _holderLabel->setOpacity(color.a);
}

void EditBox::setHorizontalAlignment(HAlign align) {
    _align = align;
    layout();
}

void EditBox::setPlaceHolder(const std::string& text) {
    _placeHolder = text;
    refresh();
}

void EditBox::setInputFlag(int flag) {
    _inputFlag = flag;
    refresh();
}

// --- Text ---

void EditBox::setText(const std::string& text) {
    // The limit counts characters, and 0 or less means none.
    _text = _maxLength > 0 ? std::string(utf8::first(text, _maxLength)) : text;
    textChanged();
}

void EditBox::ownDelegate(std::unique_ptr<EditBoxDelegate> delegate) {
    // Repointed first, as the next line ends a delegate owned before.
    _delegate = delegate.get();
    _ownDelegate = std::move(delegate);
}

void EditBox::change(const std::string& text) {
    const std::string before = _text;
    _marked = false;
    setText(text);
    // Compared after the limit was applied: a letter typed at the end of a full box reports
    // nothing.
    if (_text == before || !_delegate) return;
    const RefPtr<EditBox> self(this);
    const std::string now = _text;   // the delegate may set another one
    _delegate->editBoxTextChanged(this, now);
}

void EditBox::typed(const std::string& text) {
    const std::string letters = withoutControls(text);
    if (!letters.empty()) change(_marked ? letters : _text + letters);
}

void EditBox::pressed(Key key) {
    switch (key) {
    case Key::enter: return close(EditBoxDelegate::EndAction::returned);
    case Key::escape:
    case Key::back: return close();
    case Key::backspace:
        // Takes off the last character, however many bytes it has.
        if (!_text.empty()) change(_marked ? "" : std::string(utf8::first(_text, utf8::count(_text) - 1)));
        return;
    default: keepText();   // the arrows
    }
}

void EditBox::keepText() {
    _marked = false;
    refresh();
}

// --- Opening and closing ---

void EditBox::onTouchEnded(Touch* touch, TouchEvent* event) {
    const RefPtr<EditBox> self(this);
    // Read before the base clears it. The base also calls targets, which may take the box off the
    // stage, so that is asked afterwards.
    const bool wasPressed = isHighlighted();
    Control::onTouchEnded(touch, event);
    if (!wasPressed || !isOnStage() || !touchInside(touch)) return;
    if (_open)
        keepText();
    else
        open();
}

void EditBox::open() {
    if (_open || !isOnStage()) return;
    _open = _marked = true;
    events().takeKeyboard(this, {[this](const std::string& text) { typed(text); }, [this](Key key) { pressed(key); }});
    // In front of everything, so that it sees each touch; it claims none.
    _elsewhere = TouchListener::create(stage().overlay(), false);
    _elsewhere->began = [this](Touch* touch, TouchEvent*) {
        if (!touchInside(touch)) close(EditBoxDelegate::EndAction::tapElsewhere);
        return false;
    };
    refresh();
    if (_delegate) _delegate->editBoxEditingDidBegin(this);
}

void EditBox::shut() {
    _open = _marked = false;
    // The listener stands for being open, so a second call finds nothing to release. The local
    // reference keeps it alive until it is removed.
    if (const RefPtr<TouchListener> listener = std::exchange(_elsewhere, nullptr)) {
        listener->remove();
        events().releaseKeyboard(this);
    }
}

void EditBox::close(EditBoxDelegate::EndAction action) {
    if (!_open) return;
    const RefPtr<EditBox> self(this);
    // Shut before the delegate hears of it, so a close() from there returns at once and an open()
    // starts anew.
    shut();
    refresh();
    // Each call may take the delegate off.
    if (_delegate) _delegate->editBoxEditingDidEnd(this);
    if (_delegate && action == EditBoxDelegate::EndAction::returned) _delegate->editBoxReturn(this);
    if (_delegate) _delegate->editBoxEditingDidEndWithAction(this, action);
}

void EditBox::onExit() {
    // Leaving while open ends the editing without telling the delegate.
    if (_open) {
        shut();
        refresh();
    }
    Control::onExit();
}

}   // namespace engine

#include "game/zyream/nodes/ZYREditBox.h"

namespace zyream {

bool ZYREditBox::init() {
    return initWithSizeAndBackgroundSprite({100, 30}, "", engine::PictureKind::imageFile);
}

bool ZYREditBox::initWithSizeAndBackgroundSprite(engine::Size size, const std::string& name, engine::PictureKind kind) {
    if (!EditBox::init(size, nullptr)) return false;
    loadBackgroundTexture(name, kind);
    return true;
}

void ZYREditBox::loadBackgroundTexture(const std::string& name, engine::PictureKind kind) {
    if (name.empty()) {
        if (_background) _background->reset();
        return;
    }
    engine::SpriteFrame* frame = engine::findPicture(name, kind);
    if (!frame) return;
    if (_background) {
        _background->setSpriteFrame(frame);
    } else {
        _background = engine::NineSlice::fromFrame(frame);
        add(_background, -1);
    }
    setContentSize(getContentSize());   // fits the new background
}

void ZYREditBox::setInsetLeft(float inset) {
    if (_background) _background->setInsetLeft(inset);
}

void ZYREditBox::setInsetTop(float inset) {
    if (_background) _background->setInsetTop(inset);
}

void ZYREditBox::setInsetRight(float inset) {
    if (_background) _background->setInsetRight(inset);
}

void ZYREditBox::setInsetBottom(float inset) {
    if (_background) _background->setInsetBottom(inset);
}

// The function may end the box, and this with it.
void ZYREditBoxDelegate::editBoxTextChanged(engine::EditBox* box, const std::string&) {
    if (const Function f = _textChanged) f(box);
}

void ZYREditBoxDelegate::editBoxReturn(engine::EditBox* box) {
    if (const Function f = _returned) f(box);
}

}   // namespace zyream

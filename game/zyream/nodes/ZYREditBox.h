#pragma once

#include "engine/controls/EditBox.h"
#include "engine/controls/Widgets.h"

#include <functional>
#include <string>

namespace zyream {

// A line to type into, whose background scene files may change at any time.
class ZYREditBox : public engine::EditBox {
public:
    bool init() override;   // 100 x 30 points, without background
    bool initWithSizeAndBackgroundSprite(engine::Size size, const std::string& name, engine::PictureKind kind);

    // An empty name takes the picture away. A missing one changes nothing.
    void loadBackgroundTexture(const std::string& name, engine::PictureKind kind);

    void setFontName(const std::string& name) { setFont(name, _label->getFontSize()); }
    void setFontSize(float size) { setFont(_label->getFontName(), size); }

    // Of the background's nine slices; without one they read 0.
    void setInsetLeft(float inset);
    void setInsetTop(float inset);
    void setInsetRight(float inset);
    void setInsetBottom(float inset);
    float getInsetLeft() const { return _background ? _background->getInsetLeft() : 0; }
    float getInsetTop() const { return _background ? _background->getInsetTop() : 0; }
    float getInsetRight() const { return _background ? _background->getInsetRight() : 0; }
    float getInsetBottom() const { return _background ? _background->getInsetBottom() : 0; }
};

// Passes what happens in an edit box on to the functions that a scene file binds. The text is read from the box.
class ZYREditBoxDelegate : public engine::EditBoxDelegate {
public:
    using Function = std::function<void(engine::Ref* box)>;
    void setTextChangeEvent(Function f) { _textChanged = std::move(f); }
    void setReturnEvent(Function f) { _returned = std::move(f); }

    void editBoxTextChanged(engine::EditBox* box, const std::string& text) override;
    void editBoxReturn(engine::EditBox* box) override;

private:
    Function _textChanged, _returned;
};

}   // namespace zyream

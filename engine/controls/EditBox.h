#pragma once

#include "engine/controls/Control.h"
#include "engine/events/Events.h"
#include "engine/sprites/NineSlice.h"
#include "engine/text/Label.h"

#include <memory>
#include <string>

namespace engine {

class EditBox;

// What happens in an edit box, in this order.
class EditBoxDelegate {
public:
    enum class EndAction { unknown, tapElsewhere, returned };

    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox* box) {}
    virtual void editBoxEditingDidEnd(EditBox* box) {}
    virtual void editBoxTextChanged(EditBox* box, const std::string& text) {}
    virtual void editBoxReturn(EditBox* box) {}
    virtual void editBoxEditingDidEndWithAction(EditBox* box, EndAction action) {}
};

// A line to type into. A tap opens it; return or a tap elsewhere ends it. Setting the text by code calls nothing.
// It opens with its text marked: the first letter replaces it all, Backspace clears it, a second tap keeps it.
class EditBox : public Control {
public:
    enum InputMode { any = 0, email = 1, numeric = 2, phone = 3, url = 4, decimal = 5, singleLine = 6 };
    enum InputFlag { password = 0, sensitive = 1, none = 5 };

    static EditBox* create(Size size, NineSlice* background);
    bool init(Size size, NineSlice* background);
    ~EditBox() override;

    void setText(const std::string& text);
    const std::string& getText() const { return _text; }
    void setPlaceHolder(const std::string& text);
    const std::string& getPlaceHolder() const { return _placeHolder; }
    void setFont(const std::string& name, float size);
    void setFontColor(Color4 color);
    void setPlaceHolderColor(Color4 color);
    void setMaxLength(int characters) { _maxLength = characters; }   // 0 = none
    int getMaxLength() const { return _maxLength; }
    void setHorizontalAlignment(HAlign align);
    void setInputMode(int mode) { _inputMode = mode; }
    int getInputMode() const { return _inputMode; }
    void setInputFlag(int flag);
    int getInputFlag() const { return _inputFlag; }

    void setDelegate(EditBoxDelegate* delegate) { _delegate = delegate; }
    void ownDelegate(std::unique_ptr<EditBoxDelegate> delegate);
    EditBoxDelegate* getDelegate() const { return _delegate; }

    virtual void open();
    virtual void close(EditBoxDelegate::EndAction action = EditBoxDelegate::EndAction::unknown);
    bool isOpen() const { return _open; }

    void onExit() override;   // ends the typing without a call
    void setContentSize(Size size) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;

protected:
    virtual void textChanged() { refresh(); }
    void refresh();   // the labels from the text

    RefPtr<NineSlice> _background;
    RefPtr<Label> _label, _holderLabel;

private:
    void layout();
    void change(const std::string& text);   // by the player
    void shut();
    void typed(const std::string& text);
    void pressed(Key key);
    void keepText();   // and write on at its end

    std::string _text, _placeHolder;
    int _maxLength = 0, _inputMode = any, _inputFlag = none;
    HAlign _align = HAlign::left;
    bool _open = false, _marked = false;
    RefPtr<ColorLayer> _mark;           // a band behind the text
    RefPtr<TouchListener> _elsewhere;   // while open
    EditBoxDelegate* _delegate = nullptr;
    std::unique_ptr<EditBoxDelegate> _ownDelegate;
};

}   // namespace engine

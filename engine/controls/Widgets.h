#pragma once

#include "engine/controls/Members.h"
#include "engine/nodes/Layer.h"
#include "engine/sprites/NineSlice.h"
#include "engine/sprites/Sprite.h"

#include <functional>
#include <string>

namespace engine {

enum class PictureKind { imageFile = 0, spriteFrame = 1 };

// The picture of this name; null when missing.
SpriteFrame* findPicture(const std::string& name, PictureKind kind);

// The base of check boxes and sliders. Its protected children are drawn and moved with it but aren't in `getChildren`.
class Widget : public Node {
public:
    Widget();
    ~Widget() override;
    bool init() override;

    virtual void setBright(bool bright) { _bright = bright; }
    bool isBright() const { return _bright; }
    virtual void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return _touchEnabled; }
    // Called when a touch begins on the widget, before the widget's own function.
    void setTouchDown(std::function<void(Ref* sender)> f) { _touchDown = std::move(f); }
    // Called with what happened, a `Kind` of the widget's own.
    void setCallback(std::function<void(Ref* sender, int kind)> f) { _callback = std::move(f); }
    void addProtectedChild(Node* child, int z = 0);
    void removeProtectedChild(Node* child);
    void onExit() override;

protected:
    const RefVector<Node>* protectedChildren() const override { return &_protected; }
    void takeOut(Node* child, bool cleanUp) override;
    // Of the one finger that the widget follows. Began answers whether it does.
    virtual bool touchBegan(Touch* touch) { return false; }
    virtual void touchMoved(Touch* touch) {}
    virtual void touchEnded(Touch* touch) {}
    virtual void touchCancelled(Touch* touch) {}
    virtual void touchForgotten() {}   // the widget left the stage under the finger; nobody is told
    virtual bool isInside(const Touch* touch) const;
    void tell(int kind);   // calls the function, which may end the widget

private:
    RefVector<Node> _protected;
    bool _bright = true, _touchEnabled = false;
    RefPtr<TouchListener> _listener;
    RefPtr<Touch> _finger;
    std::function<void(Ref*)> _touchDown;
    std::function<void(Ref*, int)> _callback;
};

// A picture that a tap switches on and off. The selected background shows while it is pressed, the cross while it is
// on.
class CheckBox : public Widget {
public:
    enum Kind { selected = 0, deselected = 1 };
    enum Picture { background, backgroundSelected, backgroundDisabled, frontCross, frontCrossDisabled, pictureCount };

    static CheckBox* create();
    bool init() override;

    void loadPicture(Picture which, const std::string& name, PictureKind kind = PictureKind::imageFile);
    void setPicture(Picture which, SpriteFrame* frame);
    void setSelected(bool selected);
    bool isSelected() const { return _selected; }
    void setBright(bool bright) override;

protected:
    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    void touchForgotten() override;

private:
    void show();

    RefPtr<Sprite> _pictures[pictureCount];   // null until there is a frame
    bool _selected = false, _pressed = false;
};

// A ball on a bar, for a value from 0 to 100. Sounds and settings hang on it.
class Slider : public Widget {
public:
    enum Kind { changed = 0, down = 1, up = 2, cancelled = 3 };
    enum Ball { ballNormal, ballPressed, ballDisabled, ballCount };

    static Slider* create();
    bool init() override;

    void loadBar(const std::string& name, PictureKind kind = PictureKind::imageFile);
    void setBar(SpriteFrame* frame);
    void loadProgressBar(const std::string& name, PictureKind kind = PictureKind::imageFile);
    void setProgressBar(SpriteFrame* frame);
    void loadBall(Ball which, const std::string& name, PictureKind kind = PictureKind::imageFile);
    void setBall(Ball which, SpriteFrame* frame);

    void setPercent(int percent);   // 0 to 100; tells nobody
    int getPercent() const { return _percent; }
    // On: the size is the bar picture's; off: the bar stretches to the content size.
    void setAdaptSize(bool adapt);
    bool isAdaptSize() const { return _adaptSize; }
    void setContentSize(Size size) override;
    void setBright(bool bright) override;

protected:
    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    void touchForgotten() override;
    bool isInside(const Touch* touch) const override;   // also on the ball, where it stands out

private:
    void layout();
    Sprite* ball() const;   // of the present state
    void follow(const Touch* touch);

    RefPtr<NineSlice> _bar, _progressBar;
    RefPtr<Sprite> _balls[ballCount];
    int _percent = 0;
    bool _adaptSize = true, _pressed = false;
};

}   // namespace engine

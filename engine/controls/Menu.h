#pragma once

#include "engine/controls/Members.h"
#include "engine/nodes/Layer.h"
#include "engine/sprites/Sprite.h"

#include <functional>

namespace engine {

// A picture to press, inside a Menu.
class ImageItem : public Node {
public:
    static ImageItem* create(SpriteFrame* normal = nullptr, SpriteFrame* selected = nullptr,
                             SpriteFrame* disabled = nullptr);
    ImageItem();
    bool init() override;

    // Null changes nothing. Selected and disabled fall back to normal, whose size is the item's.
    void setNormalFrame(SpriteFrame* frame);
    void setSelectedFrame(SpriteFrame* frame);
    void setDisabledFrame(SpriteFrame* frame);
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return _enabled; }
    virtual void setSelected(bool selected);
    bool isSelected() const { return _selected; }

    void setCallback(std::function<void(Ref* sender)> f) { _callback = std::move(f); }
    void activate();   // calls the function, unless disabled

private:
    void show();

    RefPtr<Sprite> _picture;   // of the present state
    RefPtr<SpriteFrame> _normal, _selectedFrame, _disabled;
    bool _enabled = true, _selected = false;
    std::function<void(Ref*)> _callback;
};

// Holds items: a touch picks the front-most enabled one under it, releasing on it activates it.
class Menu : public Layer {
public:
    static Menu* create();
    bool init() override;

    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    void onExit() override;

private:
    ImageItem* itemAt(const Touch* touch) const;
    void letGo();

    bool _enabled = true;
    RefPtr<ImageItem> _picked;
    RefPtr<Touch> _finger;
};

}   // namespace engine

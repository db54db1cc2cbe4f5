#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>
#include <string>

namespace zyrutils {

// A button that was drawn in the editor: a file with one control and the timelines "tap" and "release".
//
// It clicks when the finger comes up inside and the button hasn't moved away meanwhile, as in a list that is being
// scrolled. After a click it is deaf until its owner has done what it is there for and calls `ResetButton`.
class TarnixBtn : public TarnixLayer {
public:
    // Null when the file can't be read or its root is no button.
    static TarnixBtn* Layer(const std::string& fileName);
    static TarnixBtn* create();

    // Set by the owner. The tag is that of the control, -1 from `clScheduOnce`.
    std::function<void(TarnixBtn* button, int tag)> _cbClick;

    void setTimelines(const char* tap, const char* release);
    virtual void resetParticle(const std::string& name);   // begins anew
    virtual void ResetButton() { setTouchEnable(true); }
    virtual void setTouchEnable(bool enable) { _touchEnable = enable; }
    virtual void ingroPlayEffect() { _playEffect = false; }
    // Calls the owner later, as if clicked, but the button stays as it is.
    virtual void clScheduOnce(float delay);

    virtual void OnClickCCBButton(engine::Ref* sender, uint32_t event);
    virtual void clickBtnSechel(float seconds);

    engine::ControlMember onResolveZYRQxControlSelector(engine::Ref* target, const std::string& name) override;
    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;

protected:
    bool _playEffect = true;   // for buttons with a sound of their own
    int _senderTag = -1;
    bool _touchEnable = false;
    bool _releasePlayed = true;

private:
    void click(int tag);
    void playRelease(const std::string& timeline);   // once for each touch

    engine::Vec2 _touchDownPos;   // the button's own place then, in the world
    std::string _tapTimeline, _releaseTimeline;
};

using TarnixBtnLoader = zyream::LoaderFor<TarnixBtn, zyream::LayerLoader>;

}   // namespace zyrutils

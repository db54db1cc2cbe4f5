#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"

#include <functional>
#include <string>

// A small scene file that lies over shelves and goods: a lid with its button, the burst of a clear, the pointing hand.
//
// It tells its owner of a tap on its button. After a tap the button is deaf until the owner calls `ResetButton`.
class TarnixLoader : public zyrutils::TarnixLayer {
public:
    // Null when the file can't be read or its root is something else.
    static TarnixLoader* Layer(const std::string& fileName);
    // With the node classes of that library, which learns this one too.
    static TarnixLoader* LayerWithLib(const std::string& fileName, zyream::NodeLoaderLibrary* library);

    // Set by the owner. The tag is that of the control.
    std::function<void(TarnixLoader* loader, int tag)> clickCallback;
    void ResetButton() { _clickEnabled = true; }
    void clScheduOnce(float delay);   // calls it with the tag -1, also while the button is deaf

    // Hears the keyframes "onCCBTimeLineCallBacks" of this file.
    std::function<void(engine::Node*)> timelineCallback;
    void stopAnima() { haltAll(); }
    float getAnimaTime(const std::string& name) const { return getAnimTime(name); }

    TarnixLoader* getCoreLoader(const std::string& name) const { return getMember<TarnixLoader>(name); }
    void resetParticle(const std::string& name);

    engine::ControlMember onResolveZYRQxControlSelector(engine::Ref* target, const std::string& name) override;
    engine::CallMember onResolveZYRQxCallFuncSelector(engine::Ref* target, const std::string& name) override;

private:
    void OnClickCCBButton(engine::Ref* sender, uint32_t event);
    void onCCBTimeLineCallBacks(engine::Node* node);
    void tellClick(int tag);

    bool _clickEnabled = true;
};

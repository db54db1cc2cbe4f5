#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>
#include <string>

// A small scene file that lies over shelves and goods: a lid with its button, the burst of a clear, the pointing hand.
//
// It tells its owner of a tap on its button. After a tap the button is deaf until the owner calls `ResetButton`.
class TarnixLoader : public zyrutils::TarnixLayer {
public:
    // Null when the file can't be read or its root is something else.
    static TarnixLoader* Layer(const std::string& fileName);

    // Set by the owner. The tag is that of the control.
    std::function<void(TarnixLoader* loader, int tag)> clickCallback;
    void ResetButton() { _clickEnabled = true; }

    engine::ControlMember onResolveZYRQxControlSelector(engine::Ref* target, const std::string& name) override;

private:
    void OnClickCCBButton(engine::Ref* sender, uint32_t event);

    bool _clickEnabled = true;
};

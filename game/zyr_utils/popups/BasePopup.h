#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <string>

namespace zyrutils {

// A window over the game. Its creator puts it on the stage and keeps it; the PopupMgr says when it may open.
//
// Subclasses set `_windowName` and, if they like, `_closeCb`.
class BasePopup : public engine::Node {
public:
    ~BasePopup() override;

    void popup();                      // opens at once
    void popupByQueue(int priority);   // opens when no other is open, the smallest number first

    void _execCloseCb();   // once; then it is gone
    int _getPriority() const { return _priority; }
    const std::string& _getWindowName() const { return _windowName; }

    // Shows the content.
    virtual void _open() = 0;
    // Begins to close; the end is told to PopupMgr::popupLayerClosed.
    virtual void _close() = 0;

protected:
    int _priority = 0;
    std::string _windowName;
    std::function<void()> _closeCb;
};

}   // namespace zyrutils

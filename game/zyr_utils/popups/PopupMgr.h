#pragma once

#include "engine/base/Single.h"

#include <string>
#include <vector>

namespace zyrutils {

class BasePopup;

// Wants to know when windows come and go, such as the map, which hides its buttons meanwhile.
class PopupDelegate {
public:
    virtual ~PopupDelegate() = default;
    virtual void onStartPopup(const std::string& windowName) = 0;
    virtual void onEndPopup(const std::string& windowName) = 0;
};

// Lets the game's windows open one after another.
//
// Of those that wait, the smallest priority opens first, and of equal ones the newest. The manager keeps no pop-up
// alive: one that ends while it waits is forgotten.
class PopupMgr : public engine::Singleton<PopupMgr> {
public:
    void setPopupDelegate(PopupDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours

    void openPopup(BasePopup* popup);   // whatever else is open
    void openPopupByQueue(BasePopup* popup);
    // Alone: forgets all others, open and waiting. Ignored while a window is closing.
    void forcePopup(BasePopup* popup);

    void closePopup(const std::string& windowName);
    // A pop-up tells that it has closed; the next one opens. By a name, the first window that has it is meant.
    void popupLayerClosed(BasePopup* popup);
    void popupLayerClosed(const std::string& windowName);

    bool _existWindowName(const std::string& windowName) const;   // open or waiting

    // By the pop-up's destructor.
    void checkPopupByDestruct(BasePopup* popup);

private:
    using Popups = std::vector<BasePopup*>;

    void _popupLayer(BasePopup* popup);
    void hasClosed(Popups::iterator open, std::string windowName);
    void openNext();

    Popups _queue;        // highest priority first
    Popups _openPopups;   // in the order of opening
    Popups _closing;      // those asked to close that haven't told their end yet
    PopupDelegate* _delegate = nullptr;
};

}   // namespace zyrutils

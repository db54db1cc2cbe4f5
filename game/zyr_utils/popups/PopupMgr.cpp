/*
 * Keeps the lists of open and waiting pop-ups and moves from one to the next. Openings pass
 * through _popupLayer(); reported ends pass through hasClosed(), which opens the next waiting one
 * once nothing is open. The lists hold bare pointers, so a RefPtr guards a pop-up while outside
 * code runs, and its destructor takes it off the lists.
 */
#include "game/zyr_utils/popups/PopupMgr.h"

#include "engine/base/RefPtr.h"
#include "game/zyr_utils/popups/BasePopup.h"

#include <algorithm>

namespace zyrutils {

using HeldPopups = std::vector<engine::RefPtr<BasePopup>>;

void PopupMgr::_popupLayer(BasePopup* popup) {
    const engine::RefPtr<BasePopup> held = popup;
    if (_delegate) _delegate->onStartPopup(popup->_getWindowName());
    // Listed before _open(), so that a pop-up that closes at once is found.
    _openPopups.push_back(popup);
    popup->_open();
}

void PopupMgr::openPopup(BasePopup* popup) {
    _popupLayer(popup);
}

void PopupMgr::openPopupByQueue(BasePopup* popup) {
    // Goes behind its equals, as openNext() takes from the back: with 5, 3, 1 waiting, a new 3
    // gives 5, 3, 3, 1, and after the 1 the new 3 opens.
    const auto place =
        std::ranges::upper_bound(_queue, popup->_getPriority(), std::greater(), &BasePopup::_getPriority);
    _queue.insert(place, popup);
    if (_openPopups.empty()) openNext();
}

void PopupMgr::openNext() {
    BasePopup* next = _queue.back();
    _queue.pop_back();
    _popupLayer(next);
}

void PopupMgr::forcePopup(BasePopup* popup) {
    if (!_closing.empty()) return;
    const engine::RefPtr<BasePopup> held = popup;
    const HeldPopups gone(_openPopups.begin(), _openPopups.end());
    _openPopups.clear();
    _queue.clear();
    // Only open windows are reported as ended, since waiting ones were never reported as started.
    // Neither _close() nor the close callbacks run.
    for (const auto& other : gone) {
        if (_delegate) _delegate->onEndPopup(other->_getWindowName());
    }
    _popupLayer(popup);
}

void PopupMgr::closePopup(const std::string& windowName) {
    // Some tell their end at once, which changes the list.
    HeldPopups matching;
    for (BasePopup* popup : _openPopups) {
        if (popup->_getWindowName() == windowName) matching.emplace_back(popup);
    }
    // Must come before any _close(): an end told at once clears _closing, and entries added
    // afterwards would stay and block forcePopup().
    _closing.insert(_closing.end(), matching.begin(), matching.end());
    for (const auto& popup : matching) popup->_close();
}

void PopupMgr::popupLayerClosed(BasePopup* popup) {
    hasClosed(std::ranges::find(_openPopups, popup), popup->_getWindowName());
}

void PopupMgr::popupLayerClosed(const std::string& windowName) {
    hasClosed(std::ranges::find(_openPopups, windowName, &BasePopup::_getWindowName), windowName);
}

// The name is a copy, for the pop-up that has it may end here.
void PopupMgr::hasClosed(Popups::iterator open, std::string windowName) {
    _closing.clear();
    if (open != _openPopups.end()) {
        const engine::RefPtr<BasePopup> popup = *open;
        // Runs while the pop-up still counts as open, so that what it queues waits its turn by
        // priority. It may also change _openPopups, so the erase below goes by pointer, not by
        // iterator.
        popup->_execCloseCb();
        std::erase(_openPopups, popup.get());
    }
    if (_delegate) _delegate->onEndPopup(windowName);
    if (_openPopups.empty() && !_queue.empty()) openNext();
}

bool PopupMgr::_existWindowName(const std::string& windowName) const {
    const auto isKnown = [&](const std::vector<BasePopup*>& popups) {
        return std::ranges::find(popups, windowName, &BasePopup::_getWindowName) != popups.end();
    };
    return isKnown(_openPopups) || isKnown(_queue);
}

void PopupMgr::checkPopupByDestruct(BasePopup* popup) {
    for (auto* popups : {&_openPopups, &_queue, &_closing}) std::erase(*popups, popup);
}

}   // namespace zyrutils

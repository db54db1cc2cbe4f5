/*
 * Passes a pop-up's requests on to the PopupMgr and signs it off there when it is destroyed.
 */
#include "game/zyr_utils/popups/BasePopup.h"

#include "engine/base/Single.h"
#include "game/zyr_utils/popups/PopupMgr.h"

#include <utility>

namespace zyrutils {

BasePopup::~BasePopup() {
    if (PopupMgr* manager = engine::Single<PopupMgr>::peek()) manager->checkPopupByDestruct(this);
}

void BasePopup::popup() {
    PopupMgr::getInstance()->openPopup(this);
}

void BasePopup::popupByQueue(int priority) {
    // Set before queueing, for the manager sorts by it.
    _priority = priority;
    PopupMgr::getInstance()->openPopupByQueue(this);
}

void BasePopup::_execCloseCb() {
    if (const auto f = std::exchange(_closeCb, {})) f();
}

}   // namespace zyrutils

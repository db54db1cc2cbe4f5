/*
 * Drives a pop-up through the functions and notifications of its scene file. Setup only stores the
 * arguments; the scene is read at the first opening, which also hooks up its notifications. These
 * then either end the pop-up or go on to the maker's callback. All ways of closing meet in
 * hasClosed, which tells the PopupMgr and then leaves the stage.
 */
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"

#include "engine/actions/act.h"
#include "game/zyr_utils/popups/PopupMgr.h"

using namespace engine;

namespace zyrutils {

namespace {

constexpr char kOpen[] = "初始化面板", kClose[] = "关闭面板", kClosed[] = "成功关闭面板";

}   // namespace

VorbelPopupLayer* VorbelPopupLayer::create(const std::string& windowName, const std::string& fileName,
                                           const std::function<void()>& closeCallback,
                                           ZUVorbelLayer::Notified notifyCallback) {
    auto* popup = createRef<VorbelPopupLayer>();
    popup->setUp(windowName, fileName, closeCallback, std::move(notifyCallback));
    return popup;
}

void VorbelPopupLayer::setUp(const std::string& windowName, const std::string& fileName,
                             const std::function<void()>& closeCallback, ZUVorbelLayer::Notified notifyCallback) {
    setCascadeOpacityEnabled(true);
    _windowName = windowName;
    _closeCb = closeCallback;
    _sceneFileName = fileName;
    _notifyCallback = std::move(notifyCallback);
}

void VorbelPopupLayer::_open() {
    const RefPtr<Node> held(this);
    _isOpen = true;
    if (!_vorbelLayer) {
        _vorbelLayer = ZUVorbelLayer::createVorbelLayer(_sceneFileName);
        add(_vorbelLayer);
        _vorbelLayer->registerOnNotify([self = WeakPtr<VorbelPopupLayer>(this)](const VorbelNotifyData& data) {
            if (self) self->_onNotifyDevelopment(data);
        });
    }
    // The callback is registered before this call, since a function's first notifications arrive
    // while the call is still running.
    runOpening();
    // Without scripts it could never tell its end, and all that wait behind it would wait for ever.
    if (!_vorbelLayer->getVorbelZyrManager()) hasClosed();
}

void VorbelPopupLayer::runOpening() {
    _vorbelLayer->runBehaviacWhitFunName(kOpen);
}

void VorbelPopupLayer::_close() {
    const RefPtr<Node> held(this);
    // An empty run name means that no closing function started, so no closing notification would
    // follow.
    if (_vorbelLayer && _vorbelLayer->runBehaviacWhitFunName(kClose).empty()) hasClosed();
}

void VorbelPopupLayer::_onNotifyDevelopment(const VorbelNotifyData& data) {
    if (data.notifyName == kClosed) return hasClosed();
    // Called through a copy, so that replacing the member meanwhile does no harm.
    if (const auto notified = _notifyCallback) notified(data);
}

// Two buttons of one panel may both end it.
void VorbelPopupLayer::hasClosed() {
    // The flag falls before anyone is told, so a further call from within PopupMgr stops here.
    if (!std::exchange(_isOpen, false)) return;
    const RefPtr<Node> held(this);
    PopupMgr::getInstance()->popupLayerClosed(this);
    if (getParent()) run(act::removeSelf());
}

}   // namespace zyrutils

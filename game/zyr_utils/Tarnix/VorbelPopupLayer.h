#pragma once

#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyr_utils/popups/BasePopup.h"

#include <functional>
#include <string>

namespace zyrutils {

// A pop-up that runs by the scripts of its scene file: "初始化面板" opens it, "关闭面板" closes it, and the file tells
// by "成功关闭面板" that it has closed. All its other notifications go to its maker.
//
// The maker adds it to the stage and calls `popup()`. It takes itself away when it has closed.
class VorbelPopupLayer : public BasePopup {
public:
    static VorbelPopupLayer* create(const std::string& windowName, const std::string& fileName,
                                    const std::function<void()>& closeCallback, ZUVorbelLayer::Notified notifyCallback);

    // Null until it has opened.
    ZUVorbelLayer* getVorbelLayer() const { return _vorbelLayer; }

    // Closed at once, without its script: for a maker that goes away beneath it.
    void dismiss() { hasClosed(); }

    void _open() override;
    void _close() override;

protected:
    // For windows that are a class of their own.
    void setUp(const std::string& windowName, const std::string& fileName, const std::function<void()>& closeCallback,
               ZUVorbelLayer::Notified notifyCallback);
    virtual void runOpening();   // calls the scripts that open it

private:
    void _onNotifyDevelopment(const VorbelNotifyData& data);
    void hasClosed();

    std::string _sceneFileName;
    ZUVorbelLayer* _vorbelLayer = nullptr;   // a child
    ZUVorbelLayer::Notified _notifyCallback;
    bool _isOpen = false;
};

}   // namespace zyrutils

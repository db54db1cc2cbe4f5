#pragma once

#include "game/building/panels/PopSelectData.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"

namespace building {

// Three looks for a thing of the home. The player tries them on the thing itself, then keeps one or none.
//
// The panel only tells the thing's tree, which does the rest: "select" for each try, and at the end one "confirm" or
// "cancle", the latter also when it is closed from outside.
class PopSelectLayer : public zyrutils::VorbelPopupLayer {
public:
    static PopSelectLayer* create(const std::string& windowName, const PopSelectData& data,
                                  const std::function<void()>& closeCallback);

private:
    void runOpening() override;
    void _selectStyle(const zyrutils::VorbelNotifyData& data);
    void _confirm();
    void _cancle();
    void onClosed();
    void tellTree(const char* what, const char* machineEvent = nullptr) const;

    PopSelectData _popSelectData;
    int _selectIndex = -1;
    bool _isDecided = false;
};

}   // namespace building

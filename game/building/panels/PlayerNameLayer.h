#pragma once

#include "engine/controls/EditBox.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"

namespace building {

// A window in which the player types a name. Each return key hands it to the window's scripts; the opener only learns
// that the window has closed.
class PlayerNameLayer : public zyrutils::VorbelPopupLayer, private engine::EditBoxDelegate {
public:
    static PlayerNameLayer* create(const std::string& windowName, const std::string& playerName,
                                   const std::function<void()>& closeCallback);

private:
    void _createEditBox(const zyrutils::VorbelNotifyData& data);
    void editBoxReturn(engine::EditBox* box) override;

    std::string _playerName;
};

}   // namespace building

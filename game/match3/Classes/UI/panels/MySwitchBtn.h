#pragma once

#include "game/zyr_utils/Tarnix/TarnixBtn.h"

// The switch for music, or for all other sound. It keeps no state of its own: it shows the game's, and flips that.
class MySwitchBtn : public zyrutils::TarnixBtn {
public:
    static MySwitchBtn* Layer();

    void setMusic(bool isMusic) { _isMusic = isMusic; }

    void onEnter() override;
    void OnClickCCBButton(engine::Ref* sender, uint32_t event) override;
    void clickBtnSechel(float seconds) override;

private:
    bool isOn() const;
    void playState(const std::string& phase);

    bool _isMusic = false;
    bool _pressed = false;
};

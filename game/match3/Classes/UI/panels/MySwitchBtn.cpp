/*
 * Turns touches on the button into a flip of the music or sound setting, with a timeline for each
 * phase. A finished tap locks the button and flips the setting 0.1 seconds later.
 */
#include "game/match3/Classes/UI/panels/MySwitchBtn.h"

#include "engine/controls/Control.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <utility>

MySwitchBtn* MySwitchBtn::Layer() {
    return zyrutils::readScreen<MySwitchBtn>("btnMusicAndSound.zyream",
                                             {zyrutils::screenClass<MySwitchBtn>("MySwitchBtn")});
}

void MySwitchBtn::onEnter() {
    playState("init");
    TarnixBtn::onEnter();
}

void MySwitchBtn::OnClickCCBButton(engine::Ref* sender, uint32_t event) {
    if (auto* control = dynamic_cast<engine::Node*>(sender)) _senderTag = control->getTag();
    if (!_touchEnable) return;
    // Keeps the state before this event too. A finger that leaves after a press thus plays
    // "release" once, and further events without a press play nothing.
    const bool wasPressed = std::exchange(_pressed, event == engine::Control::down);
    if (event == engine::Control::upInside) {
        if (_playEffect) CtlAudioMgr::getInstance()->playEffect("Play_sound_window_play");
        _touchEnable = false;
        once("clickBtnSechel", 0.1f, [this](float seconds) { clickBtnSechel(seconds); });
    } else if (_pressed || wasPressed) {
        playState(_pressed ? "tap" : "release");
    }
}

void MySwitchBtn::clickBtnSechel(float seconds) {
    if (_isMusic)
        CtlAudioMgr::getInstance()->setBGMEnable(!isOn());
    else
        CtlAudioMgr::getInstance()->setSFXEnable(!isOn());
    // Must follow the flip, since the timeline's name is built from the new state.
    playState("release");
    TarnixBtn::clickBtnSechel(seconds);
}

bool MySwitchBtn::isOn() const {
    return _isMusic ? CtlAudioMgr::getInstance()->isBGMEnable() : CtlAudioMgr::getInstance()->isSFXEnable();
}

void MySwitchBtn::playState(const std::string& phase) {
    // Pressing the music switch while music is on gives "tap_music_on".
    playAnim(phase + (_isMusic ? "_music" : "_sound") + (isOn() ? "_on" : "_off"));
}

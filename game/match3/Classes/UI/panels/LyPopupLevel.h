#pragma once

#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/panels/EggPanel.h"

// The pop-up before a level. Opened and closed by Match3GameSystem.
class LyPopupLevel : public EggPanel {
public:
    static LyPopupLevel* Layer(kLyPopupLevelTriggerType trigger);

    void setCallBack(std::function<void()> onPlay) { _playCallback = std::move(onPlay); }
    void setLyType(int type) { playIntro(type == 2); }

    void onEnter() override;

private:
    void onCloseClick() override;
    void onPlayClick() override;

    std::function<void()> _playCallback;
    bool _isPlayed = false;   // and stays for one frame more
    kLyPopupLevelTriggerType _triggerType = kPopupUnset;
};

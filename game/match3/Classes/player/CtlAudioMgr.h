#pragma once

#include "engine/base/Single.h"
#include "game/audio/ZVReturn.h"

#include <string>

// Match-3's door to sound. Many pieces ask for the same sound in one moment, so each is kept quiet for a while after it
// was heard.
class CtlAudioMgr : public engine::Singleton<CtlAudioMgr> {
public:
    void preloadAduioBank();

    bool isBGMEnable() const;
    void setBGMEnable(bool on);
    bool isSFXEnable() const;
    void setSFXEnable(bool on);

    void playBGM();
    void stopBGM();
    ZVReturn playEffect(const std::string& event, int milliseconds = 100);   // empty when nothing was played
    void stopEffect(const ZVReturn& sound);

    void playMergeEffect();   // five sounds in turn
    void playFallEffect();    // higher with each step of a cascade
    void resetFallEffectCombo() { _cascadeStep = 0; }

private:
    int _cascadeStep = 0, _matchSound = 0;
};

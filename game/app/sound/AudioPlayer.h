#pragma once

#include "engine/base/Single.h"

#include <string>

// The game's two sound switches, and the music of the home map.
class AudioPlayer : public engine::Singleton<AudioPlayer> {
public:
    // The player's choice; it outlives the game, and scripts see it at once.
    void setSoundEnabled(const bool& on);
    void setMusicEnabled(const bool& on);
    bool getSoundEnabledState() const;
    bool getMusicEnabledState() const;

    // Quiet while something else fills the screen. Both switches are then as they were, also when the game ends before.
    void muteForAd();
    void endMuteForAd();

    void playMapBGM();
    void stopMapBGM();
    void resumeMapBGM();   // only what was stopped
    void playSFX(const std::string& event);

private:
    void tellScripts() const;

    enum class MapMusic { notYet, playing, stopped } _mapMusic = MapMusic::notYet;
};

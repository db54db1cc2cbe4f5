#pragma once

#include "game/minigames/rounds/StoryRound.h"

namespace ministory2 {

// The first story, told around as many as fifteen levels. It remembers which of them comes next.
class MiniGameSystem2 : public StoryRound {
public:
    static constexpr int kLevelCount = 15;

    MiniGameSystem2();

    bool isStoryOver() const override;    // with the win of the last level already
    int getStorySaveLevelID() const;      // where it goes on
    void subGameLevelOver(int levelId);   // won; what is saved never gets less
    void markOver() override;
    void getStorySpineEventListener();   // lets the scene tell of its figure, in a moment

private:
    void start() override;
    void hear(const Notification& data) override;
    void onLevelWanted(const Notification& data);
    void onTold();
};

}   // namespace ministory2

#pragma once

#include "game/minigames/rounds/StoryRound.h"

namespace ministory2 {

// The second story: a dog wants a sausage, then a ball, and each may take a level. It remembers which of the two comes
// next, and goes on before that one.
class SystemVorbelStoryCtrl : public StoryRound {
public:
    SystemVorbelStoryCtrl();

    bool isStoryOver() const override;                 // with the win of the last level already
    int getStorySegmentNumber() const;                 // the level that it goes on before: 1, 2, or -1
    void mainSystemSetStoryGameOverByType(int type);   // level 1 or 2 is won; other numbers do nothing
    void vorbelStoryGameExit();                        // the level that was asked for is over, whichever it was
    void markOver() override;

private:
    void start() override;
    void hear(const Notification& data) override;
    void onSausageWanted(const Notification& data);
    void onBallWanted(const Notification& data);
    void startSpecialLevel(const Notification& wish, int type);
};

}   // namespace ministory2

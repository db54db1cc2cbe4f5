#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Shows.h"

// The penguin that wants to get to the sea. No hit harms it: the player clears what is under it, until it rests on an
// exit. Its data is its skin.
class GameCandyFilbert : public GameCandy {
public:
    bool canBeatByX() const override { return false; }
    shows::Figure* takeFigure() override { return _figure; }
    void collect() override;
    void playTouchAni() override;
    void playFailureMoveAni() override { _figure->play(0, "hit", false); }

    // --- In a box, and out of it to the left or the right ---
    void lockInit() { _figure->play(0, "suo", true); }
    void playLockTouchAni();
    void jumpAniStart(ZYR_DIR dir) { _figure->play(0, dir == kRight ? "suo_you_kai" : "suo_zuo_kai", false); }
    void jumpAniEnd(ZYR_DIR dir) { _figure->play(0, dir == kRight ? "suo_you_luodi" : "suo_zuo_luodi", false); }

private:
    void initUI() override;
    void beatSelf() override {}   // it takes no harm
    void goOnAfter(const std::string& animation);

    engine::RefPtr<shows::Figure> _figure;
};

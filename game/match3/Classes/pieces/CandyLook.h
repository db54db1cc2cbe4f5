#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Shows.h"

// A piece that the player matches or combines. It rests, hops when it is the hint, and jumps when two bombs go off.
class CandyLook : public GameCandy {
public:
    engine::Node* getLook() override { return _look; }
    void playIdelAni() override;
    void stopIdelAni() override;
    void rerollResetAniToInit() override { _look->playAnim(_rest); }
    void playBigBombJump() override { _look->playAnim("tiao"); }

protected:
    // "Candy_Init_TYPE_COLOUR", which goes back to this timeline after each other one.
    void showLook(const char* rest);
    void setRest(const char* rest);

    shows::Scene* _look = nullptr;   // a child
    bool _hinting = false;

private:
    const char* _rest = "";
};

/*
 * Plays a piece's timelines one after another: whenever one ends, the callback starts the hint
 * again while _hinting holds, else the rest. showLook has to run first, since the other methods
 * use _look untested.
 */
#include "game/match3/Classes/pieces/CandyLook.h"

using shows::named;

void CandyLook::playIdelAni() {
    GameCandy::playIdelAni();
    _hinting = true;
    _look->playAnim("tishi");
}

void CandyLook::stopIdelAni() {
    _hinting = false;   // the hop under way goes to its end
    GameCandy::stopIdelAni();
}

void CandyLook::showLook(const char* rest) {
    const std::string file = named("Candy_Init_", getType());
    _look = shows::put(shows::scene(getColor() == kNoColor ? file : named(file, "_", getColor())), this);
    setRest(rest);
    _look->registerCompletedAniCallBack([this](const std::string&) {
        if (_hinting)
            playIdelAni();
        else
            _look->playAnim(_rest);
    });
}

void CandyLook::setRest(const char* rest) {
    // Keeps the pointer, not a copy, so the text has to outlive the piece.
    _rest = rest;
    _look->playAnim(rest);
}

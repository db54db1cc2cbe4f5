#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/pieces/CandyLook.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Makers.h"

#include <cmath>

using namespace engine;

namespace {

// What a match of four or more leaves behind: striped candy, X, bomb. A hit sets it off.
class GameCandySpecial : public CandyLook {
public:
    void setIceAni(bool frozen) override { setRest(frozen ? "init_ice" : "init"); }
    void playMergeAni() override;

private:
    void initUI() override { showLook("init"); }
    void beatSelf() override;
    void goOff(EFX_TYPE type);
    bool isWithinGreaterEffect() const;
};

// No hit harms it: it is used up only by a swap.
class GameCandyRainbow : public GameCandySpecial {
public:
    bool canBeatByX() const override { return false; }

private:
    void beatSelf() override {
        if (_spe) return die({});
        if (GameTile* tile = cells::board().getTile(getLogicPos())) tile->beat(getFbBeatType());
    }
};

void GameCandySpecial::playMergeAni() {
    // Above its neighbours while it swells.
    setLocalZ(1000);
    once("candy_merge_climb", 21 / 60.f, [this](float) { setLocalZ(kind().z); });
    _look->playAnim("init copy");
}

void GameCandySpecial::beatSelf() {
    switch (getType()) {
    case kCandyX:
        die({.remove = false});
        goOff(kEfxX);
        return removeSelf();
    case kCandyBomb: die({.seconds = 5 / 12.f, .beside = false}); return goOff(kEfxBomb);
    default: die({.seconds = 1 / 3.f}); return goOff(getType() == kCandyHor ? kEfxHor : kEfxVer);
    }
}

void GameCandySpecial::goOff(EFX_TYPE type) {
    if (_spe) return;   // the pair has an effect of its own
    EfxCandyDie* effect = EfxCandyDieFactory::create(type, getFbBeatType());
    effect->options.level = _efxLevel;
    effect->options.hidden = effect->options.noNudges = type != kEfxX && isWithinGreaterEffect();
    effect->options.noShockWave = _beatEfxType == kEfxRainbowBomb;
    effect->start(getLogicPos(), getColor());
}

bool GameCandySpecial::isWithinGreaterEffect() const {
    const LogicPos away = getLogicPos() - _beatEfxPos;
    switch (_beatEfxType) {
    case kEfxBigBomb:
    case kEfxKillAll: return true;
    case kEfxBigCrossHor: return std::abs(away.x) < 3;
    case kEfxBigCrossVer: return std::abs(away.y) < 3;
    default: return false;
    }
}

}   // namespace

GameCandy* make::special() {
    return createRef<GameCandySpecial>();
}

GameCandy* make::rainbow() {
    return createRef<GameCandyRainbow>();
}

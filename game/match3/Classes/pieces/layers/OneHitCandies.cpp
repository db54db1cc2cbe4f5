// What falls like a candy, never matches, and goes with its first hit.

#include "engine/actions/act.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/regions/Puzzles.h"
#include "game/match3/Classes/tables/Sounds.h"

using shows::named;

namespace {

// Scene names are built from the piece's type, so a subclass gets its own look and hit effect
// without naming either.
class OneHitCandy : public GameCandy {
protected:
    shows::Scene* showLook() { return shows::put(shows::ownScene(named("Candy_Init_", getType())), this); }
    void showDeadEfx() override { shows::playAt(getLogicPos(), named("Candy_Die_", getType()), "impact"); }
};

class GameCandyDoughnut : public OneHitCandy {
    // The look idles at random. The doughnut is also admitted to the level's count of doughnuts,
    // using its allowance.
    void initUI() override {
        shows::idleAtRandom(showLook());
        LevelMemory::get().doughnuts.admit(_allowance);
    }
    void beatSelf() override {
        shows::sound(AUDIO_CANDY_7_LIST[0]);
        die({});
    }
};

// Only in the way.
class GameCandy26 : public OneHitCandy {
protected:
    void initUI() override {
        // Data above 3 is cut to 3; lower values stay as they are.
        _data = std::min(_data, 3);
        showLook();
    }
    void beatSelf() override { shrinkAway("Play_sound_die_candy_10"); }

    void shrinkAway(const char* sound) {
        shows::sound(sound);
        // It isn't hidden on death, because the shrinking to nothing over a sixth of a second is
        // what the player sees of its end.
        die({.hide = false});
        run(engine::act::scaleTo(1 / 6.f, 0));
    }
};

// Releases a part of a puzzle.
class GameCandy27 : public GameCandy26 {
    void initUI() override {
        // The base sets up the data and the look; only the entry in the level's releasers is
        // added.
        GameCandy26::initUI();
        LevelMemory::get().releasers.admit(_allowance);
    }
    void beatSelf() override {
        // Its own end is started first, then the puzzle is hit from the same cell, with the beat
        // type that this piece was hit with.
        shrinkAway("Play_sound_die_candy_27");
        Puzzles::get().beatPuzzle(getLogicPos(), getFbBeatType());
    }
};

}   // namespace

GameCandy* make::doughnut() {
    return engine::createRef<GameCandyDoughnut>();
}

GameCandy* make::loose() {
    return engine::createRef<GameCandy26>();
}

GameCandy* make::releaser() {
    return engine::createRef<GameCandy27>();
}

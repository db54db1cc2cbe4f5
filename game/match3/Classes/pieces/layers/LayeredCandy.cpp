/*
 * Shared hit handling for pieces made of layers, with two pieces built on it. A hit lowers the
 * count, then goes to lostLayer or lostLastLayer, which a piece overrides where it differs.
 */
#include "game/match3/Classes/pieces/layers/LayeredCandy.h"

#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"

#include <algorithm>

void LayeredCandy::beatSelf() {
    shows::sound(_layers.sound);
    // Lowered before the hooks run, so they and the effects see what is left.
    _data = std::max(_data - 1, 0);
    if (_data > 0)
        lostLayer();
    else
        lostLastLayer();
}

void LayeredCandy::lostLayer() {
    holdCellFor(0.25f);
    showLayers();
    showDeadEfx();
}

void LayeredCandy::showDeadEfx() {
    // The timelines are indexed by layers left, with 2 standing for all higher counts: 3 left also
    // plays the third.
    shows::playAt(getLogicPos(), _layers.hitScene, _layers.hits[std::min(_data, 2)]);
}

namespace {

// Falls like a candy, and holds a gem.
class GameCandy17 : public LayeredCandy {
public:
    GameCandy17() :
        LayeredCandy({"Candy_Die_17", {"impact1_0", "impact2_1", "impact2_1"}, "Play_sound_die_candy_17_ice"}) {}

private:
    void initUI() override {
        // Only the upper end is limited here, to three layers.
        _data = std::min(_data, kMostLayers);
        showLook("Candy_Init_17");
        showLayers();
        LevelMemory::get().gems.admit(_allowance);
    }
    void lostLastLayer() override {
        shows::sound("Play_sound_die_candy_17_18_show");
        die({});
    }
};

// Fixed, and only in the way. It takes hits as fast as they come.
class GameCandyCoco : public LayeredCandy {
public:
    GameCandyCoco() : LayeredCandy({"Candy_Die_10", kCountedHits, "Play_sound_die_candy_10"}) {}

private:
    void initUI() override {
        _data = std::clamp(_data, 1, kMostLayers);
        showLook(shows::named("Candy_Init_10_", _data));
    }
    // It has a scene per count instead of a timeline, so the old look must leave before initUI
    // puts in the next and overwrites the pointer. The cell isn't held, which lets hits follow at
    // once.
    void lostLayer() override {
        dead();
        _look->leave();
        initUI();
    }
    void lostLastLayer() override { die({.hide = false}); }
};

}   // namespace

GameCandy* make::iceBlock() {
    return engine::createRef<GameCandy17>();
}

GameCandy* make::coconut() {
    return engine::createRef<GameCandyCoco>();
}

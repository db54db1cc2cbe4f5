#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/layers/LayeredCandy.h"

using cells::board;

namespace {

// A pot that pours honey along its row and its column when it breaks. Each arm stops at a cell that can't carry any.
class GameCandy8 : public LayeredCandy {
public:
    GameCandy8() : LayeredCandy({"Candy_Die_8", kCountedHits, "Play_sound_die_candy_10"}) {}
    bool helps(WIN_CANDY goal) const override { return goal == kGoalHoney; }

private:
    void initUI() override {
        showLook("Candy_Init_8");
        showLayers();
    }
    void lostLastLayer() override {
        die({.remove = false});
        board().honeyEffect(getLogicPos(), getFbBeatType());
        LevelMemory::get().addWork(_pouring);
        every("SCHEDULE_KEY_EfX_CANDY_CROSS", 1 / 12.f, [this](float) { step(); });
    }
    void step();

    int _reach = 0;   // of the honey so far
    Ticket _pouring;
};

void GameCandy8::step() {
    const cells::Area used = cells::used();
    bool poured = false;
    for (const ZYR_DIR dir : m3::kDirections) {
        const LogicPos from = getLogicPos() + m3::neighbour({}, dir) * float(_reach), to = m3::neighbour(from, dir);
        if (!used.contains(to)) continue;
        board().honeyEffect(from, to, getFbBeatType());
        poured = true;
    }
    ++_reach;
    if (poured) return;
    _pouring.spend();
    removeSelf();
}

}   // namespace

GameCandy* make::honeypot() {
    return engine::createRef<GameCandy8>();
}

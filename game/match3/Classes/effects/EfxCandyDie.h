#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pieces/Ticket.h"
#include "game/match3/Classes/tiles/CellHold.h"

#include <vector>

struct EfxOptions {
    EFX_LEVEL level = kEfxAll;        // how richly the pieces die that it hits
    bool ignoreChangeState = false;   // its own cell is somebody else's to hold
    bool flyWithCandyX = false;       // an X has brought it here: it skips its opening
    bool hidden = false;              // within a greater effect; it hits all the same
    bool noNudges = false;
    bool noShockWave = false;
};

// What a special does when it goes off, alone or in a pair: it hits cells step by step, and shows that.
// It leaves when both are over. The board doesn't wait for it, only for the cells that it holds.
class EfxCandyDie : public engine::Node {
public:
    EfxOptions options;   // set before the start

    virtual void start(LogicPos, CANDY_COLOR) {}
    // A pair, each at its place after the swap, just beaten with `ignoreChangeState`: holds the cells that this
    // emptied.
    virtual void start(const s_candy_mes&, const s_candy_mes&) {}

    void onExit() override;

protected:
    friend struct EfxCandyDieFactory;

    void hold(LogicPos cell) { _holds.emplace_back(cell); }
    void letGo() { _holds.clear(); }   // at the latest when it leaves
    void beatObj(LogicPos cell, LogicPos from = {-1, -1});
    void reduceEfxCounter();   // its hits are over
    void finishAni();          // its show is over

    EFX_TYPE _efxType = kNoEfx;
    kFbBeatType _fbBeatType{};

private:
    std::vector<CellHold> _holds;
    Ticket _work;   // until its hits are over
    bool _walkDone = false, _aniDone = false;
};

struct EfxCandyDieFactory {
    // In its layer already, waiting for one `start`. Null for a type that isn't there.
    static EfxCandyDie* create(EFX_TYPE type, kFbBeatType beat);
};

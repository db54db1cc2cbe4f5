#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pieces/Ticket.h"
#include "game/match3/Classes/tiles/CellHold.h"

#include <functional>
#include <string>
#include <vector>

struct EfxOptions {
    EFX_LEVEL level = kEfxAll;    // how richly the pieces die that it hits
    bool flyWithCandyX = false;   // an X has brought it here: it skips its opening
    bool hidden = false;          // within a greater effect; it hits all the same
    bool noNudges = false;
    bool noShockWave = false;
};

// What a special does when it goes off, alone or in a pair: it hits cells step by step, and shows that.
// It leaves when both are over. The board doesn't wait for it, only for the cells that it holds.
class EfxCandyDie : public engine::Node {
public:
    EfxOptions options;   // set before the start
    void setEfxType(EFX_TYPE type) { _efxType = type; }

    virtual void start(LogicPos, CANDY_COLOR) {}
    // A pair, each at its place after the swap, just beaten with `ignoreChangeState`: holds the cells that this
    // emptied.
    virtual void start(const s_candy_mes&, const s_candy_mes&) {}

    void onExit() override;

protected:
    friend struct EfxCandyDieFactory;

    void placeAt(LogicPos cell, CANDY_COLOR color);
    // At the first one's cell, and holds both.
    void takePair(const s_candy_mes& first, const s_candy_mes& second);
    void showPair(const std::string& file, const s_candy_mes& first, const s_candy_mes& second);   // sliding together

    void hold(LogicPos cell) { _holds.emplace_back(cell); }
    void letGo() { _holds.clear(); }   // at the latest when it leaves
    void spreadHoney(LogicPos from, LogicPos to);
    void beatObj(LogicPos cell, LogicPos from = {-1, -1});
    void nudge(LogicPos cell, engine::Vec2 push, bool atOnce);

    void reduceEfxCounter();   // its hits are over
    void finishAni();          // its show is over
    void finishAniAfter(float seconds, std::function<void()> tidy = {});

    EFX_TYPE _efxType = kNoEfx;
    kFbBeatType _fbBeatType{};
    LogicPos _logicPos;
    CANDY_COLOR _candyColor = kNoColor;

private:
    std::vector<CellHold> _holds;
    Ticket _work;   // until its hits are over
    bool _walkDone = false, _aniDone = false;
};

struct EfxCandyDieFactory {
    // In its layer already, waiting for one `start`. Null for a type that isn't there.
    static EfxCandyDie* create(EFX_TYPE type, kFbBeatType beat);
};

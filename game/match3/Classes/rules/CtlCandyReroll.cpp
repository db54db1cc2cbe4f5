/*
 * Deals the movable pieces anew when the player is stuck, and shows it as a dance of copies.
 * startReroll locks the input, hides the real pieces and shuffles until some swap would do
 * something or the attempts run out. playHops then sends copies from the old places to the new
 * ones, each uncovering its real piece at the end. finish comes after the last of them: it hands
 * the board to the match check or declares the level lost, and unlocks the input.
 */
#include "game/match3/Classes/rules/CtlCandyReroll.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/records/CtlUserActRec.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/tables/PieceLists.h"
#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>
#include <map>

using namespace engine;
using cells::board;
using zyrutils::randomInt;

namespace {

constexpr int kAttempts = 20;
constexpr int kCopyZ = 100;

// Deals the pieces over the cells, so that as few as possible match by themselves.
void shuffle(std::vector<GameCandy*> pieces, std::vector<LogicPos> free) {
    const CtlCandyIdel& rules = *CtlCandyIdel::getInstance();
    // All cells are emptied first, so that a piece is judged only against those already dealt and
    // those that stay put.
    for (const LogicPos cell : free) board().setCandy(cell, nullptr);
    std::vector<LogicPos> filled;
    while (!pieces.empty()) {
        // The draw picks a cell, not a piece. Both lists shrink together, so the index fits
        // either. Each draw is recorded, those of failed attempts included.
        const int drawn = randomInt(0, int(pieces.size()) - 1);
        CtlUserActRec::getInstance()->recordOneReroll(drawn);
        const LogicPos cell = free[size_t(drawn)];
        free.erase(free.begin() + drawn);

        const int fitting = rules.calcPosMathCandy(pieces, cell);
        // With -1 no piece fits; the first is taken all the same, and an exchange is tried below.
        const auto taken = pieces.begin() + std::max(fitting, 0);
        GameCandy* piece = *taken;
        pieces.erase(taken);
        board().setCandy(cell, piece);
        piece->resetJumpCount();
        // The cell joins the filled ones only afterwards, so it is never offered to itself. If no
        // exchange helps, the match stays.
        if (fitting < 0) rules.calcPosToExchange(piece, cell, filled);
        filled.push_back(cell);
    }
}

// --- What the player sees ---

struct Hop {
    LogicPos from, to;
    // Drawn for each hop: it sets out within a third of a second and takes a third to half a
    // second.
    float delay = float(randomInt(0, 20)) / 60, seconds = float(randomInt(20, 30)) / 60;

    FiniteAction* way() const {
        const auto squash = [](float down, float up) {
            return act::sequence(act::scaleTo(down, 1, 0.8f), act::scaleTo(up, 1));
        };
        // On the spot there is only the squash; the delay stretches it to the full time of the
        // hop.
        if (from == to) return act::spawn(act::delay(seconds), squash(0.032f, 0.096f));
        // A piece leans by the sign of its way across; one that goes straight up or down leans as
        // if to the right.
        FiniteAction* tilt = act::sequence(act::rotateTo(0.208f, from.x > to.x ? 45 : -45), act::rotateTo(0.144f, 0));
        return act::spawn(act::jumpTo(seconds, board().getGridPosition(to), 50, 1), tilt, squash(0.064f, 0.112f));
    }

    void send(const s_candy_mes& like, bool appears, FiniteAction* atEnd) const {
        GameCandy* copy = GameCandyFactory::createCandy(from, like.type, like.color, like.data, true);
        M3GVar::_IG_TileMap->addChildToLyCandy(copy, kCopyZ);
        copy->setPosition(board().getGridPosition(from));
        copy->setCascadeOpacityEnabled(true);
        // The old look fades out while the new one fades in on the same path, so one seems to turn
        // into the other.
        copy->setOpacity(appears ? 0 : 255);
        FiniteAction* fade = appears ? act::fadeIn(0.7f * seconds) : act::fadeOut(0.6f * seconds);
        copy->run(
            act::sequence(act::delay(delay), act::spawn(way(), fade), act::delay(0.2f), atEnd, act::removeSelf()));
    }

    // The piece that stood at its start turns into the one that stands at its end now.
    void play(const s_candy_mes& old) const {
        GameCandy* piece = board().getCandy(to);
        const auto reveal = [piece = WeakPtr<GameCandy>(piece)] {
            // By then the piece may be gone or no longer be the one on its cell; it is shown only
            // if it still stands there.
            if (piece && board().getCandy(piece->getLogicPos()) == piece) piece->setVisible(true);
        };
        send(old, false, nullptr);
        send(piece->describe(), true, act::call(reveal));
    }
};

// Each piece hops on the spot or changes places with a neighbour. Answers when the last one sets out.
float playHops(std::map<int, s_candy_mes> waiting) {
    float latest = 0;
    const auto hop = [&](const s_candy_mes& old, LogicPos to) {
        const Hop hop{old.pos, to};
        hop.play(old);
        latest = std::max(latest, hop.delay);
        waiting.erase(m3::indexOf(old.pos));
    };
    while (!waiting.empty()) {
        // A copy, since the first hop erases the entry and the second still needs its position.
        const s_candy_mes own = waiting.begin()->second;
        LogicPos partner;
        // Draws one of the nine cells around and including its own until it meets one that still
        // waits. Its own always does, so there is always a cell to find. The board test comes
        // first, so that no outside cell is turned into an index.
        do partner = own.pos + LogicPos(float(randomInt(-1, 1)), float(randomInt(-1, 1)));
        while (!m3::onBoard(partner) || !waiting.contains(m3::indexOf(partner)));
        hop(own, partner);
        // The partner comes the other way, so both are done in one round.
        if (partner != own.pos) hop(s_candy_mes(waiting[m3::indexOf(partner)]), own.pos);
    }
    return latest;
}

}   // namespace

void CtlCandyReroll::startReroll() {
    CtlAudioMgr::getInstance()->playEffect("Play_sound_cup_reRollShow");
    CtlCandyIdel::getInstance()->stopTip();
    CtlGameInput::getInstance()->enableInput(false, m3::lock::kReroll);

    std::vector<GameCandy*> pieces;
    std::vector<LogicPos> cells;
    std::map<int, s_candy_mes> before;
    board().eachCell([&](const CtlGrid& cell) {
        GameCandy* candy = cell.getCandy();
        // Locked pieces and kinds that aren't listed keep their cells, and the others are dealt
        // round them.
        if (!candy || cell.isTileLock() || !m3::isListed(REROLL_CANDY_TYPE_ARRAY, candy->getType())) return;
        pieces.push_back(candy);
        cells.push_back(cell.getLogicPos());
        // The old looks and places are noted before the shuffle, for afterwards the board knows
        // only the new ones.
        before[m3::indexOf(cell.getLogicPos())] = candy->describe();
        candy->haltTagged(CtlGridMap::kNudgeTag);
        candy->rerollResetAniToInit();
        candy->setVisible(false);
    });

    _failed = true;
    for (int attempt = 0; attempt < kAttempts && _failed; ++attempt) {
        // The lists are passed by value, so each attempt deals the full set. If all fail, the last
        // deal stays on the board and is shown like any other.
        shuffle(pieces, cells);
        _failed = !CtlCandyIdel::getInstance()->checkHaveEffectiveCandyExchange();
    }
    // Until the last real piece is seen again, so that nobody swaps a picture.
    constexpr float kLongestHop = 0.5f + 0.2f;
    // The last start, at most a third of a second, plus the longest hop and the pause after it:
    // about 1.03 seconds at the most.
    M3GVar::_IG_TileMap->once("reroll_end", playHops(std::move(before)) + kLongestHop, [this](float) { finish(); });
}

void CtlCandyReroll::finish() {
    const auto unlock = [] { CtlGameInput::getInstance()->enableInput(true, m3::lock::kReroll); };
    // A level that is already won can't be lost by a failed shuffle.
    if (!_failed || CtlWinCondition::getInstance()->isGameWin()) {
        // With few colours a line can't always be avoided.
        board().eachCell([](const CtlGrid& cell) { board().addCheckMergeGrid(&cell); });
        return unlock();
    }
    M3GVar::_IG_TileMap->once("CtlCandyReroll_flyOut", 0.6f, [unlock](float) {
        // The loss is declared before the input is freed, so no swap slips in between.
        CtlGameLose::getInstance()->gameLoseByReroll();
        unlock();
    });
}

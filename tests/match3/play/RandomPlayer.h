#pragma once

#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/rules/CtlCandyReroll.h"
#include "tests/match3/play/BoardAudit.h"

#include <gtest/gtest.h>

#include <random>

// Plays the loaded level, mostly to its end, by chance: now thoughtfully, now while everything is still falling, on a
// machine that is now fast and now slow. Whenever the board rests it is audited.
class RandomPlayer {
public:
    RandomPlayer(DrawnBoard& world, std::mt19937& chance) : _world(world), _chance(chance) {}

    // Answers the moves that it has made.
    int play() {
        open();
        BoardAudit audit;
        while (!hasEnded() && !oneIn(100) && !testing::Test::HasFailure()) takeTurn(audit);
        const int moves = usedMoves();
        if (!hasEnded())
            swapInHaste();   // and out in the middle of it all
        else if (hasArt() && oneIn(4))
            pass(8);   // bonus time and panels

        _world.end();
        _world.runner.step();
        EXPECT_EQ(engine::scheduler().getTimeScale(), 1);
        EXPECT_FALSE(levelpieces::isBusy());
        return moves;
    }

private:
    bool oneIn(unsigned count) { return _chance() % count == 0; }
    bool hasArt() const { return !_world.runner.options().assets.empty(); }
    static int usedMoves() { return CtlMoveLimit::getInstance()->getUseMoveLimit(); }
    static bool hasEnded() {
        return CtlWinCondition::getInstance()->isPopGameWinLy() || CtlGameLose::getInstance()->isPopGameLose();
    }
    void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) _world.runner.step(0.1f);
    }

    // With art on the real screen, with its tip and the board's entrance.
    void open() {
        constexpr float kFrames[] = {1 / 144.f, 1 / 60.f, 1 / 60.f, 1 / 30.f, 1 / 30.f, 1 / 20.f, 1 / 20.f, 0.1f, 0.1f};
        _frame = kFrames[_chance() % std::size(kFrames)];
        M3GVar::_boostCandyFreeArray.clear();
        while (M3GVar::_boostCandyFreeArray.size() < 2 && oneIn(2))
            M3GVar::_boostCandyFreeArray.push_back({BOOST_TYPE(1 + _chance() % 4), CANDY_COLOR(1 + _chance() % 6)});

        engine::stage().scene()->setVisible(oneIn(8));   // drawing takes longer than all else
        if (hasArt()) ResCoreInit::getInstance()->loadRes();
        M3GVar::_lvId = CtlLevelData::getInstance()->getLvId();
        engine::stage().scene()->add(hasArt() ? LyGame::Layer() : LyGame::create());
        if (hasArt())
            engine::events().send(m3::event::kEnterGame);
        else
            DrawnBoard::view().lyGameTipFinish();
    }

    void takeTurn(const BoardAudit& audit) {
        if (!awaitRest()) return;
        ASSERT_EQ(audit.atRest(), "") << DrawnBoard::picture();
        if (oneIn(20)) {
            pass(6.5f);   // long enough for the hint, too
            if (!awaitRest()) return;
            DrawnBoard::board().stopTip();
            ASSERT_EQ(BoardAudit::afterPause(), "") << DrawnBoard::picture();
        }
        if (oneIn(40)) return CtlCandyReroll::getInstance()->startReroll();
        if (oneIn(30)) {
            _world.runner.enterBackground();
            _world.runner.step(5);
            _world.runner.enterForeground();
        }
        swapWell();
        while (oneIn(3)) swapInHaste();
    }

    // False when the level ends instead, or never rests.
    bool awaitRest() {
        float waited = 0;
        for (int resting = 0; resting < 3; waited += _frame) {
            _world.runner.step(_frame);
            if (hasEnded()) return false;
            const bool rests =
                DrawnBoard::board().getMapState() && !levelpieces::isBusy() && DrawnBoard::view().canSwap();
            resting = rests ? resting + 1 : 0;
            if (waited < 300) continue;
            ADD_FAILURE() << "the board doesn't come to rest\n" << BoardAudit().atRest() << DrawnBoard::picture();
            return false;
        }
        return true;
    }

    void swapWell() {
        const s_tip_info tip = CtlCandyIdel::getInstance()->getShowTipInfo();
        if (tip.priority != m3::kNoTip) swap(tip.from, tip.to);
    }

    void swapInHaste() {
        for (auto frames = _chance() % 25; frames > 0 && !hasEnded(); --frames) _world.runner.step(_frame);
        if (oneIn(2)) return swapWell();
        const LogicPos from = m3::cellAt(int(_chance() % m3::kCells));
        swap(from, m3::neighbour(from, m3::kDirections[_chance() % 4]));
    }

    // As far as a finger could.
    static void swap(LogicPos from, LogicPos to) {
        IG_TileMap& view = DrawnBoard::view();
        if (hasEnded() || !view.canSwap() || !m3::onBoard(to) || !DrawnBoard::board().canTouchMove(from)) return;
        DrawnBoard::board().playTouchAni(from);
        if (DrawnBoard::board().canTouchMove(to))
            view.playTouchMoveNormal(from, to, false);
        else
            view.playTouchMoveToBlock(from, to);
    }

    DrawnBoard& _world;
    std::mt19937& _chance;
    float _frame = 0;   // seconds
};

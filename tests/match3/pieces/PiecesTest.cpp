#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/zyr_utils/tools/NodeTools.h"
#include "tests/match3/DrawnBoard.h"

#include <gtest/gtest.h>

namespace {

using Spawn = levelpieces::Spawn;

constexpr int kAsked = 20;

// The level asks for that goal, and these cells have more on their ground.
DrawnBoard::Change with(WIN_CANDY goal, std::vector<std::pair<LogicPos, uint32_t>> grounds = {}, int count = kAsked) {
    return [=](s_level_cfg& level) {
        if (goal != kNoGoal) level.goals.push_back({goal, count});
        for (const auto& [cell, bits] : grounds) level.tileMap[size_t(m3::indexOf(cell))] |= bits;
    };
}

int collected(WIN_CANDY goal) {
    return goal == kNoGoal ? 0 : kAsked - CtlWinCondition::getInstance()->getNeedCollectNum(goal);
}

// By its lower left cell.
std::vector<std::pair<LogicPos, uint32_t>> iceBoxAt(LogicPos anchor) {
    std::vector<std::pair<LogicPos, uint32_t>> grounds;
    for (const LogicPos corner : {LogicPos(0, 0), {0, -1}, {1, -1}, {1, 0}})
        grounds.emplace_back(anchor + corner, m3::kIceBoxed | m3::kIceBoxCorner.word(int(grounds.size())));
    return grounds;
}

int countOf(CANDY_TYPE type) {
    return int(std::ranges::count(cells::pieces<GameCandy>(), type, &GameCandy::getType));
}

uint32_t road(ZYR_DIR dir) {
    return m3::kHorseRoad | m3::kRoadDirection.word(dir);
}

}   // namespace

TEST(Pieces, takeTheirHits) {
    struct Case {
        const char *what, *before;
        int hits;   // on the first cell
        const char* after;
        WIN_CANDY goal = kNoGoal;
        int count = 0;
    };
    const Case cases[] = {
        {"a candy counts for its colour", "G R", 1, ". R", WIN_CANDY(kGoalFirstColor + 2), 1},
        {"a rainbow stays, but not its paper", "@=", 2, "@", kGoalPaper, 1},
        {"a lock takes the first hit", "R!=", 1, "R", kGoalPaper, 0},
        {"and candy and paper the second", "R!=", 2, ".", kGoalPaper, 1},
        {"a blocker leaves its paper alone", "26=", 1, ".", kGoalPaper, 0},
        {"doughnut", "7", 1, ".", kGoalDoughnut, 1},
        {"a coconut has three layers at most", "10:5", 2, "#"},
        {"and then goes", "10:3", 3, "."},
        {"an ice block counts with its last layer only", "17:5", 2, "17:1", kGoalIce, 0},
        {"like this", "17:2", 2, ".", kGoalIce, 1},
        {"a filbert takes no harm", "11:2", 3, "11:2", kGoalFilbert, 0},
        {"nor does a horse", "23", 2, "23"},
        {"a pearl", "16", 1, ".", kGoalClam, 1},
        {"a closed clam", "16:1", 2, "16:1", kGoalClam, 0},
        {"an open clam", "16:3", 1, ".", kGoalClam, 1},
        {"a sealed chest", "25:5", 2, ".", kGoalChest, 1},
        {"an empty chest", "25:4", 2, ".", kGoalChest, 0},
        {"a fire leaves ashes, and counts once", "29:2", 4, "29", kGoalFire, 1},
        {"a bale with a turkey", "20:10", 2, ".", kGoalTurkey, 1},
        {"a bale without", "20:1", 1, ".", kGoalTurkey, 0},
        {"a thing of a mini-game", "31:3", 1, ".", WIN_CANDY(kGoalFirstMiniGame + 2), 1},
        {"a box gives one gem, and waits for its tray", "18:2 18:2", 2, "18 18:1", kGoalIce, 1},
        {"a tray breaks, but not that of the other type", "18:2 18 18:1", 1, ". . 18", kGoalIce, 1},
        {"linked blocks lose layers alone", "19:4 19:6", 1, "19:1 19:3"},
        {"and go together, if of one skin", "19:2 19:6 19:8 19:3 19:2", 1, ". . . 19:1 19:1"},
        {"a muncher eats the farthest lolly", "15:9 15 15", 1, "15:9 15 .", kGoalMuncher, 0},
        {"also when a lolly is hit", "15 15 15:7", 1, ". 15 15:7", kGoalMuncher, 0},
        {"and goes with the last", "15:9 15 15:9 15", 1, ". . 15:9 15", kGoalMuncher, 1},
        {"two have a lolly between them", "15 15:7 / 15:3 R", 2, ". . / . R", kGoalMuncher, 2},
        {"a lolly of no muncher", "15 15:9 15", 2, "15 15:9 15", kGoalMuncher, 0},
        {"a bottle is opened from any corner", "12:26 12:27 / 12:25 12:28", 1, "12:3 12:3 / 12:2 12:3", kGoalBottle, 0},
        {"gives its parts, and breaks", "12:26 12:27 / 12:25 12:28", 3, ". . / . .", kGoalBottle, 2},
        {"a corner without an anchor", "12:26 30:27 / R G", 2, "12:3 30:3 / R G"},
        {"a crate waits for the last one", "9 9", 2, "9 9"},
        {"and breaks with it", "9 9:2", 1, ". ."},
        {"a pot pours until a lock is in the way", "8:1 R G B! Y", 1, ". R G B Y", kGoalHoney, 3},
    };
    for (const DrawnBoard::Art art : {DrawnBoard::Art::none, DrawnBoard::Art::samples}) {
        DrawnBoard board(art);
        for (const Case& c : cases) {
            SCOPED_TRACE(c.what);
            board.start(c.before, with(c.goal));
            for (int i = 0; i < c.hits; ++i) ASSERT_TRUE(board.hit({0, 0}));
            EXPECT_EQ(board.picture(), c.after);
            EXPECT_EQ(collected(c.goal), c.count);
        }
    }
}

TEST(Pieces, areHitByAMatchBesideThemOrNot) {
    DrawnBoard board;
    const std::pair<const char*, const char*> cases[] = {
        {"7", "."}, {"10:2", "#"}, {"17:2", "17:1"}, {"25:4", "25:1"}, {"26", "."}, {"29:2", "29:1"},
        {"G", "G"}, {"G*", "G*"},  {"11:1", "11:1"}, {"31:1", "31:1"}, {"7!", "7"}};
    for (const auto& [before, after] : cases) {
        board.start(std::string(before) + " R R B R");
        board.swap({4, 0}, {3, 0});
        EXPECT_EQ(board.wordAt({0, 0}), after) << before;
    }
}

TEST(Pieces, takeNoSecondHitWhileTheyShowTheFirst) {
    DrawnBoard board("17:3 29:3 25:6 19:6 20:3 10:3");
    for (const float pause : {0.1f, 0.f}) {
        for (int x = 0; x < 6; ++x) board.board().beat({float(x), 0}, kBeatByMatch, false);
        board.runner.run(pause);
    }
    board.settle();
    EXPECT_EQ(board.picture(), "17:2 29:2 25:2 19:2 20:2 #");   // a coconut does
}

TEST(Pieces, ofATypeThatIsNotThereAreRefused) {
    DrawnBoard board("R");
    for (const int type : {0, 14, 21, 22, 32}) {
        board.logged.clear();
        EXPECT_EQ(GameCandyFactory::createCandy({}, CANDY_TYPE(type), kNoColor, 0, false), nullptr);
        EXPECT_EQ(board.logged.size(), 1u);
    }
}

TEST(Nest, givesTheBirdOfAMatchsColourAndAnyToASpecial) {
    DrawnBoard board("30:26 30:27 B B G B / 30:25 30:28 R R Y R", with(kGoalBird));
    board.swap({5, 1}, {4, 1});
    EXPECT_EQ(collected(kGoalBird), 1);

    board.start("30:26 30:27 _ _ _ _ / 30:25 30:28 B B Y B", with(kGoalBird));
    board.swap({5, 1}, {4, 1});
    EXPECT_EQ(collected(kGoalBird), 0);   // three birds have no blue one among them

    for (int birds = 1; birds <= 3; ++birds) {
        EfxCandyDieFactory::create(kEfxHor, kBeatByMatch)->start({2, 1}, kColorBlue);
        board.settle();
        EXPECT_EQ(collected(kGoalBird), birds);
    }
    EXPECT_EQ(countOf(kCandyBird), 0);
}

TEST(Ice, setsFreeThePieceThatItsLevelHasCounted) {
    DrawnBoard board(
        "7 B- .",
        with(kGoalDoughnut, {{{0, 0}, m3::kIced | m3::kMoreIce.word(1)}, {{1, 0}, m3::kIced}, {{2, 0}, m3::kIced}}, 2),
        DrawnBoard::Art::samples);
    for (int x = 0; x < 3; ++x) board.hit({float(x), 0});
    EXPECT_EQ(board.picture(), "28:1 B- .");
    board.hit({0, 0});
    EXPECT_EQ(board.picture(), "7 B- .");
    EXPECT_EQ(levelpieces::wants(kCandyDoughnut), Spawn::may);   // the second of two
}

TEST(Ice, keepsNoLollyFromItsMuncher) {
    struct Case {
        float iced;
        std::vector<float> hits;
    };
    for (const auto& [iced, hits] : {Case{1, {0, 0, 1}}, {2, {0, 0, 2}}, {2, {2, 0, 0}}}) {
        DrawnBoard board("15:9 15 15", with(kGoalMuncher, {{{iced, 0}, m3::kIced}}), DrawnBoard::Art::samples);
        for (const float x : hits) ASSERT_TRUE(board.hit({x, 0}));
        EXPECT_EQ(collected(kGoalMuncher), 1);
        EXPECT_EQ(board.picture(), ". . .");
    }
}

TEST(IceBox, sendsItsPiecesOntoCandiesAndBreaksWhenAllAreOut) {
    DrawnBoard board("R* . _ _ / 11 7 G Y", with(kGoalDoughnut, iceBoxAt({0, 1}), 1), DrawnBoard::Art::samples);
    board.hit({1, 0});
    EXPECT_EQ(countOf(kCandyNormal), 2);
    for (const LogicPos cell : {LogicPos(0, 0), {0, 0}, {1, 0}, {0, 1}}) board.hit(cell);
    EXPECT_EQ(countOf(kCandyBomb), 1);
    EXPECT_EQ(countOf(kCandyFilbert), 1);
    EXPECT_EQ(countOf(kCandyIceBox), 4);

    EXPECT_EQ(levelpieces::wants(kCandyDoughnut), Spawn::no);
    board.hit({1, 1});
    EXPECT_EQ(countOf(kCandyIceBox), 0);
    EXPECT_EQ(levelpieces::wants(kCandyDoughnut), Spawn::may);   // that one found no candy to land on
}

TEST(Penguin, jumpsOutOfItsCrateOntoTheHighestFreeCandy) {
    DrawnBoard board("9:1 # R! / _ # G / _ _ B");
    board.hit({0, 0});
    EXPECT_EQ(board.board().getCandy({2, 1})->getType(), kCandyFilbert);
    EXPECT_EQ(countOf(kCandyNormal), 2);
    EXPECT_EQ(countOf(kCandyPenguinBox), 0);
}

TEST(FreedPieces, waitInTheirBoxesWhileTwoRainbowsClearTheBoard) {
    DrawnBoard board;
    for (int round = 0; round < 5; ++round) {
        board.start("9:1v Rv Gv Bv Yv Gv / Y G R Y 11 11 / G B @ @ 11 11 / B Y G R B Y",
                    with(kNoGoal, iceBoxAt({4, 2})));
        board.hit({4, 2});   // the box is open
        board.swap({2, 2}, {3, 2});
        EXPECT_EQ(countOf(kCandyFilbert), 5);
    }
}

TEST(Filberts, comeByTheLevelsRuleAndLeaveAtAnExit) {
    DrawnBoard board("11 / R", [](s_level_cfg& level) {
        with(kGoalFilbert, {{{0, 1}, m3::kFilbertExit}}, 2)(level);
        level.filbert = {.minExist = 1, .maxExist = 2, .minStep = 2};
    });
    levelpieces::countMove();
    EXPECT_EQ(levelpieces::wants(kCandyFilbert), Spawn::no);
    levelpieces::countMove();
    EXPECT_EQ(levelpieces::wants(kCandyFilbert), Spawn::must);

    board.hit({0, 1});
    EXPECT_EQ(board.picture(), ". / .");
    EXPECT_EQ(CtlWinCondition::getInstance()->getNeedCollectNum(kGoalFilbert), 1);
    EXPECT_EQ(levelpieces::wants(kCandyFilbert), Spawn::no);   // it is still in the air
    board.runner.run(2);
    EXPECT_EQ(levelpieces::wants(kCandyFilbert), Spawn::must);
    board.view().createCandy({0, 0}, kCandyFilbert, kNoColor, 0);
    for (int move = 0; move < 2; ++move) levelpieces::countMove();
    EXPECT_EQ(levelpieces::wants(kCandyFilbert), Spawn::no);   // the goal asks for no third
}

TEST(Allowances, ofAnOldLevelNeverReachTheNext) {
    DrawnBoard board("7 7", with(kGoalDoughnut, {}, 2));
    board.start("7", with(kGoalDoughnut, {}, 1));
    board.runner.step();
    EXPECT_EQ(levelpieces::wants(kCandyDoughnut), Spawn::no);
}

TEST(Clams, openAndCloseWithEachMove) {
    DrawnBoard board("16:1 16:3", with(kGoalClam));
    levelpieces::boardRested();
    board.hit({0, 0});
    board.hit({1, 0});
    EXPECT_EQ(board.picture(), ". 16:3");
}

TEST(Turkeys, hopOnlyFromTheirLastLayerAndNeverStraightBack) {
    DrawnBoard board;
    const auto turkeyAt = [&](float x) { return board.board().getCandy({x, 0})->helps(kGoalTurkey); };
    for (int round = 0; round < 10; ++round) {
        board.start("20:9 20:1 20:1 R 20:10 20:1");
        levelpieces::boardRested();
        board.runner.run(1);
        EXPECT_FALSE(turkeyAt(0));
        EXPECT_NE(turkeyAt(1), turkeyAt(2));
        EXPECT_TRUE(turkeyAt(4));
    }
}

TEST(Horse, walksAStepForEachShoeAndCountsAtItsRainbow) {
    const std::vector<std::pair<LogicPos, uint32_t>> way = {
        {{0, 0}, road(kRight)}, {{1, 0}, road(kRight)}, {{2, 0}, road(kRight)}, {{3, 0}, road(kNoDir)}};
    DrawnBoard board("23 G Y 23:1 R24 B24 P24", with(kGoalHorse, way), DrawnBoard::Art::samples);
    board.board().beat({4, 0}, kBeatByMatch, false);
    board.hit({5, 0});
    EXPECT_EQ(board.picture(), "G Y 23 23:1 . . P24");
    board.hit({6, 0});
    EXPECT_EQ(board.picture(), "G Y . 23 . . .");
    EXPECT_EQ(collected(kGoalHorse), 1);

    board.start("23 G! Y 23:1 R24", with(kGoalHorse, way));
    board.hit({4, 0});
    board.hit({1, 0});
    EXPECT_EQ(board.picture(), "23 G Y 23:1 .");   // the lock has cost it its step

    std::vector<std::pair<LogicPos, uint32_t>> covered = way;
    covered.emplace_back(LogicPos(0, 0), m3::kCurtain | m3::kIsCurtainTop.word(1));
    board.start("23 G Y 23:1 R24", with(kGoalHorse, covered));
    board.hit({4, 0});
    EXPECT_EQ(board.picture(), "G 23 Y 23:1 .");
    EXPECT_TRUE(board.board().getCandy({1, 0})->isVisible());

    std::vector<std::pair<LogicPos, uint32_t>> iced = way;
    iced.emplace_back(LogicPos(0, 0), m3::kIced);
    board.start("23 G Y 23:1 R24", with(kGoalHorse, iced));
    EXPECT_TRUE(board.hit({4, 0}));
    EXPECT_EQ(board.picture(), "28:1 G Y 23:1 .");
    board.hit({0, 0});
    EXPECT_EQ(board.picture(), "G 23 Y 23:1 .");   // the ice has kept it its step

    board.start("R24");
    EXPECT_TRUE(board.hit({0, 0}));   // no horse, no harm
}

TEST(HorseRoad, letsALightRunToItsEnd) {
    DrawnBoard board("R G / B Y",
                     with(kNoGoal, {{{0, 0}, road(kRight)}, {{1, 0}, road(kDown)}, {{1, 1}, road(kNoDir)}}),
                     DrawnBoard::Art::samples);
    std::vector<std::string> lights;
    levelpieces::showLight({0, 0});
    for (int frame = 0; frame < 60; ++frame) {
        zyrutils::iterateNode(&board.view(), [&](engine::Node* node) {
            const auto* timelines = zyream::ZYRAnimationManager::fromNode(node);
            const std::string name = timelines ? timelines->getRunningSequenceName() : "";
            if (name.ends_with(" copy") && !std::ranges::count(lights, name)) lights.push_back(name);
        });
        board.runner.step();
    }
    EXPECT_EQ(lights, (std::vector<std::string>{"origin copy", "angle copy copy", "origin copy copy"}));
}

TEST(Curtain, rollsUpFromBelowByOneCellForEachHit) {
    DrawnBoard board("R= / G= / B / Y", with(kGoalPaper, {{{0, 0}, m3::kCurtain | m3::kIsCurtainTop.word(1)},
                                                          {{0, 1}, m3::kCurtain},
                                                          {{0, 2}, m3::kCurtain}}));
    const auto covered = [&] { return cells::where(&CtlGrid::isTileLock).size(); };
    EXPECT_FALSE(board.board().getCandy({0, 2})->isVisible());

    board.board().fakeBeat({0, 1});
    board.board().beat({0, 1}, kBeatByMatch, false);
    ASSERT_TRUE(board.hit({0, 0}));   // too soon
    EXPECT_EQ(covered(), 2u);
    EXPECT_TRUE(board.board().getCandy({0, 2})->isVisible());
    board.hit({0, 1});
    board.hit({0, 0});
    EXPECT_EQ(covered(), 0u);
    EXPECT_EQ(board.picture(), "R / G / B / Y");
    EXPECT_EQ(collected(kGoalPaper), 0);
}

TEST(Puzzles, getTheirPartsSmallestFirstAndOpenWhenWhole) {
    DrawnBoard board("R G B Y 27 27 27",
                     with(kNoGoal, {{{0, 0}, m3::kPuzzle}, {{1, 0}, m3::kPuzzle}, {{3, 0}, m3::kPuzzle}}),
                     DrawnBoard::Art::samples);
    const auto shut = [&] { return cells::where(&CtlGrid::isTilePuzzle).size(); };
    EXPECT_EQ(levelpieces::wants(kCandyReleaser), Spawn::no);
    board.hit({3, 0});
    EXPECT_EQ(shut(), 3u);
    for (const auto& [x, left] : {std::pair{4.f, 2u}, {5.f, 2u}, {6.f, 0u}}) {
        board.hit({x, 0});
        EXPECT_EQ(shut(), left);
    }
    EXPECT_EQ(board.picture(), "R G B Y . . .");
    EXPECT_TRUE(board.board().getCandy({0, 0})->isVisible());
}

TEST(Pet, isFreeWithItsLastMask) {
    const uint32_t lyingPet = m3::kPet | m3::kPetLook.word(3);
    DrawnBoard board("@ @ @", with(kGoalPet, {{{0, 0}, m3::kPetMask | lyingPet},
                                              {{1, 0}, m3::kPetMask | m3::kMaskLook.word(1)},
                                              {{2, 0}, m3::kPetMask}}));
    for (const float x : {0.f, 2.f, 1.f}) board.hit({x, 0});
    EXPECT_EQ(collected(kGoalPet), 0);
    board.hit({1, 0});
    EXPECT_EQ(collected(kGoalPet), 1);
}

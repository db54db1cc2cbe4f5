// The board always comes to rest, with each piece in one cell, whatever the player does.
//
// MATCH3_MOVES makes each test play that many moves, MATCH3_SEED other ones.

#include "tests/match3/play/RandomPlayer.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "tests/match3/play/WildLevel.h"

#include <cstdlib>

namespace {

constexpr int kSampleLevels = 31, kFewMoves = 8;

int setting(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

engine::Runner::Counts leftOver(DrawnBoard& world) {
    engine::Single<CtlGamePool>::end();
    world.runner.run(1);
    return world.runner.counts();
}

// With no number of moves, each level has only a few.
struct Evening {
    int levels = 1, moves = 0, seed = 1;
};

// `load` is told how many levels have been played.
void playLevels(DrawnBoard::Art art, Evening evening, const std::function<void(int, std::mt19937&)>& load) {
    DrawnBoard world(art);
    const int seed = evening.seed + setting("MATCH3_SEED", 0), wanted = setting("MATCH3_MOVES", evening.moves);
    engine::Runner::Counts first{};
    for (int round = 0, moves = 0; (round < evening.levels || moves < wanted) && !testing::Test::HasFailure();
         ++round) {
        SCOPED_TRACE(shows::named("seed ", seed, ", round ", round));
        std::mt19937 chance(unsigned(seed * 1000003 + round));
        engine::fixRandom(uint32_t(chance()));
        load(round, chance);
        world.extraMoves = wanted > 0 ? 0 : kFewMoves - CtlLevelData::getInstance()->getMoveLimit();
        moves += RandomPlayer(world, chance).play();
        world.logged.clear();
        world.events.clear();
        if (round == 0) first = leftOver(world);   // the module's own clocks run from here on
    }

    const engine::Runner::Counts last = leftOver(world);
    EXPECT_EQ(last.nodes, first.nodes);
    EXPECT_EQ(last.actions, first.actions);
    EXPECT_EQ(last.timers, first.timers);
    EXPECT_EQ(last.listeners, first.listeners);
}

void loadWild(int, std::mt19937& chance) {
    CtlLevelData::getInstance()->setLevelData(WildLevel(chance).level());
}

}   // namespace

TEST(RandomPlayer, playsEverySampleLevel) {
    playLevels(DrawnBoard::Art::samples, {.levels = kSampleLevels}, [](int round, std::mt19937&) {
        ASSERT_TRUE(CtlLevelData::getInstance()->initLvMesById(round % kSampleLevels + 1, kMainLevel));
    });
}

TEST(RandomPlayer, playsLevelsWithEverythingAtOnce) {
    playLevels(DrawnBoard::Art::samples, {.levels = 5}, loadWild);
}

// Ten thousand moves, in ten tests that run side by side.
class RandomPlayers : public testing::TestWithParam<int> {};

TEST_P(RandomPlayers, playAThousandMovesWithoutAnyPicture) {
    playLevels(DrawnBoard::Art::none, {.moves = 1000, .seed = GetParam()}, loadWild);
}

INSTANTIATE_TEST_SUITE_P(, RandomPlayers, testing::Range(1, 11));

// The board always comes to rest, with each piece in one cell, whatever the player does.
//
// MATCH3_MOVES makes each test play that many moves, MATCH3_SEED other ones.

#include "tests/match3/play/RandomPlayer.h"
#include "tests/match3/play/WildLevel.h"

#include <cstdlib>

namespace {

constexpr int kSampleLevels = 31;

int setting(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

// `load` is told how many levels have been played.
void playLevels(DrawnBoard::Art art, int moves, int movesEach, const std::function<void(int, std::mt19937&)>& load) {
    DrawnBoard world(art);
    const int seed = setting("MATCH3_SEED", 1);
    moves = setting("MATCH3_MOVES", moves);
    for (int round = 0; moves > 0 && !testing::Test::HasFailure(); ++round) {
        SCOPED_TRACE(shows::named("seed ", seed, ", round ", round));
        std::mt19937 chance(unsigned(seed * 1000003 + round));
        engine::fixRandom(uint32_t(chance()));
        load(round, chance);
        moves -= std::max(RandomPlayer(world, chance).play(movesEach), 1);
    }
}

void loadWild(int, std::mt19937& chance) {
    CtlLevelData::getInstance()->setLevelData(WildLevel(chance).level());
}

}   // namespace

TEST(RandomPlayer, playsEverySampleLevel) {
    playLevels(DrawnBoard::Art::samples, 900, 50, [](int round, std::mt19937&) {
        ASSERT_TRUE(CtlLevelData::getInstance()->initLvMesById(round % kSampleLevels + 1, kMainLevel));
    });
}

TEST(RandomPlayer, playsLevelsWithEverythingAtOnce) {
    playLevels(DrawnBoard::Art::samples, 200, 25, loadWild);
}

TEST(RandomPlayer, playsWithoutAnyPicture) {
    playLevels(DrawnBoard::Art::none, 1000, 50, loadWild);
}

#include "tests/merge6/board/DrawnLevel.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ShelfFeaturesTest : public DrawnLevelTest {
protected:
    bool isClosed(int shelf) {   // it neither gives nor takes
        const std::string before = rows();
        play(std::to_string(shelf) + ".1>1.3");
        return rows() == before;
    }
};

TEST_F(ShelfFeaturesTest, glassBreaksAfterThreeClears) {
    start({{"ab."}, {"xyz", shelfType::kOrdinary, merge6Config::kGlassShelf}, {"a.a/b.b/c.c"}, {"c.d"}});
    EXPECT_TRUE(isClosed(2));
    play("1.1>3.2 1.2>3.2");
    EXPECT_TRUE(isClosed(2));
    play("4.1>3.2");
    EXPECT_FALSE(isClosed(2));
    EXPECT_EQ(rows(), "..x .yz ... ..d");
}

TEST_F(ShelfFeaturesTest, aClearedKeyOpensOneLock) {
    start({{"ab."},
           {"xyz", shelfType::kOrdinary, merge6Config::kLockedShelf},
           {"xyz", shelfType::kOrdinary, merge6Config::kLockedShelf},
           {"a*.a"}});
    play("1.1>4.2");
    EXPECT_TRUE(isClosed(1));   // no touches while the key flies
    runner.run(0.5f);
    EXPECT_FALSE(isClosed(2));
    EXPECT_TRUE(isClosed(3));
}

TEST_F(ShelfFeaturesTest, countdownShelvesOpenAndClose) {
    start({{"ab."}, {"xyz", shelfType::kOrdinary, merge6Config::kCountdownShelf}, {"c../ddd"}}, 130);
    EXPECT_TRUE(isClosed(2));
    runner.run(30.5f);
    EXPECT_FALSE(isClosed(2));
    play("1.3>2.1");
    runner.run(30);
    EXPECT_TRUE(isClosed(2));
    runner.run(12);   // the last minute begins
    EXPECT_FALSE(isClosed(2));
}

}   // namespace

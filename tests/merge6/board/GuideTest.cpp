/*
 * Checks the guiding hand of the first level and the counting of combos. While the hand leads,
 * moves other than the one it shows are refused; after two guided moves the board is free, and a
 * new start brings no hand. beNewPlayer has to run before start, since the board is opened with
 * the level number and type it sets.
 */
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "tests/merge6/board/DrawnLevel.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/SceneFile.h"

namespace {

class GuideTest : public DrawnLevelTest {
protected:
    void beNewPlayer() {
        engine::files().addSearchPath(_folder.path());
        _folder.write("新手动画.zyream", SceneFile("TarnixLoader").bytes());
        merge6::levelState().type = kStoryRound1Level;
        level->level = 1;
    }

private:
    TempFolder _folder;
};

TEST_F(GuideTest, aHandLeadsThroughTheFirstTwoMoves) {
    beNewPlayer();
    const std::vector<DrawnShelf> shelves{{"aa./bce"}, {"ee."}, {"fag"}};
    start(shelves);
    runner.run(0.3f);

    play("3.1>2.3 1.1>1.3 3.2>2.3");   // not what the hand shows
    EXPECT_EQ(rows(), "aa. ee. fag");
    // The third a completes aa., the shelf clears and bce comes forward. That brings the e to 1.3,
    // from where the second guided move takes it to ee.
    play("3.2>1.3");
    EXPECT_EQ(rows(), "bce ee. f.g");
    play("3.1>3.2 1.3>2.3");
    EXPECT_EQ(rows(), "bc. ... f.g");
    play("3.1>3.2");   // from here on as the player likes
    EXPECT_EQ(rows(), "bc. ... .fg");

    start(shelves);   // and never again
    runner.run(0.3f);
    play("3.1>2.3");
    EXPECT_EQ(rows(), "aa. eef .ag");
}

TEST_F(GuideTest, theHandKeepsOffThePausePanel) {
    beNewPlayer();
    start({{"aa./bce"}, {"ee."}, {"fag"}});
    board->setGamePause(true);   // before the hand has come
    runner.run(0.3f);
    // The hand is added to the level after the board and so is its last child; the check below
    // stops the test if only the board is there.
    const engine::Node* hand = level->getChildren().back();
    ASSERT_NE(hand, board);
    EXPECT_FALSE(hand->isVisible());

    board->setGamePause(false);
    EXPECT_TRUE(hand->isVisible());
    board->setGamePause(true);
    EXPECT_FALSE(hand->isVisible());
}

TEST_F(GuideTest, quickClearsMakeACombo) {
    level->level = 3;
    start({{"a.a/b.b/c.c/d.d/xyz"}, {"abc"}, {"d.."}});
    play("2.1>1.2");
    runner.run(9);
    play("2.2>1.2");
    // The second clear came 9 seconds after the first and still counted, which makes a combo of 2.
    // After 10.5 seconds the next clear starts again at 1.
    runner.run(10.5f);
    play("2.3>1.2");
    EXPECT_EQ(merge6::playRecords().getMaxCombo(3), 2);
    EXPECT_EQ(merge6::playRecords().getComboCount(), 1);
}

}   // namespace

/*
 * Wins a level within a tale, the room or a mini game, kills the game shortly after and checks
 * that the next launch counts the win exactly once. Saved settings put the player at the wanted
 * place before the launch. The helper then ends the running level directly instead of playing it.
 */
#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "tests/app/HomeTest.h"

namespace {

constexpr char kFirstTaleKey[] = "userdefault_savekey_nextStartLevelID_ministory2_1";
constexpr char kSecondTaleKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTessel";

// A level inside a story is won, and the phone kills the game before its end has been seen. What was won stays won.
class AWonLevel : public HomeTest {
protected:
    void winLevelAndGetKilled() {
        play("see timeLabel\nwait 1");
        // The cast gives null when another layer is in front, and the assertion then stops the
        // helper before the kill.
        auto* level = dynamic_cast<merge6Main*>(getMainLayerPointer());
        ASSERT_TRUE(level);
        level->gameOver(true, merge6Board::kWon, level->getType() != kStoryRound1Level);
        // Long enough for frames to run and the win to be kept, but the kill still comes before
        // the end is over.
        play("wait 0.5");
        killAndRestart();
    }
};

TEST_F(AWonLevel, ofTheFirstTaleLetsItGoOn) {
    launchAsNewPlayer();
    play("tap skip");
    winLevelAndGetKilled();
    launchAsNewPlayer();
    play("tap skip\ngone skip\nsee skip");
    EXPECT_EQ(engine::settings().getInt(kFirstTaleKey), 99);
}

// Its script may ask for levels, though the first tale has played one of fifteen.
TEST_F(AWonLevel, ofTheSecondTaleIsItsOwn) {
    engine::settings().setInt(kFirstTaleKey, 99);
    engine::settings().setInt(kSecondTaleKey, 1);
    engine::settings().setInt("cg_levelId", 2);
    launchAsNewPlayer();
    play("tap skip\nsee timeLabel");
    EXPECT_EQ(getMainLevel()->getLevelID(), 26);
    winLevelAndGetKilled();
    // Right after the kill the record hasn't moved; only the next launch takes it from 1 to 2.
    EXPECT_EQ(engine::settings().getInt(kSecondTaleKey), 1);
    launchAsNewPlayer();
    play("see skip");
    EXPECT_EQ(engine::settings().getInt(kSecondTaleKey), 2);
}

TEST_F(AWonLevel, ofTheRoomBringsItsStarOnce) {
    engine::settings().setInt(kFirstTaleKey, 99);
    engine::settings().setBool("userdefault_savekey_vorbelStoryIsOverTessel", true);
    launchAsNewPlayer();
    play("tap bubble\ntap collect");
    winLevelAndGetKilled();
    // A win booked anew at each launch would show more than 1 star by the second round.
    for (int launches = 0; launches < 2; ++launches) {
        launchAsNewPlayer();
        play("see bubble\nsee 1");
        killAndRestart();
    }
}

TEST_F(AWonLevel, ofAMiniGameIsNotAskedForAgain) {
    shortcuts::skipFirstChapter();
    launch();
    play("tap openBtn\nwait 1\ntap enterBtn\nwait 1\ntap playBtn");
    winLevelAndGetKilled();
    launch();
    play("tap openBtn\nwait 1\ntap enterBtn\nwait 1\ntap playBtn\nsee closeBtn");
    EXPECT_EQ(minigame::MGDataManager::getInstance()->getPlayableSceneId(), minigame::kNoScene);
}

}   // namespace

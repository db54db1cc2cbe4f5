/*
 * Loses levels that were entered in three ways, from the first story, from the room's story and
 * from a mini game, and plays on to see that each leads somewhere. loseLevel() ends the level
 * directly instead of playing it badly, so the scripts first have to bring the player into a level
 * and afterwards deal with the window of the loss.
 */
#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "tests/app/HomeTest.h"

namespace {

// A level inside a story is lost. The player closes it, and finds the story waiting.
class ALostLevel : public HomeTest {
protected:
    // Waits for the clock, so that the level is there to be lost, then reports full shelves to it.
    void loseLevel() {
        play("see timeLabel\nwait 1");
        auto* level = dynamic_cast<merge6Main*>(getMainLayerPointer());
        ASSERT_TRUE(level);
        level->gameRelive(false, merge6Board::kShelvesFull);
    }
};

TEST_F(ALostLevel, ofTheFirstStoryIsOfferedAgain) {
    launchAsNewPlayer();
    play("tap skip");
    loseLevel();
    play("tap lostCloseBtn\ngone timeLabel\ntap againBtn\nsee 03:00");
}

TEST_F(ALostLevel, ofTheRoomBringsNoStarAndLeavesTheWayToAnother) {
    // Set before the launch, so that the game opens in the room and not in the first story.
    engine::settings().setInt("userdefault_savekey_nextStartLevelID_ministory2_1", 99);
    engine::settings().setBool("userdefault_savekey_vorbelStoryIsOverTessel", true);
    launchAsNewPlayer();
    play("tap bubble\ntap collect");
    loseLevel();
    play("tap giveUpBtn\ngone timeLabel\ntap playBtn\nsee timeLabel");
    EXPECT_EQ(player().getStarNum(), 0);
}

TEST_F(ALostLevel, ofAMiniGameLeavesTheWayBackToTheMap) {
    shortcuts::skipFirstChapter();
    launch();
    play("tap openBtn\nwait 1\ntap enterBtn\nwait 1\ntap playBtn");
    loseLevel();
    play("tap miniLostBtn\ngone timeLabel\ntap quitBtn\ntap closeBtn\ngone closeBtn\ntap playBtn\nsee timeLabel");
}

}   // namespace

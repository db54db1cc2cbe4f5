/*
 * Checks what the player owns: stars, highest level, name and privacy choice, and the moves and
 * mails that depend on the player's state or wishes. The tests change it through the user data or
 * the delegates of the games, then read it back, often after a kill. A change reaches the disk
 * only once a frame has run, so the place of each step before a kill decides what survives.
 */
#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/delegates/Merge6GameDelegateImpl.h"
#include "game/app/player/UserDataManager.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"
#include "game/zyream/script/BTManger.h"
#include "tests/app/AppTest.h"

#include "engine/events/Events.h"
#include "engine/files/Settings.h"

#include <limits>
#include <string>
#include <vector>

namespace {

UserDataManager* player() {
    return UserDataManager::getInstance();
}

std::string scriptsSee(const char* name) {
    VorbelErrorInfo error;
    return BTManger::getInstance()->getGlobalDataVar(name, error);
}

class PlayerTest : public AppTest {};

TEST_F(PlayerTest, keepsAllWhenTheGameIsKilled) {
    EXPECT_EQ(player()->getMaxLevel(), 1);
    EXPECT_TRUE(player()->getPrivacyPolicyStatus());

    player()->changeStarNum(3);
    player()->setMaxLevel(4);
    player()->setPlayerName("Käthe 李");
    player()->setPrivacyPolicyStatus(false);
    // The frame in which the changes are saved. Without it the kill would lose them, as the next
    // test shows.
    runner->step();
    killAndRestart();
    EXPECT_EQ(player()->getStarNum(), 3);
    EXPECT_EQ(player()->getMaxLevel(), 4);
    EXPECT_EQ(player()->getPlayerName(), "Käthe 李");
    EXPECT_FALSE(player()->getPrivacyPolicyStatus());

    // The second start has changed nothing, and that must not cost what it had loaded.
    killAndRestart();
    EXPECT_EQ(player()->getStarNum(), 3);
}

TEST_F(PlayerTest, getsOneStarForALevelHoweverTheGameEnds) {
    Merge6GameDelegateImpl* level = Merge6GameDelegateImpl::getInstance();
    level->addPropNum("星星", 1);
    // No frame has run since the star was added, so star and level are both lost and the level can
    // be won again for one star.
    killAndRestart();   // in the middle of booking the win
    EXPECT_EQ(player()->getStarNum(), 0);
    EXPECT_EQ(player()->getMaxLevel(), 1);

    // Fetched anew, for the pointer above belongs to the game before the kill.
    level = Merge6GameDelegateImpl::getInstance();
    level->addPropNum("星星", 1);
    level->setMaxLevel(2);
    runner->step();
    killAndRestart();
    EXPECT_EQ(player()->getStarNum(), 1);
    EXPECT_EQ(player()->getMaxLevel(), 2);
}

TEST_F(PlayerTest, skipsNoSortingLevelByPassingOneOfAnotherGame) {
    player()->setMaxLevel(2);
    Merge6GameDelegateImpl::getInstance()->mergeGameOnStart();
    // The default is 1 as well, so a key that was never written passes like one that holds 1.
    EXPECT_EQ(engine::settings().getInt("merge6_gamelevelid_savekey", 1), 1);
}

TEST_F(PlayerTest, sendsFeedbackToTheMakers) {
    std::vector<std::string> mails;
    java->setWitness([&](const std::string& call) {
        if (call.starts_with("sendMail")) mails.push_back(call);
    });
    corvaneSDKObj::getInstance()->sendFeedbackEmail();
    ASSERT_EQ(mails.size(), 1u);
    EXPECT_NE(mails[0].find("hello@plumvale.example"), std::string::npos) << mails[0];
}

TEST_F(PlayerTest, countsStarsWithinTheirRange) {
    constexpr int kMost = std::numeric_limits<int>::max();
    struct Case {
        const char* what;
        int before, delta, after;
    };
    for (const Case& c :
         {Case{"won", 3, 1, 4}, Case{"more than there are", 3, -5, 0}, Case{"too many", kMost, 1, kMost}}) {
        SCOPED_TRACE(c.what);
        // The cases share one player, so the count is first brought to 0 by taking away all there
        // is.
        player()->changeStarNum(-player()->getStarNum());
        player()->changeStarNum(c.before);
        player()->changeStarNum(c.delta);
        EXPECT_EQ(player()->getStarNum(), c.after);
        // Scripts read the count as text, and it must show the limited value: 3 - 5 gives "0", not
        // "-2".
        EXPECT_EQ(scriptsSee("玩家星星数"), std::to_string(c.after));
    }
}

TEST_F(PlayerTest, setsABrokenFileAsideAndBeginsAnew) {
    end();
    folder.write("saves/pv_user_data.dat", "\x0a\xff no message");
    start();
    EXPECT_EQ(player()->getStarNum(), 0);
    // A change and a frame make the game save again, which must leave the set-aside copy as it
    // was.
    player()->changeStarNum(1);
    runner->step();
    EXPECT_EQ(folder.read("saves/pv_user_data.dat.damaged"), "\x0a\xff no message");
}

TEST_F(PlayerTest, getsMatch3MovesByHowItDid) {
    java->store.setInt("Wareholm_TEST", 35);
    java->store.setInt("isNewUser_1", 1);
    struct Case {
        int level, steps, moves;
    };
    // Level 20 gets no change even with 80 steps, while from 21 on few steps cost moves and many
    // bring some: at level 31, 90 steps give -5, 129 give 2 and 140 give 3.
    for (const Case& c : {Case{20, 80, 0}, Case{21, 90, -5}, Case{25, 95, -3}, Case{25, 100, 0}, Case{31, 129, 2},
                          Case{31, 140, 3}, Case{31, 90, -5}}) {
        SCOPED_TRACE(std::to_string(c.level) + ", " + std::to_string(c.steps));
        player()->setMaxLevel(c.level);
        engine::settings().setInt("USED_STEPS_BY_FIRST_10_LEVELS", c.steps);
        EXPECT_EQ(Match3GameDelegateImpl::getInstance()->getInitMoveLimitChangedCnt(), c.moves);
    }
}

}   // namespace

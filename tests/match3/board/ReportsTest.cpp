// Analytics events, the account of a level, and the notes for a replay.

#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "game/match3/Classes/records/CtlLevelRecord.h"
#include "game/match3/Classes/records/CtlUserActRec.h"
#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/match3/Classes/statistics/M3LevelFirebaseDataCache.h"
#include "tests/match3/DrawnBoard.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

namespace {

using engine::Json;
using testing::ElementsAre;

// Each test plays or feeds the statistics and then looks at what DrawnBoard has gathered in
// events: pairs of an event's name and its JSON members, in the order they were sent.
class Match3Reports : public testing::Test, protected DrawnBoard {
protected:
    // The last event of that name has at least these members.
    void expectEvent(const std::string& name, const std::string& members) {
        // The search runs from the back, so when a name was sent twice the later event is the one
        // that counts.
        const auto found =
            std::find_if(events.rbegin(), events.rend(), [&](const auto& event) { return event.first == name; });
        // ASSERT leaves this helper only, not the test that called it. That is enough to keep
        // found from being read when it points at no event.
        ASSERT_NE(found, events.rend()) << name;
        const Json expected = Json::parse("{" + members + "}");
        // Without this, a list that parses to no members would let the loop below pass without one
        // comparison.
        ASSERT_GT(expected.size(), 0u);
        // The written forms are compared, so the number 5 and the text "5" differ. Members of the
        // event that the caller doesn't list are not looked at.
        for (const auto& [key, value] : expected.toObject())
            EXPECT_EQ(found->second[key].write(), value.write()) << name << "." << key;
    }

    M3LevelEventStatisticalCenter& centre = *M3LevelEventStatisticalCenter::getInstance();
};

TEST_F(Match3Reports, aPlayedLevelIsToldMoveByMove) {
    start("_ _ R _ _ / R R G R B / _ _ _ _ _ / Y- Y| R R R!", [](s_level_cfg& level) {
        // The drawn bottom row would hold three reds side by side. A plain blue in column 3 parts
        // them, which leaves one loose red and one locked red there for the striped pair to reach.
        level.tileCandy[m3::indexOf({3, 3})] = m3::candyWord(kCandyNormal, kColorBlue, 0);
        level.goals = {{kGoalFirstColor, 10}, {kGoalStriped, 9}};
    });
    M3LevelFirebaseDataCache::getInstance()->addM3LevelPlayCnt(1);
    centre.m3LevelStart(1);
    expectEvent(
        "M3LevelStart",
        R"("level_id":1,"level_num":1,"task_name":"","star":1,"initial_steps":50,"goal_type_info":"0-15","goal_num_info":"10-9")");

    // Two reds change places, so nothing matches. The swap shows up later as invalid_steps 1 and
    // takes none of the 50 steps.
    ASSERT_TRUE(swap({0, 1}, {1, 1}));   // no match
    // The upper red comes down between R R and R, four in a row. The first goal falls from 10 to 6
    // and a striped piece is made.
    ASSERT_TRUE(swap({2, 0}, {2, 1}));
    // Two striped pieces swapped with each other go off without a colour match. They take one more
    // red (6 to 5) and count for the striped goal themselves (9 to 7).
    ASSERT_TRUE(swap({0, 3}, {1, 3}));
    centre.m3LevelResurge(kM3ResurgeByVideo, 0, 5);
    expectEvent("M3LevelResurge", R"("resurge_cnt":1,"timing":1,"reward_steps":5,"level_num":null)");
    // From here on the list holds just what m3LevelEnd sends, so names and order can be compared
    // exactly.
    events.clear();
    centre.m3LevelEnd(kM3LevelLeft);

    std::vector<std::string> names;
    for (const auto& event : events) names.push_back(event.first);
    EXPECT_THAT(names,
                ElementsAre("M3LevelEnd", "M3LevelUseOperation", "M3LevelSpecialCandyCreate", "M3LevelSpecialCandyUse",
                            "M3LevelGoalCollect1", "M3LevelGoalCollect2", "M3LevelGoalCollect3"));
    // Two swaps counted, so 50 - 2 = 48 steps are left; the five steps named in the resurge are
    // told but not added here. Of the goals 5 and 7 are left, and last_goal is their sum, 12.
    expectEvent("M3LevelEnd", R"("end_type":4,"resurge_num":1,"last_steps":48,"goal_num_info":"5-7","last_goal":12)");
    expectEvent("M3LevelUseOperation", R"("initial_steps":50,"invalid_steps":1)");
    expectEvent("M3LevelSpecialCandyCreate", R"("op_prop_info":"2","auto_prop_info":"")");
    expectEvent("M3LevelSpecialCandyUse", R"("combo_info":"12","auto_prop_info":"12","rainbow_combo_info":"")");
    // Each goal is told as its start and what was left after each counted swap: 10, 6, 5 and 9, 9,
    // 7. The player's share is 5 reds and 2 striped pieces, hence op 7.
    expectEvent("M3LevelGoalCollect1", R"("goal1":"10-6-5","goal2":"9-9-7","op":7,"auto":0,"error_info":null)");
    expectEvent("M3LevelGoalCollect2", R"("op_info":"0400")");
    expectEvent("M3LevelGoalCollect3", R"("auto_combo_info":"0003")");
}

TEST_F(Match3Reports, aMixedPairsOddUnitIsThePlayers) {
    start("R", [](s_level_cfg& level) { level.goals = {{kGoalLock, 1}}; });
    centre.m3LevelStart(1);
    m3::goalStatistics().settleStepDataInfos();
    // Three units can't be halved: two go to op_combo_info and one to auto_combo_info, so the odd
    // one is the player's.
    m3::goalStatistics().addCollectNum(kGoalLock, 3, kBeatByMixedPair);
    // The report has two digits for a count, so 120 is told as 99.
    m3::goalStatistics().addCollectNum(kGoalLock, 120, kBeatByOwnRainbowPair);
    centre.m3LevelEnd(kM3LevelWon);
    expectEvent("M3LevelGoalCollect3", R"("op_combo_info":"02","auto_combo_info":"01","op_rainbow_info":"99")");

    // A second end without a start in between still sends its events, but the level, star and time
    // are 0, the goal text is empty and error_info is filled instead.
    centre.m3LevelEnd(kM3LevelWon);
    expectEvent("M3LevelEnd", R"("level_id":0,"star":0,"level_time":0)");
    expectEvent("M3LevelGoalCollect1", R"("goal1":"","error_info":"关卡目标:16")");
}

TEST_F(Match3Reports, panelsAndGiftsAreTold) {
    auto& panels = *M3LevelBoardEventStatisticalManager::getInstance();
    panels.m3LevelBoardOpen(2);
    panels.m3LevelBoardClose(kM3BoardPlayed);
    expectEvent("M3LevelBoardClose", R"("open_type":2,"end_type":1,"have_star":0)");
    // The first close has used up the opening type 2. Closing again without an opening tells -1,
    // not the old type.
    panels.m3LevelBoardClose(kM3BoardClosed);
    expectEvent("M3LevelBoardClose", R"("open_type":-1)");
    // Four entries give three digits, as the one that is kNoBoost adds none.
    M3LevelTreasureBoxEventStatisticalManager::getInstance()->openTreasureBox(
        true, {kBoostHor, kBoostBomb, kNoBoost, kBoostX});
    expectEvent("ClickM3LevelTreasureBox", R"("end_type":1,"gift_prop_info":"103")");
}

TEST_F(Match3Reports, playCountsAreStoredInTheOrderOfTheirLevels) {
    constexpr char kKey[] = "LOCAL_DATA_KEY_FOR_M3_LEVEL_PLAY_CNT_MAP";
    // The entry for level 7 has a text where a count belongs. It must be dropped without taking
    // the good count of level 100 with it.
    engine::settings().setText(kKey, R"({"100":4,"7":"damaged"})");
    // The higher level comes first here, and as text "100" would also sort before "99". The
    // expected order 99, 100 therefore comes from comparing numbers. Level 100 goes from 4 to 5,
    // level 99 starts at 1.
    for (const int level : {100, 99}) M3LevelFirebaseDataCache::getInstance()->addM3LevelPlayCnt(level);
    EXPECT_EQ(engine::settings().getText(kKey), R"({"99":1,"100":5})");
}

TEST_F(Match3Reports, theAccountOfALevelHoldsWhatHasChanged) {
    start("R R G R", [](s_level_cfg& level) { level.goals = {{kGoalFirstColor, 5}}; });
    CtlLevelRecord& record = *CtlLevelRecord::getInstance();
    EXPECT_EQ(record.getEncryptedRecordInfo(), "");
    record.init(12);
    EXPECT_TRUE(Json::parse(record.getRecordText()).isObject()) << "also without a look at the board";

    // A second init starts the account over, so the looks below are the first ones in it.
    record.init(12);
    // The second look finds nothing changed and adds nothing: the text below has a single "0f"
    // entry.
    for (int i = 0; i < 2; ++i) record.recordLevel();
    ASSERT_TRUE(swap({3, 0}, {2, 0}));
    record.recordLevel();
    // A cell takes five fields, beginning with its column. Column 3 changes from candy 1 (the red)
    // to candy 2 (the green) of candy_idx_map, while the three cleared cells have zeros. The goal
    // goes from 5 to 2 by the three reds, and move_step has the newest value first, 49 before 50.
    EXPECT_EQ(
        record.getRecordText(),
        R"({"level_id":12,"record_version":2,"record_info":{"0f":"0|1|1|270|450|1|1|1|360|450|2|1|2|450|450|3|1|1|540|450|",)"
        R"("2f":"0|1|0|0|0|1|1|0|0|0|2|1|0|0|0|3|1|2|540|450|","2f":"RECORD_END"},"candy_idx_map":[)"
        R"({"CandyColor":1,"CandyData":0,"CandyIndex":1,"CandyType":1},{"CandyColor":3,"CandyData":0,"CandyIndex":2,"CandyType":1}],)"
        R"("tile_idx_map":[{"HoneyEffect":0,"TileAttr":1,"TileData":0,"TileIndex":1}],)"
        R"("win_type_map":[{"win_type":0,"change_info":"0f|5|2f|2|"}],"user_play_info":"","move_step":"2f|49|0f|50|"})");
}

TEST_F(Match3Reports, aReplaysNotesComeBackFromTheirText) {
    start("R B*");
    CtlUserActRec& notes = *CtlUserActRec::getInstance();
    notes.levelStart();
    notes.saveFile();
    // 418 bytes make 104.5 words of four bytes, rounded up to 105, with a comma after each.
    EXPECT_EQ(std::ranges::count(notes.getSavedStr(), ','), 105) << "418 bytes";

    notes.levelStart();
    notes.RecordOneTileCandy(board().getCandy({1, 0}), {1, 0});
    notes.recordOneDropCandy(board().getCandy({0, 0}), 8);
    // Seventy is more than the stored count can hold: it stops at 63, the largest number of six
    // bits.
    for (int i = 0; i < 70; ++i) notes.recordCandyOkAction({2, 3}, {2, 4});
    notes.recordOneOutBoost(4, {10, 12});
    notes.recordOneReroll(200);
    notes.recordLevelType(3);
    notes.recordLevelMoves(17);
    notes.saveFile();
    const std::string text = notes.getSavedStr();

    // The notes are emptied before reading, so what comes back below can only stem from the text.
    notes.levelStart();
    // A text that begins with # is refused with -1, which is how a recording is marked as not to
    // be read.
    EXPECT_EQ(notes.readDataFromString("#" + text), -1);
    ASSERT_EQ(notes.readDataFromString(text), 0);
    // Type and colour share one number, one of them multiplied by 64. The plain red below is 1 + 1
    // * 64 = 65.
    EXPECT_EQ(notes.getTileCandy({1, 0}), 5u + 4 * 64);
    EXPECT_EQ(notes.popDropCandy(8), 65u);
    // Taking a piece also removes it, and 0 says that no more are noted for this column.
    EXPECT_EQ(notes.popDropCandy(8), 0u);
    // One swap comes back in two steps, first the cell it starts from and then the cell it goes
    // to.
    EXPECT_EQ(notes.popCandyOkAction(), LogicPos(2, 3));
    EXPECT_EQ(notes.popCandyOkAction(), LogicPos(2, 4));
    EXPECT_EQ(notes.popLoopEndActNum(), 63) << "as many swaps as their count can tell";
    uint32_t time = 0;
    EXPECT_TRUE(notes.popMoveTime(time) && time >> 28 == 2);
    EXPECT_THAT(notes.getOutBoost(), ElementsAre(0x498));
    // The number is kept in one signed byte, so 200 comes back as 200 - 256 = -56.
    EXPECT_EQ(notes.popOneReroll(), -56);
    // Reading the text sets the global level type itself, while the moves stay in the notes.
    EXPECT_EQ(std::pair(M3GVar::_levelType, notes.getLevelMoves()), std::pair(3, 17));

    M3GVar::_lvId = 101;
    notes.levelStart();
    notes.recordOneInBoost(1);
    notes.saveFile();
    // For this level nothing is put into the saved text, although the boost noted before can still
    // be asked for.
    EXPECT_EQ(notes.getSavedStr(), "");
    EXPECT_EQ(notes.getOneInBoost(), 97);
}

TEST_F(Match3Reports, recordedGamesAreReadFromTheFilesOfTheirLevel) {
    const TempFolder folder;
    engine::files().addSearchPath(folder.path(), true);
    engine::settings().setText("m3ReplayPath", folder.path());
    M3GVar::_lvId = 5;
    CtlUserActRec notes;
    notes.levelStart();
    notes.recordLevelMoves(17);
    notes.saveFile();
    folder.write("recTxt_5.txt", notes.getSavedStr());
    // The array holds a plain "0", a marked recording and a good one, so successive reads can be
    // told apart by their results.
    folder.write("gameVideo_level_5.plist", "<plist><array><string>0</string><string>#" + notes.getSavedStr() +
                                                "</string><string>" + notes.getSavedStr() +
                                                "</string></array></plist>");

    // Each call reads once more and so moves on to the next recording. -1 stands for a refused
    // read.
    const auto moves = [&] { return notes.readFile() == 0 ? notes.getLevelMoves() : -1; };
    EXPECT_EQ(moves(), 17);
    notes.setLevelMode(true);
    EXPECT_EQ(moves(), -1) << "the second comes first, and is marked as not to be read";
    EXPECT_EQ(moves(), 17);
    // Past the end readFile still returns 0, but the notes then hold no moves; hence 0 here and
    // not -1.
    EXPECT_EQ(moves(), 0) << "there is no fourth";
}

}   // namespace

/*
 * Wins a home level with a scripted robot, then plays the recorded operations back and checks that
 * the board ends up empty again and no star is earned. A second test feeds in huge, senseless and
 * malformed records, which have to come to an end too. Both go through show(), which puts the
 * record into the save folder, starts the replay and looks for the closing label on the board.
 */
#include "tests/merge6/level/Player.h"

#include "engine/files/Files.h"
#include "engine/text/Label.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "host/sorting/Sorter.h"

#include <fstream>

using namespace engine;

namespace {

struct Replay : Player {
    // Plays the level on the screen to its end.
    bool sort() {
        robot::Robot robot(*runner, saves.path());
        sorting::teach(robot);
        saves.write("sort.play", "sort");
        return robot.play(robot::readScript(saves / "sort.play").value());
    }

    static bool isOver(const merge6Board& board) {
        for (Node* child : board.getChildren())
            if (auto* label = dynamic_cast<Label*>(child); label && label->getString() == "Operation Record Over")
                return true;
        return false;
    }
    static bool isEmpty(const merge6Board& board) {
        return std::ranges::all_of(board.getContainers(), [](const auto& shelf) { return !shelf->checkHaveTiles(); });
    }

    // Until the record is used up.
    const merge6Board* show(const std::string& record) {
        // kill() runs first, so a record needed from the last run has to be copied before show()
        // is called.
        kill();
        saves.write("merge6PlayScreenData.json", record);
        game().playRecordedGame("");
        // The limit of 300 rounds turns a show that never ends into a null result instead of a
        // hanging test.
        for (int seconds = 0; seconds < 300; ++seconds) {
            runner->run(1);
            const merge6Board* board = level() ? level()->getM6Board() : nullptr;
            if (board && isOver(*board)) return board;
        }
        return nullptr;
    }
};

TEST_F(Replay, aWonLevelIsWonAgain) {
    ASSERT_TRUE(openHomeLevel());
    ASSERT_TRUE(sort());
    const std::string record = OperationRecord::getInstance()->getDataStringDump();
    heard.clear();

    const merge6Board* board = show(record);
    ASSERT_TRUE(board);
    EXPECT_TRUE(isEmpty(*board));
    // A star that came late would still be heard in these three seconds.
    runner->run(3);
    EXPECT_THAT(heard, testing::ElementsAre("start")) << "a show earns no star";
    tell(level(), merge6::notify::kQuit);
    runner->run(0.1f);
    EXPECT_FALSE(merge6::isReplay());
}

TEST_F(Replay, aRecordFromOutsideCantStopTheGame) {
    std::string exchanges, relives;
    // Each piece ends in a comma, so one more operation has to follow to close the list properly.
    for (int i = 0; i < 50000; ++i) exchanges += "[4,1,0,1,1],", relives += "[2],";
    for (const std::string& operations : {std::string(), exchanges + "[3]", relives + "[2]"}) {
        SCOPED_TRACE(operations.substr(0, 20));
        EXPECT_TRUE(show("{\"_levelSlotPosType\":[[0,20,1]],\"m6OperationData\":[" + operations + "]}"));
    }
    for (const std::string record : {"", "no record", "[]", "{\"_levelSlotPosType\":7,\"m6OperationData\":{}}"}) {
        SCOPED_TRACE(record);
        EXPECT_TRUE(show(record));
    }
}

}   // namespace

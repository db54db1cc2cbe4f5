/*
 * Plays dealt levels at random, replays their records and expects the same goods in the same
 * slots. groups takes the picture to compare, by group number and so stricter than letters;
 * oddTypes checks that the goods left can still be cleared in threes. The shared state needs care:
 * the replay flag and the main layer are switched for the show and have to be set back before the
 * next game. A last test watches one recorded move step by step.
 */
#include "engine/files/Files.h"
#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "tests/merge6/board/DrawnLevel.h"
#include "tests/support/TempFolder.h"

namespace {

// Dealt levels with every kind of shelf, played at random, by fingers, items and ways back.
class ReplayTest : public DrawnLevelTest {
protected:
    // What lies in front, by shelf; conveyors have moved since.
    std::map<int, std::vector<int>> groups() const {
        std::map<int, std::vector<int>> all;
        for (const auto& shelf : board->getContainers())
            for (const merge6Container* row : shelf->getShelves())
                for (int i = 0; i < row->getTilesCountIn(); ++i) {
                    const merge6Tile* tile = row->getTilePointerByIndex(i);
                    all[row->getContainerId()].push_back(tile ? tile->getGroupId() : 0);
                }
        return all;
    }

    // Types of which some goods would be left over: in front and in the layers behind.
    std::vector<int> oddTypes() const {
        std::map<int, int> counts;
        for (const auto& [shelf, front] : groups()) {
            for (const int group : front) ++counts[dealer().getTypeIdByGroup(group)];
            const int index = dealer().getContainerIndexByCount(shelf);
            // The pool ID is the layer now in front, which groups has already counted, so the
            // search begins one behind it. Groups the hammer removed are still listed in these
            // layers and have to be passed over.
            for (int layer = board->findContainer(shelf)->getTilesPoolID() + 1; layer <= dealer().levelMaxStack;
                 ++layer)
                for (const int group : dealer().levelStackTilesMap[layer][index])
                    if (!std::ranges::count(dealer().levelDelGroupIDArr, group))
                        ++counts[dealer().getTypeIdByGroup(group)];
        }
        // Type 0 stands for the free slots.
        counts.erase(0);
        std::vector<int> odd;
        for (const auto& [type, count] : counts)
            if (count % 3) odd.push_back(type);
        return odd;
    }

    merge6Container* anyShelf() {
        std::vector<merge6Container*> rows;
        for (const auto& shelf : board->getContainers())
            rows.insert(rows.end(), shelf->getShelves().begin(), shelf->getShelves().end());
        // Each row of a conveyor has the same chance as a whole shelf.
        return rows[engine::random().uniform(0, int(rows.size()) - 1)];
    }

    void playAtRandom(int moves) {
        for (int move = 0; move < moves; ++move) {
            const merge6Container *from = anyShelf(), *to = anyShelf();
            grab(from->getContainerId(), engine::random().uniform(1, from->getTilesCountIn()));
            moveTo({300, 600});
            moveTo(slot(to->getContainerId(), engine::random().uniform(1, to->getTilesCountIn())));
            drop();
            // The remainders spread the helpers over the game, so that in 120 moves each comes up
            // to three times; moves back, for instance, at 5, 45 and 85.
            if (move % 40 == 5) board->reliveGameStart(merge6::Relive::takeMovesBack);
            if (move % 40 == 15) board->reliveGameStart(merge6::Relive::dealAgain);
            if (move % 40 == 10) board->useItemAddTempContainer({100, 900});
            if (move % 40 == 20) board->useItemExchangeTileType();
            if (move % 40 == 25) board->useItemDelOneGroupTiles();
            // The wait lets a hammer or wand from the moves before finish, as the board takes one
            // item at a time.
            if (move % 40 == 30) runner.run(2.1f), board->useItemRefreshLevelData();
            if (board->isLevelOver()) return;
        }
    }
};

TEST_F(ReplayTest, aRecordedGameEndsLikeTheGameItself) {
    const TempFolder folder;
    config().stackMode = 1;
    for (int game = 0; game < 20; ++game) {
        SCOPED_TRACE(game);
        // The round before left the flag on and the main layer on its show.
        merge6::levelState().isReplay = false;
        setMainLayerPointer(level);
        open();
        playAtRandom(120);
        const auto played = groups();
        EXPECT_THAT(oddTypes(), testing::IsEmpty());
        runner.run(2.1f);
        // Read before the board is left. The ten seconds more give the show time to reach its last
        // step.
        const int seconds = board->getLevelIngameTime() + 10;
        OperationRecord::getInstance()->setOperationRecord(OperationRecord::kAddTime, {0});   // brings layers forward
        // Written out before the replay starts, because the record is a single shared object.
        const std::string file = folder.write("game.json", OperationRecord::getInstance()->getDataStringDump());
        board->leave();

        merge6::levelState().isReplay = true;
        const engine::RefPtr<merge6Main> show = merge6Main::create();
        engine::stage().scene()->add(show);
        setMainLayerPointer(show);
        show->startOperationRecordCore(file);
        runner.run(float(seconds));
        board = show->getM6Board();
        EXPECT_EQ(groups(), played);
        EXPECT_TRUE(board->getChildren().back()->getLocalZ() == 9999) << "stopped before the end";
        show->leave();
    }
}

TEST_F(ReplayTest, aRecordedMoveIsSeenAndWaitsWhileTheShowDoes) {
    draw({{"...|...|...|...|a..", shelfType::kConveyorLeft}, {"b.."}}, 300);
    merge6::levelState().isReplay = true;
    open();
    // The belt is number 1 and its rows are 2 to 6, so this is the fifth row, the one with the a.
    // The shelf with the b is number 7.
    const merge6Container* small = board->findContainer(6);
    const auto isInSight = [&] {
        const engine::Rect place = small->boxInWorld();
        return place.left() >= 0 && place.right() <= engine::stage().getVisibleSize().width;
    };
    EXPECT_FALSE(isInSight());
    // Slots count from 0 here: from shelf 6, slot 0, to shelf 7, slot 1. At the end shelf 7 holds
    // groups 2, 1 and 0, that is b, a and a free slot.
    board->runPlayScreenStepDrag({1000, 6, 0, 7, 1, 500});
    runner.run(0.9f);
    EXPECT_TRUE(isInSight());
    board->setGamePause(true);
    runner.run(5);
    // Five seconds of pause are far more than the move needs, yet the a still lies in its row.
    EXPECT_EQ(groups()[6][0], 1);
    board->setGamePause(false);
    runner.run(0.8f);
    EXPECT_EQ(groups()[7], (std::vector{2, 1, 0}));
}

}   // namespace

#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "tests/merge6/board/DrawnLevel.h"

using namespace engine;

namespace {

using ShelfTest = DrawnLevelTest;

TEST_F(ShelfTest, givesUpItsGoodsOneByOne) {
    start({{"abc/ddd"}, {"ee."}});
    merge6Container* shelf = board->findContainer(1);
    EXPECT_TRUE(shelf->removeTile(0));
    EXPECT_TRUE(shelf->removeTile(7));
    EXPECT_EQ(rows(), ".bc ee.");

    const RefPtr<merge6Tile> tile = shelf->getTilePointerByIndex(1);
    shelf->removeTilePreMove(tile);
    EXPECT_EQ(rows(), "..c ee.");
    shelf->putTileBackAfterMove(tile, 2);   // that slot isn't free
    shelf->putTileBackAfterMove(tile, 0);
    EXPECT_EQ(rows(), "b.c ee.");
    EXPECT_EQ(tile->getParent(), shelf);

    EXPECT_TRUE(shelf->removeTileByType(tile->getGroupId()));
    EXPECT_EQ(shelf->getTilesPoolID(), 1);
    EXPECT_FALSE(shelf->removeAllTiles());
    EXPECT_EQ(shelf->getTilesPoolID(), 2) << "the next layer's turn";

    merge6::playRecords().endCombo();
    merge6Container* other = board->findContainer(2);
    other->removeTilesWithTileGroupID(other->getTilePointerByIndex(0)->getGroupId());
    EXPECT_EQ(rows(), "... ...");
    EXPECT_EQ(merge6::playRecords().getComboCount(), 1);
}

TEST_F(ShelfTest, conveyorsComeAndGoOutOfSightInEveryWindow) {
    for (const float width : {680.f, 900.f, 1600.f}) {
        stage().setDesignSize({width, 1200}, Fit::width);
        for (const int type : {shelfType::kConveyorLeft, shelfType::kConveyorRight}) {
            SCOPED_TRACE(testing::Message() << "type " << type << ", width " << width);
            merge6Container* conveyor = merge6Container::create();
            conveyor->initType(1, type);
            conveyor->setPositionX(width / 2 - 300);
            level->add(conveyor);
            const std::vector<merge6Container*>& shelves = conveyor->getShelves();
            int newcomers = 0;
            for (int frame = 0; frame < 1000; ++frame) {
                const merge6Container* first = shelves.front();
                runner.step();
                if (shelves.front() == first) continue;
                ++newcomers;
                EXPECT_LE(type == shelfType::kConveyorLeft ? width - shelves.back()->toWorld({0, 0}).x
                                                           : shelves.front()->toWorld({200, 0}).x,
                          1);
            }
            EXPECT_GT(newcomers, 0);
            conveyor->leave();
        }
    }
}

TEST_F(ShelfTest, knowsItsPlaces) {
    start({{"ab.|...|...|...|...", shelfType::kConveyorLeft}, {"abc..", shelfType::kFiveSlots}});
    const merge6Container *conveyor = board->getContainers()[0], *shelf = board->getContainers()[1];
    EXPECT_TRUE(conveyor->isSubContainer());
    EXPECT_EQ(conveyor->getSubContainerByIndex(4), conveyor->getShelves()[4]);
    EXPECT_FALSE(conveyor->getSubContainerByIndex(5));
    EXPECT_FALSE(shelf->isSubContainer() || shelf->getSubContainerByIndex(0));
    EXPECT_TRUE(conveyor->isTileSubContIndexValid(4) && shelf->isTileSubContIndexValid(4));
    EXPECT_FALSE(conveyor->isTileSubContIndexValid(5) || shelf->isTileSubContIndexValid(-1));
    EXPECT_TRUE(shelf->isCountFullByContainerType(3));
    EXPECT_FALSE(conveyor->isCountFullByContainerType(3));
    EXPECT_TRUE(shelf->worldPosInContainer(shelf->toWorld({-19, 0})));
    EXPECT_EQ(shelf->worldPosToTileIndex(shelf->toWorld({-21, 0})), -1);
    EXPECT_EQ(shelf->worldPosToTileIndex(shelf->toWorld({190, 50})), 3);
    EXPECT_EQ(board->getUnitPosition(2, 3, merge6Board::kUnitTopRight), Vec2(30, 40));
    EXPECT_EQ(merge6Board::useItemExchangeTileTypeScan({{4, {1}}, {7, {2, 3}}, {9, {5, 6}}}, 2), 7);
}

}   // namespace

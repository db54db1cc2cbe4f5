/*
 * Plays small drawn boards with one simulated finger and compares the front rows afterwards. The
 * usual path is that start draws the board, grab lifts a piece, moveTo leads it and drop lets it
 * go, or play does all three from a text. Other tests break a drag off, add a second finger, or
 * hold a piece while its conveyor glides on. They rely on a dragged piece hanging with its lower
 * middle on the touch point.
 */
#include "tests/merge6/board/DrawnLevel.h"

namespace {

using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

class DragTest : public DrawnLevelTest {};

TEST_F(DragTest, putsGoodsWhereTheFingerDropsThem) {
    struct Case {
        const char* what;
        std::vector<DrawnShelf> shelves;
        const char *moves, *rows;
    };
    // Moves read shelf.slot>shelf.slot, both counted from 1. Where three of a kind clear, 1.1>2.2
    // takes the a of the first shelf into the gap of a.a; that makes aaa, the shelf empties, and
    // the rows end as ".b. ... c..".
    const Case cases[] = {
        {"onto a free slot", {{"ab."}, {"c.."}, {"d.."}}, "1.1>2.3", ".b. c.a d.."},
        {"beside a taken slot, onto the next free one", {{"ab."}, {"c.."}, {"d.."}}, "1.1>2.1", ".b. ca. d.."},
        {"within a shelf", {{"ab."}, {"c.."}}, "1.1>1.3", ".ba c.."},
        {"a full shelf refuses", {{"ab."}, {"cde"}}, "1.1>2.2", "ab. cde"},
        {"three of a kind clear", {{"ab."}, {"a.a"}, {"c.."}}, "1.1>2.2", ".b. ... c.."},
        {"a full shelf of others stays", {{"ab."}, {"a.c"}}, "1.1>2.2", ".b. aac"},
        {"the layer behind comes forward", {{"ab."}, {"a.a/cde"}}, "1.1>2.2", ".b. cde"},
        {"also on the shelf that gave its last", {{"a../cde"}, {"b.."}}, "1.1>2.2", "cde ba."},
        {"layers that clear at once make way", {{"a../bbb/cde"}, {"b.."}}, "1.1>2.2", "cde ba."},
        {"five slots clear before they are full", {{"ab."}, {"a.a..", shelfType::kFiveSlots}}, "1.1>2.2", ".b. ....."},
        {"four slots keep the fourth", {{"ab."}, {"a.ca", shelfType::kFourSlots}}, "1.1>2.2", ".b. ..c."},
        {"a single slot gives", {{"a/b", shelfType::kSingleSlot}, {"c.."}}, "1.1>2.2", "b ca."},
        {"and takes nothing", {{"./b", shelfType::kSingleSlot}, {"c.d"}}, "2.1>1.1", ". c.d"},
        {"chained goods stay", {{"a!.b"}, {"c.."}}, "1.1>2.2", "a.b c.."},
        {"but clear in their place", {{"a!.a"}, {"a.b"}}, "2.1>1.2", "... ..b"},
        {"unknown goods are like others", {{"a?.a"}, {"a.b"}}, "2.1>1.2", "... ..b"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        start(c.shelves);
        play(c.moves);
        EXPECT_EQ(rows(), c.rows);
    }
}

TEST_F(DragTest, goodsHangOnTheFinger) {
    start({{"ab."}, {"c.."}, {"d.."}});
    const merge6Tile* tile = board->findContainer(1)->getTilePointerByIndex(0);
    grab(1, 1);
    for (const Vec2 point : {Vec2(300, 500), Vec2(20, 900), Vec2(600, 100)}) {
        moveTo(point);
        EXPECT_EQ(tile->toWorld({30, 0}), point);   // the lower middle
    }
    drop();   // beside all shelves
    EXPECT_EQ(rows(), "ab. c.. d..");
    EXPECT_EQ(tile->getPosition(), Vec2(10, 10));
    EXPECT_EQ(board->getLevelMoveCount(), 0);
}

TEST_F(DragTest, aTapMovesNothing) {
    start({{"a.."}, {"c.."}, {"d.."}, {"..."}});   // the fourth lies above the first
    // The touch lies 105 above the foot of the piece. Were the foot drawn up to the finger, the
    // piece would come closer to the free slots of the fourth shelf, and a mere tap could count as
    // a move there.
    const Vec2 top = slot(1, 1) + Vec2(0, 105);
    runner.tap(top);
    EXPECT_EQ(rows(), "a.. c.. d.. ...");
}

TEST_F(DragTest, loneGoodsLookForTheirLikeFirst) {
    start({{"a.b"}, {"a.."}, {"c.."}, {"..."}});
    grab(1, 1);
    // Halfway between the two slots and then 20 to the right, so distance alone would choose the
    // third shelf. The second wins because it already holds an a.
    moveTo((slot(2, 2) + slot(3, 1)) / 2 + Vec2(20, 0));   // nearer to the third shelf
    drop();
    EXPECT_EQ(rows(), "..b a.a c.. ...");
}

TEST_F(DragTest, oneFingerAtATime) {
    start({{"ab."}, {"c.."}, {"d.."}});
    grab(1, 1);
    runner.touchDown(1, slot(1, 2) + Vec2(0, 50));
    runner.touchMove(1, slot(3, 3));
    runner.touchUp(1, slot(3, 3));
    moveTo(slot(2, 2));
    drop();
    EXPECT_EQ(rows(), ".b. ca. d..");
}

// A pop-up that takes the stage, or a call, ends a touch without a word.
TEST_F(DragTest, goodsGoBackWhenTheFingerIsLost) {
    start({{"ab."}, {"c.."}});
    grab(1, 1);
    moveTo({300, 900});
    // The board is away when the drop comes. After it is added again, the play can lift the a from
    // 1.1 only if the drag has ended and the piece is back in its slot.
    board->detach();
    drop();
    level->add(board);
    runner.step();
    play("1.1>2.2");
    EXPECT_EQ(rows(), ".b. ca.");

    grab(1, 2);
    moveTo({300, 900});
    runner.touchCancel(0);
    runner.step();
    EXPECT_EQ(rows(), ".b. ca.");
}

TEST_F(DragTest, conveyorsGlideUnderDraggedGoods) {
    open();   // a dealt level whose conveyor runs
    const auto& all = board->getContainers();
    const auto belt = std::ranges::find(all, shelfType::kConveyorRight, &merge6Container::getContainerType);
    ASSERT_NE(belt, all.end());
    runner.step();
    // A live view, in which the belt reorders its rows as they go round, while row keeps pointing
    // at the same one.
    const std::vector<merge6Container*>& rows = (*belt)->getShelves();
    const merge6Container* row = rows[3];
    int place = 0;
    while (!row->getTilePointerByIndex(place)) ++place;
    const merge6Tile* tile = row->getTilePointerByIndex(place);
    const Vec2 resting = tile->getPosition();

    grab(row->getContainerId(), place + 1);
    const float start = row->getPositionX();
    for (int frame = 0; frame < 10; ++frame) runner.step();
    EXPECT_NEAR(row->getPositionX(), start + 4, 0.01f);
    // The bound of 2000 steps makes a belt that stands still fail the check below instead of
    // hanging the test.
    for (int frame = 0; frame < 2000 && rows[0] != row; ++frame) runner.step();
    EXPECT_EQ(rows[0], row);   // out on the right, in again on the left
    EXPECT_NEAR(row->getPositionX(), rows[1]->getPositionX() - 200, 0.01f);
    EXPECT_LT(tile->toWorld({30, 0}).distance(finger), 0.1f);
    runner.touchCancel(0);
    runner.step();
    EXPECT_EQ(tile->getPosition(), resting);
}

}   // namespace

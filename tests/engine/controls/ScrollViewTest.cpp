/*
 * Checks scrolling, zooming and clipping of a scroll view, and how a table view built on it makes
 * and reuses its rows. Most tests put a view of 200 × 200 points at (100, 100), play a script of
 * touches and read the content offset, which is where the content's lower left corner lies in the
 * view. Scrolling right or up therefore makes the offset more negative. The table tests take their
 * rows from a Rows source that counts the cells it has to create, and compare the indexes of the
 * rows that exist.
 */
#include "engine/controls/ScrollView.h"

#include "engine/controls/TableView.h"
#include "engine/render/Canvas.h"
#include "tests/engine/controls/TouchScreen.h"
#include "tests/support/Screen.h"

#include <gtest/gtest.h>

#include <cmath>

namespace engine {
namespace {

void expectNear(Vec2 a, Vec2 b, float tolerance = 0.01f) {
    EXPECT_LE(a.distance(b), tolerance) << toText(a) << " is not " << toText(b);
}

// 200 × 200 points at (100, 100), onto a content of 600 × 800.
ScrollView* window() {
    ScrollView* view = ScrollView::create({200, 200});
    view->setContentSize({600, 800});
    return view;
}

// The offset runs from view size minus content size up to 0: here from 200 - 600 = -400 across and
// 200 - 800 = -600 upwards. Content of 100 × 50 turns this around, with a minimum of (100, 150)
// above the maximum of 0; the minimum wins and the content sits in the upper right corner.
TEST(ScrollView, staysInItsRangeUnlessItBounces) {
    struct Case {
        const char* what;
        bool bounce;
        Size content;
        Vec2 asked, offset;
    };
    for (const auto& c : {
             Case{"inside", false, {600, 800}, {-10, -20}, {-10, -20}},
             Case{"beyond the lower left", false, {600, 800}, {50, 50}, {0, 0}},
             Case{"beyond the upper right", false, {600, 800}, {-999, -999}, {-400, -600}},
             Case{"smaller than the view: the minimum wins", false, {100, 50}, {0, 0}, {100, 150}},
             Case{"bouncing goes anywhere", true, {600, 800}, {50, -999}, {50, -999}},
         }) {
        SCOPED_TRACE(c.what);
        TouchScreen screen;
        ScrollView* view = screen.put(window(), {100, 100});
        view->setContentSize(c.content);
        // Must come before the offset is set, because the offset is limited, or not, at that
        // moment.
        view->setBounceable(c.bounce);
        view->setContentOffset(c.asked);
        expectNear(view->getContentOffset(), c.offset);
    }
}

TEST(ScrollView, followsOneFinger) {
    TouchScreen screen;
    ScrollView* view = screen.put(window(), {100, 100});
    view->setContentOffset({-200, -300});

    // A move of less than 4 points doesn't scroll yet. Once the finger has gone far enough, the
    // content catches up with the whole way from where it touched down: (30, 40) in the end,
    // including these first points.
    screen.play("down 200 200, move 203 202");
    expectNear(view->getContentOffset(), {-200, -300});
    screen.play("move 220 230, move 230 240");
    expectNear(view->getContentOffset(), {-170, -260});
    EXPECT_TRUE(view->isTouchMoved());

    // A finger that rests before it lifts leaves the content where it is; a quick one lets it glide on.
    screen.play("wait 0.5, up, wait 0.5");
    expectNear(view->getContentOffset(), {-170, -260});
    // The finger is still moving when it lifts, so the content keeps its speed and must glide at
    // least 20 points further in 0.2 seconds. Four seconds later it has come to rest, at the edge
    // at the latest.
    screen.play("down 200 200, move 200 215, move 200 230, move 200 245, up");
    const float lifted = view->getContentOffset().y;
    screen.play("wait 0.2");
    EXPECT_GT(view->getContentOffset().y, lifted + 20);
    screen.play("wait 4");
    const Vec2 end = view->getContentOffset();
    EXPECT_LE(end.y, 0);
    screen.play("wait 0.5");
    expectNear(view->getContentOffset(), end);

    view->setDirection(ScrollView::horizontal);
    view->setContentOffset({-200, -300});
    // With the direction set to horizontal, a diagonal drag moves the content sideways and leaves
    // its height alone.
    screen.play("down 200 200, move 250 250, cancel");
    EXPECT_FLOAT_EQ(view->getContentOffset().y, -300);
    EXPECT_GT(view->getContentOffset().x, -200);
}

TEST(ScrollView, returnsFromBeyondTheEdge) {
    TouchScreen screen;
    ScrollView* view = screen.put(window(), {100, 100});
    // The finger travels 180 points, but beyond the edge the content follows reluctantly, by 40 at
    // most. The wait takes the speed out of the drag, so that lifting starts the way back and no
    // glide.
    screen.play("down 110 110, move 210 210, move 290 290, wait 0.5");
    const Vec2 pulled = view->getContentOffset();
    EXPECT_GT(pulled.x, 10);
    EXPECT_LE(pulled.x, 40);
    screen.play("up, wait 0.35");
    expectNear(view->getContentOffset(), {0, 0});
}

TEST(ScrollView, movesAndZoomsByItself) {
    TouchScreen screen;
    ScrollView* view = screen.put(window(), {100, 100});
    view->setContentOffset({-100, -100}, true);
    // An animated change hasn't moved anything yet when the call returns; it needs frames, and is
    // done after 0.2 seconds.
    expectNear(view->getContentOffset(), {0, 0});
    screen.runner.run(0.1f);
    EXPECT_GT(view->getContentOffset().x, -100);
    EXPECT_LT(view->getContentOffset().x, 0);
    screen.runner.run(0.1f);
    expectNear(view->getContentOffset(), {-100, -100});

    // The point in the middle stays there: (200, 200) of the content.
    view->setZoomLimits(0.5f, 2);
    view->setZoom(5);
    EXPECT_FLOAT_EQ(view->getZoom(), 2);
    // The middle of the view is (200, 200) in the world. With an offset of -100 and the view at
    // 100, the content's point (200, 200) lies there too, and it has to stay there through the
    // jump to 2 and the animated way back to 1.
    expectNear(view->getContainer()->toWorld({200, 200}), {200, 200});
    view->setZoom(1, true);
    screen.runner.run(0.3f);
    EXPECT_FLOAT_EQ(view->getZoom(), 1);
    expectNear(view->getContainer()->toWorld({200, 200}), {200, 200});

    // So does the point between two fingers.
    const Vec2 between = view->getContainer()->toLocal({150, 200});
    screen.play("down 140 200, down2 160 200, move 130 200, move2 170 200");
    EXPECT_NEAR(view->getZoom(), 2, 0.01f);
    expectNear(view->getContainer()->toWorld(between), {150, 200}, 0.5f);
}

TEST(ScrollView, forgetsItsFingersWithTheStage) {
    TouchScreen screen;
    // Holds the view while it is off the stage; detach() takes it from its parent, and the test
    // puts the same view back later.
    RefPtr<ScrollView> view(screen.put(window(), {100, 100}));
    screen.play("down 200 200, move 150 150");
    EXPECT_TRUE(view->isDragging());
    view->detach();
    EXPECT_FALSE(view->isDragging());
    EXPECT_FALSE(view->isTouchMoved());
    // The view is gone when this finger lifts, so it can't learn of it. Had it kept the finger,
    // the next drag would count as a second one and zoom.
    screen.play("up");
    screen.put(view.get(), {100, 100});
    view->setContentOffset({-100, -100});
    screen.play("down 200 200, move 250 250");
    expectNear(view->getContentOffset(), {-50, -50});
}

TEST(ScrollView, comesBackInsideItsRange) {
    TouchScreen screen;
    const RefPtr<ScrollView> view(screen.put(window(), {100, 100}));
    screen.play("down 110 110, move 210 210");
    EXPECT_GT(view->getContentOffset().x, 10);
    view->detach();   // under the finger, while the content is pulled beyond its edge
    // The lift that would normally send the content back isn't heard by the detached view, so the
    // return has to start when the view is on the stage again.
    screen.play("up");
    screen.put(view.get(), {100, 100});
    screen.play("wait 0.4");
    expectNear(view->getContentOffset(), {0, 0});
}

TEST(ScrollView, letsNoFingerThrough) {
    // With a highest zoom of 1 there is nothing to zoom, yet the second finger must still be held
    // back from what lies behind the view.
    for (const float mostZoom : {1.f, 2.f}) {
        SCOPED_TRACE(mostZoom);
        TouchScreen screen;
        int pressed = 0;
        // Sits on the scene behind the view and counts the touches that get there. The view covers
        // 100 to 300, so the last touch at (50, 50) is the one that passes.
        TouchListener::create(screen.scene, true)->began = [&](Touch*, TouchEvent*) { return ++pressed > 0; };
        ScrollView* view = screen.put(window(), {100, 100});
        view->setZoomLimits(1, mostZoom);
        view->setContentOffset({-100, -100});
        screen.play("down 200 200, move 220 220, down2 240 220, move2 260 220");
        EXPECT_EQ(pressed, 0);
        EXPECT_FLOAT_EQ(view->getZoom(), mostZoom);   // twice as far apart
        // One finger of the pair lifts, and the other goes on as an ordinary drag.
        screen.play("up2, move 230 230");
        EXPECT_TRUE(view->isDragging());
        screen.play("up, down 50 50");
        EXPECT_EQ(pressed, 1);
    }
}

// A canvas that opens in the middle of the view's children leaves the view's edges in force.
TEST(ScrollView, hidesWhatLiesOutside) {
    struct Painter : Node {
        RefPtr<Canvas> canvas = Canvas::create(10, 10);
        // The renderer is given the address of this call, so it belongs to the node and not to a
        // single draw().
        DrawCall call;
        void draw(Renderer& renderer, const Mat4&, uint32_t) override {
            call.set(0, [this] {
                canvas->begin({0, 0, 0, 0});
                canvas->end();
            });
            renderer.add(&call);
        }
    };
    Screen screen(100, 100);
    ScrollView* view = ScrollView::create({40, 40});
    view->setPosition(20, 20);
    view->add(RefPtr<Painter>::adopt(new Painter));
    view->add(ColorLayer::create({255, 0, 0, 255}, {100, 100}));
    screen.scene->add(view);
    const Image* picture = screen.look();
    // The picture's rows run from the top down, with four bytes to a pixel and red first. The
    // point (21, 21) is thus in row 78, at byte (78 * 100 + 21) * 4.
    const auto redAt = [&](int x, int y) { return picture->getPixels()[size_t((99 - y) * 100 + x) * 4]; };
    // The view covers 20 to 60 both ways. The red layer is 100 points wide and would reach the
    // edge of the screen, so the black points at 18 and 62 show the clipping.
    EXPECT_EQ(redAt(21, 21), 255);
    EXPECT_EQ(redAt(58, 58), 255);
    EXPECT_EQ(redAt(18, 40), 0);
    EXPECT_EQ(redAt(62, 40), 0);
    EXPECT_EQ(redAt(40, 62), 0);
}

TEST(ScrollView, keepsChildrenInItsContainer) {
    TouchScreen screen;
    ScrollView* view = screen.put(window(), {100, 100});
    Node* child = Node::create();
    view->add(child, 3, 7);
    EXPECT_EQ(child->getParent(), view->getContainer());
    EXPECT_EQ(view->getContainer()->childTagged(7), child);

    Node* other = Node::create();
    other->setContentSize({900, 300});
    other->setPosition(-5, 0);
    view->setContainer(other);
    EXPECT_EQ(view->getContainerSize(), Size(900, 300));
    // A new container brings its own size and position along, and the position becomes the offset.
    expectNear(view->getContentOffset(), {-5, 0});
    view->add(child);
    // Empties the container but doesn't take it away.
    view->clear();
    EXPECT_EQ(view->getContainer(), other);
    EXPECT_TRUE(other->getChildren().empty());
}

TEST(ScrollView, refusesOffsetsBeyondTheMapsLimits) {
    TouchScreen screen;
    ScrollView* view = screen.put(window(), {100, 100});
    view->setDirection(ScrollView::horizontal);
    // checkIsCanMove answers true for an offset that lies past a map limit, and without limits
    // even 9999 gives false. The limits are distances added to the normal range: 0 at the lower
    // end, and with 50 at the other end 200 - 600 - 50 = -450, so -451 is past it and -449 is not.
    EXPECT_FALSE(view->checkIsCanMove({9999, 0}));
    view->setMapMinOffset({0, 0});
    EXPECT_TRUE(view->checkIsCanMove({5, 0}));
    EXPECT_FALSE(view->checkIsCanMove({-5, 0}));
    view->setContentOffset({5, 0});
    expectNear(view->getContentOffset(), {0, 0});
    view->setMapMaxOffset({50, 0});
    EXPECT_TRUE(view->checkIsCanMove({-451, 0}));
    EXPECT_FALSE(view->checkIsCanMove({-449, 0}));
}

// A source of equal rows. With knowsLate it reports a height of 0 until the first cell has been
// asked for, like rows that are measured from a finished cell. The field made counts new cells,
// not those taken back from the table.
struct Rows : TableSource {
    int count = 20, made = 0;
    float height = 50;
    bool knowsLate = false;
    bool isMade = false;

    int numberOfCellsInTableView(TableView*) override { return count; }
    Size tableCellSizeForIndex(TableView*, int) override { return {200, knowsLate && !isMade ? 0 : height}; }
    TableCell* tableCellAtIndex(TableView* table, int) override {
        isMade = true;
        TableCell* cell = table->takeFreeCell();
        if (!cell) ++made;
        return cell ? cell : TableCell::create();
    }
};

// "first-last" of the rows that exist.
std::string shown(const TableView* table) {
    std::string rows;
    // Goes far beyond the 30 rows that the tests use at most, so a cell left over from a longer
    // list would show up as well.
    for (int i = 0; i < 100; ++i)
        if (table->cellAt(i)) rows += std::to_string(i) + " ";
    return rows;
}

TEST(TableView, makesOnlyTheRowsThatShow) {
    for (const bool late : {false, true}) {
        SCOPED_TRACE(late ? "sizes known after the first row" : "sizes known");
        TouchScreen screen;
        Rows rows;
        rows.knowsLate = late;
        TableView* table = screen.put(TableView::create(&rows, {200, 200}), {100, 100});
        ASSERT_EQ(shown(table), "0 1 2 3 ");
        // Row 0 is at the top: 20 rows of 50 make 1000, and 1000 - 50 = 950. In the late case this
        // holds only if the table asks for the sizes again after its first cell.
        expectNear(table->cellAt(0)->getPosition(), {0, 950});

        table->setContentOffset({0, 0});
        EXPECT_EQ(shown(table), "16 17 18 19 ");
        // Half a row of scrolling cuts the rows at both edges, so five exist and not four.
        table->setContentOffset({0, -25});
        EXPECT_EQ(shown(table), "15 16 17 18 19 ");
        // Passes nearly the whole list in small steps. Rows that leave must give their cells to
        // those that come, or made would climb towards 20.
        for (float y = 0; y > -800; y -= 13) table->setContentOffset({0, y});
        EXPECT_LE(rows.made, 10);

        // Row 10 in the middle.
        table->setContentOffset({0, 200 - 50 * (20 - 10) - (100 - 25.f)});
        ASSERT_NE(table->cellAt(10), nullptr);
        EXPECT_FLOAT_EQ(table->cellAt(10)->boxInWorld().origin.y, 175);
    }
}

TEST(TableView, keepsItsPlaceWhenRowsChange) {
    TouchScreen screen;
    Rows rows;
    TableView* table = screen.put(TableView::create(&rows, {200, 200}), {100, 100});
    table->setContentOffset({0, -700});
    EXPECT_EQ(shown(table), "2 3 4 5 ");
    rows.count = 30;
    // The place is kept from the top. With 30 rows the content grows to 1500, so the offset has to
    // go from -700 to -1200 for row 2 to stay first.
    table->reload();
    EXPECT_EQ(shown(table), "2 3 4 5 ");
    TableCell* third = table->cellAt(3);
    table->refreshCell(3);
    EXPECT_NE(table->cellAt(3), nullptr);
    EXPECT_EQ(table->cellAt(3)->getIndex(), 3);
    EXPECT_EQ(table->cellAt(3), third) << "a used cell serves again";
    rows.count = 1;
    table->reload();
    EXPECT_EQ(shown(table), "0 ");
    rows.count = 0;
    table->reload();
    EXPECT_EQ(shown(table), "");

    // No reload() follows this change, so the next two calls have to bring the new rows in. Filled
    // from the bottom, row 0 lies at 0 and row 1 at 50.
    rows.count = 20;
    table->setFillOrder(TableView::fromBottom);
    table->setContentOffset({0, 0});
    EXPECT_EQ(shown(table), "0 1 2 3 ");
    expectNear(table->cellAt(1)->getPosition(), {0, 50});
}

}   // namespace
}   // namespace engine

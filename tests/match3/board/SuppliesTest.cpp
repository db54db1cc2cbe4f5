// Pools and outlines.

#include "engine/particles/QuadEmitter.h"
#include "game/match3/Classes/outline/Game9PalacesConstruct.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"
#include "game/zyr_utils/tools/NodeTools.h"
#include "tests/match3/DrawnBoard.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using engine::Node;
using zyrutils::TarnixLayer;

const std::string kFile = "Candy_Die_1_1_0.zyream";

class Match3Supplies : public testing::Test, protected Match3World {
protected:
    Match3Supplies() : Match3World(Art::samples) {}

    // With false the pool must hand out a layer even when it has no free one. With true, as the
    // first test shows, the same request gets nothing while the only layer is in use.
    TarnixLayer* take(Node* parent = engine::stage().scene()) {
        TarnixLayer* layer = pool.getCCBLayer(kFile, false);
        parent->add(layer);
        return layer;
    }

    CtlGamePool& pool = *CtlGamePool::getInstance();
};

TEST_F(Match3Supplies, aLayerComesBackAsGoodAsNew) {
    TarnixLayer* layer = take();
    EXPECT_FALSE(pool.getCCBLayer(kFile, true));
    layer->setOpacity(3);
    layer->setRotation(40);
    // The callback fails the test if it ever runs. The animation played after the reuse would
    // complete within the three seconds and so expose a callback kept from the former use.
    layer->registerCompletedAniCallBack([&](const std::string&) { ADD_FAILURE(); });
    // A frame passes before the next request, so the layer need not be free again within the call
    // to leave.
    layer->leave();
    runner.step();

    ASSERT_EQ(take(), layer);
    EXPECT_EQ(std::pair(layer->getOpacity(), layer->getRotation()), std::pair(uint8_t(255), 0.f));
    layer->playAnim("impact");
    runner.run(3);
}

TEST_F(Match3Supplies, aLayerIsNeverGivenToTwo) {
    // The reference keeps the carrier alive while it is detached and the scene no longer holds it.
    const engine::RefPtr<Node> carrier = Node::create();
    engine::stage().scene()->add(carrier);
    const TarnixLayer* layer = take(carrier);
    // The layer leaves the scene with its carrier but stays its child. A pool that took leaving
    // the scene for a return would hand it out again here, and the second round would offer it
    // twice.
    for (int i = 0; i < 2; ++i) {
        carrier->detach();
        engine::stage().scene()->add(carrier);
    }
    EXPECT_NE(take(), layer);
    EXPECT_EQ(layer->getParent(), carrier);
}

TEST_F(Match3Supplies, poolsAreBalancedBetweenLevels) {
    // The entry starts with no free layers and allows 10. Each check adds one until three are
    // free, hence 1, 2, 3 and 3 again.
    pool.initCCBPoolByUpdate({kFile, 0, 10});
    for (const int expected : {1, 2, 3, 3}) {
        pool.checkPool();
        EXPECT_EQ(pool.countFreeLayers(kFile), expected);
    }
    // Three of these come from the free ones and ten are new. All 13 are kept when the scene is
    // cleared, since the limit of 10 is applied by checkPool and not on return.
    for (int i = 0; i < 13; ++i) take();
    engine::stage().scene()->clear();
    EXPECT_EQ(pool.countFreeLayers(kFile), 13);
    pool.checkPool();
    EXPECT_EQ(pool.countFreeLayers(kFile), 10);
    EXPECT_FALSE(pool.getCCBLayer("missing.zyream", false));
}

TEST_F(Match3Supplies, figuresAndParticlesComeBackToo) {
    pool.initTarnixSpines("s_candy_23", "s_candy_23", 2, 5);
    pool.initPartSyss("p_candy_col_7.plist", 2, 5);
    const std::function<Node*()> takers[] = {[&] { return pool.getSpine("s_candy_23", "s_candy_23"); },
                                             [&] { return pool.getParticleSys("p_candy_col_7.plist"); }};
    // Here take is the loop's own function and hides the fixture's method. The second call comes
    // while the first object is in the scene, so it must yield another one.
    for (const auto& take : takers) {
        Node* const used = take();
        ASSERT_TRUE(used);
        engine::stage().scene()->add(used);
        EXPECT_NE(take(), used);
        used->leave();
        runner.step();
        EXPECT_EQ(take(), used);
    }
}

TEST_F(Match3Supplies, theStepwiseLoadEndsAlsoAfterTheLaunchHasBegunIt) {
    match3::Match3GameSystem::preloadRes();
    std::vector<float> progress;
    int ends = 0;
    ResCoreInit::getInstance()->loadResAsync([&](float percent) { progress.push_back(percent); }, [&] { ++ends; });
    ASSERT_TRUE(runUntil([&] { return ends > 0; }));
    // Equal neighbours count as sorted, so progress may repeat a value but never fall back.
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.back(), 100);
    for (const s_ccb_preload& entry : CtlGamePool::getPreloadCCB())
        EXPECT_EQ(pool.countFreeLayers(entry.file), entry.preload) << entry.file;
}

TEST_F(Match3Supplies, anOutlineHasOnePieceForEachCorner) {
    struct Case {
        const char* what;
        std::vector<LogicPos> cells;
        bool separate;
        // A multiset, because one position can occur several times: two cells that stay apart need
        // each of the four corner pieces twice.
        std::multiset<int> pieces;
        std::optional<LogicPos> melts = {};
    };
    // Cells that share a side also share the pieces at its two ends, so two side by side need 4 +
    // 4 - 2 = 6. Diagonal cells need eight either way, but when joined, a 2 and a 6 give way to 9
    // and 17 where they touch. The case is copied because melting changes its cells.
    for (Case c : {
             Case{"one cell", {{3, 4}}, true, {0, 2, 6, 8}},
             Case{"two side by side", {{3, 4}, {4, 4}}, true, {0, 1, 2, 6, 7, 8}},
             Case{"a block", {{0, 0}, {1, 0}, {0, 1}, {1, 1}}, false, {0, 1, 2, 4, 6, 7, 8, 12, 14}},
             Case{"a corner", {{3, 3}, {3, 4}, {4, 4}}, true, {0, 2, 2, 6, 7, 8, 14, 15}},
             Case{"diagonal and apart", {{3, 4}, {4, 3}}, true, {0, 0, 2, 2, 6, 6, 8, 8}},
             Case{"diagonal and joined", {{3, 4}, {4, 3}}, false, {0, 0, 2, 6, 8, 8, 9, 17}},
             Case{"a row that loses its middle", {{3, 4}, {4, 4}, {5, 4}}, true, {0, 0, 2, 2, 6, 6, 8, 8}, {{4, 4}}},
         }) {
        SCOPED_TRACE(c.what);
        Node* parent = Node::create();
        const std::unique_ptr<Game9PalacesConstruct> outline(
            Game9PalacesConstruct::create("img_edge_1_in.png", "img_edge_1_out.png", c.separate));
        outline->setLayer(parent, 0);
        // The query looks at c.cells by reference, so a cell erased before melt is already gone
        // when the outline asks about it.
        outline->setQuery([&](LogicPos cell, int) { return std::ranges::count(c.cells, cell) > 0; });
        outline->build();
        if (c.melts) {
            std::erase(c.cells, *c.melts);
            outline->melt(*c.melts);
        }
        std::multiset<int> pieces;
        zyrutils::iterateNode(parent, [&](Node* node) {
            const auto* piece = dynamic_cast<GamePalace*>(node);
            if (piece)
                pieces.insert(piece->getPalacePosition() == 10 ? 7
                                                               : piece->getPalacePosition());   // two looks of one edge
        });
        EXPECT_EQ(pieces, c.pieces);
    }
}

}   // namespace

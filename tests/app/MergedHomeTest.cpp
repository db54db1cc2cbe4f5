/*
 * Checks that the pictures of the home are merged into one atlas while the player goes on playing,
 * and that the next start draws from it. The helpers gather the sheets used by the sprites on the
 * map, and the merge count tells whether the work was done again.
 */
#include "engine/app/Stage.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Textures.h"
#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/map/BlockLayer.h"
#include "tests/app/HomeTest.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::Not;

constexpr const char* kAtlas = "merge_areahome.plist";

// Walks through the node and everything below it. Sprites without a frame add nothing.
void addSheetsBelow(const engine::Node* node, std::set<std::string>& sheets) {
    const auto* sprite = dynamic_cast<const engine::Sprite*>(node);
    if (sprite && sprite->getSpriteFrame()) sheets.insert(sprite->getSpriteFrame()->getSheetName());
    for (const engine::Node* child : node->getChildren()) addSheetsBelow(child, sheets);
}

// Empty while there is no map.
std::set<std::string> sheetsOnMap() {
    std::set<std::string> sheets;
    if (const auto* map = bworld::BlockLayer::getInstance()) addSheetsBelow(map, sheets);
    return sheets;
}

unsigned mergeCount() {
    return bworld::ObjectAreaMgr::getInstance()->getObjectAreas().at("home").mergeCount;
}

TEST_F(HomeTest, isMergedWhileThePlayerPlaysAndDrawnFromItsAtlasAtTheNextStart) {
    shortcuts::skipFirstChapter();
    launch();
    play("hold sofa\ntap look3\ntap okBtn\nsee playBtn\ndrag 200 600 450 800\nwait 1");
    EXPECT_THAT(sheetsOnMap(), testing::AllOf(Contains(kAtlas), Not(Contains("world.plist"))));
    EXPECT_FALSE(engine::textures().find("world.webp"));
    EXPECT_EQ(mergeCount(), 1u);

    killAndRestart();
    bool hasLoadedOldSheet = false;
    // Looks at every frame of the launch, since the old sheet might be loaded and released again
    // before the map is seen.
    engine::scheduler().every(this, "watch", 0,
                              [&](float) { hasLoadedOldSheet |= engine::textures().find("world.webp") != nullptr; });
    launch();
    EXPECT_THAT(sheetsOnMap(), Contains(kAtlas));
    EXPECT_FALSE(hasLoadedOldSheet);
    EXPECT_EQ(mergeCount(), 1u);
    // The watch writes to a variable of this test, so it has to stop before the test returns.
    engine::scheduler().cancelAll(this);
}

}   // namespace

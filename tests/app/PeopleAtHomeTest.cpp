/*
 * Launches the home with its first chapter skipped and checks who is drawn over whom while two
 * people jump from cell to cell. The side reckoned from the cells alone is compared with the z
 * orders the game gives out. Disagreements are gathered in a set, so one that recurs for many
 * pairs is told once, by the assertion at the end.
 */
#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"
#include "game/base_world/map/BlockLayer.h"
#include "tests/app/HomeTest.h"

#include <algorithm>
#include <set>

using namespace bworld;
using engine::Vec2;

namespace {

// How a person on `cell` stands to something on `foot`: 1 in front, -1 behind, 0 when their pictures don't meet.
int sideOf(Vec2 cell, const std::vector<Vec2>& foot) {
    // Each near cell of the foot has a vote, and a smaller y counts as in front. Two votes against
    // one give 1, an even split gives 0 and so demands nothing.
    int side = 0;
    for (const Vec2 other : foot) {
        const Vec2 away = cell - other;
        if (std::abs(away.x) <= 1 && std::abs(away.y) <= 5) side += away.y < 0 ? 1 : -1;
    }
    return std::clamp(side, -1, 1);
}

std::vector<Vec2> freeCellsOfTheRoom(const zyrutils::MapRhombusGrid& floor) {
    std::vector<Vec2> cells;
    for (float right = 0; right < 13; ++right) {
        for (float left = 0; left < 12; ++left) {
            // A step right raises x and lowers y, a step left lowers both: 78:113 and 76:113 come
            // after 77:114. The 13 by 12 steps make 156 cells.
            const Vec2 cell(77 + right - left, 114 - right - left);
            if (!floor.isGridOccupied(cell)) cells.push_back(cell);
        }
    }
    return cells;
}

TEST_F(HomeTest, drawsPeopleBeforeAndBehindThingsAndEachOtherOnEveryCell) {
    shortcuts::skipFirstChapter();
    launch();
    const zyrutils::MapRhombusGrid& floor = *BlockLayer::getInstance()->getMapRhombusGrid();
    Character *mary = Character::getCharacter("mary"), *jack = Character::getCharacter("jack");
    const std::vector<Vec2> cells = freeCellsOfTheRoom(floor);
    ASSERT_GT(cells.size(), 100u);

    std::set<std::string> wrong;
    const auto check = [&](Character* person, const std::string& other, const std::vector<Vec2>& foot, int z) {
        const Vec2 cell = person->getCtl4Animation()->getGridPos();
        const int side = sideOf(cell, foot);
        // Equal z orders are wrong too, as the product is then 0. The text names the opposite of
        // the expected side.
        if (side != 0 && side * (person->getLocalZ() - z) <= 0)
            wrong.insert(cellToText(cell) + (side > 0 ? " behind " : " before ") + other);
    };
    std::vector<zyrutils::RhombusableItem*> things;
    for (const char* name : {"sofa", "plant", "music", "lamp", "bookshelf", "table", "cat"})
        things.push_back(floor.getItem(name));

    // Mary comes by wherever Jack stands.
    for (const Vec2 his : cells) {
        jack->getCtl4Animation()->jumpTo(his);
        for (const Vec2 hers : cells) {
            // On his own cell she would count as behind him, since a y difference of 0 votes -1.
            if (hers == his || sideOf(hers, {his}) == 0) continue;
            mary->getCtl4Animation()->jumpTo(hers);
            check(mary, "Jack at " + cellToText(his), {his}, jack->getLocalZ());
            for (Character* person : {mary, jack}) {
                for (zyrutils::RhombusableItem* thing : things)
                    check(person, thing->getRhombusableItemName(), thing->getPedestalArea(), thing->getCurZOrder());
            }
        }
    }
    EXPECT_TRUE(wrong.empty()) << testing::PrintToString(wrong);
}

}   // namespace

/*
 * Sorts the puzzle frames of a level into groups, draws their outlines and deals out parts.
 * findGroups has to run first: without it nothing is missing, and the outlines are null, so the
 * other methods do nothing. beatPuzzle picks a group and takes a frame off its list as the part
 * sets out, so two parts in flight never share one. When the last part has landed, open hits the
 * tiles and redraws the outlines.
 */
#include "game/match3/Classes/regions/Puzzles.h"

#include "engine/base/Single.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/regions/TileObjPuzzle.h"
#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>

using cells::board;

namespace {

bool isFrame(LogicPos cell) {
    return TileObjPuzzle::at(cell);
}

}   // namespace

Puzzles& Puzzles::get() {
    return *engine::Single<Puzzles>::get();
}

void Puzzles::findGroups() {
    CtlGridMap::CellSet grouped;
    for (const LogicPos first : cells::where(&CtlGrid::isTilePuzzle)) {
        TileObjPuzzle::at(first)->initLineUI();
        // The seams are set before this test, since later frames of a known group need them too.
        if (grouped[m3::indexOf(first)]) continue;
        const std::vector<LogicPos> group = cells::connected(first, isFrame);
        for (const LogicPos cell : group) grouped.set(m3::indexOf(cell));
        // At first each cell lacks its part: a group of four frames counts four in getPuzzleNum.
        _groups.push_back({group, group});
    }
    if (_groups.empty()) return;
    _ground = drawOutline("img_tile_puzzle", 100, isFrame);
    _rim = drawOutline("img_tile_puzzle2", 102, isFrame);
    _flash = drawOutline("img_tile_puzzle3", 102, isFrame);
    _flash->hiddenAllPalaces();
}

int Puzzles::getPuzzleNum() const {
    int parts = 0;
    for (const Group& group : _groups) parts += int(group.missing.size());
    return parts;
}

Puzzles::Group* Puzzles::nearestToWhole() {
    Group* best = nullptr;
    for (Group& group : _groups) {
        if (group.missing.empty()) continue;
        // A tie is settled by about even odds at each step, so of three equal groups the last wins
        // half the time and the others a quarter each.
        const bool isEqual = best && group.missing.size() == best->missing.size();
        if (!best || group.missing.size() < best->missing.size() || (isEqual && zyrutils::randomInt(0, 100) < 50))
            best = &group;
    }
    return best;
}

void Puzzles::beatPuzzle(LogicPos from, kFbBeatType how) {
    Group* group = nearestToWhole();
    if (!group) return;
    TileObjPuzzle* frame = TileObjPuzzle::at(cells::takeAny(group->missing));
    // isLast is read after takeAny, so it is true for the part that emptied the list.
    frame->beatByCandy27(from, [how, isLast = group->missing.empty(), cells = group->cells] {
        if (isLast) get().open(cells, how);
    });
}

void Puzzles::open(const std::vector<LogicPos>& cells, kFbBeatType how) {
    if (!_flash) return;   // the level is over
    for (const LogicPos cell : cells) {
        if (GameCandy* piece = board().getCandy(cell)) piece->setVisible(true);
        _flash->palaceInOut(cell, 0.35f, 0.3f, 0);
        board().getTile(cell)->beat(how);
        shows::burst(cells::pointOf(cell), {"pt_candy_27_g1", "pt_candy_27_g2"});
    }
    // isFrame asks the board, so the outlines wait until each tile of the group has been hit.
    _ground->reBuild();
    _rim->reBuild();
}

void Puzzles::palaceAppear(LogicPos cell, float fade, float delay) {
    // findGroups sets all three outlines or none, so one test will do for both.
    if (!_ground) return;
    _ground->palaceAppear(cell, fade, delay);
    _rim->palaceAppear(cell, fade, delay);
}

void Puzzles::palaceDissapper(LogicPos cell, float fade, float delay) {
    if (!_ground) return;
    _ground->palaceDissapper(cell, fade, delay);
    _rim->palaceDissapper(cell, fade, delay);
}

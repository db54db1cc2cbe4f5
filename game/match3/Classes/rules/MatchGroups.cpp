/*
 * Finds the pieces that vanish together after some cells have changed, and the special they leave
 * behind. Runs along both axes and squares are first collected in one list, which is then split
 * into groups whose lines share cells. calcMergeResult tries a group's shapes from best to worst.
 * It reads colours and player marks from the board again, so it must be called while the group's
 * pieces are still in their cells.
 */
#include "game/match3/Classes/rules/MatchGroups.h"

#include "game/match3/Classes/pieces/Cells.h"

#include <algorithm>
#include <optional>

using cells::board;

namespace {

using CellSet = CtlGridMap::CellSet;
using Lines = std::vector<s_candyLine>;

bool contains(const std::vector<LogicPos>& cells, LogicPos cell) {
    return std::ranges::find(cells, cell) != cells.end();
}

// --- Finding ---

bool joins(LogicPos cell, LogicPos start) {
    const CtlGrid* grid = board().getCtlGrid(cell);
    return grid && grid->canMerge() && grid->getCandy()->getColor() == board().getCandy(start)->getColor();
}

void addLine(const s_candyLine& line, CellSet& used, Lines& lines) {
    for (const LogicPos cell : line.cells) used.set(m3::indexOf(cell));
    lines.push_back(line);
}

// Goes back from the start and then forward, so the cells are not in order: a run from x = 2 to 5
// that is found from 4 is listed as 3, 2, 4, 5. `used` keeps a run with several changed cells from
// being listed twice.
void findRuns(const CellSet& starts, LogicPos step, Lines& lines) {
    CellSet used;
    s_candyLine run;
    for (int i = 0; i < m3::kCells; ++i) {
        if (!starts[i] || used[i]) continue;
        const LogicPos start = m3::cellAt(i);
        run.cells.clear();
        for (LogicPos cell = start - step; joins(cell, start); cell -= step) run.cells.push_back(cell);
        for (LogicPos cell = start; joins(cell, start); cell += step) run.cells.push_back(cell);
        if (run.cells.size() >= 3) addLine(run, used, lines);
    }
}

void findSquares(const CellSet& starts, Lines& lines) {
    CellSet used;
    for (int i = 0; i < m3::kCells; ++i) {
        if (!starts[i] || used[i]) continue;
        const LogicPos start = m3::cellAt(i);
        // These are the upper left corners of the four squares that contain the start. The search
        // goes on after a hit, so a start in the middle of a block of 2 by 3 yields both squares.
        for (const LogicPos toCorner : {LogicPos(-1, -1), {0, -1}, {-1, 0}, {0, 0}}) {
            const LogicPos corner = start + toCorner;
            const LogicPos square[] = {corner, corner + LogicPos(1, 0), corner + LogicPos(0, 1),
                                       corner + LogicPos(1, 1)};
            if (std::ranges::all_of(square, [&](LogicPos cell) { return joins(cell, start); }))
                addLine({{std::begin(square), std::end(square)}, false}, used, lines);
        }
    }
}

// The first of the lines, and all that hang together with it.
MatchGroup takeGroup(Lines& lines) {
    MatchGroup group;
    group.lines.push_back(std::move(lines.front()));
    lines.erase(lines.begin());
    for (size_t i = 0; i < group.lines.size(); ++i) {
        // A copy, because adding to group.lines below may move its elements. The outer loop also
        // visits the lines added there, and so follows the chain to its end.
        const std::vector<LogicPos> cells = group.lines[i].cells;
        for (const LogicPos cell : cells)
            if (!contains(group.cells, cell)) group.cells.push_back(cell);
        std::erase_if(lines, [&](const s_candyLine& line) {
            const bool touches = std::ranges::any_of(line.cells, [&](LogicPos cell) { return contains(cells, cell); });
            if (touches) group.lines.push_back(line);
            return touches;
        });
    }
    return group;
}

// --- Shapes ---

bool isUserOp(const s_candyLine& line) {
    return std::ranges::any_of(line.cells, [](LogicPos cell) { return board().getCandy(cell)->isUserOp(); });
}

bool isUpright(const s_candyLine& run) {
    return run.cells[0].x == run.cells[1].x;
}

// None where the piece has no colour to hand on.
std::optional<s_merge_result> special(CANDY_TYPE type, LogicPos cell, bool byPlayer) {
    // Without a result here, calcMergeResult goes on to the next shape.
    const GameCandy* candy = board().getCandy(cell);
    if (!candy || candy->getColor() == kNoColor || !candy->getMergeType()) return std::nullopt;
    return s_merge_result{type, candy->getColor(), cell, byPlayer};
}

LogicPos changedCell(const s_candyLine& line, const CellSet& starts) {
    // The search stops short of the last cell, so where none has changed it still ends on a real
    // one, the last.
    return *std::find_if(line.cells.begin(), line.cells.end() - 1,
                         [&](LogicPos cell) { return starts[m3::indexOf(cell)]; });
}

std::optional<s_merge_result> five(const Lines& lines) {
    const auto run = std::ranges::find_if(lines, [](const s_candyLine& line) { return line.cells.size() >= 5; });
    if (run == lines.end()) return std::nullopt;
    // The cells are not sorted, so the lowest of the first five is looked up, and two steps on
    // from it is their middle. A run from x = 2 to 6 gets its rainbow at 4, wherever the search
    // began.
    const LogicPos lowEnd = *std::ranges::min_element(run->cells.begin(), run->cells.begin() + 5, {}, m3::indexOf);
    return special(kCandyRainbow, lowEnd + (isUpright(*run) ? LogicPos(0, 2) : LogicPos(2, 0)), isUserOp(*run));
}

// Runs cross in one cell at most, be it at their ends or between them.
std::optional<s_merge_result> twoRuns(const Lines& lines) {
    std::vector<const s_candyLine*> runs;
    for (const s_candyLine& line : lines)
        if (line.isLine) runs.push_back(&line);
    if (runs.size() < 2) return std::nullopt;
    // The first two are enough: find lists runs before squares, and takeGroup puts the lines that
    // touch its first one right behind it. If any run crosses the first, the second does. Runs
    // that are joined only by a square share no cell and make no bomb.
    const auto shared = std::ranges::find_first_of(runs[0]->cells, runs[1]->cells);
    if (shared == runs[0]->cells.end()) return std::nullopt;
    return special(kCandyBomb, *shared,
                   std::ranges::any_of(runs, [](const s_candyLine* run) { return isUserOp(*run); }));
}

std::optional<s_merge_result> four(const Lines& lines, const CellSet& starts) {
    // A square has four cells too, so the size alone would not do.
    const auto run =
        std::ranges::find_if(lines, [](const s_candyLine& line) { return line.isLine && line.cells.size() == 4; });
    if (run == lines.end()) return std::nullopt;
    return special(isUpright(*run) ? kCandyHor : kCandyVer, changedCell(*run, starts), isUserOp(*run));
}

std::optional<s_merge_result> square(const Lines& lines, const CellSet& starts) {
    const auto found = std::ranges::find(lines, false, &s_candyLine::isLine);
    if (found == lines.end()) return std::nullopt;
    return special(kCandyX, changedCell(*found, starts), isUserOp(*found));
}

}   // namespace

std::vector<MatchGroup> MatchGroup::find(const CellSet& starts) {
    Lines lines;
    findRuns(starts, {1, 0}, lines);
    findRuns(starts, {0, 1}, lines);
    findSquares(starts, lines);
    std::vector<MatchGroup> groups;
    while (!lines.empty()) groups.push_back(takeGroup(lines));
    return groups;
}

s_merge_result MatchGroup::calcMergeResult(const CellSet& starts) const {
    // The order decides where shapes overlap: a run of four that crosses one of three makes a
    // bomb, not a striped piece. A mere three falls through to a result of type none.
    if (const auto result = five(lines)) return *result;
    if (const auto result = twoRuns(lines)) return *result;
    if (const auto result = four(lines, starts)) return *result;
    return square(lines, starts).value_or(s_merge_result{});
}

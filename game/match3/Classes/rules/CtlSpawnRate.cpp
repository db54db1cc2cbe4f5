/*
 * Draws new pieces from weighted lists and has the tile map create them. init copies the level's
 * rules and points cells at them, so it must run before anything is spawned. A drop comes from the
 * cell's script while that lasts, then from the cell's rule, and failing that from the rule named
 * by RULE_NAME[0]. The running colour counts feed back into the draws, as they decide which colour
 * is favoured at the moment.
 */
#include "game/match3/Classes/rules/CtlSpawnRate.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/LevelPieces.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/rules/HintPriority.h"
#include "game/match3/Classes/tiles/GameTile.h"
#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>
#include <numeric>

using levelpieces::Spawn;

namespace {

// In the order of their bits.
constexpr CANDY_TYPE kGuests[] = {kCandyFilbert, kCandyDoughnut, kCandyClam,
                                  kCandyLoose,   kCandyReleaser, kCandyIceBlock};

constexpr int kFavour = 3;
constexpr int kHeaviest = 1 << 16;   // more than a level can mean, and no sum of such overflows

int weightOf(const s_drop_candy_mes& piece) {
    return std::clamp(piece.weight, 0, kHeaviest);
}

GameCandy* create(LogicPos cell, const s_drop_candy_mes& piece) {
    return piece.type == kCandyNone ? nullptr
                                    : M3GVar::_IG_TileMap->createCandy(cell, piece.type, piece.color, piece.data);
}

}   // namespace

void CtlSpawnRate::init() {
    const CtlLevelData& level = *CtlLevelData::getInstance();
    *this = {};
    // _ruleOfCell keeps pointers into this map, so it has to be filled first. Names that [] adds
    // later do not move the rules already there.
    _rules = level.getAllRules();
    for (const s_guide_spawn& drops : level.getguideSpawn())
        _scripted[m3::indexOf(drops.cell())].assign(drops.pieces.begin(), drops.pieces.end());
    for (const s_spawn_tile& tile : level.getSpawnTiles())
        _ruleOfCell[m3::indexOf(m3::cellOf(tile))] = &_rules[tile.rule];
    // A colour that several pieces of the rule share is entered several times, and so comes up
    // more often on the first board; the rule's weights play no part there.
    for (const s_drop_candy_mes& piece : _rules[RULE_NAME[0]])
        if (piece.color >= kColorRed && piece.color <= kColorOrange) _initColors.push_back(piece.color);
}

GameCandy* CtlSpawnRate::spawnInitCandy(LogicPos cell, const s_drop_candy_mes& like) {
    const m3::Surroundings surroundings(cell);
    Rule candidates;
    for (const CANDY_COLOR color : _initColors)
        if (!surroundings.completes(color)) candidates.push_back({like.type, color, like.data, 1});
    // Where every colour would match, the piece draws any for itself.
    return create(cell, candidates.empty() ? like : getSpawnCandyMes(candidates, true));
}

GameCandy* CtlSpawnRate::spawnDropCandy(LogicPos cell) {
    if (GameTile* tile = CtlGridMap::getInstance()->getTile(cell)) tile->playDropAni();
    if (GameCandy* candy = create(cell, chooseDrop(cell))) return candy;
    return _initColors.empty() ? nullptr : create(cell, {kCandyNormal});
}

// Walks down the list, taking chances off a number from 1 to the sum. Weights of 10, 20 and 10
// with the second favoured count as 10, 60 and 10: a draw of 25 leaves 15 after the first and
// falls to the second. As the number starts at 1, not 0, a piece without weight is passed over.
s_drop_candy_mes CtlSpawnRate::getSpawnCandyMes(const Rule& candidates, bool boost) const {
    const CANDY_COLOR favoured = boost ? favouredColor() : kNoColor;
    const auto chanceOf = [&](const s_drop_candy_mes& piece) {
        return weightOf(piece) * (piece.color == favoured ? kFavour : 1);
    };
    int sum = 0;
    for (const s_drop_candy_mes& piece : candidates) sum += chanceOf(piece);
    if (sum <= 0) return {};

    int left = zyrutils::randomInt(1, sum);
    for (const s_drop_candy_mes& piece : candidates)
        if ((left -= chanceOf(piece)) <= 0) return piece;
    return {};
}

// The first draw settles whether a plain piece comes at all. If so, a second one among the plain
// pieces settles which, so the drop rate does not change how often the others come.
s_drop_candy_mes CtlSpawnRate::getSpawnCandyMes2(const Rule& candidates) const {
    std::vector<int> weights;
    // Times 100, so that a fractional rate survives the cut to int: weight 1 at a rate of 0.75
    // gives 75 instead of 0.
    for (const s_drop_candy_mes& piece : candidates) weights.push_back(weightOf(piece) * 100);
    const auto draw = [&]() -> s_drop_candy_mes {
        if (std::ranges::count(weights, 0) == std::ssize(weights)) return {};
        return candidates[size_t(zyrutils::randomIndexByRatio(weights))];
    };
    const s_drop_candy_mes first = draw();
    if (first.type != kCandyNormal) return first;

    const float rate = PlayerData::getInstance()->getDropRate();
    const CANDY_COLOR favoured = favouredColor(rate < 1);
    for (size_t i = 0; i < candidates.size(); ++i) {
        if (candidates[i].type != kCandyNormal) weights[i] = 0;
        if (candidates[i].color == favoured) weights[i] = int(float(weights[i]) * rate);
    }
    return draw();
}

// Filbert and clam together give 1 + 4 = 5. A piece counts even if its weight is 0, and an unknown
// rule gives 0.
int CtlSpawnRate::getRuleType(const std::string& rule) const {
    const auto found = _rules.find(rule);
    if (found == _rules.end()) return 0;
    int bits = 0;
    for (size_t i = 0; i < std::size(kGuests); ++i)
        if (std::ranges::count(found->second, kGuests[i], &s_drop_candy_mes::type)) bits |= 1 << i;
    return bits;
}

void CtlSpawnRate::countColor(CANDY_COLOR color, int change) {
    if (size_t(color) < _colorCounts.size()) _colorCounts[size_t(color)] += change;
}

// The most common one, as long as it has no more than a quarter of the board.
CANDY_COLOR CtlSpawnRate::favouredColor(bool always) const {
    // Of 40 pieces, 10 of one colour still pass, as 10 * 4 <= 40, but 11 do not. Among equals the
    // first colour wins.
    const auto most = std::ranges::max_element(_colorCounts);
    const int all = std::accumulate(_colorCounts.begin(), _colorCounts.end(), 0);
    return always || (all > 0 && *most * 4 <= all) ? CANDY_COLOR(most - _colorCounts.begin()) : kNoColor;
}

s_drop_candy_mes CtlSpawnRate::chooseDrop(LogicPos cell) {
    const int index = m3::indexOf(cell);
    if (const auto script = _scripted.find(index); script != _scripted.end() && !script->second.empty()) {
        const s_drop_candy_mes next = script->second.front();
        script->second.pop_front();
        return next;
    }
    if (CtlGridMap::getInstance()->isContainAttr(cell, m3::kFilbertEntry) &&
        levelpieces::wants(kCandyFilbert) == Spawn::must)
        return {kCandyFilbert};

    static const Rule kNoRule;
    Rule candidates;
    for (const s_drop_candy_mes& piece : _ruleOfCell[index] ? *_ruleOfCell[index] : kNoRule) {
        const Spawn wanted = piece.type == kCandyFilbert ? Spawn::may : levelpieces::wants(piece.type);
        // Comes at once, whatever its weight; if there are several, the first in the rule wins.
        if (wanted == Spawn::must) return piece;
        if (wanted == Spawn::may) candidates.push_back(piece);
    }
    // Also true of an empty list, so the fallback rule is drawn from with the boost.
    const bool onlyPlain =
        std::ranges::all_of(candidates, [](const s_drop_candy_mes& piece) { return piece.type == kCandyNormal; });
    return getSpawnCandyMes(candidates.empty() ? _rules[RULE_NAME[0]] : candidates, onlyPlain);
}

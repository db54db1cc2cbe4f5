/*
 * Compares snapshots of the board and keeps only the cells that differ, under the number of the
 * step. Tiles and pieces are written as small codes, whose meaning is listed once at the end of
 * the text. A record begins with init, grows with each recordLevel and is closed by stopRecord,
 * which builds the text; asking for the text closes it too. After that, steps add nothing until
 * init resets the whole object.
 */
#include "game/match3/Classes/records/CtlLevelRecord.h"

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameToolNet.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/tiles/GameTile.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kVersion = 2;

std::string field(int number) {
    return std::to_string(number) + "|";
}

// Folds the data of the tile's objects into one number, since a code describes just three values.
int getTileData(const GameTile& tile) {
    int sum = 0;
    for (const TileObj* object : tile.getBeatTileObjArr()) sum += object->getTileObjData();
    return sum;
}

}   // namespace

void CtlLevelRecord::init(int levelId) {
    *this = {};
    _levelId = levelId;
    _begun = true;
}

void CtlLevelRecord::recordLevel() {
    // Steps are counted even while paused, so later step keys keep their place. The first look
    // after a pause compares with the last snapshot before it and so gathers what changed
    // meanwhile.
    ++_step;
    if (_paused || _stopped) return;
    std::vector<GridStatus> current = takeSnapshot();
    // With no earlier snapshot every cell is written, which gives the starting board. After that a
    // cell is written whole, as five numbers such as "12|3|7|100|200|", if even one of them
    // differs.
    if (_previous.empty() || _previous.size() == current.size()) {
        std::string changed;
        for (size_t i = 0; i < current.size(); ++i)
            if (_previous.empty() || current[i] != _previous[i])
                for (const int number : current[i]) changed += field(number);
        if (!changed.empty()) _changes.emplace_back(stepKey(), changed);
    }
    noteProgress();
    _previous = std::move(current);
}

void CtlLevelRecord::stopRecord() {
    // A second stop leaves the finished text as it is, and a stop before init leaves it empty.
    if (std::exchange(_stopped, true) || !_begun) return;

    JsonWriter writer;   // the last step may stand twice
    writer.beginObject()
        .key("level_id")
        .value(_levelId)
        .key("record_version")
        .value(kVersion)
        .key("record_info")
        .beginObject();
    for (const auto& [step, cells] : _changes) writer.key(step).value(cells);
    writer.key(stepKey()).value("RECORD_END").endObject();
    writer.key("candy_idx_map").value(_candyCodes.write({"CandyIndex", "CandyType", "CandyColor", "CandyData"}));
    writer.key("tile_idx_map").value(_tileCodes.write({"TileIndex", "TileAttr", "TileData", "HoneyEffect"}));

    writer.key("win_type_map").beginList();
    for (const auto& [goal, lows] : _goalProgress) {
        std::string changes;
        for (const auto& [step, count] : lows) changes += step + "|" + field(count);
        writer.beginObject().key("win_type").value(goal).key("change_info").value(changes).endObject();
    }
    std::string moves;
    for (const auto& [left, step] : _moveSteps) moves += std::to_string(step) + "f|" + field(left);
    _text = writer.endList().key("user_play_info").value("").key("move_step").value(moves).endObject().text();
}

const std::string& CtlLevelRecord::getRecordText() {
    stopRecord();
    return _text;
}

std::string CtlLevelRecord::getEncryptedRecordInfo() {
    return getRecordText().empty() ? "" : GameToolNet::getInstance()->encrypt(_text);
}

std::vector<CtlLevelRecord::GridStatus> CtlLevelRecord::takeSnapshot() {
    std::vector<GridStatus> cells;
    CtlGridMap::getInstance()->eachCell([&](const CtlGrid& cell) {
        const GameTile* tile = cell.getTile();
        const GameCandy* candy = cell.getCandy() ? cell.getCandy()->getRecorded() : nullptr;
        // Code 0 means no tile or no piece; the tables number from 1, so the two can't be
        // confused.
        const int tileCode =
            tile ? _tileCodes.codeOf(int(tile->getTileAttr()), getTileData(*tile), tile->hasHoney()) : 0;
        const int candyCode =
            candy ? _candyCodes.codeOf(candy->getType(), candy->getColor(), candy->getRecordData()) : 0;
        const Vec2 place = candy ? candy->getPosition() : Vec2();
        // The place is cut to whole numbers, so a piece that moves by less than that may not count
        // as a change.
        cells.push_back({m3::indexOf(cell.getLogicPos()), tileCode, candyCode, int(place.x), int(place.y)});
    });
    return cells;
}

void CtlLevelRecord::noteProgress() {
    for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition()) {
        const int remaining = CtlWinCondition::getInstance()->getNeedCollectNum(goal.type);
        std::map<std::string, int>& lows = _goalProgress[goal.type];
        // The steps are text keys, and "10f" sorts before "2f", so the last entry need not be the
        // latest; hence the comparison with all of them. The first look at a goal finds no entries
        // and is always noted.
        if (std::ranges::all_of(lows, [&](const auto& low) { return remaining < low.second; }))
            lows[stepKey()] = remaining;
    }
    // The first step seen with a given number of moves left stays: 12 left at steps 3 and 5 is
    // kept as step 3.
    _moveSteps.emplace(CtlMoveLimit::getInstance()->getMoveLimit(), _step);
}

int CtlLevelRecord::CodeTable::codeOf(int first, int second, int third) {
    const std::string key = std::to_string(first) + "-" + std::to_string(second) + "-" + std::to_string(third);
    // A known key keeps its entry and code. A new one gets the size before insertion plus one, so
    // the first gets 1.
    return _entries.try_emplace(key, std::array{int(_entries.size()) + 1, first, second, third}).first->second[0];
}

Json CtlLevelRecord::CodeTable::write(const std::array<const char*, 4>& names) const {
    Json::List list;
    for (const auto& [key, numbers] : _entries) {
        Json::Object entry;
        for (size_t i = 0; i < names.size(); ++i) entry[names[i]] = numbers[i];
        list.emplace_back(std::move(entry));
    }
    return list;
}

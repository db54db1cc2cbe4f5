#include "samples/compiler/Match3Levels.h"

#include "game/match3/Classes/pack/LevelPack.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace samples {

namespace {

const std::string kMainLevel = "level", kMiniLevel = "miniLv";

// --- From a row to a level file ---

Value listAt(const Value& near) {
    return {near.place(), Value::Kind::List};
}

// The rows of numbers that a drawing stands for.
Value numbersOf(const Value& drawing, const Value& commonSigns, const Value* ownSigns) {
    if (drawing.items().size() != m3::kRows) drawing.fail("a map has ten rows");
    Value rows = listAt(drawing);
    for (const Value& line : drawing.items()) {
        if (line.asText().size() != m3::kColumns) line.fail("a row has nine signs");
        Value numbers = listAt(line);
        for (const char letter : line.asText()) {
            const std::string sign(1, letter);
            const Value* number = ownSigns && ownSigns->find(sign) ? ownSigns->find(sign) : commonSigns.find(sign);
            if (!number) line.fail("\"" + sign + "\" stands for nothing");
            numbers.append(*number);
        }
        rows.append(std::move(numbers));
    }
    return rows;
}

template <class F> void eachCell(const Value& map, F f) {
    for (size_t i = 0; i < m3::kCells; ++i)
        f(i, uint32_t(int64_t(map.items()[i / m3::kColumns].items()[i % m3::kColumns].asNumber())));
}

Value anyFruit(const Value& ground) {
    std::vector<Value> rows(m3::kRows, listAt(ground));
    eachCell(ground, [&](size_t cell, uint32_t word) {
        rows[cell / m3::kColumns].append(Value::number(ground.place(), word & m3::kIsCell ? kCandyNormal : kCandyNone));
    });
    Value map = listAt(ground);
    for (Value& row : rows) map.append(std::move(row));
    return map;
}

Value usualSpawnTiles(const Value& ground) {
    const Place& place = ground.place();
    Value tiles = listAt(ground);
    eachCell(ground, [&](size_t cell, uint32_t word) {
        if (!(word & m3::kSpawnPoint)) return;
        Value tile(place, Value::Kind::Object);
        tile.set("x", Value::number(place, int(cell % m3::kColumns)));
        tile.set("y", Value::number(place, int(cell / m3::kColumns)));
        tile.set("rule", Value::text(place, RULE_NAME[0]));
        tiles.append(std::move(tile));
    });
    return tiles;
}

Value levelFile(Value row, const Value& source) {
    for (const auto& [name, value] : source.at("every").members())
        if (!row.find(name)) row.set(name, value);
    for (const char* map : {"tileMap", "tileCandy"})
        if (const Value* drawing = row.find(map))
            row.set(map, numbersOf(*drawing, source.at("signs").at(map), row.find("signs")));
    row.remove("signs");
    if (!row.find("tileCandy")) row.set("tileCandy", anyFruit(row.at("tileMap")));
    if (!row.find("spawnTiles")) row.set("spawnTiles", usualSpawnTiles(row.at("tileMap")));
    return row;
}

// --- From a level file to its record ---

int intOr0(const Value* object, std::string_view name) {
    return object ? int(object->numberOr(name, 0)) : 0;
}

int item(const Value& list, size_t index) {
    if (index >= list.items().size()) list.fail("a number is missing");
    return list.items()[index].asInt();
}

bool flagOf(const Value& text) {
    return text.asText() != "0" && text.asText() != "false";
}

// --- What the game would take without a word, and play otherwise than it was meant ---

constexpr size_t kMostGoals = 4;
constexpr int kNeverCounted[] = {9, 10, 11, 12, 22, 28, 29};

void checkGoals(const std::vector<Value>& goals) {
    for (auto goal = goals.begin(); goal != goals.end(); ++goal) {
        const int type = item(*goal, 0);
        const auto isSame = [type](const Value& other) { return item(other, 0) == type; };
        if (std::ranges::find(kNeverCounted, type) != std::end(kNeverCounted))
            goal->fail("nothing counts for a goal " + std::to_string(type));
        if (std::any_of(goals.begin(), goal, isSame)) goal->fail("a goal stands there twice");
        if (item(*goal, 1) < 1) goal->fail("a goal of nothing is never reached");
    }
}

void checkRow(const Value& file) {
    file.allowOnly("a level", {"drop", "isTime", "moveLimit", "scoreTargets", "winCondition", "ruleDefinitions",
                               "spawnTiles", "tileMap", "tileCandy", "portals", "filbertMes", "gingerMes"});
    if (file.at("moveLimit").asInt() < 1) file.fail("a level without moves is lost at once");
    const Value& goals = file.at("winCondition");
    if (goals.items().empty() || goals.items().size() > kMostGoals) goals.fail("a level has one to four goals");
    checkGoals(goals.items());

    const Value& rules = file.at("ruleDefinitions");
    for (const auto& [name, pieces] : rules.members()) {
        if (std::ranges::find(RULE_NAME, name) == RULE_NAME.end()) pieces.fail("no rule is called \"" + name + "\"");
        for (const Value& piece : pieces.items()) piece.allowOnly("a piece", {"type", "color", "data", "weight"});
    }
    for (const Value& tile : file.at("spawnTiles").items())
        if (const Value& rule = tile.at("rule"); !rules.find(rule.asText()))
            rule.fail("the level has no rule \"" + rule.asText() + "\"");
    if (const Value* filbert = file.find("filbertMes"))
        filbert->allowOnly("\"filbertMes\"", {"minExist", "maxExist", "minStep"});
    if (const Value* ginger = file.find("gingerMes")) ginger->allowOnly("\"gingerMes\"", {"maxExist", "bornRate"});
}

// Of the four pieces that make a square, one holds all that is in it.
constexpr int inSquare(int data, int count) {
    return (data & 7) == 1 ? count : 0;
}

// Goals that are hidden in pieces which stand fast, and how many such a piece holds, by its data.
constexpr struct {
    WIN_CANDY goal;
    CANDY_TYPE type;
    int (*heldBy)(int data);
} kHolders[] = {
    {kGoalBottle, kCandyBottle, [](int data) { return inSquare(data, std::clamp((data >> 3) - 1, 0, 7)); }},
    {kGoalChest, kCandyChest, [](int data) { return data & 1; }},
    {kGoalTurkey, kCandyTurkey, [](int data) { return data >> 3 & 1; }},
    {kGoalHorse, kCandyHorse, [](int data) { return int(data == 0); }},
    {kGoalMuncher, kCandyMuncher, [](int data) { return data & 1; }},
    {kGoalBird, kCandyBird, [](int data) { return inSquare(data, std::clamp(data >> 3, 3, 5)); }},
    {kGoalFire, kCandyFire, [](int data) { return int(data > 0); }},
};

// How many of them a level can give: those that lie there, unless more drop in.
int supplyOf(WIN_CANDY goal, const s_level_cfg& level) {
    constexpr int kEndless = std::numeric_limits<int>::max();
    const auto onGround = [&](m3::Attribute kind, m3::AttributeData furtherLayers = {}) {
        int count = 0;
        for (const uint32_t word : level.tileMap)
            if (word & kind) count += 1 + furtherLayers.of(word);
        return count;
    };
    if (goal == kGoalPaper) return onGround(m3::kPaper, m3::kMorePaper);
    if (goal == kGoalLock) return onGround(m3::kLock);
    if (goal == kGoalPet) return onGround(m3::kPet);
    for (const auto& [itsGoal, type, heldBy] : kHolders) {
        if (itsGoal != goal) continue;
        for (const auto& [name, pieces] : level.rules)
            if (std::ranges::count(pieces, type, &s_drop_candy_mes::type)) return kEndless;
        int count = 0;
        for (const int32_t word : level.tileCandy)
            if ((word & 63) == type) count += heldBy(word >> 9);
        return count;
    }
    if (goal >= kGoalBottle) return kEndless;

    const int color = goal - kGoalFirstColor + 1;
    const auto isSuchFruit = [color](const s_drop_candy_mes& piece) {
        return piece.type == kCandyNormal && (piece.color == color || piece.color == kNoColor) && piece.weight > 0;
    };
    for (const auto& [name, pieces] : level.rules)
        if (std::ranges::any_of(pieces, isSuchFruit)) return kEndless;
    return int(std::ranges::count_if(level.tileCandy, [color](int32_t word) {
        return (word & 511) == kCandyNormal + 64 * color;   // whatever its data
    }));
}

void checkSupply(const s_level_cfg& level, const Value& goals) {
    for (size_t i = 0; i < level.goals.size(); ++i)
        if (const int all = supplyOf(level.goals[i].type, level); level.goals[i].count > all)
            goals.items()[i].fail("this goal is never reached: the level has " + std::to_string(all) +
                                  " of these, and none drops in");
}

s_level_cfg recordOf(const Value& file) {
    checkRow(file);
    s_level_cfg level;
    level.isDrop = flagOf(file.at("drop"));
    level.isTime = flagOf(file.at("isTime"));
    level.moveLimit = file.at("moveLimit").asInt();
    for (const Value& target : file.at("scoreTargets").items()) level.scoreTargets.push_back(float(target.asInt()));
    eachCell(file.at("tileMap"), [&](size_t cell, uint32_t word) { level.tileMap[cell] = word; });
    eachCell(file.at("tileCandy"), [&](size_t cell, uint32_t word) { level.tileCandy[cell] = int32_t(word); });
    for (const Value& goal : file.at("winCondition").items())
        level.goals.push_back({WIN_CANDY(item(goal, 0)), item(goal, 1)});
    for (const Value& portal : file.at("portals").items()) {
        if (portal.items().size() != 3) portal.fail("a portal is its entrance, its exit and whether it is seen");
        const Value &from = portal.items()[0], &to = portal.items()[1];
        level.portals.push_back({item(from, 0), item(from, 1), item(to, 0), item(to, 1), flagOf(portal.items()[2])});
    }
    for (const Value& tile : file.at("spawnTiles").items())
        level.spawnTiles.push_back({tile.at("y").asInt(), tile.at("x").asInt(), tile.at("rule").asText()});
    for (const auto& [name, pieces] : file.at("ruleDefinitions").members())
        for (const Value& piece : pieces.items())
            level.rules[name].push_back({CANDY_TYPE(intOr0(&piece, "type")), CANDY_COLOR(intOr0(&piece, "color")),
                                         intOr0(&piece, "data"), intOr0(&piece, "weight")});

    const Value *filbert = file.find("filbertMes"), *ginger = file.find("gingerMes");
    level.filbert = {intOr0(filbert, "minExist"), intOr0(filbert, "maxExist"), intOr0(filbert, "minStep")};
    level.ginger = {intOr0(ginger, "maxExist"), ginger ? float(ginger->numberOr("bornRate", 0)) : 0};
    if (const std::string mistake = level.findMistake(); !mistake.empty())
        file.fail("this level can't be played: " + mistake);
    checkSupply(level, file.at("winCondition"));
    return level;
}

int idOf(const std::string& name) {
    return std::atoi(name.c_str() + std::min(kMainLevel.size(), name.size()));
}

}   // namespace

std::map<std::string, std::string> compileMatch3Levels(const Value& source) {
    std::map<std::string, std::string> files;
    std::map<int, s_level_cfg> levels;
    std::map<int, const Value*> rows;   // where each is written
    for (const auto& [name, row] : source.members()) {
        if (const Value* range = row.find("for")) {
            const std::vector<Value>& models = row.at("like").items();
            for (int id = item(*range, 0); id <= item(*range, 1) && !models.empty(); ++id) {
                const Value& model = models[size_t(id - item(*range, 0)) % models.size()];
                if (!levels.contains(idOf(model.asText())))
                    model.fail("there is no level \"" + model.asText() + "\" above");
                levels.emplace(id, levels[idOf(model.asText())]);
                rows.emplace(id, &row);
            }
        } else if (name.starts_with(kMainLevel)) {
            levels[idOf(name)] = recordOf(levelFile(row, source));
            rows[idOf(name)] = &row;
        } else if (name.starts_with(kMiniLevel)) {
            const Value file = levelFile(row, source);
            recordOf(file);   // for its mistakes
            files[name + ".json"] = toJson(file);
        } else if (name != "signs" && name != "every") {
            row.fail("a level is called \"level0001\" or \"miniLv0001\", not \"" + name + "\"");
        }
    }
    if (levels.empty()) return files;

    LevelPack pack;
    for (auto& [id, level] : levels) {
        level.id = id;
        if (std::string mistake; !level_encode(level, pack, mistake))
            rows[id]->fail("level " + std::to_string(id) + " can't be packed: " + mistake);
    }
    files[std::string(LevelPack::kDataName) + LevelPack::kEnding].assign(pack.data.begin(), pack.data.end());
    files[std::string(LevelPack::kIndexName) + LevelPack::kEnding].assign(pack.index.begin(), pack.index.end());
    return files;
}

}   // namespace samples

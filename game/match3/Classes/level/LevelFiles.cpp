/*
 * Reads levels from JSON files or from the packed pair, and packs the JSON ones into a new pair.
 * Either reader passes a level through findMistake before handing it out, so a caller gets a
 * playable level or none. Packing reads each level through the JSON reader, collects them all in
 * memory and touches the disk only when the last one is in, so a bad level leaves the files alone.
 */
#include "game/match3/Classes/level/LevelFiles.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/pack/LevelPack.h"
#include "game/zyr_utils/tools/Platform.h"

#include <cstdio>

using namespace engine;

namespace {

void report(const std::string& line) {
    zyrutils::Platform::getInstance()->reportLog(line);
}

// The result converts to any empty optional, so a reader can log and give up in one statement.
std::nullopt_t refuse(const std::string& file, int id, const std::string& mistake) {
    log("%s: level %d can't be played: %s", file.c_str(), id, mistake.c_str());
    return std::nullopt;
}

// Flags are texts, and on unless they say otherwise.
bool flagOf(const Json& value) {
    // Only these two spellings switch a flag off; "False" or "no" leave it on.
    return value.toText() != "0" && value.toText() != "false";
}

// Serves the spawn rules and the guide drops alike, so their pieces must have the same form.
std::vector<s_drop_candy_mes> piecesOf(const Json& list) {
    std::vector<s_drop_candy_mes> pieces;
    for (const Json& piece : list.toList())
        pieces.push_back({CANDY_TYPE(piece["type"].toInt()), CANDY_COLOR(piece["color"].toInt()), piece["data"].toInt(),
                          piece["weight"].toInt()});
    return pieces;
}

// False when it is greater than the board.
template <class Word> bool readMap(const Json& rows, std::array<Word, m3::kCells>& map) {
    // A smaller map is accepted: it fills cells from row 0 and column 0 on, and the others keep
    // their values.
    if (rows.size() > m3::kRows) return false;
    for (size_t row = 0; row < rows.size(); ++row) {
        if (rows[row].size() > m3::kColumns) return false;
        // Read as 64 bits because the words of the tile map are unsigned: 3000000000 fits them,
        // but not an int.
        for (size_t column = 0; column < rows[row].size(); ++column)
            map[row * m3::kColumns + column] = Word(rows[row][column].toInt64());
    }
    return true;
}

// Answers what is wrong with it.
std::string readLevel(const Json& file, s_level_cfg& level) {
    if (!file.isObject()) return "the file is missing, or no JSON";
    // The level is filled step by step, so after a mistake it is half done and the caller must
    // drop it.
    level.isDrop = flagOf(file["drop"]);
    level.isTime = flagOf(file["isTime"]);
    level.moveLimit = file["moveLimit"].toInt();
    for (const Json& target : file["scoreTargets"].toList()) {
        level.scoreTargets.push_back(float(target.toInt()));
        report("分数目标" + std::to_string(level.scoreTargets.size()) + ": " + std::to_string(target.toInt()));
    }
    for (const auto& [name, pieces] : file["ruleDefinitions"].toObject()) level.rules[name] = piecesOf(pieces);
    // In spawn tiles y comes before x, as in the guide drops; swapping them would mirror the
    // board.
    for (const Json& tile : file["spawnTiles"].toList())
        level.spawnTiles.push_back({tile["y"].toInt(), tile["x"].toInt(), tile["rule"].toText()});

    const Json &ginger = file["gingerMes"], &filbert = file["filbertMes"];
    level.ginger = {ginger["maxExist"].toInt(), ginger["bornRate"].toFloat()};
    level.filbert = {filbert["minExist"].toInt(), filbert["maxExist"].toInt(), filbert["minStep"].toInt()};

    for (const Json& goal : file["winCondition"].toList()) {
        if (goal.size() < 2) return "a goal lacks its count";
        level.goals.push_back({WIN_CANDY(goal[0].toInt()), goal[1].toInt()});
    }
    if (!readMap(file["tileMap"], level.tileMap) || !readMap(file["tileCandy"], level.tileCandy))
        return "a map is greater than the board";
    // A portal is a list of two ends and a flag, each end being a pair of numbers.
    for (const Json& portal : file["portals"].toList()) {
        const Json &from = portal[0], &to = portal[1];
        if (from.size() < 2 || to.size() < 2) return "a portal lacks an end";
        level.portals.push_back({from[0].toInt(), from[1].toInt(), to[0].toInt(), to[1].toInt(), flagOf(portal[2])});
    }
    // This check comes last because it needs the whole level; an empty text means that nothing is
    // wrong.
    return level.findMistake();
}

// Both or neither.
bool replacePair(const std::string& folder, const LevelPack& pack) {
    // Folder and name are joined as they are, so the folder has to end with a slash.
    const std::string data = folder + LevelPack::kDataName + LevelPack::kEnding,
                      index = folder + LevelPack::kIndexName + LevelPack::kEnding;
    const std::string newData = data + ".new", newIndex = index + ".new", oldData = data + ".old";

    // Both new files are written under other names first, so a full disk is noticed while the old
    // pair is still in place.
    bool done = files().replaceFile(newData, pack.data) && files().replaceFile(newIndex, pack.index);
    const bool keptOld = done && files().exists(data) && files().rename(data, oldData);
    done = done && files().rename(newData, data) && files().rename(newIndex, index);
    // If the new data is in place but the index could not follow, the old data goes back over it,
    // to match the old index that is still there.
    if (keptOld && !done)
        files().rename(oldData, data);
    else if (keptOld)
        files().removeFile(oldData);
    // After a success both names are gone already; this clears what a failure left behind.
    for (const std::string& left : {newData, newIndex})
        if (files().exists(left)) files().removeFile(left);
    return done;
}

}   // namespace

std::optional<s_level_cfg> readLevelJson(int id, kLevelType kind) {
    // Room for any int: 6 letters, 11 characters of number, 5 of ending and the closing zero make
    // 23.
    char name[32];
    std::snprintf(name, sizeof name, "%s%04d.json", kind == kMiniLevel ? "miniLv" : "level", id);
    const std::string own = std::string("match3/") + name;
    const std::string text = files().text(files().exists(own) ? own : name);
    report(std::string("关卡文件名称: ") + name);

    s_level_cfg level;
    // The number comes from the caller; the file isn't asked for it.
    level.id = id;
    const std::string mistake = readLevel(Json::parse(text), level);
    if (!mistake.empty()) return refuse(name, id, mistake);
    return level;
}

std::optional<s_level_cfg> level_decode_process(int id) {
    std::string ending = std::to_string(M3GVar::_levelType) + LevelPack::kEnding;
    // A variant counts only when both of its files exist. Otherwise both names fall back together,
    // since an index fits only its own data.
    if (!files().exists(LevelPack::kDataName + ending) || !files().exists(LevelPack::kIndexName + ending))
        ending = LevelPack::kEnding;

    const std::string file = LevelPack::kDataName + ending;
    std::string mistake;
    std::optional<s_level_cfg> level =
        level_decode(id, files().bytes(file), files().bytes(LevelPack::kIndexName + ending), mistake);
    if (level) mistake = level->findMistake();
    if (!mistake.empty()) return refuse(file, id, mistake);
    return level;
}

std::vector<s_guide_spawn> readGuideDrops(int id, kLevelType kind) {
    const bool mini = kind == kMiniLevel;
    const std::string name = mini ? "miniGuide.json" : M3GVar::variantFile("guide", ".json");
    if (!files().exists(name)) return {};

    const Json file = Json::parse(files().text(name));
    std::vector<s_guide_spawn> drops;
    // Level 7 is looked up as "lv7", or as "mLv7" among the mini-games.
    for (const Json& cell : file[(mini ? "mLv" : "lv") + std::to_string(id)].toList()) {
        s_guide_spawn drop{cell["y"].toInt(), cell["x"].toInt(), piecesOf(cell["candys"])};
        // A cell off the board is left out silently, and the other drops still come.
        if (m3::onBoard(drop.cell())) drops.push_back(std::move(drop));
    }
    return drops;
}

int level_encode_process() {
    LevelPack pack;
    for (int id = 1; id <= LevelPack::kLevels; ++id) {
        const std::optional<s_level_cfg> level = readLevelJson(id, kMainLevel);
        // The reader has already logged the reason, so no second line is written here.
        if (!level) return -1;
        if (std::string mistake; !level_encode(*level, pack, mistake)) {
            log("Level %d can't be packed: %s", id, mistake.c_str());
            return -1;
        }
    }
    const std::string chosen = settings().getText("m3ResPath");
    return replacePair(chosen.empty() ? files().getWritablePath() : chosen + "/levelszip/", pack) ? 0 : -1;
}

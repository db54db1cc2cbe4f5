/*
 * Runs match-3's three inputs through their readers: packed levels, JSON levels and replays.
 * Packed and JSON levels end in the same s_level_cfg, and level_encode and level_decode are held
 * against each other, with an abort when they disagree. Replays go through a singleton that is
 * started anew with levelStart() before each use.
 */
#include "tests/broken/Match3.h"

#include "engine/files/Files.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/level/LevelFiles.h"
#include "game/match3/Classes/pack/LevelPack.h"
#include "game/match3/Classes/records/CtlUserActRec.h"
#include "tests/broken/Engine.h"
#include "tests/support/TempFolder.h"

#include <cstdlib>

using namespace engine;

namespace {

// A level takes three bytes of the index, so nine bytes of index stand before the data.
constexpr size_t kLevels = 3, kIndexSize = 3 * kLevels;

}   // namespace

// The index and the records of three levels, one behind the other.
std::vector<Bytes> levelPackSamples() {
    theEngine();
    const Bytes data = files().bytes(ASSETS "/levels.png"), index = files().bytes(ASSETS "/levelsIndex.png");
    LevelPack pack;
    std::string mistake;
    for (const int id : {1, 12, 31}) {
        s_level_cfg level = level_decode(id, data, index, mistake).value();
        // Numbers the levels by their place in the pack: an empty index gives 1, one of three
        // bytes gives 2, so 1, 12 and 31 become 1, 2 and 3.
        level.id = int(pack.index.size() / 3 + 1);
        level.portals = {{1, 2, 3, 4, true}};
        level_encode(level, pack, mistake);
    }
    pack.index.insert(pack.index.end(), pack.data.begin(), pack.data.end());
    return {pack.index};
}

void readLevelPack(ByteSpan bytes) {
    // Input shorter than nine bytes is all index and leaves the data empty.
    const size_t cut = std::min(kIndexSize, bytes.size());
    // Ids 0 and 4 lie just outside the three levels and are tried as well.
    for (int id = 0; id <= int(kLevels) + 1; ++id) {
        std::string mistake;
        const std::optional<s_level_cfg> level = level_decode(id, bytes.subspan(cut), bytes.first(cut), mistake);
        // There must be either a level or a mistake, never both and never neither.
        if (level.has_value() != mistake.empty()) std::abort();
        if (level) (void)level->findMistake();
    }
}

std::vector<Bytes> match3LevelSamples() {
    theEngine();
    return {files().bytes(ASSETS "/miniLv0001.json")};
}

void readMatch3Level(ByteSpan bytes) {
    theEngine();
    static const TempFolder folder;
    files().addSearchPath(folder.path());
    // The file name carries the 99 that readLevelJson() is asked for. The level is then packed as
    // number 1, being the first in an empty pack.
    folder.write("miniLv0099.json", asText(bytes));
    LevelPack pack;
    std::string mistake;
    if (std::optional<s_level_cfg> level = readLevelJson(99, kMiniLevel)) {
        level->id = 1;
        // What can be packed can be read again.
        if (level_encode(*level, pack, mistake) && !level_decode(1, pack.data, pack.index, mistake)) std::abort();
    }
}

std::vector<Bytes> replaySamples() {
    theEngine();
    CtlUserActRec& notes = *CtlUserActRec::getInstance();
    notes.levelStart();
    notes.recordCandyOkAction({2, 3}, {2, 4});
    notes.recordOneOutBoost(4, {1, 1});
    notes.recordOneReroll(7);
    notes.saveFile();
    return {{notes.getSavedStr().begin(), notes.getSavedStr().end()}};
}

void readReplay(ByteSpan bytes) {
    theEngine();
    CtlUserActRec& notes = *CtlUserActRec::getInstance();
    notes.levelStart();
    notes.readDataFromString(std::string(asText(bytes)));
    // No levelStart() in between: the second form is read on top of whatever the first left in the
    // notes.
    notes.readDataFromData(bytes);
    notes.recordCandyOkAction(notes.popCandyOkAction(), notes.popIceEatPos());
    notes.saveFile();
    M3GVar::reset();
}

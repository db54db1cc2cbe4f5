/*
 * Packs levels into compact records and takes them out again. Encoding runs a level through
 * RecordWriter, then appends the bytes to the data and their starting offset to the index.
 * Decoding looks up that offset, cuts out the record and lets RecordReader consume it from front
 * to back. The reader knows a field by its position alone, so both level() methods have to handle
 * the same fields in the same order and widths. Helpers throw Refusal, which the public functions
 * turn into `mistake`.
 */
#include "game/match3/Classes/pack/LevelPack.h"

#include "game/match3/Classes/pack/MapBits.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <stdexcept>

namespace {

constexpr size_t kIndexEntry = 3;
// The counts of settings, portals, spawn cells and rules are stored in one byte, a rule's pieces
// in 4 bits, hence at most 15. Portals mustn't pass 64, as their flags are gathered in one 64-bit
// word.
constexpr size_t kMostSettings = 20, kMostPortals = 50, kMostSpawnTiles = 50, kMostRules = 20, kMostRuleEntries = 15,
                 kGoals = 4;
constexpr int kIdBits = 13;
// The flags sit right above the id's 13 bits: level 5 with isDrop gives 5 + 8192 = 8197, and 8197
// % 8192 gives back 5.
constexpr uint32_t kDropFlag = 1 << 13, kTimeFlag = 1 << 14;
constexpr float kUsualTargets[] = {3000, 5000, 8000};

struct Refusal : std::runtime_error {
    using runtime_error::runtime_error;
};

// --- Writing ---

uint32_t fitted(int64_t value, int bits, const char* what) {
    // A bit left after the shift means too big: for 8 bits, 255 >> 8 is 0 and passes, 256 >> 8 is
    // 1 and is refused. Otherwise a value could spill into its neighbours in a shared word.
    if (value < 0 || value >> bits) throw Refusal(std::string(what) + " doesn't fit: " + std::to_string(value));
    return uint32_t(value);
}

// An unknown name yields 0, so two rules of a record may share that number; the reader's
// try_emplace then keeps the one that comes first.
uint32_t ruleNumber(const std::string& name) {
    const auto found = std::ranges::find(RULE_NAME, name);
    return found == RULE_NAME.end() ? 0 : uint32_t(found - RULE_NAME.begin());
}

class RecordWriter {
public:
    std::vector<uint8_t> bytes;

    void put(uint32_t value, size_t size = 1) {
        // Lowest byte first, as take() expects. Bits beyond `size` bytes are dropped silently, so
        // values that may be too big go through fitted() before.
        for (size_t i = 0; i < size; ++i) bytes.push_back(uint8_t(value >> 8 * i));
    }

    void level(const s_level_cfg& level) {
        put(fitted(level.id, kIdBits, "the id") | (level.isDrop ? kDropFlag : 0) | (level.isTime ? kTimeFlag : 0), 2);
        for (size_t i = 0; i < 3; ++i) {
            const float target = i < level.scoreTargets.size() ? level.scoreTargets[i] : kUsualTargets[i];
            put(fitted(int64_t(target), 16, "a score target"), 2);
        }
        settings(level.ginger, level.filbert);
        map(level.tileMap);
        // The pieces are signed: their bits are taken over unchanged and cast back by the reader,
        // so negative numbers survive.
        map(std::bit_cast<MapValues>(level.tileCandy));
        portals(level.portals);
        rules(level.rules);
        spawnTiles(level.spawnTiles);
        put(fitted(level.moveLimit, 8, "the move limit"));
        for (size_t i = 0; i < kGoals; ++i) {
            // Gaps are filled with a count of 0, by which the reader knows to drop them. A goal
            // that itself has a count of 0 is dropped likewise.
            const s_win_condition goal = i < level.goals.size() ? level.goals[i] : s_win_condition{kGoalFirstColor, 0};
            put(fitted(goal.type, 8, "a goal's type"));
            put(fitted(goal.count, 8, "a goal's count"));
        }
    }

private:
    void count(size_t count, size_t most, const char* what) {
        if (count > most) throw Refusal("more than " + std::to_string(most) + " " + what);
        put(uint32_t(count));
    }

    void settings(const s_ginger_mes& ginger, const s_filbert_mes& filbert) {
        // Two entries follow, each a 2-byte number and a 2-byte value. The reader goes by position
        // and ignores the number, so ginger has to stay first.
        put(2);
        put(0, 2);
        // In hundredths, the rest cut off. The clamp keeps the cast to int64_t defined for huge
        // rates, yet leaves them too big for fitted(), whose 11 bits end at 2047, a rate of 20.47.
        const auto rate = int64_t(std::clamp(ginger.bornRate * 100, -1.f, 1e6f));
        // maxExist 3 and a rate of 0.25 become 3 | 25 << 5 = 803; the reader gets back 803 & 31 =
        // 3 and 803 >> 5 = 25.
        put(fitted(ginger.maxExist, 5, "ginger's maxExist") | fitted(rate, 11, "ginger's bornRate") << 5, 2);
        put(1, 2);
        put(fitted(filbert.minExist, 5, "the filberts' minExist") |
                fitted(filbert.maxExist, 5, "the filberts' maxExist") << 5 |
                fitted(filbert.minStep, 6, "the filberts' minStep") << 10,
            2);
    }

    void map(const MapValues& values) {
        const s_map_cfg map = map_encode(values);
        // The palette's length in bytes has to fit into one byte: 63 * 4 = 252 does, 64 * 4 = 256
        // wouldn't.
        if (map.palette.size() > s_map_cfg::kMostValues) throw Refusal("a map has too many distinct numbers");
        put(uint32_t(map.palette.size() * 4));
        for (const uint32_t value : map.palette) put(value, 4);
        put(uint32_t(map.bits.size()));
        bytes.insert(bytes.end(), map.bits.begin(), map.bits.end());
    }

    void portals(const std::vector<s_portal>& portals) {
        count(portals.size(), kMostPortals, "portals");
        uint64_t flags = 0;
        for (size_t i = 0; i < portals.size(); ++i) {
            const s_portal& portal = portals[i];
            // Column in the low half, row in the high one. From row 2, column 3 to row 7, column 5
            // gives the bytes 0x23 and 0x75, which the reader takes as the word 0x7523.
            put(fitted(portal.fromColumn, 4, "a portal") | fitted(portal.fromRow, 4, "a portal") << 4);
            put(fitted(portal.toColumn, 4, "a portal") | fitted(portal.toRow, 4, "a portal") << 4);
            flags |= uint64_t(portal.animated) << i;
        }
        // One byte for every eight portals begun, so 9 portals take 2 bytes; put() keeps the
        // lowest byte of the shifted flags.
        for (size_t i = 0; i < portals.size(); i += 8) put(uint32_t(flags >> i));
    }

    void rules(const s_level_cfg::Rules& rules) {
        count(rules.size(), kMostRules, "rules");
        for (const auto& [name, pieces] : rules) {
            if (pieces.size() > kMostRuleEntries) throw Refusal("the rule \"" + name + "\" has too many pieces");
            put(ruleNumber(name) | uint32_t(pieces.size()) << 4);
            for (const s_drop_candy_mes& piece : pieces)
                for (const int value : {int(piece.type), int(piece.color), piece.data, piece.weight})
                    put(fitted(value, 8, "a number of a rule"));
        }
    }

    void spawnTiles(const std::vector<s_spawn_tile>& tiles) {
        count(tiles.size(), kMostSpawnTiles, "spawn cells");
        for (const s_spawn_tile& tile : tiles) {
            put(fitted(tile.row, 8, "a spawn cell"));
            put(fitted(tile.column, 8, "a spawn cell"));
            put(ruleNumber(tile.rule), 2);
        }
    }
};

// --- Reading ---

class RecordReader {
public:
    // Views the bytes without owning them, so they have to outlive the reader.
    explicit RecordReader(std::span<const uint8_t> bytes) : _bytes(bytes) {}

    uint32_t take(size_t size = 1) {
        // Comes before the span is touched, so a count that promises too much ends in a refusal
        // and not in a read past the end.
        if (_bytes.size() < size) throw Refusal("its record is cut off");
        uint32_t value = 0;
        for (size_t i = 0; i < size; ++i) value |= uint32_t(_bytes[i]) << 8 * i;
        _bytes = _bytes.subspan(size);
        return value;
    }

    s_level_cfg level() {
        s_level_cfg level;
        const uint32_t header = take(2);
        level.id = int(header % (1 << kIdBits));
        level.isDrop = header & kDropFlag;
        level.isTime = header & kTimeFlag;
        for (int i = 0; i < 3; ++i) level.scoreTargets.push_back(float(take(2)));
        settings(level.ginger, level.filbert);
        level.tileMap = map();
        level.tileCandy = std::bit_cast<decltype(level.tileCandy)>(map());
        level.portals = portals();
        level.rules = rules();
        level.spawnTiles = spawnTiles();
        level.moveLimit = int(take());
        for (size_t i = 0; i < kGoals; ++i) {
            // Braces evaluate from left to right, so the type is taken before the count. The other
            // braced lists with take() rely on this too.
            const s_win_condition goal{WIN_CANDY(take()), int(take())};
            if (goal.count) level.goals.push_back(goal);
        }
        if (!_bytes.empty()) throw Refusal("its record is too long");
        return level;
    }

private:
    size_t count(size_t most, const char* what) {
        const size_t count = take();
        if (count > most) throw Refusal(std::string("its record counts too many ") + what);
        return count;
    }

    static std::string ruleName(uint32_t number) {
        if (number >= RULE_NAME.size()) throw Refusal("its record names a rule that can't be");
        return RULE_NAME[number];
    }

    // Told apart by their order.
    void settings(s_ginger_mes& ginger, s_filbert_mes& filbert) {
        const size_t entries = count(kMostSettings, "settings");
        for (size_t i = 0; i < entries; ++i) {
            // The upper half is the value. Entries after the second are read but not used, so that
            // the fields behind them are still found.
            const int value = int(take(4) >> 16);
            if (i == 0) ginger = {value & 31, float(value >> 5) / 100};
            if (i == 1) filbert = {value & 31, value >> 5 & 31, value >> 10};
        }
    }

    MapValues map() {
        s_map_cfg map;
        const size_t paletteBytes = take();
        map.palette.resize(paletteBytes / 4);
        for (uint32_t& value : map.palette) value = take(4);
        map.bits.resize(take());
        for (uint8_t& byte : map.bits) byte = uint8_t(take());
        const std::optional<MapValues> values = map_decode(map);
        // An empty palette ends here too, as map_decode then has no value for index 0.
        if (!values || paletteBytes % 4) throw Refusal("a map of its record is broken");
        return *values;
    }

    std::vector<s_portal> portals() {
        std::vector<s_portal> portals(count(kMostPortals, "portals"));
        for (s_portal& portal : portals) {
            const int word = int(take(2));
            portal = {word >> 4 & 15, word & 15, word >> 12, word >> 8 & 15};
        }
        uint32_t flags = 0;
        for (size_t i = 0; i < portals.size(); ++i) {
            if (i % 8 == 0) flags = take();
            portals[i].animated = flags >> i % 8 & 1;
        }
        return portals;
    }

    s_level_cfg::Rules rules() {
        s_level_cfg::Rules rules;
        for (size_t left = count(kMostRules, "rules"); left > 0; --left) {
            const uint32_t header = take();
            std::vector<s_drop_candy_mes> pieces(header >> 4);
            for (s_drop_candy_mes& piece : pieces)
                piece = {CANDY_TYPE(take()), CANDY_COLOR(take()), int(take()), int(take())};
            rules.try_emplace(ruleName(header & 15), std::move(pieces));
        }
        return rules;
    }

    std::vector<s_spawn_tile> spawnTiles() {
        std::vector<s_spawn_tile> tiles(count(kMostSpawnTiles, "spawn cells"));
        for (s_spawn_tile& tile : tiles) tile = {int(take()), int(take()), ruleName(take(2) & 31)};
        return tiles;
    }

    std::span<const uint8_t> _bytes;
};

struct Place {
    size_t begin = 0, size = 0;
};

// By the index from the level's own entry on. It ends where the next one begins, the last one with the file.
Place placeOf(std::span<const uint8_t> entries, size_t dataSize) {
    if (entries.empty()) throw Refusal("the index doesn't list it");
    if (entries.size() % kIndexEntry) throw Refusal("the index is cut off");
    RecordReader reader(entries);
    const size_t begin = reader.take(kIndexEntry);
    const size_t end = entries.size() > kIndexEntry ? reader.take(kIndexEntry) : dataSize;
    // Also keeps end - begin from wrapping round.
    if (begin > end || end > dataSize) throw Refusal("the index points beyond the records");
    return {begin, end - begin};
}

size_t entryOf(int id) {
    // For id 0 the offset would wrap to a huge number.
    if (id < 1) throw Refusal("the index doesn't list it");
    return size_t(id - 1) * kIndexEntry;
}

std::vector<uint8_t> read(std::istream& file, Place place) {
    std::vector<char> bytes(place.size);
    // A read that met the end leaves failbit set, and seekg would then fail.
    file.clear();
    file.seekg(std::streamoff(place.begin)).read(bytes.data(), std::streamsize(place.size));
    // Shorter than asked at the end of the file, which is normal for the last level's index entry,
    // and empty after a failed seek.
    return {bytes.begin(), bytes.begin() + file.gcount()};
}

size_t sizeOf(std::istream& file) {
    file.clear();
    // tellg() gives -1 on failure, which becomes a size of 0.
    return size_t(std::max<std::streamoff>(file.seekg(0, std::ios::end).tellg(), 0));
}

template <class Find> std::optional<s_level_cfg> decode(int id, std::string& mistake, Find findRecord) {
    try {
        // From the files this is a vector, which has to stay alive while the reader views it. The
        // call stands inside the try so that its refusals are caught as well.
        const auto record = findRecord();
        s_level_cfg level = RecordReader(record).level();
        if (level.id != id) throw Refusal("its record is that of level " + std::to_string(level.id));
        return level;
    } catch (const Refusal& refusal) {
        mistake = refusal.what();
        return std::nullopt;
    }
}

}   // namespace

bool level_encode(const s_level_cfg& level, LevelPack& pack, std::string& mistake) {
    try {
        // Ids start at 1: with 6 bytes in the index, 6 / 3 + 1 = 3 is the one id accepted.
        if (level.id != int(pack.index.size() / kIndexEntry) + 1) throw Refusal("the level before it is missing");
        // Built aside, so a refusal comes before the pack is touched.
        RecordWriter record, entry;
        record.level(level);
        entry.put(fitted(int64_t(pack.data.size()), 8 * kIndexEntry, "its place in the file"), kIndexEntry);
        pack.data.insert(pack.data.end(), record.bytes.begin(), record.bytes.end());
        pack.index.insert(pack.index.end(), entry.bytes.begin(), entry.bytes.end());
        return true;
    } catch (const Refusal& refusal) {
        mistake = refusal.what();
        return false;
    }
}

std::optional<s_level_cfg> level_decode(int id, std::span<const uint8_t> data, std::span<const uint8_t> index,
                                        std::string& mistake) {
    return decode(id, mistake, [&] {
        // subspan() mustn't start past the end; min() turns an id that is too high into an empty
        // span, which placeOf refuses.
        const Place place = placeOf(index.subspan(std::min(entryOf(id), index.size())), data.size());
        return data.subspan(place.begin, place.size);
    });
}

std::optional<s_level_cfg> level_decode(int id, std::istream& data, std::istream& index, std::string& mistake) {
    return decode(id, mistake, [&] {
        // Two entries, because the second tells where the record ends.
        return read(data, placeOf(read(index, {entryOf(id), 2 * kIndexEntry}), sizeOf(data)));
    });
}

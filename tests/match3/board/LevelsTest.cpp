/*
 * Checks that a level survives its ways of being stored: the packed pair of data and index, JSON
 * files, and the source text that the sample compiler reads. One rich level serves as the measure,
 * written once as a struct and once as JSON. The pack tests work in memory, while the fixture's
 * tests put files in a temporary folder and load them as the game does. Most cases spoil one thing
 * in a level that is otherwise accepted, so a refusal can only come from that change.
 */
#include "engine/files/Files.h"
#include "game/match3/Classes/level/LevelFiles.h"
#include "game/match3/Classes/pack/LevelPack.h"
#include "game/match3/Classes/pack/MapBits.h"
#include "samples/compiler/Match3Levels.h"
#include "tests/match3/DrawnBoard.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <array>
#include <numeric>

namespace {

using engine::Bytes;
using testing::ElementsAre;
using testing::HasSubstr;

// The same level as richLevel(), in the loose forms a reader must accept: truth values as text,
// rows cut short, and cells as signed or unsigned numbers. -2147483391 and 0x80000101 are the same
// 32 bits. It has no id, which has to come from the file's name.
const std::string kJson = R"({"drop": "0", "isTime": "false", "moveLimit": 25, "scoreTargets": [1000, 5000, 10000],
  "ruleDefinitions": {"Initialization": [{"type": 1, "color": 2, "data": 0, "weight": 7}], "Initialization3": []},
  "spawnTiles": [{"x": 1, "y": 0, "rule": "Initialization3"}], "gingerMes": {"maxExist": 3, "bornRate": 0.25},
  "filbertMes": {"minExist": 1, "maxExist": 2, "minStep": 5}, "winCondition": [[0, 20], [7, 3]],
  "tileMap": [[1, 9], [-2147483391, 2147483649]], "tileCandy": [[0, 129], [-511]], "portals": [[[2, 3], [7, 8], "1"]]})";

// Must stay equal to kJson field by field, as the JSON and pack tests compare with it. Spawn tiles
// have the row first, so x 1 and y 0 become {0, 1}. Rows are nine cells wide, which puts the
// second JSON row at index 9 of both maps.
s_level_cfg richLevel() {
    s_level_cfg level;
    level.id = 1;
    level.moveLimit = 25;
    level.scoreTargets = {1000, 5000, 10000};
    level.rules = {{"Initialization", {{kCandyNormal, kColorYellow, 0, 7}}}, {"Initialization3", {}}};
    level.spawnTiles = {{0, 1, "Initialization3"}};
    level.ginger = {3, 0.25f};
    level.filbert = {1, 2, 5};
    level.goals = {{kGoalFirstColor, 20}, {kGoalPaper, 3}};
    level.tileMap = {1, 9, 0, 0, 0, 0, 0, 0, 0, 0x80000101, 0x80000001};
    level.tileCandy = {0, 129, 0, 0, 0, 0, 0, 0, 0, -511};
    level.portals = {{2, 3, 7, 8, true}};
    return level;
}

// Packs into an empty pack, which takes only level 1: the same level with id 2 is refused further
// down.
LevelPack packOf(const s_level_cfg& level) {
    LevelPack pack;
    std::string mistake;
    EXPECT_TRUE(level_encode(level, pack, mistake)) << mistake;
    return pack;
}

// Its files lie in a folder that is searched first.
class Match3Levels : public testing::Test {
protected:
    // The members are built before this body runs, so the folder exists and goes in front of the
    // paths that the world has added.
    Match3Levels() { engine::files().addSearchPath(folder.path(), true); }

    // The names end in .png, but the bytes are the bare pack. The variant goes before the ending,
    // as in levels2.png and levelsIndex2.png.
    void put(const LevelPack& pack, const std::string& variant = "") const {
        folder.write("levels" + variant + ".png", engine::asText(pack.data));
        folder.write("levelsIndex" + variant + ".png", engine::asText(pack.index));
    }
    // On failure the level loaded before stays in data(), so a test must look at the result before
    // it trusts what it reads there.
    static bool load(int id, kLevelType kind = kMainLevel) { return data().initLvMesById(id, kind); }
    static CtlLevelData& data() { return *CtlLevelData::getInstance(); }

    // Stands before the world, whose options need its path, and so also outlives it.
    TempFolder folder;
    Match3World world{{.graphics = false, .saves = folder.path()}};
};

TEST(Match3Pack, aRecordHasTheBytesThatOldFilesHave) {
    s_level_cfg level = richLevel();
    level.isDrop = true;
    level.tileMap.fill(1);
    level.tileCandy.fill(0);
    const Bytes bits(12);
    // Numbers have the low byte first: 1000 is 0x03E8 and becomes E8 03. A map is the length of
    // its palette in bytes, the palette, then the length of its bits and the bits. A portal's cell
    // takes half a byte for each coordinate, so (2, 3) is 0x23. A rule starts with its count of
    // pieces in the high half and its number in the low one. Goals fill four pairs, with zeros for
    // those that aren't there.
    Bytes expected;
    for (const Bytes& part : {Bytes{0x01, 0x20, 0xE8, 3, 0x88, 0x13, 0x10, 0x27},
                              {2, 0, 0, 0x23, 3, 1, 0, 0x41, 0x14},
                              {4, 1, 0, 0, 0, 12},
                              bits,
                              {4, 0, 0, 0, 0, 12},
                              bits,
                              {1, 0x23, 0x78, 1},
                              {2, 0x10, 1, 2, 0, 7, 0x03},
                              {1, 0, 1, 3, 0},
                              {25, 0, 20, 7, 3, 0, 0, 0, 0}})
        expected.insert(expected.end(), part.begin(), part.end());
    EXPECT_EQ(packOf(level).data, expected);
}

TEST(Match3Pack, aMapTakesAsFewBitsAsItsValuesNeed) {
    // The 90 cells each take just enough bits to number the different values, at least one. Eight
    // values need 3 bits, 270 in all, or 34 bytes; a ninth makes it 4 bits and 45 bytes.
    for (const auto& [values, bytes] : {std::pair{1u, 12u}, {2, 12}, {3, 23}, {8, 34}, {9, 45}, {17, 57}, {63, 68}}) {
        MapValues map;
        // Puts the number in all four bytes, so that a palette which lost one of them would not
        // decode to the same map.
        for (size_t i = 0; i < map.size(); ++i) map[i] = uint32_t(i % values * 0x01010101);
        const s_map_cfg packed = map_encode(map);
        EXPECT_EQ(packed.bits.size(), bytes);
        EXPECT_EQ(map_decode(packed), map);
        if (values == 8) {
            // The lowest bits are filled first: 0 in bits 0 to 2, 1 in bits 3 to 5, then the low
            // two bits of 2. Its third bit goes into the next byte.
            EXPECT_EQ(packed.bits[0], 0b10'001'000);
        }
    }
}

TEST(Match3Pack, whatDoesNotFitIsNotWritten) {
    // Each breaks one limit. Moves and goal counts have one byte, score targets two, and a rule's
    // count of pieces half a byte, so 15 at most. The 90 different tiles would need a palette of
    // 360 bytes, whose length has only one byte.
    const std::function<void(s_level_cfg&)> spoils[] = {
        [](s_level_cfg& level) { level.moveLimit = 256; },
        [](s_level_cfg& level) { level.scoreTargets[2] = 70000; },
        [](s_level_cfg& level) { level.goals[0].count = 300; },
        [](s_level_cfg& level) { level.rules["Initialization"].resize(16); },
        [](s_level_cfg& level) { level.portals.resize(51); },
        [](s_level_cfg& level) { std::iota(level.tileMap.begin(), level.tileMap.end(), 0); },
        [](s_level_cfg& level) { level.id = 2; },
    };
    for (const auto& spoil : spoils) {
        s_level_cfg level = richLevel();
        spoil(level);
        LevelPack pack;
        std::string mistake;
        EXPECT_FALSE(level_encode(level, pack, mistake));
        // A refusal must leave both halves untouched and say why, so that a caller can't end up
        // with data that has no index.
        EXPECT_TRUE(pack.data.empty() && pack.index.empty() && !mistake.empty());
    }
}

TEST_F(Match3Levels, aBrokenPairIsRefusedWithOneLine) {
    const LevelPack whole = packOf(richLevel());
    put(whole);
    ASSERT_TRUE(load(1));
    const auto expectRefused = [&](const LevelPack& pack, int id = 1) {
        put(pack);
        // Each case has to add exactly one line of its own; lines left from the case before would
        // hide a missing or doubled one.
        world.logged.clear();
        EXPECT_FALSE(load(id));
        EXPECT_THAT(world.logged, ElementsAre(HasSubstr("levels.png")));
        EXPECT_EQ(data().getMoveLimit(), 25) << "the level before stays";
    };

    // Cuts the record at each possible length while the index stays whole, so no prefix may pass
    // for a level.
    for (size_t length = 0; length < whole.data.size(); ++length)
        expectRefused({{whole.data.begin(), whole.data.begin() + long(length)}, whole.index});
    // A spare byte at the end is refused too: the record must fill its length exactly.
    LevelPack tooLong = whole;
    tooLong.data.push_back(0);
    expectRefused(tooLong);
    for (const size_t count : {8, 17}) {   // of settings, and of the first palette
        // None of these is true: there are two settings, and five different tiles give a palette
        // of 5 * 4 = 20 bytes. A false count must neither be believed nor lead the reader past the
        // end.
        for (const uint8_t lie : {1, 3, 255}) {
            LevelPack lying = whole;
            lying.data[count] = lie;
            expectRefused(lying);
        }
    }
    expectRefused({whole.data, {0, 0}});
    expectRefused({whole.data, {0x34, 0x12, 0x01}});
    // The pair is whole again here, so these are refused for the id alone; it holds only level 1.
    for (const int id : {-1, 0, 2}) expectRefused(whole, id);
}

TEST_F(Match3Levels, aVariantsPairAndALessonsDropsAreFound) {
    s_level_cfg variant = richLevel();
    variant.moveLimit = 9;
    put(packOf(richLevel()));
    put(packOf(variant), "2");
    // Only the first drop may come through. The second names column 30, on a board nine columns
    // wide, and has no row or pieces.
    folder.write("guide.json", R"({"lv1": [{"x": 3, "y": 1, "candys": [{"type": 2, "color": 4}]}, {"x": 30}]})");
    // Has to be set before loading, since it picks the pair with "2" in its names; the plain pair
    // would give 25 moves.
    M3GVar::_levelType = 2;
    ASSERT_TRUE(load(1));
    EXPECT_EQ(data().getMoveLimit(), 9);
    ASSERT_EQ(data().getguideSpawn().size(), 1u);
    EXPECT_EQ(data().getguideSpawn()[0].cell(), LogicPos(3, 1));
    EXPECT_THAT(data().getguideSpawn()[0].pieces, ElementsAre(s_drop_candy_mes{kCandyHor, kColorBlue}));
}

TEST_F(Match3Levels, jsonSaysTheSameAsThePack) {
    folder.write("miniLv0001.json", kJson);
    EXPECT_EQ(readLevelJson(1, kMiniLevel), richLevel());
    put(packOf(richLevel()));
    EXPECT_EQ(level_decode_process(1), richLevel());

    // Each pair is a piece of kJson and what replaces it: among others a list of targets too
    // short, a goal without its count, ten tiles in a row of nine, and column 9 where the last is
    // 8.
    for (const auto& [whole, broken] : {std::pair{"\"Initialization\":", "\"Other\":"},
                                        {"[1000, 5000, 10000]", "[1000]"},
                                        {"[7, 3]", "[58, 3]"},
                                        {"[7, 3]", "[7]"},
                                        {"[7, 8]", "[10, 8]"},
                                        {"[1, 9]", "[1,1,1,1,1,1,1,1,1,1]"},
                                        {"\"x\": 1", "\"x\": 9"},
                                        {"{", "["}}) {
        // Starts from the whole text each time and changes the first match only, so the mistakes
        // don't add up. For the last pair that is the outermost brace.
        std::string text = kJson;
        folder.write("miniLv0001.json", text.replace(text.find(whole), std::strlen(whole), broken));
        EXPECT_FALSE(load(1, kMiniLevel)) << broken;
    }
}

TEST_F(Match3Levels, theWriterReplacesThePairOnlyWithAWholeOne) {
    // Adding 10000 and dropping the first digit pads the id with zeros to four places: 7 becomes
    // 10007 and then "0007".
    const auto nameOf = [](int id) { return "match3/level" + std::to_string(10000 + id).substr(1) + ".json"; };
    const LevelPack old = packOf(richLevel());
    put(old);
    // Stops one short of the last level, so the writer fails only after it could have read all the
    // others. The old pair must then still be there byte for byte.
    for (int id = 1; id < LevelPack::kLevels; ++id) folder.write(nameOf(id), kJson);
    EXPECT_EQ(level_encode_process(), -1) << "the last level is missing";
    EXPECT_EQ(folder.read("levels.png"), engine::asText(old.data));
    EXPECT_EQ(folder.read("levelsIndex.png"), engine::asText(old.index));

    folder.write(nameOf(LevelPack::kLevels), kJson);
    ASSERT_EQ(level_encode_process(), 0);
    // An id beyond the stored levels loads an earlier one in its place, and getLvId tells that
    // one: 1600 is itself, but 1601 gives 309.
    for (const auto& [asked, stored] : {std::pair{1600, 1600}, {1601, 309}, {2000, 703}, {2900, 303}, {10000, 903}}) {
        ASSERT_TRUE(load(asked));
        EXPECT_EQ(data().getLvId(), stored);
    }
}

TEST(Match3Samples, everyLevelCanBeLoaded) {
    const Match3World world(Match3World::Art::samples);
    const Bytes data = engine::files().bytes("levels.png"), index = engine::files().bytes("levelsIndex.png");
    std::istringstream dataFile(std::string(engine::asText(data))), indexFile(std::string(engine::asText(index)));
    for (int id = 1; id <= LevelPack::kLevels; ++id) {
        std::string mistake;
        const std::optional<s_level_cfg> level = level_decode(id, data, index, mistake);
        ASSERT_TRUE(level && level->findMistake().empty()) << id << ": " << mistake;
        // The same record read from streams has to give the same level. Both streams serve all
        // ids, so each call must find its own place in them.
        EXPECT_EQ(level_decode(id, dataFile, indexFile, mistake), level) << mistake;
    }
    EXPECT_TRUE(CtlLevelData::getInstance()->initLvMesById(1, kMiniLevel));
}

// The line breaks matter: the cases below expect a mistake on a certain line, such as 3 for the
// moves and 7 for the tiles. Each of the 90 "#" cells counts twice for goal 7 and once for goal
// 16, hence the 180 and 90 in the messages.
constexpr const char* kSource =
    R"({"signs": {"tileMap": {"#": 8388623}}, "every": {"drop": "0", "isTime": "0", "portals": []},
"level0001": {"scoreTargets": [1, 2, 3],
"moveLimit": 9,
"winCondition": [[0, 20], [16, 3]],
"ruleDefinitions": {"Initialization": [{"type": 1, "weight": 1}]},
"spawnTiles": [{"x": 0, "y": 0, "rule": "Initialization"}],
"tileMap": ["#########", "#########", "#########", "#########", "#########",
            "#########", "#########", "#########", "#########", "#########"]}})";

void compile(const std::string& source) {
    samples::compileMatch3Levels(samples::parseSource(source, "match3.json"));
}

TEST(Match3Samples, aMistakeIsShownWhereItStands) {
    // Without this, a fault in the source itself could make the cases below throw for the wrong
    // reason.
    EXPECT_NO_THROW(compile(kSource));

    struct Case {
        const char *right, *wrong, *told;
    };
    // Only the first place where `right` stands is changed. "9,\n" takes in the line's end to hit
    // the moves alone. Four goals in place of one make five with [16, 3], one too many. With
    // "color": 2 no piece of the first colour can come, so goal 0 has nothing to count.
    for (const auto& [right, wrong, told] : {
             Case{"\"########", "\"#######?", ":7: \"?\" stands for nothing"},
             {"level0001", "levle0001", ":2: a level is called"},
             {"moveLimit", "movesLimit", ":3: a level has no \"movesLimit\""},
             {"9,\n", "0,\n", ":2: a level without moves"},
             {"9,\n", "256,\n", ":2: level 1 can't be packed"},
             {"[0, 20], [16, 3]", "", ":4: a level has one to four goals"},
             {"[0, 20]", "[0, 2], [1, 2], [2, 2], [3, 2]", ":4: a level has one to four goals"},
             {"[0, 20]", "[16, 20]", ":4: a goal stands there twice"},
             {"[0, 20]", "[0, 0]", ":4: a goal of nothing"},
             {"[0, 20]", "[22, 20]", ":4: nothing counts"},
             {"[0, 20]", "[7, 181]", ":4: this goal is never reached: the level has 180 of these"},
             {"[16, 3]", "[16, 91]", ":4: this goal is never reached: the level has 90 of these"},
             {"[0, 20]", "[32, 1]", ":4: this goal is never reached: the level has 0 of these"},
             {"\"type\": 1", "\"type\": 1, \"color\": 2", ":4: this goal is never reached: the level has 0 of these"},
             {"{\"Init", "{\"Later\": [], \"Init", ":5: no rule is called \"Later\""},
             {"weight", "wieght", ":5: a piece has no \"wieght\""},
             {"\"rule\": \"Initialization", "\"rule\": \"Initialization1", ":6: the level has no rule"},
         }) {
        SCOPED_TRACE(wrong);
        std::string text = kSource;
        text.replace(text.find(right), std::strlen(right), wrong);
        EXPECT_THAT([&] { compile(text); },
                    testing::ThrowsMessage<samples::SourceError>(HasSubstr(std::string("match3.json") + told)));
    }
}

TEST(Match3Samples, noGoalAsksForMoreThanItsPiecesHold) {
    struct Case {
        WIN_CANDY goal;
        CANDY_TYPE type;
        std::array<int, 4> data;
        int held;
    };
    // The four data values go to four pieces in the top row, and `held` is what they yield
    // together for the goal: four bottles count as 2, four birds as 4. New pieces are of type 1
    // and add nothing.
    for (const auto& [goal, type, data, held] : {
             Case{kGoalBottle, kCandyBottle, {25, 26, 27, 28}, 2},
             {kGoalChest, kCandyChest, {5, 4, 1, 0}, 2},
             {kGoalTurkey, kCandyTurkey, {10, 9, 2, 1}, 2},
             {kGoalHorse, kCandyHorse, {0, 1, 1, 1}, 1},
             {kGoalMuncher, kCandyMuncher, {9, 0, 0, 7}, 2},
             {kGoalBird, kCandyBird, {33, 34, 35, 36}, 4},
             {kGoalFire, kCandyFire, {3, 1, 0, 0}, 2},
         }) {
        SCOPED_TRACE(int(goal));
        std::string signs = R"("tileCandy": {".": 1)", text = kSource;
        for (size_t i = 0; i < data.size(); ++i)
            signs += std::string(", \"") + "abcd"[i] + "\": " + std::to_string(m3::candyWord(type, kNoColor, data[i]));
        // The bracket tells the two maps apart: "{" follows the name among the signs, "[" in the
        // level. The signs must be known for the letters a to d to mean anything in the drawing
        // put in next.
        text.insert(text.find("\"tileMap\": {"), signs + "}, ");
        text.insert(text.find("\"tileMap\": ["),
                    R"("tileCandy": ["abcd.....", ".........", ".........", ".........", ".........",)"
                    R"(".........", ".........", ".........", ".........", "........."], )");
        // Works on a copy, so the second call still finds "0, 20", whose length is the 5. Asking
        // for exactly what is held passes and one more fails, which pins the limit from both
        // sides.
        const auto askFor = [&](int count) {
            std::string asking = text;
            asking.replace(asking.find("0, 20"), 5, std::to_string(goal) + ", " + std::to_string(count));
            compile(asking);
        };
        EXPECT_NO_THROW(askFor(held));
        EXPECT_THAT([&] { askFor(held + 1); }, testing::ThrowsMessage<samples::SourceError>(
                                                   HasSubstr("the level has " + std::to_string(held) + " of these")));
    }
}

}   // namespace

#include "samples/compiler/Levels.h"

#include <gmock/gmock.h>

using namespace samples;
using testing::EndsWith;

namespace {

std::map<std::string, std::string> compile(const std::string& text) {
    return compileLevels(parseSource(text, "levels.json"));
}

constexpr const char* kLevel = R"({"shelves": ["3", "<", "1 1", "45"], "goodsCount": 5, "limitTimeSec": 60})";

}   // namespace

TEST(Levels, areDrawnAsPicturesOfTheBoard) {
    const std::string level = compile(std::string("{\"a\": ") + kLevel + "}").at("a.json");
    // 60 places a row, and a shelf is 13 rows high.
    std::map<int, int> shelves{{70 * 60 + 20, 2}, {83 * 60, 3},      {96 * 60, 5},
                               {96 * 60 + 40, 5}, {109 * 60 + 1, 6}, {109 * 60 + 27, 7}};
    std::string cells;
    for (int place = 0; place <= 109 * 60 + 27; ++place) cells += (place ? "," : "") + std::to_string(shelves[place]);
    EXPECT_EQ(level, "{\"layers\":[{\"data\":[" + cells +
                         "],\"name\":\"shelves\",\"properties\":[{\"name\":\"goodsCount\",\"value\":5},"
                         "{\"name\":\"limitTimeSec\",\"value\":60}]}]}");
}

TEST(Levels, repeatOthersUnderTheirNumbers) {
    const auto levels = compile(std::string("{\"a\": ") + kLevel + R"(, "b": {"shelves": ["3"], "goodsCount": 1,
        "limitTimeSec": 1}, "c####": {"for": [9, 11], "like": ["a", "b"]}, "d#": {"for": [9, 10], "like": ["a"]}})");
    EXPECT_EQ(levels.size(), 7u);
    EXPECT_EQ(levels.at("c0009.json"), levels.at("a.json"));
    EXPECT_EQ(levels.at("c0010.json"), levels.at("b.json"));
    EXPECT_EQ(levels.at("c0011.json"), levels.at("a.json"));
    EXPECT_EQ(levels.at("d10.json"), levels.at("a.json"));
}

TEST(Levels, refuseWhatNobodyCouldPlay) {
    for (const auto& [text, wrong] : std::map<std::string, std::string>{
             {R"({"a": {"shelves": []}})", "a level has 1 to 5 rows"},
             {R"({"a": {"shelves": [" "]}})", "a row needs a shelf"},
             {R"({"a": {"shelves": ["<3"]}})", "the row is wider than the board"},
             {R"({"a": {"shelves": ["2"]}})", "no shelf is written as 2"},
             {R"({"a": {"shelves": ["3"], "goodsCount": 5, "limitTimeSec": 0}})",
              "a level without time is lost at once"},
             {R"({"a": {"shelves": ["3"], "goodsCount": 5, "limitTimeSec": 6, "glas": 1}})", "a level has no \"glas\""},
             {R"({"a#": {"for": [1, 2], "like": ["b"]}})", "there is no level \"b\""},
             {R"({"a": {"shelves": ["3"], "goodsCount": 14, "limitTimeSec": 6}, "CG_level#": {"for": [2, 3],
                 "like": ["a"]}})",
              "\"CG_level3\" needs a goodsCount of 15 or more"}}) {
        try {
            compile(text);
            ADD_FAILURE() << text;
        } catch (const SourceError& error) {
            EXPECT_THAT(error.what(), EndsWith(wrong));
        }
    }
}

#include "samples/compiler/Source.h"

#include <gtest/gtest.h>

using namespace samples;

namespace {

std::string errorOf(const std::string& text) {
    try {
        expandSource(text, "a.json");
    } catch (const SourceError& error) {
        return error.what();
    }
    return "";
}

}   // namespace

TEST(Source, keepsOrderAndLines) {
    Value root = parseSource("// a picture\n{\"b\": 1,\n \"a\": [true, \"\\u2b50\\ud83c\\udf4e \\\"x\\\"\"], // end\n"
                             "\n \"c\": -2.5e1}",
                             "a.json");
    ASSERT_EQ(root.members().size(), 3u);
    EXPECT_EQ(root.members()[0].name, "b");
    EXPECT_EQ(root.at("a").items()[1].asText(), "⭐🍎 \"x\"");
    EXPECT_EQ(root.at("a").place().line, 3);
    EXPECT_EQ(root.at("c").asNumber(), -25);
    EXPECT_EQ(root.at("c").place().line, 5);
}

TEST(Source, writesAFileOnceForEachValue) {
    auto ranges =
        expandSource(R"({"for": {"c": [2, 4]}, "size": [$c, 1], "name": "tile$c_s.png"})", "map/shelf$c.json");
    ASSERT_EQ(ranges.size(), 3u);
    EXPECT_EQ(ranges[2].name, "shelf4");
    EXPECT_EQ(ranges[2].root.at("size").items()[0].asInt(), 4);
    EXPECT_EQ(ranges[2].root.at("name").asText(), "tile4_s.png");
    EXPECT_FALSE(ranges[2].root.find("for"));

    auto rows = expandSource(R"({"for": [{"name": "mary", "s": "f"}, {"name": "jack", "s": "m"}], "a": "$s $cells"})",
                             "person_$name.json");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[1].name, "person_jack");
    EXPECT_EQ(rows[1].root.at("a").asText(), "m $cells");

    auto numbers = expandSource(R"({"for": [{"n": 20010017}, {"n": 3000000}, {"n": 0.25}], "a": "$n"})", "a.json");
    ASSERT_EQ(numbers.size(), 3u);
    EXPECT_EQ(numbers[0].root.at("a").asText(), "20010017");
    EXPECT_EQ(numbers[1].root.at("a").asText(), "3000000");
    EXPECT_EQ(numbers[2].root.at("a").asText(), "0.25");
}

TEST(Source, writesAMemberOnceForEachValue) {
    Value root = parseSource(R"({"leaf$n.png": {"for": {"n": [8, 10]}, "size": [$n, 1]}, "$5": 1})", "a.json");
    EXPECT_EQ(toJson(root), R"({"leaf8.png":{"size":[8,1]},"leaf9.png":{"size":[9,1]},"leaf10.png":{"size":[10,1]},)"
                            R"("$5":1})");
    EXPECT_EQ(errorOf("{\"a1\": 1,\n\"a$n\": {\"for\": {\"n\": [1, 2]}}}"), "a.json:2: \"a1\" stands here twice");
    EXPECT_EQ(errorOf("{\"a$n\": {\"for\": {\"n\": [1, 2]},\n\"b\": $m}}"), "a.json:2: a value can't begin with '$m'");
}

TEST(Source, showsTheLineOfAMistake) {
    struct Case {
        const char* text;
        const char* error;
    };
    for (const auto& c : {
             Case{"{\"a\": 1\n \"b\": 2}", "a.json:2: ',' or '}' is missing"},
             Case{"{\"a\": 1,\n \"a\": 2}", "a.json:2: \"a\" stands here twice"},
             Case{"{\"a\":\n yes}", "a.json:2: a value can't begin with 'yes'"},
             Case{"{\"a\": \"x\n\"}", "a.json:1: the text has no closing quote"},
             Case{"{\"a\": [1,\n", "a.json:2: the source ends too early"},
             Case{"{\"a\":\n $c}", "a.json:2: a value can't begin with '$c'"},
             Case{"{}\n {}", "a.json:2: something follows the end of the source"},
             Case{"{\"for\": {\"c\": 4}}", "a.json:1: a list is wanted here, not a number"},
         }) {
        EXPECT_EQ(errorOf(c.text), c.error);
    }
}

/*
 * Fixes how loosely typed values convert and how JSON is read and written. Tables list an input
 * with the results expected from it, mostly at the limits: numbers too large for their type, texts
 * that are only partly numbers, and malformed JSON with the place of the error. Further tests
 * cover copies of nested values and the writer that works without building a tree.
 */
#include "engine/base/Value.h"
#include "engine/base/Json.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace engine;

TEST(Value, readsAsAnyKind) {
    constexpr int kLow = std::numeric_limits<int>::min(), kHigh = std::numeric_limits<int>::max();
    struct Case {
        const char* what;
        Value value;
        int asInt;
        int64_t asInt64;
        double asDouble;
        bool asBool;
        const char* asText;
    };
    for (const auto& c : {
             // Whole numbers are cut towards zero and held at the limits of their type, so 3e10
             // gives the largest int. Text is read up to the first character that does not fit: "
             // +12.75kg" is 12.75, and "-1e3" is -1 as an int, since its digits end at the e, but
             // -1000 as a double. Text counts as false when it is empty, "0" or "false".
             Case{"nothing", {}, 0, 0, 0, false, ""},
             Case{"float", 12.5f, 12, 12, 12.5, true, "12.5000000"},
             Case{"negative", -7.9, -7, -7, -7.9, true, "-7.9000000"},
             Case{"too large", 3e10, kHigh, 30000000000, 3e10, true, "30000000000.0000000"},
             Case{"long text", "9007199254740993", kHigh, 9007199254740993, 9007199254740992.0, true,
                  "9007199254740993"},
             Case{"leading number", " +12.75kg", 12, 12, 12.75, true, " +12.75kg"},
             Case{"power", "-1e3", -1, -1, -1000, true, "-1e3"},
             Case{"beyond", "-1e999", -1, -1, -INFINITY, true, "-1e999"},
             Case{"too many digits", "-10000000000000000000", kLow, std::numeric_limits<int64_t>::min(), -1e19, true,
                  "-10000000000000000000"},
             Case{"word", "infinite", 0, 0, 0, true, "infinite"},
             Case{"no", "false", 0, 0, 0, false, "false"},
             Case{"zero", "0", 0, 0, 0, false, "0"},
             Case{"yes", true, 1, 1, 1, true, "true"},
             Case{"int64", int64_t(-5000000000), kLow, -5000000000, -5e9, true, "-5000000000"},
         }) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(c.value.toInt(), c.asInt);
        EXPECT_EQ(c.value.toInt64(), c.asInt64);
        EXPECT_EQ(c.value.toDouble(), c.asDouble);
        EXPECT_EQ(c.value.toBool(), c.asBool);
        EXPECT_EQ(c.value.toText(), c.asText);
    }
    // NaN has no nearest whole number and becomes 0.
    EXPECT_EQ(Value(NAN).toInt(), 0);
    EXPECT_EQ(Value(300).toByte(), 255);
}

TEST(Value, copiesStayApart) {
    Value a = Dict{{"x", 1}, {"list", ValueList{1, "two"}}};
    Value b = a;
    // Changing the copy, even in a list nested inside it, must not reach the original.
    b.dict()["x"] = 2;
    b.dict()["list"].list().push_back(3);
    EXPECT_EQ(a["x"].toInt(), 1);
    EXPECT_EQ(a["list"].toList().size(), 2u);
    EXPECT_EQ(b["list"][2].toInt(), 3);
    // Looking up what is missing gives an empty value that can be looked into again, so chains
    // need no checks on the way.
    EXPECT_TRUE(a["none"]["deeper"][7].isNone());
    EXPECT_NE(a, b);
}

TEST(Json, writesWhatItReads) {
    struct Case {
        const char* text;
        const char* written;
    };
    for (const auto& c : {
             // Keys are written in sorted order, and of two equal keys the later one wins. Whole
             // numbers keep all digits up to 9223372036854775807; one more turns into a double
             // with 17 digits. -0 keeps its sign, a surrogate pair becomes one character, and an
             // escaped slash is written plain.
             Case{"{ \"b\" : [ 1 , -0.5, 1e2 ] , \"a\" : null }", R"({"a":null,"b":[1,-0.5,100]})"},
             Case{"0.1", "0.10000000000000001"},
             Case{"9223372036854775807", "9223372036854775807"},
             Case{"-0", "-0"},
             Case{"9223372036854775808", "9.2233720368547758e+18"},
             Case{R"("\u661f\ud83c\udf4e\n\u0001\/")", "\"星🍎\\n\\u0001/\""},
             Case{"[[],{},\"\"]", "[[],{},\"\"]"},
             Case{R"({"a":1,"a":2})", R"({"a":2})"},
         }) {
        SCOPED_TRACE(c.text);
        Json::Error error;
        EXPECT_EQ(Json::parse(c.text, &error).write(), c.written);
        EXPECT_EQ(error.reason, "");
    }
    // 1e39 fits a double but not a float, whose largest value is about 3.4e38, so it becomes
    // infinite with its sign.
    EXPECT_EQ(Json::parse("-1e39").toFloat(), -INFINITY);
    EXPECT_EQ(Json::parse("1e39").toFloat(), INFINITY);
    // JSON has no infinity, so null is written.
    EXPECT_EQ(Json(INFINITY).write(), "null");
    EXPECT_EQ(Json::parse("3e9").toInt(), std::numeric_limits<int>::max());
}

TEST(Json, tellsWhereATextIsWrong) {
    const std::string deep(200, '['), deeper(201, '[');
    struct Case {
        std::string text;
        size_t offset;
    };
    for (const auto& c : {
             // The offset counts bytes from 0. In "[1,]" it is the bracket where a value was due,
             // in "nul" the end of the text. Broken escapes and numbers out of range are reported
             // where they begin, so "[1e999]" gives 1. Comments are refused unless their dialect
             // is asked for.
             Case{"", 0},
             Case{"[1,]", 3},
             Case{"{\"a\" 1}", 5},
             Case{"01", 1},
             Case{"1.", 2},
             Case{"nul", 3},
             Case{"\"a\nb\"", 2},
             Case{"\"\\u12\"", 1},
             Case{"[1 2]", 3},
             Case{"{} x", 3},
             Case{std::string("{}\0\"x", 5), 3},
             Case{"// a\n1", 0},
             Case{"[1e999]", 1},
             Case{R"("\ud83c\n")", 1},
             Case{"\"\\", 1},
             Case{"-", 1},
             Case{deeper, 201},
         }) {
        SCOPED_TRACE(c.text);
        Json::Error error;
        EXPECT_TRUE(Json::parse(c.text, &error).isNull());
        EXPECT_NE(error.reason, "");
        EXPECT_EQ(error.offset, c.offset);
    }
    Json::Error error;
    // 200 nested lists are the deepest that can be read; the table above refuses 201.
    EXPECT_TRUE(Json::parse(deep + std::string(200, ']'), &error).isList());
    EXPECT_EQ(Json::parse("/* x */ [1, // one\n 2]", &error, Json::Dialect::comments).write(), "[1,2]");
    EXPECT_EQ(error.reason, "");
    // Zero bytes behind the document are accepted, but in the table above text that follows such a
    // byte is an error.
    EXPECT_TRUE(Json::parse(std::string("[]\0\0", 4), &error).isList()) << "filled up";
}

TEST(JsonWriter, keepsTheOrderOfItsCaller) {
    JsonWriter writer;
    // The writer puts the commas itself and neither sorts nor compares keys, so b appears twice,
    // where it was written.
    writer.beginObject().key("b").value(1).key("a").beginList().value("x").beginObject().endObject().endList();
    writer.key("b").value(2.5).endObject();
    EXPECT_EQ(writer.text(), R"({"b":1,"a":["x",{}],"b":2.5})");
}

#include "samples/compiler/Tables.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/Texts.h"
#include "tests/samplec/Decode.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace samples;
using testing::HasSubstr;

namespace {

// A project with one schema.
class Tables : public testing::Test {
protected:
    void SetUp() override {
        _folder.write("game/test.proto", R"(syntax = "proto3";
package test;
message Cell { int32 x = 1; int32 y = 2; }
message Area { repeated Cell cells = 1; bytes extra = 2; string name = 3; map<string, Area> rooms = 4; }
message State { string name = 1; }
message Transition { string src = 1; string dst = 2; }
message Machine { repeated State states = 4; repeated Transition transitions = 5; }
)");
    }

    std::map<std::string, std::string> compile(const std::string& name, const std::string& text) {
        return compileTable(_folder.write(name, text), _folder.path());
    }
    std::string decode(const std::string& bytes, const std::string& type) {
        return samples::decode(bytes, type, "game/test.proto", _folder.path());
    }

    TempFolder _folder;
};

}   // namespace

TEST_F(Tables, packsMacros) {
    auto tables = compile("area$c.pb.txt", R"(# message: test.Area
# for: {"c": [1, 2]}
cells: $cells(2, 3, 4, 4)   // the floor
name: "// $c"
extra: $bytes(test.Area){ name: "}" cells { x: 1 } }
)");
    ASSERT_EQ(tables.size(), 2u);
    EXPECT_EQ(
        decode(tables.at("area2.pb"), "test.Area"),
        R"(cells { x: 2 y: 3 } cells { x: 4 y: 3 } cells { x: 3 y: 4 } extra: "\n\002\010\001\032\001}" name: "// 2")");
}

TEST_F(Tables, letsATransitionLeaveEveryState) {
    auto tables = compile("door.fsm.txt", R"(# message: test.Machine
states { name: "open" }
states { name: "shut" }
transitions { src: "*" dst: "shut" }
transitions { src: "shut" dst: "open" }
)");
    EXPECT_EQ(decode(tables.at("door.fsm"), "test.Machine"),
              R"(states { name: "open" } states { name: "shut" } transitions { src: "open" dst: "shut" } )"
              R"(transitions { src: "shut" dst: "shut" } transitions { src: "shut" dst: "open" })");
}

TEST_F(Tables, showsTheLineOfAMistake) {
    struct Case {
        const char* text;
        const char* mistake;
    };
    for (const auto& c : {
             Case{"name: \"a\"", ":1: the first line must be"},
             Case{"# message: test.Aera\n", ":1: "},
             Case{"# message: tset.Area\n", ":1: no schema knows"},
             Case{"# message: test.Area\n\nnmae: \"a\"", ":3: Message type \"test.Area\" has no field named \"nmae\""},
             Case{"# message: test.Area\nextra: $bytes(test.Area){\nname: \"a\"\nnmae: 1}", ":4: Message type"},
             Case{"# message: test.Area\ncells: $cells(1, 2)", ":2: $cells wants four numbers"},
             Case{"# message: test.Area\nrooms { key: \"a\" value { rooms { key: \"a\" } } }\nrooms { key: \"b\" }\n"
                  "rooms { key: \"a\" }",
                  ":4: \"a\" stands here twice"},
             Case{"# message: test.Area\nrooms { key: \"a\" }\nrooms { key: 'a' }", ":3: 'a' stands here twice"},
         }) {
        try {
            compile("area.pb.txt", c.text);
            ADD_FAILURE() << "no complaint about " << c.text;
        } catch (const SourceError& error) {
            EXPECT_THAT(error.what(), HasSubstr(std::string("area.pb.txt") + c.mistake));
        }
    }
}

TEST(Texts, takeEnglishForAMissingLanguage) {
    auto tables = compileTexts(parseSource(R"({"go": {"en": "Go & see", "de": "Los"}})", "texts.json"));
    EXPECT_THAT(tables.at("story_lan_german.plist"), HasSubstr("<key>go</key><string>Los</string>"));
    EXPECT_THAT(tables.at("story_lan_korean.plist"), HasSubstr("<key>go</key><string>Go &amp; see</string>"));
    EXPECT_EQ(tables.at("m3_lan_german.plist"), tables.at("story_lan_german.plist"));
    EXPECT_THAT(tables.at("ZyrLocalization.plist"),
                HasSubstr("<key>go</key><dict><key>en</key><string>Go &amp; see</string>\n<key>de</key>"));
}

TEST(Texts, areRefusedWhenNoFontCanDrawThem) {
    const auto compile = [](const std::string& text) {
        compileTexts(parseSource(R"({"go": {"en": ")" + text + R"("}})", "texts.json"));
    };
    EXPECT_NO_THROW(compile("Go 계속 继续 Дальше متابعة"));
    EXPECT_THROW(compile("Go ᚠ𓀀"), SourceError);
}

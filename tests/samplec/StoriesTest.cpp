#include "samples/compiler/Stories.h"

#include "game/proto/MapObjects.pb.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/Tables.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace samples;
using testing::AllOf;
using testing::HasSubstr;

namespace {

// The map ends with the cells 39:39, and the view gets to those up to 20:20; a lamp stands at the rim of that.
std::string smallWorld() {
    objectproto::MapObjects world;
    objectproto::MapInfo& map = *world.mutable_map_info();
    map.mutable_character_grid_size()->set_width(100);
    map.mutable_character_grid_size()->set_height(50);
    map.mutable_map_size()->set_width(2000);
    map.mutable_map_size()->set_height(1000);
    map.mutable_focus_to()->set_x(1000);
    map.mutable_focus_to()->set_y(500);
    (*world.mutable_objects())["lamp"].mutable_position()->set_x(1000);
    return world.SerializeAsString();
}

// The plot begins in line 3.
void check(const std::string& plot) {
    TempFolder folder;
    const std::string file = folder.write("s.pb.txt", "# message: bs_story_proto.StoryConfig\n\n"
                                                      "plots { key: \"go\" value { custom_data {\n" +
                                                          plot + " } } }");
    ASSERT_TRUE(isStory(file));
    Names names;
    names.texts = {"hello"};
    names.events["music"] = {"waltz"};
    checkStory(file, compileTable(file, PROJECT).at("s.pb"), smallWorld(), names);
}

}   // namespace

TEST(Stories, mayOnlyNameWhatIsThere) {
    struct Case {
        const char *plot, *wrong;
    };
    for (const Case& c : {
             Case{R"(character_data { params { key: "坐标" value: "4:6" } })", "no cell"},
             Case{R"(character_data { params { key: "坐标" value: "4,7" } })", "x:y"},
             Case{R"(character_data { params { key: "坐标" value: "40:7" } })", "off the map"},
             Case{"camera_move_data { grid { grid_pos { x: 5 y: 7 } } }", "no cell"},
             Case{"camera_move_data { character { grid_pos { x: 4.5 y: 6.5 } } }", "no cell"},
             Case{"camera_move_data { grid { grid_pos { x: 4 y: 21 } } }", "focus"},
             Case{R"(camera_move_data { object { object_name: "lamp" offset { x: 1 } } })", "focus"},
             Case{R"(camera_move_data { object { object_name: "lump" } })", "no \"lump\""},
             Case{R"(bgm_data { zyrwise_event: "walz" })", "\"walz\""},
             Case{R"(speech_bubble_data { speak_infos { words { content: "hallo" } } })", "\"hallo\""},
             Case{R"(dialogue_data { dialog_infos { words: "hallo" } })", "\"hallo\""},
             Case{R"(dialogue_data { dialog_infos { talker: "mary" } })", "who talks"},
         }) {
        EXPECT_THAT([&] { check(c.plot); },
                    testing::ThrowsMessage<SourceError>(AllOf(HasSubstr("s.pb.txt:3:"), HasSubstr(c.wrong))));
    }
    check(R"(character_data { params { key: "坐标" value: "4:27" } }
             camera_move_data { grid { grid_pos { x: 20 y: 19 } } object { object_name: "lamp" } }
             bgm_data { zyrwise_event: "waltz" } dialogue_data { dialog_infos { words: "hello" } dialog_infos {} })");
}

#include "samples/compiler/TaskChain.h"

#include "game/proto/Triggers.pb.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/Tables.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

using namespace samples;

namespace {

constexpr const char* kChain = R"(# message: taskProtoBase.TaskConfig
PartMap { key: "part" value { linknode { nodeId: "part" groupId: "默认分组" firstChildNodes: "room" } } }
ChapterMap { key: "room" value { linknode { nodeId: "room" groupId: "默认分组" firstChildNodes: "day" } } }
SectionMap { key: "day" value { linknode { nodeId: "day" groupId: "默认分组" firstChildNodes: "sofa" } } }
ItemMap { key: "sofa" value {
  linknode { nodeId: "sofa" type: "MAIN" groupId: "默认分组" firstChildNodes: "buy" startTrigger: "rich" }
  customData: $bytes(taskProtoHome.Task){ icons { name: "sofa.png" plist: "board.plist" } }
  SubTaskMap { key: "buy" value { linknode { nodeId: "buy" type: "AUTO" groupId: "默认分组" } storyId: "s_sofa" } }
} }
)";

void check(const std::string& chain) {
    const TempFolder folder;
    const std::string file = folder.write("taskChain.pb.txt", chain);
    TriggerProto::TriggerData triggers;
    (*triggers.mutable_triggers())["rich"];
    Names names;
    names.files = {"s_sofa.pb"};
    names.sheets = {{"sofa.png", "board.plist"}};
    checkTaskChain(file, compileTable(file, PROJECT).at(kTaskTable), triggers.SerializeAsString(), names);
}

}   // namespace

TEST(TaskChain, mayOnlyNameWhatIsThereAndLacksNothing) {
    check(kChain);
    struct Case {
        std::string_view right, wrong;
        const char* message;
    };
    for (const Case& c : {
             Case{R"(firstChildNodes: "room")", R"(firstChildNodes: "rom")",
                  R"(:2: there is no node "rom" for "part")"},
             Case{R"("day" groupId: "默认分组")", R"("day" groupId: "")", R"(:4: there is no group "" for "day")"},
             Case{R"(nodeId: "sofa")", R"(nodeId: "sofa" nextNodes: "bed")", R"(:5: there is no node "bed")"},
             Case{R"(firstChildNodes: "sofa")", "", R"(:4: "day" needs "firstChildNodes")"},
             Case{R"(firstChildNodes: "buy")", "", R"(:5: "sofa" needs "firstChildNodes")"},
             Case{"SubTaskMap {",
                  R"(SubTaskMap { key: "pay" value { linknode { nodeId: "pay" type: "AUTO" groupId: "默认分组" } )"
                  "storyId: \"s_sofa\" } }\nSubTaskMap {",
                  R"(:8: "pay" needs a node that leads to it)"},
             Case{R"(type: "MAIN")", "", R"(:5: "sofa" needs the type "MAIN" or "AUTO")"},
             Case{R"(type: "AUTO")", "", R"(:8: "buy" needs the type "MAIN" or "AUTO")"},
             Case{R"(type: "MAIN")", R"(type: "MIAN")", R"(:5: there is no type "MIAN")"},
             Case{R"(Trigger: "rich")", R"(Trigger: "poor")", R"(:5: there is no trigger "poor")"},
             Case{R"(name: "sofa.png")", R"(name: "sofa.pgn")", R"(:5: there is no picture "sofa.pgn")"},
             Case{R"(storyId: "s_sofa")", R"(storyId: "s_bed")", R"(:8: there is no story "s_bed" for "buy")"},
         }) {
        std::string chain = kChain;
        chain.replace(chain.find(c.right), c.right.size(), c.wrong);
        EXPECT_THAT([&] { check(chain); }, testing::ThrowsMessage<SourceError>(testing::HasSubstr(c.message)));
    }
}

#include "game/building/BuildingBtLoader.h"
#include "game/building/objects/BuildingAgent.h"
#include "game/building/objects/BuildingComponent.h"
#include "game/zyr_utils/agents/ZUBehaviacTreeFactory.h"
#include "tests/building/BuildingTest.h"

using building::BuildingAgent;
using testing::ElementsAre;

namespace {

TEST_F(BuildingTest, aTreeWaitsForTheOneThatItHasOpened) {
    behaviac::BuildingBtLoader::addMetaToZyrLader();
    saves.write("nap.xml", R"(<tree agent="building::BuildingAgent"><wait frames="3"/></tree>)");
    saves.write("quarrel.xml", R"(<tree agent="building::BuildingAgent"><test var="actionType" Equal="calm"/></tree>)");
    for (const char* name : {"nap", "quarrel", "unwritten"}) {
        zyrutils::ZUBehaviacTreeFactory::getInstance()->registerBehaviacTreeCreator(
            name, [] { return BuildingAgent::Create<BuildingAgent>(); });
    }

    std::vector<std::string> ends;
    building::BuildingComponent sofa;
    for (const std::string name : {"nap", "quarrel", "unwritten", "unknown"}) {
        saves.write("opens " + name + ".xml",
                    R"(<tree agent="building::BuildingAgent"><call name="openCustomSubtree" p0=")" + name +
                        R"("/></tree>)");
        auto* agent = BuildingAgent::Create<BuildingAgent>();
        agent->setBuildingComponent(&sofa, 0, "sofa");
        ASSERT_TRUE(agent->loadBt("opens " + name));
        agent->runBehaviacTree(
            {}, [&](bool well) { ends.push_back(name + (well ? " is over" : " failed")); }, true);
        EXPECT_TRUE(agent->isRunning());
        runner->run(0.2f);
    }
    EXPECT_THAT(ends, ElementsAre("nap is over", "quarrel failed", "unwritten failed", "unknown failed"));
}

}   // namespace

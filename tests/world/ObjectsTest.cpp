#include "game/base_world/areas/MapAreaResManager.h"
#include "game/base_world/downloads/MapResDownloadDataManager.h"
#include "game/base_world/saves/UserData.h"
#include "game/proto/MapResDownload.pb.h"
#include "game/proto/StateMachine.pb.h"
#include "tests/world/WorldTest.h"

using namespace bworld;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class WorldObjects : public WorldTest {
protected:
    void send(const std::string& object, const std::string& event) {
        registry().sendEventToObject(object, event, {}, [this](bool result) { ends.push_back(result); });
    }
    void giveTreeTo(const std::string& object) {
        folder.write("slow.xml", R"(<tree agent="bworld::AssetAgent"><wait until="actionType" Equal="go"/></tree>)");
        (*row(object).mutable_behaviortrees())["base"] = "slow";
    }
    static Agent& agentOf(const std::string& object) {
        return *static_cast<Thing*>(registry().getObject(object))->agent;
    }

    std::vector<bool> ends;
};

}   // namespace

TEST_F(WorldObjects, endAnEventWhenAllTheirBlocksHavePlayed) {
    addBlock(row("sofa"), "cushion", {100, 0}, {"样式2"});
    (*shownIn(row("sofa"), "样式2").mutable_blocks(1)->mutable_behaviortimes())["show"] = 1000;
    open();
    EXPECT_FALSE(node("cushion"));

    send("sofa", "SELECT2");
    runner->run(1.4f);
    EXPECT_TRUE(isSeen("cushion"));   // without any scrolling
    EXPECT_THAT(heard, ElementsAre("start sofa SELECT2"));
    runner->run(0.3f);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_THAT(heard, ElementsAre("start sofa SELECT2", "end sofa SELECT2"));

    send("sofa", "SELECT1");
    EXPECT_FALSE(node("cushion"));
}

TEST_F(WorldObjects, endEachEventExactlyOnceWhateverHappensMeanwhile) {
    struct Case {
        const char* what;
        std::function<void()> happens;
    };
    const Case cases[] = {
        {"nothing", [] {}},
        {"it scrolls out of view", [&] { lookAt(kTree); }},
        {"it is hidden", [] { registry().setObjectShow("sofa", false); }},
        {"another look", [] { registry().handleFSMEvent("sofa", "SELECT3", {}); }},
        {"a tap", [] { registry().handleFSMEvent("sofa", "single_click", {}); }},
        {"an event that it doesn't know", [] { registry().handleFSMEvent("sofa", "fly", {}); }},
        {"a forced state", [] { registry().forceToInitState("sofa", {}); }},
        {"a rollback", [] { registry().rollbackObjectsUserData(); }},
        {"it is removed", [] { registry().removeObject("sofa"); }},
        {"the tables are read anew", [] { registry().parseFile(); }},
        {"the map ends", [] { map().leave(); }},
        {"a new map comes", [&] { openMap(); }},
        {"a level is played",
         [&] { engine::stage().push(engine::Scene::create()), runner->run(1), engine::stage().pop(); }},
    };
    for (const int delay : {0, 200}) {
        (*shownIn(row("sofa"), "样式2").mutable_blocks(0)->mutable_behaviortimes())["show"] = delay;
        for (const Case& c : cases) {
            SCOPED_TRACE(c.what + (", delay " + std::to_string(delay)));
            open();
            ends.clear();
            send("sofa", "SELECT2");
            runner->run(0.1f);
            EXPECT_THAT(ends, IsEmpty());
            c.happens();
            runner->run(1.2f);
            EXPECT_EQ(ends.size(), 1u);
            EXPECT_EQ(std::ranges::count(heard, "end sofa SELECT2"), 1);
        }
    }
}

TEST_F(WorldObjects, endEventsAlsoWhereThereIsNothingToSee) {
    addThing("stone", {550, 650}).clear_state_machine();
    open();
    registry().setObjectShow("sofa", false);
    for (const char* object : {"sofa", "tree", "stone", "nobody"}) send(object, "SELECT2");
    runner->run(1);
    EXPECT_THAT(ends, ElementsAre(true, false, true, true));
    EXPECT_FALSE(isSeen("sofa") || isSeen("tree"));

    int done = 0;
    for (const char* object : {"stone", "nobody"}) {
        registry().handleFSMEvent(object, "SELECT2", [&] { ++done; });
        registry().forceToInitState(object, [&] { ++done; });
    }
    EXPECT_EQ(done, 4);
}

TEST_F(WorldObjects, mayBeRemovedOrSentOnFromTheEndOfTheirOwnEvent) {
    open();
    registry().sendEventToObject("sofa", "SELECT2", {}, [&](bool) {
        registry().sendEventToObject("sofa", "SELECT3", {}, [&](bool) { registry().removeObject("sofa"); });
    });
    runner->run(1.5f);
    EXPECT_THAT(heard, ElementsAre("start sofa SELECT2", "start sofa SELECT3", "end sofa SELECT2", "end sofa SELECT3"));
    EXPECT_THAT(registry().getAllObjectNames(), ElementsAre("tree"));
    EXPECT_EQ(registry().getMaxObjectIdx(), 2);
    EXPECT_FALSE(node("sofa"));

    // Nothing still points at it.
    registry().saveObjectsUserData();
    lookAt(kTree);
    EXPECT_THAT(UserData::getInstance()->getObjectState("sofa"), IsEmpty());
}

TEST_F(WorldObjects, withATreeTakeOneEventAtATime) {
    giveTreeTo("sofa");
    open();
    registry().sendEventToObject("sofa", "wave", {{"to", "Ann"}}, [&](bool result) { ends.push_back(result); });
    EXPECT_EQ(agentOf("sofa").data, (Agent::Data{{"actType", "wave"}, {"to", "Ann"}}));

    send("sofa", "bow");
    EXPECT_EQ(agentOf("sofa").data.at("actType"), "bow");
    agentOf("sofa").actionType = "go";
    runner->run(0.1f);
    EXPECT_THAT(ends, ElementsAre(false, true));
    EXPECT_THAT(heard, ElementsAre("start sofa wave", "start sofa bow", "refused sofa bow", "end sofa wave"));
}

TEST_F(WorldObjects, whoseTreeNeverEndsReportWhenTheyGo) {
    giveTreeTo("sofa");
    open();
    send("sofa", "wave");
    registry().removeObject("sofa");
    runner->run(0.1f);
    EXPECT_THAT(ends, ElementsAre(false));
}

TEST_F(WorldObjects, keepOnlyTheLooksThatAreSaved) {
    open();
    send("sofa", "SELECT2");
    registry().saveObjectsUserData();
    send("sofa", "SELECT3");
    send("tree", "SELECT3");
    registry().rollbackObjectsUserData();
    EXPECT_EQ(look("sofa") + look("tree"), "样式2样式1");
    runner->run(1);
    EXPECT_EQ(timeline("sofa"), 'c');

    BaseWorldSys::getInstance()->sendEventToObjectByNoAnim("tree", "SELECT2");
    send("sofa", "SELECT1");   // nobody saves it
    open();
    EXPECT_EQ(look("sofa") + look("tree"), "样式2样式2");

    BaseWorldSys::getInstance()->removeObjectArchive("sofa");
    runner->run(1);
    open();
    EXPECT_EQ(look("sofa") + look("tree"), "样式1样式2");
}

TEST_F(WorldObjects, keepTheNewLookWhenTheyAreSavedWhileTheyStillLeaveTheOldOne) {
    fsmproto::StateMachine steps;
    steps.set_init_state_name("显示");
    fsmproto::State* shown = steps.add_states();
    shown->set_name("显示");
    shown->set_state_delegate_key("家装物件");
    fsmproto::Action* farewell = shown->add_exit_actions();
    farewell->set_type("block行为");
    (*farewell->mutable_params())["行为名"] = "show";
    folder.write("furniture_show.fsm", steps.SerializeAsString());
    open();
    send("sofa", "SELECT2");
    runner->run(0.1f);
    EXPECT_EQ(look("sofa"), "样式1");
    registry().saveObjectsUserData();
    runner->run(1);
    registry().rollbackObjectsUserData();
    EXPECT_EQ(look("sofa"), "样式2");
    open();
    EXPECT_EQ(look("sofa"), "样式2");
}

TEST_F(WorldObjects, areNotLeftHalfwayByASaveWhileTheyGoOnByThemselves) {
    open();
    fsmproto::StateMachine looks;
    looks.ParseFromString(engine::files().text("furniture.fsm"));
    fsmproto::Transition* next = looks.add_transitions();
    next->set_src("样式2");
    next->set_dst("样式3");
    next->set_event("自动");
    folder.write("furniture.fsm", looks.SerializeAsString());
    open();
    send("sofa", "SELECT2");
    EXPECT_EQ(look("sofa"), "样式2");
    registry().saveObjectsUserData();
    open();
    EXPECT_EQ(look("sofa"), "样式3");
}

TEST_F(WorldObjects, doNotLoseASavedLookToASaveWithoutAMap) {
    open();
    send("sofa", "SELECT2");
    registry().saveObjectsUserData();
    map().leave();
    runner->step();
    BaseWorldSys::getInstance()->sendEventToObjectByNoAnim("sofa", "SELECT3");
    openMap();
    EXPECT_EQ(look("sofa"), "样式2");
}

TEST_F(WorldObjects, areDrawnInTheLookThatWasForcedOnThemWithoutAMap) {
    open();
    send("sofa", "SELECT2");
    registry().saveObjectsUserData();
    map().leave();
    runner->step();
    BaseWorldSys::getInstance()->removeObjectArchive("sofa");
    registry().forceToStateNames("tree", {"样式2", "显示"}, {});   // nobody saves it
    openMap();
    runner->run(0.7f);
    EXPECT_TRUE(isSeen("sofa"));
    EXPECT_EQ(look("sofa") + look("tree"), "样式1样式1");
}

TEST_F(WorldObjects, inAnAreaThatIsNotHereYetAreNeitherSeenNorHitNorReadyForStories) {
    map_res_download_proto::MapResDownloadConfig table;
    (*table.mutable_area_infos())["garden"].set_vers("1");
    (*table.mutable_area_infos())["garden"].add_zips("garden");
    folder.write("map_res_download_config.pb", table.SerializeAsString());
    row("sofa").set_area("garden");
    open();

    EXPECT_FALSE(isSeen("sofa"));
    EXPECT_FALSE(block("sofa").hasTouchedByPoint(kSofa));
    BaseWorldSys* world = BaseWorldSys::getInstance();
    EXPECT_FALSE(world->isReadyForStoryRes("sofa"));
    EXPECT_TRUE(world->isReadyForStoryRes("tree") && world->isReadyForStoryRes(""));
    send("sofa", "SELECT2");
    runner->run(0.2f);
    EXPECT_THAT(ends, ElementsAre(true));

    MapResDownloadDataManager::getInstance()->updateAreaResVers("garden");
    (*table.mutable_area_infos())["garden"].set_vers("2");
    folder.write("map_res_download_config.pb", table.SerializeAsString());
    open();
    EXPECT_TRUE(isSeen("sofa") && block("sofa").hasTouchedByPoint(kSofa)) << "the older version serves meanwhile";
    EXPECT_FALSE(BaseWorldSys::getInstance()->isReadyForStoryRes("sofa"));
}

TEST_F(WorldObjects, whoseMachineComesWithTheirAreaAreThereAtOnce) {
    row("sofa").set_state_machine("late");
    open();
    EXPECT_THAT(takeLog(), ElementsAre("state machine late: there is no late.fsm"));
    EXPECT_FALSE(isSeen("sofa"));

    folder.write("late.fsm", engine::files().text("furniture.fsm"));
    MapAreaResManager::getInstance()->onAreaResDownloadSuccess("home");
    EXPECT_TRUE(isSeen("sofa"));
    MapAreaResManager::getInstance()->onAreaResDownloadSuccess("home");
    EXPECT_TRUE(isSeen("sofa")) << "in no frame the home is without it";
}

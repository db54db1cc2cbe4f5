/*
 * Plays the steps of a story on the game's characters and checks where they stand, how they look,
 * which cells they occupy and that their steps are reported. A test sends a step by its event name
 * through BaseWorldSys, lets frames pass until the callback has counted it, and then reads the
 * character's animation state and the floor. start() builds a new screen, floor and sofa over the
 * same folder of saves and brings mary anew, so calling it in the middle of a test amounts to
 * starting the game again.
 */
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/textures/Textures.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/CharacterCfgParser.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"
#include "game/base_world/characters/plots/ChaAIController.h"
#include "game/base_world/characters/plots/CharacterHelper.h"
#include "game/base_world/map/BlockZorderMgr.h"
#include "kits/java/JavaSide.h"
#include "tests/support/Screen.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <random>

using namespace bworld;
using engine::RefPtr;
using engine::Vec2;

namespace {

// The game's own people, in a room of 10 x 10 diamonds with a sofa.
class People : public testing::Test {
protected:
    void SetUp() override { start(); }
    void TearDown() override { end(); }

    void start() {
        end();
        screen = std::make_unique<Screen>(engine::StartOptions{
            .width = 64, .height = 64, .assets = ASSETS, .saves = saves.path(), .paintWhenAsked = true, .seed = 3});
        for (const std::string& folder : engine::files().list("")) {
            if (folder.ends_with('/')) engine::files().addSearchPath(folder);
        }
        floor = RefPtr<zyrutils::MapRhombusGrid>::adopt(new zyrutils::MapRhombusGrid);
        // Cells count in half diamonds: x:y lies at (50x, 25y), so 5:6 is at (250, 150). The
        // middle of a diamond has an odd sum of x and y, while 5:5 is a corner.
        floor->initialize({1000, 500}, {100, 50}, true);
        sofa = std::make_unique<Sofa>();
        floor->itemAdded(sofa.get());
        mary = bring("mary");
        frames(1);
    }
    void end() {
        floor = nullptr;
        screen = nullptr;
    }

    Character* bring(const std::string& name) {
        BaseWorldSys::getInstance()->createCharacter(name, "character_" + name + ".json");
        Character* person = Character::getCharacter(name);
        screen->scene->add(person);
        person->setMapRhombusGrid(floor);
        return person;
    }

    // Answers how often the step has been reported so far.
    std::shared_ptr<int> send(const std::string& event, const PlotParams& params = {},
                              const std::string& who = "mary") {
        // Shared with the callback, which may still run after the test has let go of the counter.
        auto reports = std::make_shared<int>();
        BaseWorldSys::getInstance()->sendOneOffEventToCharacter(0, who, event, params, [reports] { ++*reports; });
        return reports;
    }
    // Answers the frames that it took.
    int play(const std::string& event, const PlotParams& params = {}, const std::string& who = "mary") {
        // A step may be reported inside send(), which gives 0 frames. After 1000 frames the loop
        // gives up, and the check for exactly one report fails.
        const auto reports = send(event, params, who);
        int count = 0;
        for (; !*reports && count < 1000; ++count) frames(1);
        EXPECT_EQ(*reports, 1) << event;
        return count;
    }
    void appear(const char* cell, const std::string& who = "mary") {
        play("闪现", {{"坐标", cell}, {"方位", "右下"}}, who);
    }
    void frames(int count) { screen->runner.run(float(count) / 60); }

    Ctl4ChaAnimation& state() const { return *mary->getCtl4Animation(); }
    // Gives for example "5:6 站着 右下 空闲": cell, pose, side and action.
    std::string looks() const {
        return cellToText(state().getGridPos()) + " " + state().getPose() + " " + state().getOrientation() + " " +
               state().getAction();
    }
    bool isOnHerCell() const {
        return (mary->getPosition() - floor->getGridCenter(state().getGridPos())).length() < 0.01f;
    }
    bool isSeen() const { return !mary->getChildren().empty() && mary->getChildren().front()->isVisible(); }

    struct Sofa final : zyrutils::RhombusableItem {
        int getCurZOrder() override { return 500; }
        Vec2 getCenterPosition() override { return {}; }
        const std::vector<Vec2>& getVisibleArea() override { return covers; }
        const std::vector<Vec2>& getPedestalArea() override { return foot; }
        const std::vector<Vec2>& getWalkableArea() override { return none; }
        bool isCrossable() override { return false; }
        std::string getRhombusableItemName() override { return "sofa"; }
        // The foot blocks two cells. The visible area adds 10:11 and 9:12 behind them, where a
        // person has to be drawn below the sofa's z of 500.
        std::vector<Vec2> foot{{9, 10}, {10, 9}}, covers{{9, 10}, {10, 9}, {10, 11}, {9, 12}}, none;
    };

    // Outlives each start(), which is why settings saved before it are found after it.
    TempFolder saves;
    javaside::JavaSide java{""};
    // Declared before the floor, which is given a bare pointer to it, so that it is destroyed
    // later.
    std::unique_ptr<Sofa> sofa;
    std::unique_ptr<Screen> screen;
    RefPtr<zyrutils::MapRhombusGrid> floor;
    Character* mary = nullptr;
};

TEST_F(People, appearWithABubblesPlaceOverTheirHead) {
    EXPECT_EQ(Character::createWith("mary", "{}"), mary);
    appear("5:6");
    EXPECT_EQ(mary->getPosition(), Vec2(250, 150));
    EXPECT_TRUE(floor->isGridOccupied({5, 6}));
    EXPECT_NEAR(BaseWorldSys::getInstance()->getCharacterHeight("mary").y, 230, 30) << "though nobody has seen her yet";
    appear("5:5");
    EXPECT_EQ(looks(), "5:6 站着 右下 空闲") << "a corner is no place";
}

TEST_F(People, walkRoundFurnitureAtAnEvenPace) {
    appear("5:10");
    const auto reports = send("走", {{"坐标", "13:10"}, {"方位", "左"}, {"四方向", "1"}});
    // Lets her get going, so that the strides measured below are full ones.
    frames(3);
    std::vector<float> strides;
    while (!*reports && strides.size() < 1000) {
        ASSERT_EQ(state().getPose(), "走着");
        const Vec2 before = mary->getPosition();
        frames(1);
        strides.push_back((mary->getPosition() - before).length());
        EXPECT_THAT(sofa->foot, testing::Not(testing::Contains(floor->getGridPosition(mary->getPosition()))));
    }
    // The last stride ends at the goal and may be shorter.
    strides.pop_back();
    EXPECT_THAT(strides, testing::Each(testing::FloatNear(2, 0.25f)))
        << "120 points a second, a little less round corners";
    EXPECT_EQ(looks(), "13:10 站着 左 空闲");
    EXPECT_TRUE(isOnHerCell());
    EXPECT_FALSE(floor->isGridOccupied({5, 10}));
    // A walk in four directions must not leave corner steps switched off for later walks.
    EXPECT_TRUE(floor->isAllowCornerStep());
}

TEST_F(People, standBehindAndBeforeFurniture) {
    appear("9:12");
    // 9:12 is at y 300, behind the sofa's foot, which reaches up to 9:10 at y 250. 9:8 at y 200
    // lies before it.
    EXPECT_LT(mary->getLocalZ(), 500);
    play("走", {{"坐标", "9:8"}});
    EXPECT_GT(mary->getLocalZ(), 500);

    floor->itemRemoved(sofa.get());
    bring("jack");
    // She hasn't moved; the notice alone must give her a new order now that the sofa is gone.
    BlockZorderMgr::getInstance()->notifyObservers();
    EXPECT_LT(mary->getLocalZ(), 500);
    EXPECT_FALSE(engine::settings().has("jackch.pose")) << "who isn't there has nothing to save";
}

TEST_F(People, findTheirCellAgainAfterAnInterruption) {
    appear("1:2");
    const auto first = send("走", {{"坐标", "15:2"}});
    // 70 frames at 2 points each are at most 140 points, which leaves her between two cells.
    frames(70);
    EXPECT_FALSE(isOnHerCell());
    play("走", {{"坐标", "3:6"}});
    EXPECT_EQ(*first, 1);
    EXPECT_TRUE(isOnHerCell());

    const auto never = send("走", {{"坐标", "15:2"}});
    play("站");   // in the same frame
    frames(30);
    // A step replaced before its first frame is still reported, once.
    EXPECT_EQ(*never, 1);
    EXPECT_EQ(state().getGridPos(), Vec2(3, 6));
    EXPECT_TRUE(isOnHerCell());
}

TEST_F(People, getOntoASofaByAJumpAndLeaveItInTheWay) {
    appear("5:10");
    // Reported at once and without a move: she can't walk onto the sofa, and "0" forbids the jump.
    // The next goal lies outside the floor.
    EXPECT_EQ(play("走", {{"坐标", "9:10"}, {"不可达时闪现", "0"}}), 0);
    EXPECT_EQ(play("走", {{"坐标", "500:1"}}), 0);
    EXPECT_EQ(state().getGridPos(), Vec2(5, 10));
    play("走", {{"坐标", "9:10"}, {"方位", "左下"}});
    play("坐");
    EXPECT_EQ(looks(), "9:10 坐着 左下 空闲");
    play("走", {{"坐标", "5:6"}});
    EXPECT_EQ(state().getGridPos(), Vec2(5, 6));
    EXPECT_TRUE(floor->isGridOccupied({9, 10}));
}

TEST_F(People, doAnActionOnceOrUntilTheNextOne) {
    appear("5:6");
    EXPECT_GT(play("一次性动作", {{"动作", "整理衣服"}}), 20);
    EXPECT_EQ(state().getAction(), "空闲");
    const auto dance = send("循环动作", {{"动作", "整理衣服"}});
    frames(300);
    // A loop isn't reported by itself; the next action ends it.
    EXPECT_EQ(*dance, 0);
    play("一次性动作", {{"动作", "空闲"}});
    EXPECT_EQ(*dance, 1);
}

TEST_F(People, comeBackAsTheyWereLeft) {
    appear("12:7");
    play("坐", {{"方位", "左上"}});
    send("循环动作", {{"动作", "整理衣服"}});
    frames(2);
    // Starting twice must not write over the saved state with that of a character who isn't back
    // yet.
    start();   // and again, before she is back
    start();
    frames(10);
    EXPECT_EQ(looks(), "12:7 坐着 左上 整理衣服");
    EXPECT_TRUE(isOnHerCell());
    EXPECT_EQ(mary->getPlotSegment(), 0);

    send("走", {{"坐标", "2:7"}});
    // 80 frames are about 160 points. 10:7 is 100 points from where she started and 8:7 is 200, so
    // 10:7 is the last of these that she has passed.
    frames(80);
    start();
    frames(10);
    EXPECT_EQ(looks(), "10:7 站着 左 整理衣服") << "on the way";

    play("角色换皮", {{"皮肤", "character_jack.webp"}});
    play("角色隐藏");
    start();
    frames(10);
    EXPECT_EQ(state().getPose(), "");
    EXPECT_TRUE(engine::textures().find("character_jack.webp")) << "in the clothes that she wore last";
}

TEST_F(People, whoWereNeverThereAppearWhereTheyAreSent) {
    play("走", {{"坐标", "5:6"}, {"方位", "左"}});
    EXPECT_EQ(looks(), "5:6 站着 左 空闲");
    EXPECT_TRUE(isSeen() && isOnHerCell());

    const Character* jack = bring("jack");
    play("走", {{"坐标", "7:6"}}, "jack");
    EXPECT_EQ(jack->getCtl4Animation()->getOrientation(), "右下") << "from no side nobody could be seen";
}

TEST_F(People, leaveTheirComingBackToAStoryThatBegins) {
    appear("12:7");
    play("坐");
    // Coming back is itself a plot segment. The loop below waits until it has begun, and the new
    // segment then takes over from it.
    start();
    while (mary->getPlotSegment() == 0) frames(1);
    mary->beginPlotSegment();
    play("走", {{"坐标", "2:7"}});
    EXPECT_EQ(looks(), "2:7 站着 左 空闲");
}

TEST_F(People, startFromTheirPlaceForAStoryThatBeginsWithTheMap) {
    appear("12:7");
    play("坐", {{"方位", "左上"}});
    start();
    ASSERT_EQ(state().getPose(), "") << "not back yet";
    // The first step puts her back on her saved cell before it plays: the saved pose and side are
    // there afterwards, though the step names neither.
    play("一次性动作", {{"动作", "整理衣服"}});
    frames(5);
    EXPECT_EQ(looks(), "12:7 坐着 左上 空闲");
    EXPECT_TRUE(isSeen() && isOnHerCell());

    start();
    play("走", {{"坐标", "2:7"}});
    EXPECT_EQ(looks(), "2:7 站着 左 空闲");
}

TEST_F(People, startFromTheirPlaceAfterTheyWereHidden) {
    struct Case {
        const char* what;
        std::function<void()> happens;
    };
    for (const Case& c : {
             Case{"until the next start",
                  [&] {
                      play("角色隐藏");
                      start();
                      start();
                  }},
             Case{"in the first frame after a start",
                  [&] {
                      start();
                      play("角色隐藏");
                  }},
             Case{"there and over another start",
                  [&] {
                      start();
                      play("角色隐藏");
                      start();
                  }},
             Case{"and made anew",
                  [&] {
                      play("退场");
                      mary = bring("mary");
                  }},
         }) {
        SCOPED_TRACE(c.what);
        appear("12:7");
        play("坐", {{"方位", "左上"}});
        c.happens();
        frames(10);
        // While hidden she holds no cell, whichever way she came to be hidden.
        EXPECT_FALSE(floor->isGridOccupied({12, 7}));
        play("走", {{"坐标", "2:7"}});
        EXPECT_EQ(looks(), "2:7 站着 左 空闲");
        EXPECT_TRUE(isSeen() && isOnHerCell());
    }
}

TEST_F(People, fadeOutAndMayBeCalledBack) {
    appear("5:6");
    // Half a second is 30 frames, and the report may come a frame or two later.
    EXPECT_NEAR(play("角色隐藏", {{"time", "0.5"}}), 31, 1);
    EXPECT_FALSE(isSeen() || floor->isGridOccupied({5, 6}));

    appear("5:6");
    const auto exit = send("退场");
    frames(10);
    // A new step stops the exit halfway: the exit is still reported, but she stays and takes her
    // cell.
    play("走", {{"坐标", "3:6"}});
    EXPECT_EQ(*exit, 1);
    EXPECT_TRUE(isSeen() && floor->isGridOccupied({3, 6}));

    // Doesn't keep her alive, so it shows whether she has really been freed.
    const engine::WeakPtr<Character> weak = mary;
    const auto walk = send("走", {{"坐标", "15:2"}});
    play("退场");
    frames(3);
    EXPECT_EQ(*walk, 1);
    EXPECT_FALSE(weak || Character::getCharacter("mary") || floor->getItem("mary"));
    EXPECT_EQ(play("站"), 0);
}

TEST_F(People, areBackOnTheirCellWithAnyStep) {
    for (const char* step : {"站", "坐", "一次性动作", "走"}) {
        SCOPED_TRACE(step);
        appear("5:6");
        play("角色隐藏");
        EXPECT_FALSE(floor->isGridOccupied({5, 6}));
        const auto reports = send(step, {{"坐标", "9:6"}});
        // Checked before a frame has passed: she is back on her old cell inside send(), and a walk
        // starts from there.
        EXPECT_TRUE(isSeen() && floor->isGridOccupied({5, 6}));
        while (!*reports) frames(1);
        EXPECT_EQ(state().getGridPos(), Vec2(std::string(step) == "走" ? 9 : 5, 6));
        EXPECT_TRUE(isOnHerCell());
    }
    send("走", {{"坐标", "15:6"}});
    frames(30);
    play("角色隐藏");
    frames(90);
    play("站");
    EXPECT_TRUE(floor->isGridOccupied(state().getGridPos()));
    start();
    frames(10);
    EXPECT_EQ(state().getPose(), "站着");
}

TEST_F(People, numberTheirStepsBySegments) {
    std::string told;
    const PlotDone note = [&](int segment, int step) {
        told += std::to_string(segment) + "." + std::to_string(step) + " ";
    };
    EXPECT_EQ(mary->beginPlotSegment(), 1);
    // Segments are numbered across characters: mary has 1, so jack gets 2 and the helper below 3.
    EXPECT_EQ(bring("jack")->beginPlotSegment(), 2);
    EXPECT_EQ(mary->doPlot(1, {"站"}, note), 0);
    EXPECT_EQ(mary->doPlot(1, {"角色换皮"}, note), 1);
    mary->endPlotSegment(2);
    mary->doPlot({"站"}, note);
    EXPECT_EQ(told, "1.0 1.1 0.0 ");

    CharacterHelper::create(mary)->doPlots({{"闪现", {{"坐标", "5:6"}, {"方位", "右"}}}, {"走", {{"坐标", "7:6"}}}},
                                           note);
    // Two steps give one report, "3.1" for the last, when the walk is over. Its 100 points or a
    // little more take 50 to 60 frames.
    frames(70);
    EXPECT_EQ(told, "1.0 1.1 0.0 3.1 ");
    EXPECT_EQ(mary->getPlotSegment(), 0);
    EXPECT_EQ(state().getGridPos(), Vec2(7, 6));
}

TEST_F(People, endEveryStepWithoutFigureMachinesFloorOrMap) {
    // Each of the four lacks something: a readable config, a figure, a place in the scene and on
    // the floor, or a character of that name at all. Their steps must still end within a frame, or
    // a story would wait for them for good.
    screen->scene->add(Character::createWith("nobody", "no JSON"));
    screen->scene->add(
        Character::createWith("unseen", R"({"fsm": {"pose": "person_pose", "action": "person_action"}})"));
    BaseWorldSys::getInstance()->createCharacter("jack", "character_jack.json");
    for (const char* who : {"nobody", "unseen", "jack", "unknown"}) {
        for (const char* event :
             {"闪现", "走", "坐", "一次性动作", "循环动作", "飞", "停下", "角色换皮", "角色隐藏", "退场"})
            EXPECT_LE(play(event, {{"坐标", "5:6"}, {"方位", "右"}}, who), 1) << who << event;
    }
}

TEST_F(People, endEveryStepOnceInAnyOrder) {
    std::mt19937 chance(5);
    const auto pick = [&](std::initializer_list<const char*> from) { return from.begin()[chance() % from.size()]; };
    for (int round = 0; round < 60; ++round) {
        SCOPED_TRACE(round);
        // She is gone after a round with an exit or a release, so she is made again.
        if (!Character::getCharacter("mary")) mary = bring("mary");
        std::vector<std::pair<std::string, std::shared_ptr<int>>> steps;
        for (int i = 0; i < 12; ++i) {
            const char* event =
                pick({"闪现", "走", "走", "走", "站", "坐", "一次性动作", "循环动作", "停下", "角色隐藏", "飞"});
            if (i == 11 && round % 10 == 9) event = "退场";
            steps.emplace_back(event, send(event, {{"坐标", pick({"7:8", "8:7", "9:10", "7:10", "0:0"})},
                                                   {"方位", pick({"左", "右", "", "nowhere"})},
                                                   {"动作", pick({"整理衣服", "空闲", "juggle"})},
                                                   {"time", pick({"0", "0.1"})}}));
            frames(int(chance() % 2 ? chance() % 2 : chance() % 25));
        }
        // Releases her while steps may still be running; these must be reported all the same.
        if (round % 10 == 4) {
            mary->leave();
            Character::releaseAllCharacters();
        }
        // Gives the last steps four seconds to finish. After that just a loop may still be open.
        for (int i = 0; i < 40; ++i) screen->runner.step(0.1f);
        for (const auto& [event, reports] : steps)
            ASSERT_TRUE(*reports == 1 || (*reports == 0 && event == "循环动作")) << event;
        // One more action ends a loop that is still open, so now each step must have exactly one
        // report.
        play("一次性动作");
        for (const auto& [event, reports] : steps) ASSERT_EQ(*reports, 1) << event;
    }
}

TEST_F(People, liveTheirOwnLifeUntilAStoryNeedsThem) {
    const auto whatSheDoes = [this] {
        std::set<std::string> all;
        for (int i = 0; i < 1500; ++i) {
            screen->runner.step(0.1f);
            all.insert({state().getPose(), state().getAction()});
        }
        return all;
    };
    appear("5:6");
    mary->beginAi(AI_MODE::stayInPlace);
    EXPECT_THAT(whatSheDoes(), testing::UnorderedElementsAre("站着", "空闲", "整理衣服"));
    mary->beginAi(AI_MODE::wander);
    EXPECT_THAT(whatSheDoes(), testing::Contains("走着"));

    while (state().getPose() != "走着") screen->runner.step(0.1f);
    // Even an empty story ends the life of her own. The five seconds after it let the walk come to
    // its end before she is watched.
    mary->endPlotSegment(mary->beginPlotSegment());
    frames(300);
    EXPECT_THAT(whatSheDoes(), testing::UnorderedElementsAre("站着", "空闲"));
}

TEST(PersonsFile, givesWholeNumbersAndDefaults) {
    // The comment inside the JSON is accepted, and a point with one number gets 0 for y.
    const CharacterCfgParser file(R"({"bubble-offset": [12.9, -3.7], /* feet */ "pedastal_area": [[0, 0], [1]],
        "walk-distance": {"左": [80]}, "run-distance": {"左": [150, 90]}})");
    EXPECT_EQ(file.getBuubleOffset(), Vec2(12, -3));
    EXPECT_THAT(file.getPedestalArea(), testing::ElementsAre(Vec2(0, 0), Vec2(1, 0)));
    EXPECT_EQ(file.getScale(), 1);
    std::vector<int> speeds;
    using enum MoveConfig::MOVE_TYPE;
    // Each call appends to the list: run takes 150, run2 the 90 after it, and fly falls back to
    // the walking 80.
    for (const auto type : {run, run2, fly}) file.getMoveDistancesAtOri("左", speeds, type);
    EXPECT_THAT(speeds, testing::ElementsAre(150, 90, 80));
    // A lone number counts for both parts, but after a colon an empty part is 0.
    EXPECT_EQ(cellFromText("5"), Vec2(5, 5));
    EXPECT_EQ(cellFromText(" -3x:"), Vec2(-3, 0));
}

}   // namespace

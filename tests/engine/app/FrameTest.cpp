/*
 * Writes down in one log what scenes, callbacks and the application do, and compares the order of
 * the words. The words are taken out between steps, so each check sees what is new. A change of
 * scene is asked of the stage and, once a scene is there, takes effect in the next step of the
 * runner. Beyond the frame itself, the tests cover what is left over after a scene, the end with
 * threads still at work, the background, and the fit of the design to the window.
 */
#include "engine/actions/act.h"
#include "engine/app/Application.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Single.h"
#include "engine/events/Touch.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "engine/textures/Textures.h"
#include "engine/threads/Tasks.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <chrono>
#include <future>

using namespace engine;

constexpr Event<> kNews{"news"};
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

// A scene that writes down when it comes and goes.
class TestScene : public Scene {
public:
    static TestScene* create(std::vector<std::string>& log, std::string name) {
        auto* scene = createRef<TestScene>();
        scene->setName(std::move(name));
        scene->_log = &log;
        return scene;
    }
    ~TestScene() override { _log->push_back("end " + getName()); }
    void onEnter() override {
        Scene::onEnter();
        _log->push_back("enter " + getName());
    }
    void onExit() override {
        Scene::onExit();
        _log->push_back("exit " + getName());
    }
    // Called once updateEachFrame has been asked for, unlike draw, which comes with each frame of
    // a visible scene.
    void update(float) override { _log->push_back("update"); }
    void draw(Renderer&, const Mat4&, uint32_t) override { _log->push_back("draw"); }

private:
    std::vector<std::string>* _log = nullptr;
};

class FrameTest : public ::testing::Test {
protected:
    std::vector<std::string> take() { return std::exchange(log, {}); }

    std::vector<std::string> log;   // outlives the scenes
    Runner runner{{.graphics = false}};
};

TEST_F(FrameTest, doesItsStepsInOrder) {
    TestScene* scene = TestScene::create(log, "a");
    stage().run(scene);
    take();
    // Takes whatever arguments it is given, so the same helper fits events, timers and jobs.
    const auto say = [this](const char* what) { return [this, what](auto&&...) { log.push_back(what); }; };
    events().listen(kAfterDraw, say("after drawing"));
    auto* touches = TouchListener::create(scene, false);
    touches->began = [&](Touch*, TouchEvent*) {
        log.push_back("touch");
        // The timer and the job asked for during a touch have to wait for a later frame: "late" is
        // not among the words below.
        scene->once("asked in this frame", 0, say("late"));
        runOnEngineThread(say("late"));
        return false;
    };
    scene->once("timer", 0, say("timer"));
    scene->updateEachFrame();
    scene->run(act::call(say("action")));
    runOnEngineThread(say("handed over"));
    runner.touchDown(0, {});
    // Pushed and popped between two frames, this scene never enters. It is let go at the end of
    // the step, after drawing.
    stage().push(TestScene::create(log, "b"));
    stage().pop();

    runner.step();
    EXPECT_THAT(take(),
                ElementsAre("touch", "handed over", "action", "update", "timer", "draw", "after drawing", "end b"));
}

TEST_F(FrameTest, pushesAndPopsTakeEffectTogether) {
    stage().run(TestScene::create(log, "map"));
    // The first scene has nothing to wait for and enters without a step.
    EXPECT_THAT(take(), ElementsAre("enter map"));
    Scene* map = stage().scene();

    stage().push(TestScene::create(log, "never"));
    stage().pop();
    stage().push(TestScene::create(log, "level"));
    // Until the next step the old scene is still the running one, whatever has been asked for.
    EXPECT_EQ(stage().scene(), map);
    runner.step();
    EXPECT_THAT(take(), ElementsAre("exit map", "enter level", "draw", "end never"));

    Scene* level = stage().scene();
    int entered = 0;
    map->setEntered([&] {
        ++entered;
        // The callback removes itself while it runs. It has to do so last, since what it captured
        // may be gone afterwards.
        map->setEntered({});
    });
    stage().pop();
    stage().pop();   // once too often: the last one stays
    EXPECT_TRUE(level->isOnStage());
    runner.step();
    EXPECT_EQ(stage().scene(), map);
    EXPECT_EQ(entered, 1);
    EXPECT_THAT(take(), ElementsAre("exit level", "enter map", "draw", "end level"));

    // Unlike push, run keeps nothing beneath the new scene, so the map ends.
    stage().run(TestScene::create(log, "next"));
    runner.step();
    EXPECT_THAT(take(), ElementsAre("exit map", "enter next", "draw", "end map"));
}

TEST_F(FrameTest, coveredScenesGoOnWhereTheyWere) {
    stage().run(TestScene::create(log, "map"));
    Scene* map = stage().scene();
    bool arrived = false;
    map->run(act::sequence(act::delay(0.5f), act::call([&] { arrived = true; })));
    runner.run(0.4f);
    stage().push(Scene::create());
    // These 5 seconds do not count for the covered map: its delay still has 0.1 of its 0.5 seconds
    // to go.
    runner.run(5);
    EXPECT_FALSE(arrived);
    stage().pop();
    runner.run(0.2f);
    EXPECT_TRUE(arrived);
}

TEST_F(FrameTest, leavesNothingBehind) {
    stage().run(Scene::create());
    runner.step();
    // Taken after a step, with just the bare scene there, to have something to compare with.
    const Runner::Counts before = runner.counts();
    Scene* scene = Scene::create();
    Node* node = Node::create();
    scene->add(node);
    node->run(act::repeatForever(act::rotateTo(1, 90)));
    node->every("key", 1, [](float) {});
    node->updateEachFrame();
    TouchListener::create(node, true);
    events().listen(
        kNews, [] {}, node);
    stage().push(scene);
    runner.run(0.1f);
    // Shows that the counts do notice these things. Without it, the last check could pass for
    // nothing.
    EXPECT_NE(runner.counts(), before);
    stage().pop();
    runner.step();
    EXPECT_EQ(runner.counts(), before);
}

// The single object is made without arguments, so it finds the log through this pointer. It must
// be set before that object ends.
std::vector<std::string>* endings = nullptr;

struct ProcessWide {
    ~ProcessWide() { endings->push_back("single object"); }
};

// Something that one thread reaches and another waits for.
class Milestone {
public:
    // May be called once; a second set_value would throw.
    void reach() { _promise.set_value(); }
    // Gives up after 5 seconds, so a wrong order shows as a failed check and not as a test that
    // hangs.
    void await() { _future.wait_for(std::chrono::seconds(5)); }

private:
    std::promise<void> _promise;
    // Made from _promise, which therefore has to be declared before it.
    std::future<void> _future = _promise.get_future();
};

// What runs last may still use what ends after it.
TEST(EndTest, endsEverythingInOrder) {
    class Game : public Application {
    public:
        ~Game() override { endings->push_back("application"); }
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override {}
        void applicationWillEnterForeground() override {}
    };
    struct Last : Ref {
        explicit Last(Milestone& gone) : gone(gone) {}
        ~Last() override { gone.reach(); }
        Milestone& gone;
    };
    const TempFolder folder;
    std::vector<std::string> log;
    endings = &log;
    Milestone jobRuns, pictureRuns, sceneGone, jobDone;
    {
        Runner runner({.graphics = false, .waitForWork = false});
        runner.launch(std::make_unique<Game>());
        stage().run(TestScene::create(log, "scene"));
        // The scene holds this object, so its end tells the job that the scene is gone.
        stage().scene()->setUserObject(RefPtr<Last>::adopt(new Last(sceneGone)));
        stage().push(TestScene::create(log, "cover"));
        runner.step();
        Single<ProcessWide>::get();

        // A job and an image worker are in the middle of their work when the end comes.
        const auto job = [&] {
            jobRuns.reach();
            // A chain of waiting: the job goes on when the scene has ended, the picture when the
            // job is done. It fixes the order of the words, and keeps two threads from writing to
            // the log at once.
            sceneGone.await();
            log.push_back("job");
            jobDone.reach();
        };
        const auto decode = [&](const std::string&, Bytes&) {
            pictureRuns.reach();
            jobDone.await();
            log.push_back("picture");
        };
        // The second function is what would follow on the job. With the engine ending, it must not
        // be called, nor the one for the picture below.
        tasks().add(Queue::other, job, [&log] { log.push_back("never"); });
        files().setHooks({.decode = decode});
        textures().addImageAsync(folder.write("a.png", "no picture"), [&log](Texture*) { log.push_back("never"); });
        jobRuns.await();
        pictureRuns.await();
        // Both threads are waiting at this point, so nobody else is writing to the log.
        log.clear();
    }
    // No "exit scene" here: it left the stage when the cover came.
    EXPECT_THAT(log,
                ElementsAre("application", "exit cover", "end cover", "end scene", "job", "picture", "single object"));
}

TEST_F(FrameTest, standsStillInTheBackground) {
    class Game : public Application {
    public:
        explicit Game(std::vector<std::string>& log) : _log(log) {}
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override { _log.push_back("background"); }
        void applicationWillEnterForeground() override { _log.push_back("foreground"); }

    private:
        std::vector<std::string>& _log;
    };
    ASSERT_TRUE(runner.launch(std::make_unique<Game>(log)));
    events().listen(kAppEnterBackground, [this] { log.push_back("event"); });
    runOnEngineThread([this] { log.push_back("handed over"); });
    runner.enterBackground();
    // In the background no frame runs, so the job handed over stays where it is until the game is
    // back.
    runner.run(1);
    EXPECT_THAT(take(), ElementsAre("event", "background"));
    runner.enterForeground();
    runner.step();
    EXPECT_THAT(take(), ElementsAre("foreground", "handed over"));
}

TEST_F(FrameTest, forgetsTheFingerThatLeftWithTheGame) {
    stage().run(Scene::create());
    TouchListener::create(stage().scene(), true)->began = [this](Touch*, TouchEvent*) {
        log.push_back("touch");
        return true;
    };
    runner.step();
    runner.touchDown(0, {10, 10});
    // The touch has not been delivered yet and is dropped with the finger. The same finger can
    // then touch anew.
    runner.enterBackground();
    runner.enterForeground();
    runner.step();
    EXPECT_THAT(take(), IsEmpty());
    runner.tap({10, 10});
    EXPECT_THAT(take(), ElementsAre("touch"));
}

TEST_F(FrameTest, oneSideOfTheDesignFillsTheWindow) {
    stage().setWindow({1000, 2000}, false);
    EXPECT_EQ(stage().getVisibleSize(), Size(1000, 2000));
    stage().setDesignSize({500, 800}, Fit::width);
    // 1000 / 500 makes a scale of 2, and 2000 / 2 = 1000 is the visible height. With Fit::height
    // the scale is 2000 / 800 = 2.5 and the width 1000 / 2.5 = 400.
    EXPECT_EQ(stage().getVisibleSize(), Size(500, 1000));
    // Window pixels count from the top and points from the bottom.
    EXPECT_EQ(stage().toPoints({0, 2000}), Vec2(0, 0));
    stage().setDesignSize({500, 800}, Fit::height);
    EXPECT_EQ(stage().getVisibleSize(), Size(400, 800));
    // A point of the stage falls on its pixel.
    const Mat4& projection = stage().getProjection();
    // The last row of the matrix gives w, by which a perspective projection has to be divided. A
    // quarter of the width is 0.25 * 2 - 1 = -0.5, three quarters of the height 0.5.
    const float w = projection.m[3] * 100 + projection.m[7] * 600 + projection.m[15];
    const Vec2 clip = projection.transformPoint(Vec2(100, 600)) / w;
    EXPECT_NEAR(clip.x, -0.5f, 1e-5);
    EXPECT_NEAR(clip.y, 0.5f, 1e-5);
}

}   // namespace

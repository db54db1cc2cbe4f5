/*
 * Plays four sample stories to their ends on a small stage and checks that each one ends properly,
 * whatever is taken away beforehand or happens meanwhile. `Evening::watch` is the core: it starts
 * a story, runs the engine in half seconds while tapping on, then reads the outcome from the notes
 * that the `Troupe` callbacks leave. One test plays undisturbed, a parameterised one removes
 * something first, one interferes at each beat, and the last destroys the theatre in mid-story.
 * Notes pile up over an evening, so a story can be watched just once in each.
 */
#include "engine/base/Log.h"
#include "tests/base_story/Audience.h"
#include "tests/base_story/Theatre.h"
#include "tests/zyream/SceneFile.h"

#include <gmock/gmock.h>

namespace base_story {
namespace {

using testing::Contains;
using testing::IsEmpty;

constexpr const char* kStories[] = {"s_open", "s_sofa", "s_plant", "s_party"};

// A theatre whose player taps on whenever a dialogue is there.
class Evening : public Theatre {
public:
    // The sink is set after `logged` has been built, as members are made in the order of their
    // declaration. The theatre's own start comes earlier still, so its log lines are not
    // collected.
    Evening() : _oldSink(engine::setLogSink([this](const std::string& line) { logged.push_back(line); })) {
        robot::learnNames();
    }
    // The sink holds `this`, so it must be gone before `logged` is destroyed; the base classes end
    // after that.
    ~Evening() override { engine::setLogSink(_oldSink); }

    // Whether the story has succeeded. `meanwhile` gets the number of each half second.
    bool watch(const std::string& story, const std::function<void(int)>& meanwhile = {}) {
        play(story);
        // 1200 beats of half a second give a story up to 600 seconds of game time. One that hangs
        // leaves the loop all the same and fails the `isPlaying` check below.
        for (int beat = 0; beat < 1200 && stories().isPlaying(); ++beat) {
            if (meanwhile) meanwhile(beat);
            runner.run(0.5f);
            audience::tap("next");
        }
        runner.run(0.1f);

        // `noted` is not emptied here, so the counts cover the whole evening: just one of the two
        // outcomes must have been noted, and just once.
        const auto successes = std::ranges::count(noted, story + " succeeded");
        EXPECT_FALSE(stories().isPlaying());
        EXPECT_EQ(successes + std::ranges::count(noted, story + " failed"), 1);
        // `top` is null where a test has taken it away.
        EXPECT_TRUE(!top || top->getChildren().empty()) << "something covers the map";
        EXPECT_THAT(busyPeople, IsEmpty());
        EXPECT_EQ(engine::scheduler().getTimeScale(), 1);
        return successes == 1;
    }

    std::vector<std::string> logged;

private:
    engine::LogSink _oldSink;
};

TEST(SampleStories, playToTheirEndsAndFindAllThatTheyName) {
    Evening evening;
    for (const char* story : kStories) EXPECT_TRUE(evening.watch(story)) << story;
    // Gives late log lines and the last bubbles time to come and go before the checks.
    evening.runner.run(12);
    EXPECT_THAT(evening.logged, IsEmpty());
    for (const char* note : {"sofa SELECT2", "plant SELECT2", "music SELECT2", "用户取名", "显示地图UI"})
        EXPECT_THAT(evening.noted, Contains(note));
    for (const auto& [name, person] : evening.people) EXPECT_TRUE(person->getChildren().empty()) << name;
}

// A scene file that can be read and has nothing in it: no sequence, no script, no member.
std::string bareScene() {
    return SceneFile().bytes();
}

struct Cut {
    // Becomes part of the test's name, so it must be unique and consist of letters, digits or
    // underscores.
    const char* what;
    void (*make)(Evening&);
    std::vector<std::string> failing = {};   // all other stories succeed
};

// Where an entry pairs an empty file with a bare scene, one run covers both a file without content
// and one that loads but lacks what is looked up in it.
const Cut kCuts[] = {
    {"people", [](Evening& e) { e.people.clear(); }},
    {"ways", [](Evening& e) { e.areWaysBlocked = true; }},
    {"answers", [](Evening& e) { e.forgetsCallbacks = true; }},
    {"things", [](Evening& e) { e.things.clear(); }, {"s_sofa", "s_plant", "s_party"}},
    {"map", [](Evening& e) { e.map = nullptr; }},
    {"top", [](Evening& e) { e.top = nullptr; }, {"s_plant", "s_party"}},
    {"texts", [](Evening& e) { e.texts.clear(); }},
    {"cameraRates", [](Evening& e) { e.write("镜头数据配置.pb", "damaged"); }},
    {"peoplesEvents", [](Evening& e) { e.write("角色事件配置.pb", ""); }},
    {"portraitTable", [](Evening& e) { e.write("人物立绘配置.pb", ""); }},
    {"animationTable", [](Evening& e) { e.write("模版动画配置.pb", ""); }, {"s_plant", "s_party"}},
    {"pictures", [](Evening& e) { e.write("对话.plist", ""), e.write("对话.webp", ""); }},
    {"portraits", [](Evening& e) { e.write("立绘_mary.zyream", ""), e.write("立绘_jack.zyream", bareScene()); }},
    {"dialogueScene", [](Evening& e) { e.write("对话总.zyream", ""); }},
    {"dialogueScripts", [](Evening& e) { e.write("对话总.zyream", bareScene()); }},
    {"dialoguePlaces",
     [](Evening& e) { e.write("dialogPlaceLeft.zyream", ""), e.write("dialogPlaceRight.zyream", bareScene()); }},
    {"dialogueEnds", [](Evening& e) { e.write("dialogTellOne.xml", ""); }},
    {"bubbles", [](Evening& e) { e.write("人物气泡-文字对话.zyream", ""), e.write("emoji.zyream", bareScene()); }},
    {"cutSceneScripts", [](Evening& e) { e.write("黑屏文字.zyream", bareScene()); }},
};

class StoriesWithout : public testing::TestWithParam<Cut> {};

// The cut is made once and lasts for all four stories. With "things", for example, `s_open` is
// counted 0 times in `failing` and must succeed, while `s_sofa` is counted once and must fail.
// Either way `watch` insists that the story is over and that nobody is left busy.
TEST_P(StoriesWithout, lockNobodyIn) {
    Evening evening;
    GetParam().make(evening);
    for (const char* story : kStories) {
        SCOPED_TRACE(story);
        EXPECT_EQ(evening.watch(story), std::ranges::count(GetParam().failing, story) == 0);
    }
}

INSTANTIATE_TEST_SUITE_P(, StoriesWithout, testing::ValuesIn(kCuts), [](const auto& cut) { return cut.param.what; });

TEST(SampleStories, endWhateverHappensInTheirMiddle) {
    struct Mishap {
        const char* what;
        void (*happen)(Evening&);
    };
    for (const Mishap& mishap : {
             Mishap{"a skip", [](Evening&) { audience::tap("skip"); }},
             Mishap{"the map's actions are halted", [](Evening& e) { e.map->haltAll(); }},
             Mishap{"all windows are closed", [](Evening& e) { e.top->clear(); }},
             Mishap{"a while in the background",
                    [](Evening& e) { e.runner.enterBackground(), e.runner.step(60), e.runner.enterForeground(); }},
             Mishap{"a level covers the map",
                    [](Evening& e) {
                        engine::stage().push(engine::Scene::create());
                        e.runner.run(1);
                        engine::stage().pop();
                    }},
         }) {
        Evening evening;
        for (const char* story : kStories) {
            SCOPED_TRACE(std::string(story) + ": " + mishap.what);
            // The mishap strikes before every half second, the very first included, and not at one
            // chosen moment. The story must still succeed.
            EXPECT_TRUE(evening.watch(story, [&](int) { mishap.happen(evening); }));
        }
    }
}

TEST(SampleStories, mayBeCutOffByTheEndOfTheGame) {
    for (const char* story : kStories) {
        for (const float seconds : {0.3f, 2.f, 5.f}) {
            // Counted before the theatre exists, so whatever the engine and the story create must
            // be gone once the inner block has destroyed it.
            const int nodes = engine::Node::countLive();
            {
                Theatre theatre;
                theatre.play(story);
                theatre.runner.run(seconds);
            }
            EXPECT_EQ(engine::Node::countLive(), nodes) << story << " after " << seconds;
        }
    }
}

}   // namespace
}   // namespace base_story

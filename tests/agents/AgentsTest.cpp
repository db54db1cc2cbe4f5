#include "engine/app/Runner.h"
#include "game/zyr_utils/agents/ZUBehaviacTree.h"
#include "game/zyr_utils/agents/ZUBehaviacTreeFactory.h"
#include "game/zyream/script/BTManger.h"
#include "game/zyream/script/ZyrBehaviorLoader.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

using behaviac::AgentMeta;
using zyrutils::ZUBehaviacTree;

namespace {

// Its tree is one errand, which takes until the test answers it.
struct Courier : ZUBehaviacTree {
    ~Courier() override { ++gone; }
    behaviac::EBTStatus errand() {
        ++ticks;
        if (inside) inside();
        return _runIntervalAction("errand", [this](Done done) { answer = std::move(done); });
    }

    int ticks = 0;
    Done answer;
    std::function<void()> inside;
    static inline int gone = 0;
};

int descriptions = 0;
void describeCourier() {
    ++descriptions;
    AgentMeta::describe<Courier>("Courier", 1).RegisterMethod("errand", &Courier::errand);
}
void nothing() {}

class Agents : public testing::Test {
protected:
    void SetUp() override {
        assets.write("errand.xml", R"(<tree agent="Courier"><call name="errand"/></tree>)");
        runner = std::make_unique<engine::Runner>(engine::StartOptions{.graphics = false, .assets = assets.path()});
        BTManger::getInstance()->startGame();
        behaviac::ZyrBehaviorLoader::getInstance();
        behaviac::TryStart();   // the kind comes late, and again in each test
        behaviac::ZyrBehaviorLoader::getInstance()->addAgentMeta(describeCourier, nothing, nothing);
        Courier::gone = 0;
    }

    Courier* courier() {
        auto* made = behaviac::Agent::Create<Courier>();
        EXPECT_TRUE(made->loadBt("errand.xml"));
        return made;
    }
    ZUBehaviacTree::Done note(const char* who) {
        return [this, who](bool success) { ends += who + std::string(success ? "+ " : "- "); };
    }
    void frames(int count) { runner->run(float(count) / 60); }

    TempFolder assets;
    std::unique_ptr<engine::Runner> runner;
    std::string ends;
};

TEST_F(Agents, areDescribedOnceHoweverOftenAndLateTheyCome) {
    behaviac::ZyrBehaviorLoader::getInstance()->addAgentMeta(describeCourier, nothing, nothing);
    EXPECT_EQ(descriptions, 1);
}

TEST_F(Agents, tickAtOnceThenEachFrameAndTellTheNewestCaller) {
    Courier* agent = courier();
    agent->runBehaviacTree({}, note("old"));
    EXPECT_EQ(agent->ticks, 1);
    agent->runBehaviacTree({}, note("new"), true);
    frames(2);
    const int before = agent->ticks;
    frames(3);
    EXPECT_EQ(agent->ticks, before + 3);
    agent->answer(false);
    frames(3);
    EXPECT_EQ(ends, "new- ");
    EXPECT_EQ(Courier::gone, 1);
}

TEST_F(Agents, failAtOnceWithoutATree) {
    auto* agent = behaviac::Agent::Create<Courier>();
    EXPECT_FALSE(agent->loadBt("missing"));
    agent->runBehaviacTree({}, note("run"), true);
    EXPECT_EQ(ends, "run- ");
    frames(2);
    EXPECT_EQ(Courier::gone, 1);
}

TEST_F(Agents, mayStartAgainFromTheirCallback) {
    Courier* agent = courier();
    const auto again = [&](bool) { agent->runBehaviacTree({}, note("second"), true); };
    agent->runBehaviacTree({}, again, true);
    const ZUBehaviacTree::Done first = agent->answer;
    first(true);
    frames(3);
    ASSERT_EQ(Courier::gone, 0);
    first(false);   // once more, and too late
    frames(1);
    EXPECT_TRUE(agent->isRunning());
    agent->answer(true);
    frames(2);
    EXPECT_EQ(ends, "second+ ");
    EXPECT_EQ(Courier::gone, 1);
}

TEST_F(Agents, mayEndThemselvesAndOthersInATick) {
    Courier *first = courier(), *second = courier();
    first->runBehaviacTree({}, note("first"));
    second->runBehaviacTree({}, note("second"));
    const ZUBehaviacTree::Done late = second->answer;
    first->answer(true);
    first->inside = [&] {
        first->destroy_();
        second->destroy_();
    };
    frames(4);
    late(true);
    frames(1);
    EXPECT_EQ(ends, "");
    EXPECT_EQ(Courier::gone, 2);
}

TEST_F(Agents, comeFromTheFirstCreatorOfAName) {
    auto* factory = zyrutils::ZUBehaviacTreeFactory::getInstance();
    Courier* agent = courier();
    factory->registerBehaviacTreeCreator("post", [agent] { return agent; });
    factory->registerBehaviacTreeCreator("post", [] { return nullptr; });
    EXPECT_EQ(factory->createBehaviacTree("post"), agent);
    EXPECT_EQ(factory->createBehaviacTree("milk"), nullptr);
    agent->destroy_();
}

}   // namespace

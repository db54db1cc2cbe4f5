/*
 * Plays baked animations on ZyrBakeNode and checks where the head is, what is drawn and what
 * listeners hear. The Puppet fixture supplies the skeleton, its baked file and a screen whose
 * runner moves time only when told to. Tests take positions from headOf or getSpeechPos, and judge
 * drawing by comparing pictures or counting the vertices of the last frame. Hence a step of 0
 * comes before a picture or a count: it draws the present state without moving time. The walk
 * moves the head 30 units a second at height 40, and the jump ends with it at height 60, which
 * many expected numbers rest on.
 */
#include "engine/nodes/Layer.h"
#include "game/skeletal_bake/CommandBuff.h"
#include "game/skeletal_bake/ZyrMixAnimationBakeModel.h"
#include "tests/skeletal_bake/Puppet.h"
#include "tests/support/Golden.h"

#include <set>

using namespace engine;
using ::testing::ElementsAre;

namespace {

using Told = std::vector<std::pair<std::string, int>>;

}   // namespace

TEST_F(Puppet, looksLikeItsSkeletonAtAnyTime) {
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    skeleton->setPosition(30, 10);
    screen.scene->add(skeleton);
    ZyrBakeNode* baked = add();
    // Baked frames lie 1/30 s apart, so 0.1 s falls on frame 3 but 0.25 s on 7.5. Times in between
    // check that the node blends two frames as the skeleton would.
    for (const float seconds : {0.f, 0.1f, 0.25f, 0.5f, 0.55f, 0.7f, 0.9f, 1.f}) {
        SCOPED_TRACE(seconds);
        skeleton->play(0, "walk", false)->setTime(seconds);
        skeleton->update(0);
        skeleton->setVisible(true);
        baked->setVisible(false);
        screen.runner.step(0);
        // The reference keeps this picture while the next step draws the baked node in the
        // skeleton's place.
        const RefPtr<Image> wanted = screen.runner.picture();
        baked->setBakeFrame({"walk", seconds, false});
        skeleton->setVisible(false);
        baked->setVisible(true);
        screen.runner.step(0);
        EXPECT_TRUE(golden::same(screen.runner.picture(), wanted));
        EXPECT_NEAR(headOf(baked).x, seconds * 30, 0.01f);
    }
}

TEST_F(Puppet, movesOnEvenlyAndStartsAgain) {
    ZyrBakeNode* node = add();
    node->playAnimation("walk", true);
    EXPECT_EQ(headOf(node), Vec2(0, 40));
    for (int sixtieths = 1; sixtieths <= 130; ++sixtieths) {
        screen.runner.step(1 / 60.f);
        // Each step moves the head half a unit, and after 60 steps it is back at 0. At step 70,
        // for example, x is 10 / 2 = 5. The 130 steps pass the end twice.
        EXPECT_NEAR(node->getSpeechPos().x, float(sixtieths % 60) / 2, 0.01f) << sixtieths;
    }
    // The duration counts all 31 frames, one more than the 30 steps between them, so it is longer
    // than the second after which playing starts again.
    EXPECT_FLOAT_EQ(node->getAnimDuration("walk"), 31 / 30.f);
    EXPECT_THAT(node->getAnimations(), ElementsAre("bow", "jump", "slide", "walk"));

    node->setFlipX(true);
    node->setBakeFrame({"walk", 0.5f, true});
    EXPECT_EQ(headOf(node), Vec2(-15, 40));
    // 1.5 s are 45 frames; less one round of 31 that leaves frame 14, and the flip turns its x
    // into -14.
    node->setBakeFrame({"walk", 1.5f, true});
    EXPECT_NEAR(headOf(node).x, -14, 0.01f);   // 31 frames, once round
}

TEST_F(Puppet, tellsItsStates) {
    ZyrBakeNode* node = add();
    Told told;
    node->setZBNListener([&](const std::string& name, ZBN_STATE state) { told.emplace_back(name, state); });
    EXPECT_FALSE(node->pauseCurrentAnimation());

    node->playAnimation("walk", false);
    screen.runner.run(0.5f);
    EXPECT_TRUE(node->pauseCurrentAnimation());
    const Vec2 there = headOf(node);
    screen.runner.run(0.5f);
    EXPECT_EQ(headOf(node), there);
    EXPECT_TRUE(node->resumeCurrentAnimation());
    // Starting another animation over one that is still under way tells ZBN_STOP for the old one.
    // The stop after the finish returns false and tells nothing, so the list below ends with
    // ZBN_FINISH.
    node->playAnimation("jump", false);
    screen.runner.run(2);
    EXPECT_TRUE(node->IscurrentAnimationFinished());
    EXPECT_FALSE(node->stopCurrentAnimation());
    EXPECT_EQ(headOf(node), Vec2(0, 60)) << "the last picture stays";
    EXPECT_EQ(told, (Told{{"walk", ZBN_PAUSE}, {"walk", ZBN_RESUME}, {"walk", ZBN_STOP}, {"jump", ZBN_FINISH}}));

    // A listener may start the next one, or take the figure away.
    node->setZBNListener([&](const std::string&, ZBN_STATE) {
        // The listener replaces itself while it is running and goes on to use what it captured, so
        // the replaced one has to outlive its own call. The second one then removes the node from
        // inside the node's own callback.
        node->setZBNListener([&](const std::string&, ZBN_STATE) { node->leave(); });
        node->playAnimation("jump", false);
    });
    node->playAnimation("jump", false);
    screen.runner.run(2);
    EXPECT_EQ(screen.scene->getChildren().size(), 0u);
}

TEST_F(Puppet, tellsEventsOfTheAnimationThatPlays) {
    ZyrBakeNode* node = add();
    std::vector<std::string> events;
    node->setEventCallBack([&](const std::string& name) { events.push_back(name); });
    node->playAnimation("walk", true);
    screen.runner.run(0.4f);
    EXPECT_THAT(events, ElementsAre("left"));
    // At 0.4 s the walk has not reached "right". The jump cuts it off, so that event is never
    // told.
    node->playAnimation("jump", false);
    screen.runner.run(1);
    EXPECT_THAT(events, ElementsAre("left", "up"));
    node->playAnimation("walk", false);
    screen.runner.run(1);
    EXPECT_THAT(events, ElementsAre("left", "up", "left", "right"));

    events.clear();
    node->playAnimation("walk", true);
    // The second round gets only 0.8 s, which is enough for both of its events.
    screen.runner.run(1.8f);
    EXPECT_THAT(events, ElementsAre("left", "right", "left", "right"));

    // In each round, also at its very end, and when another animation leads over to it.
    events.clear();
    node->playAnimation("jump", true);
    screen.runner.run(0.2f);
    EXPECT_TRUE(node->playMixAnimation("slide", true, 0.2f));
    // The way over takes 0.2 s of these 3.5 s, and in the rest the slide comes to its end three
    // times.
    screen.runner.run(3.5f);
    EXPECT_THAT(events, ElementsAre("there", "there", "there"));

    // What a listener starts in between never comes to play.
    node->playAnimation("slide", true);
    node->setZBNListener([&](const std::string&, ZBN_STATE) {
        // Without this the walk started below would call the same listener again. The order is:
        // the jump stops the slide, the listener starts the walk, and then the jump goes on and
        // replaces it, so "left" is never heard.
        node->setZBNListener({});
        node->playAnimation("walk", true);
    });
    events.clear();
    node->playAnimation("jump", false);
    screen.runner.run(1);
    EXPECT_THAT(events, ElementsAre("up"));

    node->playAnimation("jump", false);
    // handleEvent takes the place of the callback set before. The first "up" below is left over
    // from the last run, and the new jump adds only the second entry.
    node->handleEvent([&](const std::string& name) { events.push_back("another hears " + name); });
    screen.runner.run(1);
    EXPECT_THAT(events, ElementsAre("up", "another hears up"));
}

TEST_F(Puppet, goesOverToTheNextAnimationSoftly) {
    ZyrBakeNode* node = add();
    Told told;
    node->playAnimation("slide", true);
    screen.runner.run(0.4f);
    const Vec2 start = headOf(node);
    node->setZBNListener([&](const std::string& name, ZBN_STATE state) { told.emplace_back(name, state); });
    EXPECT_TRUE(node->playMixAnimation("jump", false, 0.2f));
    // A second way is refused while the first is under way, and the figure goes on towards the
    // jump.
    EXPECT_FALSE(node->playMixAnimation("slide", false, 0.2f)) << "one way at a time";
    EXPECT_EQ(headOf(node), start) << "it begins where the figure is";
    screen.runner.run(0.1f);
    const Vec2 half = node->getSpeechPos();
    // After 0.1 s of 0.2 s the head is halfway from the slide to the first pose of the jump: x is
    // half of what it was, and y is (40 + 60) / 2 = 50.
    EXPECT_NEAR(half.x, start.x / 2, 0.1f);
    EXPECT_NEAR(half.y, 50, 0.1f);
    EXPECT_TRUE(told.empty());
    screen.runner.run(0.2f);
    // The end of the way is told with an empty name, and no ZBN_STOP is told for the slide that
    // was left.
    EXPECT_EQ(told, (Told{{"", ZBN_MIX_FINISH}}));
    EXPECT_EQ(headOf(node), Vec2(0, 60));

    for (const auto& [other, canMix] : {std::pair{"jump", true}, {"walk", false}, {"unknown", false}})
        EXPECT_EQ(ZyrMixAnimationBakeModel::animationCanbeMix("slide", other, "puppet"), canMix) << other;
    // Without time, the same parts, or an animation to go to, the next one comes at once.
    EXPECT_TRUE(node->playMixAnimation("slide", true, 0));
    EXPECT_EQ(headOf(node), Vec2(0, 40));
    EXPECT_TRUE(node->playMixAnimation("jump", true, 0));
    // These calls return true although nothing is mixed: the result tells that the animation was
    // taken, not that there is a way to it.
    EXPECT_TRUE(node->playMixAnimation("walk", true, 1));
    EXPECT_EQ(headOf(node), Vec2(0, 40));
    EXPECT_TRUE(node->playMixAnimation("unknown", true, 1));
    screen.runner.run(0.1f);
    EXPECT_TRUE(node->playMixAnimation("walk", true, 1));
    EXPECT_EQ(headOf(node), Vec2(0, 40));
}

TEST_F(Puppet, showsOnTheWayWhatItsPosesShow) {
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    ZyrBakeNode* node = add();
    const auto picture = [&] {
        screen.runner.step(0);
        return screen.runner.picture();
    };
    node->playAnimation("bow", true);
    const RefPtr<Image> pose = picture();
    // Both ends of this way are the same pose, so its first picture must match the pose itself.
    EXPECT_TRUE(node->playMixAnimation("bow", true, 0.2f));
    EXPECT_TRUE(golden::same(picture(), pose, {.share = 0}));
}

TEST_F(Puppet, followsABoneOfItsFather) {
    ZyrBakeNode *legs = add(), *chest = add();
    legs->playAnimation("walk", true);
    chest->playAnimation("jump", true);
    chest->addFatherNodeBindMove("head", legs);
    chest->setDisPos({0, 5});
    screen.runner.run(0.5f);
    screen.runner.step(0);
    EXPECT_NEAR(chest->getSpeechPos().x, legs->getSpeechPos().x, 0.01f);
    EXPECT_GT(chest->getSpeechPos().x, 10);
    // The jump's own height of 60 plus the offset of 5.
    EXPECT_EQ(chest->getSpeechPos().y, 65);

    // The father leaves while the bond still stands, so the follower has to notice that it is gone
    // and return to its own place.
    legs->leave();
    screen.runner.run(0.1f);
    EXPECT_EQ(headOf(chest), Vec2(0, 60)) << "a father that is gone holds nobody";
}

TEST_F(Puppet, carriesAnotherFigureBehindASlot) {
    ZyrBakeNode *host = add(), *carried = add();
    const auto drawn = [&] {
        screen.runner.step(0);
        return renderer().countVertices();
    };
    host->playAnimation("jump", true);
    // The carried node plays nothing yet, so this counts the host alone. Once the carried one
    // slides it adds as many vertices again, hence 2 * alone.
    const int alone = drawn();
    host->addAttachNodeBeforeSlot("body", carried);
    carried->addAttachNodeBeforeSlot("body", host);   // never in a ring
    carried->playAnimation("slide", true);
    carried->_stopSelfDraw();
    EXPECT_EQ(drawn(), 2 * alone) << "at once";
    host->playAnimation("jump", true);
    EXPECT_EQ(drawn(), 2 * alone);
    screen.runner.run(0.5f);
    EXPECT_GT(carried->getSpeechPos().x, 10) << "the host moves it, too";

    for (const bool all : {true, false}) {
        if (all)
            host->removeAllAttachNode();
        else
            host->removeAttachNode("body");
        // With the host hidden, only a carried node that has been let go can still draw. That
        // shows that removing it also takes back _stopSelfDraw.
        host->setVisible(false);
        EXPECT_EQ(drawn(), alone) << "it draws itself again";
        host->setVisible(true);
        // The second round needs it attached again, and so does the check after the loop, where
        // the carried node leaves while it still hangs on its host.
        host->addAttachNodeBeforeSlot("body", carried);
    }
    host->playAnimation("jump", true);
    carried->leave();
    screen.runner.run(0.1f);
    EXPECT_EQ(drawn(), alone);
}

TEST_F(Puppet, isDrawnWholeWhenACarriedFiguresListenerPlaysOnIt) {
    ZyrBakeNode *host = add(), *carried = add();
    host->playAnimation("jump", true);
    host->addAttachNodeBeforeSlot("slot_duihua", carried);
    host->stopAutoDraw();
    screen.runner.step(0);
    const int alone = renderer().countVertices();

    carried->playAnimation("jump", false);
    carried->_stopSelfDraw();
    // Frame 1000 lies beyond the end, so the finish is told while the host is drawing. The
    // listener then switches that host to an animation that doesn't exist, and the count of 0
    // shows that no part of the jump is left in the frame.
    carried->updateRealCurrentBakeFrame(1000);   // its end is found when it is first drawn
    carried->setZBNListener([&](const std::string&, ZBN_STATE) { host->switchAnimation("unknown", true); });
    screen.runner.step(0);
    EXPECT_GT(alone, 0);
    EXPECT_EQ(renderer().countVertices(), 0);
}

TEST_F(Puppet, knowsWhereItSpeaksWithoutBeingDrawn) {
    ZyrBakeNode* node = add();
    node->setPosition(5000, 0);
    node->setFlipX(true);
    node->playAnimation("slide", true);
    EXPECT_EQ(node->getSpeechPos(), Vec2(0, 40));
    screen.runner.run(0.5f);
    EXPECT_NEAR(node->getSpeechPos().x, -15, 0.6f);
}

TEST_F(Puppet, fadesWithItsNodeAndRestsOffScreen) {
    screen.scene->add(ColorLayer::create({0, 0, 0, 255}));
    ZyrBakeNode* node = add();
    node->playAnimation("jump", true);
    const auto brightness = [&] {
        screen.runner.step(0);
        int64_t sum = 0;
        for (const uint8_t value : screen.runner.picture()->getPixels()) sum += value;
        return sum;
    };
    const int64_t full = brightness();
    node->setOpacity(0);
    // What the background adds to the sum is taken off on both sides below. An opacity of 128 is
    // 128 / 255, about 0.502, so half the difference fits within 2 percent.
    const int64_t dark = brightness();
    node->setOpacity(128);
    EXPECT_NEAR(double(brightness() - dark), double(full - dark) / 2, double(full - dark) * 0.02);
    node->setOpacity(255);
    EXPECT_EQ(brightness(), full);

    // The jump reaches 9 units to each side. At -109 its right edge is at -100 and it still counts
    // as on screen, so there is a margin around the picture.
    for (const auto& [x, shown] : {std::pair{-109.f, true}, {-200.f, false}, {228.f, true}, {300.f, false}}) {
        node->setPosition(x, 10);
        EXPECT_EQ(node->animationIsInscreen(), shown) << x;
    }
    // x is still 300. Scaled by 20, the 9 units to the left become 180 and reach back to 120.
    node->setScale(20);   // so near that its head reaches far into the picture
    EXPECT_TRUE(node->animationIsInscreen());
}

TEST_F(Puppet, needsAFileAnAnimationAndATexture) {
    ZyrBakeNode* node = ZyrBakeNode::create();
    screen.scene->add(node);
    EXPECT_FALSE(node->playAnimation("walk", true));
    node->setBakeDataFile(folder / "puppet.rb");
    EXPECT_TRUE(node->playAnimation("unknown", true));
    screen.runner.run(0.1f);
    // An unknown animation is accepted once there is a file, but it has no length.
    EXPECT_EQ(node->getAnimDuration("unknown"), 0);
    EXPECT_TRUE(node->playAnimation("walk", true));
    screen.runner.run(0.5f);
    EXPECT_EQ(renderer().countVertices(), 0);
    // Without a texture nothing is drawn, yet the time goes on and the head moves.
    EXPECT_GT(node->getSpeechPos().x, 10);
    node->setTexture(texture);
    screen.runner.step();
    EXPECT_GT(renderer().countVertices(), 0);
}

TEST_F(Puppet, hasDrawCommandsForEveryPart) {
    CommandBuff* commands = CommandBuff::getInstance();
    commands->reset();
    std::set<DrawTriangles*> all;
    // The set drops doubles, so its size shows that no command was handed out twice before a frame
    // was drawn.
    for (int i = 0; i < 10001; ++i) all.insert(commands->nextFreeCommand());
    EXPECT_EQ(all.size(), 10001u);
    EXPECT_EQ(commands->size(), 20001u);
    screen.runner.step();
    EXPECT_TRUE(all.contains(commands->nextFreeCommand())) << "a drawn frame gives them back";
}

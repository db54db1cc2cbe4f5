/*
 * Plays a config on a puppet that is really drawn and checks that two halves act as one person:
 * the speech position goes with the legs, and the second half disappears with them.
 */
#include "engine/render/Renderer.h"
#include "game/base_world/characters/figure/CAnimationPlayer.h"
#include "tests/skeletal_bake/Puppet.h"

using namespace bworld;

namespace {

TEST_F(Puppet, inTwoHalvesKeepsItsUpperBodyOnItsLegs) {
    // "lie" has just an upper entry and so plays as a whole body. "walk" has both halves, whose y
    // values of 6 and 1 differ by 5.
    const engine::RefPtr<CAnimationPlayer> player = CAnimationPlayer::createWith(R"({"spine": "puppet", "timelines": {
        "上半身": {"空闲": {"walk": {"r": {"on": {"tl": "jump", "pos.x": 0, "pos.y": 1}}},
                            "lie": {"r": {"on": {"tl": "jump", "xflip": true}}}}},
        "下半身": {"空闲": {"walk": {"r": {"on": {"tl": "slide", "bone": "head", "slot": "body", "pos.x": 0, "pos.y": 6}}}}}}})",
                                                                                 "");
    RCharacterAni* figure = player->getAnimNode();
    figure->setTexture(texture);
    figure->setPosition(30, 10);
    screen.scene->add(figure);
    const auto show = [&](const char* pose, float seconds) {
        player->play({pose, "空闲", "r", SwitchMode::withTransitions, true}, CareAboutWhat::both, {}, {});
        screen.runner.run(seconds);
        return engine::renderer().countVertices();
    };

    const int whole = show("lie", 0.1f);
    EXPECT_GT(whole, 0);
    EXPECT_EQ(player->getSpeechPos(), engine::Vec2(0, 60));

    EXPECT_EQ(show("walk", 0.75f), 2 * whole);
    EXPECT_NEAR(player->getSpeechPos().x, 22, 1.5f) << "though the upper body has begun anew meanwhile";
    // The 60 of the whole body plus that difference of 5.
    EXPECT_EQ(player->getSpeechPos().y, 65);
    screen.runner.run(0.75f);
    EXPECT_NEAR(player->getSpeechPos().x, 15, 2) << "the legs loop";

    EXPECT_EQ(show("lie", 0.1f), whole) << "no legs are left behind";
}

}   // namespace

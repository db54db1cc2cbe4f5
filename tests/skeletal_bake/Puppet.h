#pragma once

#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/textures/Textures.h"
#include "game/skeletal_bake/ZyrBakeNode.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "samples/baker/Bake.h"
#include "tests/support/Pictures.h"
#include "tests/support/Screen.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

// A figure of three letters that moves in whole points, so that its baked twin can be told to the point: "walk" takes
// it 30 points to the right within a second and back in no time, "jump" shows it 20 points higher, "slide" is like
// "walk" with nothing but an event at its end, and "bow" lowers its head behind the body; its hat comes later.
//
// Its head is the slot for speech bubbles, so a baked figure tells where its head was drawn.
class Puppet : public ::testing::Test {
protected:
    static constexpr const char* kFigure = R"({"size": [40, 60],
        "bones": [{"name": "body", "at": [0, 10]}, {"name": "head", "parent": "body", "at": [0, 30]}],
        "slots": [{"name": "body", "bone": "body", "show": "x"}, {"name": "hat", "bone": "head"},
                  {"name": "slot_duihua", "bone": "head", "show": "x"}, {"name": "mark", "bone": "head"}],
        "skins": {"default": {"body": {"x": {"region": "letter"}}, "slot_duihua": {"x": {"region": "letter"}},
                              "hat": {"x": {"region": "bar", "at": [0, 10]}}}},
        "animations": {
            "walk": {"seconds": 1, "bones": {"body": {"at": [[0, 0, 10], [1, 30, 10]]}},
                     "slots": {"hat": {"show": [[0.5, "x"], [0.8, ""]]},
                               "body": {"color": [[0, 255, 255, 255, 255], [1, 255, 255, 255, 0]]}},
                     "order": [[0.5, ["slot_duihua", "body", "hat", "mark"]]],
                     "events": [[0, "left"], [0.5, "right"]]},
            "jump": {"seconds": 0.5, "bones": {"body": {"at": [[0, 0, 30], [0.5, 0, 30]]}},
                     "events": [[0.3, "up"]]},
            "slide": {"seconds": 1, "bones": {"body": {"at": [[0, 0, 10], [1, 30, 10]]}},
                      "events": [[1, "there"]]},
            "bow": {"seconds": 1, "bones": {"head": {"at": [[0, 0, 8], [1, 0, 8]]}},
                    "slots": {"hat": {"show": [[0.5, "x"]]}},
                    "order": [[0, ["slot_duihua", "body", "hat", "mark"]]]}}})";
    static constexpr const char* kSheet = R"({"pages": [{"image": "letter.png", "regions": {
        "letter": {"rect": [0, 0, 18, 18]}, "bar": {"rect": [2, 0, 14, 2]}}}]})";

    Puppet() : screen(120, 90) {
        engine::files().addSearchPath(folder.path());
        texture = engine::textures().put(pictures::letterF(2), "letter.png");
        texture->setPath("figures/letter.png");
        auto* sheet = engine::SkeletonSheet::parse(kSheet, "puppet.atlas");
        skeleton = engine::SkeletonNode::create(engine::SkeletonData::parse(kFigure, "puppet.skel", sheet));
        samples::bake(skeleton, "puppet");
        EXPECT_TRUE(manage()->endBakeSaveToFile(folder.path()));
        // From now on only the file counts.
        ZyrSpineBakeManage::destoryInstance();
        manage()->loadAnimationFile("puppet", folder.path(), false);
    }

    static ZyrSpineBakeManage* manage() { return ZyrSpineBakeManage::getInstance(); }

    ZyrBakeNode* add() {
        auto* node = ZyrBakeNode::create("puppet");
        node->setTexture(texture);
        node->setPosition(30, 10);
        screen.scene->add(node);
        return node;
    }

    // Where a figure's head is drawn in the next frame, which takes no time.
    engine::Vec2 headOf(const ZyrBakeNode* node) {
        screen.runner.step(0);
        return node->getSpeechPos();
    }

    TempFolder folder;
    Screen screen;
    engine::RefPtr<engine::Texture> texture;
    engine::RefPtr<engine::SkeletonNode> skeleton;
};

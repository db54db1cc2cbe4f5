/*
 * Bakes a small two-bone figure into a file, and plays such a file back on two nodes, one of them
 * bound to bone "b" of the other. Both directions go through the same "baked.rb" in the fast
 * folder, so each run overwrites what the last one left there. The texture is made once and serves
 * the figure as well as both nodes.
 */
#include "tests/broken/Baked.h"

#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/textures/Textures.h"
#include "game/skeletal_bake/ZyrBakeNode.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "samples/baker/Bake.h"
#include "tests/broken/Engine.h"

using namespace engine;

namespace {

// At 0.1 s of "one", halfway through the turn of bone "b", the draw order, the region shown by
// slot "b" and an event all change at the same moment.
constexpr const char* kFigure = R"({"bones": [{"name": "a"}, {"name": "b", "parent": "a", "at": [0, 30]}],
    "slots": [{"name": "a", "bone": "a", "show": "x"}, {"name": "b", "bone": "b", "show": "x"}],
    "skins": {"default": {"a": {"x": {"region": "x"}}, "b": {"x": {"region": "x"}, "y": {"region": "y"}}}},
    "animations": {
        "one": {"seconds": 0.2, "bones": {"b": {"turn": [[0, 0], [0.2, 90]]}}, "order": [[0.1, ["b", "a"]]],
                "slots": {"b": {"show": [[0.1, "y"]], "color": [[0, 255, 0, 0, 255], [0.2, 0, 0, 0, 0]]}},
                "events": [[0.1, "step"]]},
        "two": {"seconds": 0.1, "bones": {"a": {"at": [[0, 0, 0], [0.1, 9, 9]]}}}}})";
constexpr const char* kSheet = R"({"pages": [{"image": "baked.png", "regions": {
    "x": {"rect": [0, 0, 8, 8]}, "y": {"rect": [0, 0, 4, 8]}}}]})";

Texture* picture() {
    static const RefPtr<Texture> texture(textures().put(Image::fromPixels(Bytes(8 * 8 * 4, 255), 8, 8), "baked.png"));
    return texture;
}

}   // namespace

std::vector<Bytes> bakedSamples() {
    theEngine();
    picture();
    auto* skeleton =
        SkeletonNode::create(SkeletonData::parse(kFigure, "baked.skel", SkeletonSheet::parse(kSheet, "baked.atlas")));
    samples::bake(skeleton, "baked");
    ZyrSpineBakeManage::getInstance()->endBakeSaveToFile(fastFolder().path());
    return {files().bytes(fastFolder() / "baked.rb")};
}

void readBaked(ByteSpan bytes) {
    theEngine();
    fastFolder().write("baked.rb", asText(bytes));
    // The manager is a singleton and outlives a call, so it is ended before the new nodes are
    // made. Otherwise data of the previous file could reach this run.
    ZyrSpineBakeManage::destoryInstance();
    const auto node = RefPtr<ZyrBakeNode>(ZyrBakeNode::create());
    const auto follower = RefPtr<ZyrBakeNode>(ZyrBakeNode::create());
    for (ZyrBakeNode* each : {node.get(), follower.get()}) {
        each->setTexture(picture());
        each->setBakeDataFile(fastFolder() / "baked.rb");
    }
    follower->addFatherNodeBindMove("b", node);
    const auto draw = [&](float seconds) {
        // The father comes first in the list, so it has moved before its follower is updated in
        // the same step.
        for (ZyrBakeNode* each : {node.get(), follower.get()}) {
            each->update(seconds);
            each->draw(renderer(), Mat4(), 0);
        }
    };
    std::vector<std::string> names = node->getAnimations();
    // Keeps a file that names thousands of animations from taking forever. With no names the loop
    // below is skipped, so names.front() always has an element.
    names.resize(std::min<size_t>(names.size(), 4));
    for (const std::string& name : names) {
        node->playAnimation(name, true);
        follower->playAnimation(name, false);
        // For an animation of 0.2 s the clock reads 0, 0.01, 0.06, 0.16 and 0.26, which passes its
        // end, and then jumps on by 3 s, many lengths in one step.
        for (const float seconds : {0.f, 0.01f, 0.05f, 0.1f, 0.1f, 3.f}) draw(seconds);
        node->playMixAnimation(names.front(), true, 0.1f);
        for (const float seconds : {0.f, 0.05f, 0.1f}) draw(seconds);
        node->setBakeFrame({name, 7, true});
        draw(0);
    }
}

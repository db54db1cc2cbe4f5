// Opening a screen: a scene file of 500 nodes, 100 of them in ten files inside it, beside the least that it could cost:
// parsing the same files and making the same nodes by hand.

#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "engine/sprites/Sprite.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/SceneFile.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace zyream;

namespace {

// Roots count as nodes too. Each inner file has a root and 9 sprites, the main file a root and
// 399, so 10 x 10 + 400 makes 500.
constexpr int kSubFiles = 10, kNodes = 500, kNodesInSubFile = 10;
constexpr const char* kFrame = "tile.png";

// Puts the sprites directly under the scene's root. parseAndMakeByHand repeats these values in
// code, so a change here belongs there too, or the two benchmarks no longer compare.
void addSprites(SceneFile& scene, int count) {
    for (int i = 0; i < count; ++i) {
        auto& node = scene.add(scene.root(), "QxSprite");
        scene.key(node, "node" + std::to_string(i));
        auto* position = scene.set(node, "position", PropertyKind::Position).mutable_position();
        position->set_x(float(i));
        position->set_y(50);
        position->set_yunit(2);
        // Only x is set; y stays at its default of 0, which matches the {0.5f, 0} set by hand.
        scene.set(node, "anchorPoint", PropertyKind::Point).mutable_vec2()->set_x(0.5f);
        auto* scale = scene.set(node, "scale", PropertyKind::ScaleLock).mutable_vec2();
        scale->set_x(1.5f);
        scale->set_y(1.5f);
        scene.set(node, "rotation", PropertyKind::Degrees).set_floatvalue(10);
        scene.set(node, "visible", PropertyKind::Check).set_boolvalue(true);
        scene.set(node, "opacity", PropertyKind::Byte).set_intvalue(200);
        scene.set(node, "displayFrame", PropertyKind::SpriteFrame)
            .mutable_spriteframe()
            ->set_framename(scene.text(kFrame));
    }
}

// The folder is declared before the runner because the runner's constructor takes its path; in the
// other order it would use a folder not yet built.
struct Screen {
    Screen() : runner({.graphics = false, .assets = folder.path(), .waitForWork = false}) {
        const uint32_t pixel = 0xFFFFFFFF;
        Texture* texture = Texture::fromPixels(&pixel, 1, 1, {1, 1}, true);
        // The scene files refer to this frame by name, so it is registered before any of them is
        // read.
        spriteFrames().put(kFrame, SpriteFrame::create(texture, {0, 0, 1, 1}));

        SceneFile sub;
        addSprites(sub, kNodesInSubFile - 1);
        SceneFile main;
        addSprites(main, kNodes - kSubFiles * kNodesInSubFile - 1);
        for (int i = 0; i < kSubFiles; ++i) {
            const std::string name = "sub" + std::to_string(i);
            main.embed(main.root(), name, name);
            folder.write(name + ".zyream", sub.bytes());
            // Kept in memory as well, eleven with the main file, so that the parsing by hand reads
            // nothing from disk.
            files.push_back(sub.bytes());
        }
        folder.write("main.zyream", main.bytes());
        files.push_back(main.bytes());
        // The member called files hides the function of that name, hence the qualifier.
        engine::files().addSearchPath(folder.path(), true);
    }

    TempFolder folder;
    Runner runner;
    std::vector<std::string> files;
};

void readScreen(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        const auto reader = RefPtr<ZYRReader>::adopt(new ZYRReader(NodeLoaderLibrary::getInstance()));
        if (!reader->readNodeGraphFromFile("main")) return state.SkipWithError("The scene can't be read");
        // No frame runs in this loop, so the release list is emptied by hand. Both benchmarks do
        // it on the clock, which keeps them comparable.
        releaseList::drain();
    }
}
BENCHMARK(readScreen)->Unit(benchmark::kMicrosecond);

void parseAndMakeByHand(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        for (const std::string& bytes : screen.files) {
            // The message is parsed and dropped: the nodes below take their values from constants,
            // so no walk through the properties is in this time.
            ZyreamInfo::ZyrFile file;
            if (!file.ParseFromString(bytes)) return state.SkipWithError("The scene can't be parsed");
        }
        Node* root = Node::create();
        // Starts at 1 because the root is the first of the 500 nodes.
        for (int i = 1; i < kNodes; ++i) {
            Sprite* sprite = Sprite::create();
            sprite->setPosition(float(i), 50);
            sprite->setAnchorPoint({0.5f, 0});
            sprite->setScale(1.5f);
            sprite->setRotation(10);
            sprite->setVisible(true);
            sprite->setOpacity(200);
            sprite->setSpriteFrame(spriteFrames().find(kFrame));
            sprite->setCascadeOpacityEnabled(true);
            root->add(sprite);
        }
        releaseList::drain();
    }
}
BENCHMARK(parseAndMakeByHand)->Unit(benchmark::kMicrosecond);

}   // namespace

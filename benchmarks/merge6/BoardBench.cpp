#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/textures/SpriteFrame.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Texture.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/Constants.h"

using namespace engine;

namespace {

// A level that only lies there.
class StillLevel : public Node, public merge6LevelRoot {
public:
    Node* getLevelNode() override { return this; }
    Node* getRootOutNode() override { return this; }
    int getLevelID() const override { return 30; }
    merge6Board* getM6Board() const override { return nullptr; }
    void setLevelTimeLabelString(std::string) override {}
    void gameOver(bool, int, bool) override {}
    void gameRelive(bool, int) override {}
    void runLevelScript(const std::string&, const Texts&) override {}
    bool runItemScript(const std::string&, const BoolTexts&, const Texts&) override { return false; }
};

// All pictures of the game as parts of one sheet.
void addPictures() {
    Texture* sheet = Texture::fromImage(Image::fromPixels(Bytes(1024 * 1024 * 4, 200), 1024, 1024));
    const auto add = [&](const std::string& name, float width, float height) {
        spriteFrames().put(name, SpriteFrame::create(sheet, Rect(0, 0, width, height)));
    };
    for (int type = 0; type <= 93; ++type)
        for (const char* variant : {"", "_s", "_gray"}) add("tile" + std::to_string(type) + variant + ".png", 120, 220);
    for (const char* shelf : {"1", "4", "5", "6"}) add(std::string("container") + shelf + ".png", 400, 260);
    add("shadowBlank.png", 120, 220);
}

// A frame of a full board with conveyors, while the finger carries a piece across it.
void draggingOnAFullBoard(benchmark::State& state) {
    const LogSink heard = setLogSink([](const std::string&) {});   // without files there is no level and no sound
    StartOptions options;
    options.waitForWork = false;
    options.seed = 1;
    Runner runner(options);
    addPictures();
    stage().run(Scene::create());
    runner.step();
    const RefPtr<StillLevel> level = createRef<StillLevel>();
    stage().scene()->add(level);
    merge6Board* board = merge6Board::create(level, 30, "");
    level->add(board);
    for (int i = 0; i < 30; ++i) runner.step();
    const auto& shelf = board->getContainers()[0];
    int place = 0;
    while (!shelf->getTilePointerByIndex(place)) ++place;
    runner.touchDown(0, shelf->toWorld(shelf->getTilePosition(place) + Vec2(30, 50)));

    FrameTimes times;
    const size_t before = countAllocations();
    int frame = 0;
    for (auto _ : state) {
        runner.touchMove(0, {float(frame * 7 % 600), float(200 + frame * 11 % 800)});
        times.time([&] { runner.step(); });
        ++frame;
    }
    state.counters["allocations"] = double(countAllocations() - before) / double(state.iterations());
    state.counters["draw_calls"] = runner.counts().drawCalls;
    state.counters["nodes"] = runner.counts().nodes;
    times.report(state);
    setLogSink(heard);
}

}   // namespace

BENCHMARK(draggingOnAFullBoard)->Iterations(1000)->Unit(benchmark::kMillisecond)->UseRealTime();

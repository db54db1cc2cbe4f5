#include "tests/support/Pictures.h"
#include "engine/nodes/Layer.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/effects/light/CaptureNode.h"
#include "game/match3/Classes/effects/light/EffectShockWave.h"
#include "game/match3/Classes/outline/GamePalace.h"
#include "tests/match3/DrawnBoard.h"
#include "tests/support/Golden.h"
#include "tests/support/Screen.h"

using namespace engine;

namespace {

StartOptions withSamples() {
    StartOptions options = Screen::options(160, 100);
    options.assets = ASSETS;
    return options;
}

EffectShockWave* waveAt(Vec2 centre, int runs) {
    EffectShockWave* wave = EffectShockWave::createEffectShockWave();
    wave->setCenter(centre);
    wave->setMaxRadius(200);
    wave->setSpeed(1000);
    wave->setShockParam(30, 10, 120);
    wave->setRepeat(runs);
    return wave;
}

}   // namespace

TEST(ShockWave, lastsAThirdOfASecondAndWeakens) {
    const Screen screen(withSamples());
    int ends = 0;
    events().listen(m3::event::kEffectEnd, [&](EffectNode*) { ++ends; });
    const RefPtr<EffectShockWave> wave = waveAt({}, 1);
    for (int frame = 1; frame <= 20; ++frame) wave->update(1 / 60.f);
    EXPECT_NEAR(wave->getShockParam().x, 10, 1);
    EXPECT_TRUE(wave->isEffectEnable());
    wave->update(1 / 60.f);
    EXPECT_FALSE(wave->isEffectEnable());
    EXPECT_EQ(ends, 1);

    EXPECT_FALSE(waveAt({}, 0)->isEffectEnable());
    const RefPtr<EffectShockWave> endless = waveAt({}, -1);
    for (int frame = 0; frame < 1000; ++frame) endless->update(1 / 60.f);
    EXPECT_TRUE(endless->isEffectEnable());
}

TEST(ShockWave, ofASecondBombLeavesTheFirstOneToBeSeen) {
    Screen screen(withSamples());
    Node* board = Node::create();
    screen.scene->add(board);
    const auto paint = [&](Color4 color, Size size, Vec2 at) {
        Node* layer = ColorLayer::create(color, size);
        layer->setPosition(at);
        board->add(layer);
    };
    paint({230, 220, 190, 255}, {160, 100}, {});
    for (float x = 10; x < 160; x += 20) paint({40, 90, 160, 255}, {6, 100}, {x, 0});
    for (float y = 10; y < 100; y += 20) paint({160, 60, 40, 255}, {160, 4}, {0, y});

    CaptureNode* capture = CaptureNode::create(board);
    const RefPtr<Image> before = screen.look();
    capture->addChildEffect(waveAt({30, 50}, 1));
    screen.runner.run(0.05f);
    capture->addChildEffect(waveAt({130, 50}, 1));
    screen.runner.run(0.05f);
    EXPECT_TRUE(looksLike("two-waves", screen.look()));
    screen.runner.run(0.4f);
    EXPECT_TRUE(golden::same(screen.look(), before));
}

TEST(Outlines, thatFlashLightUpAndFade) {
    Screen screen(withSamples());
    Texture* blue = Texture::fromImage(pictures::fromLetters({"b"}, 40));
    GamePalace* edge = GamePalace::createWithTexture(blue, {0, 0, 40, 40});
    edge->setPosition(80, 50);
    screen.scene->add(edge);
    edge->startFlashLight();
    const auto redAt = [&](float fraction) {
        GamePalace::setFlashFract(fraction);
        return int(screen.look()->getPixels()[4 * (50 * 160 + 80)]);
    };
    EXPECT_EQ(redAt(0), 0);
    EXPECT_NEAR(redAt(0.35f), 153, 3);
    EXPECT_NEAR(redAt(0.72f), 0, 3);
}

// --- The board ---

namespace {

StartOptions atFullSize() {
    return {.width = 810, .height = 900, .assets = ASSETS, .paintWhenAsked = true, .seed = 1};
}

}   // namespace

TEST(Board, comesOutOfTheAirWithAllThatIsOnIt) {
    DrawnBoard board(atFullSize());
    for (const int level : {21, 22, 25, 27, 30}) {   // jars, ice boxes, curtains, nests and a puzzle
        SCOPED_TRACE(level);
        ASSERT_TRUE(CtlLevelData::getInstance()->initLvMesById(level, kMainLevel));
        board.startLoaded();
        board.runner.run(0.6f);   // its marks have come in
        board.view().setVisible(false);
        board.runner.step();
        const RefPtr<Image> nothing = board.runner.picture();
        board.view().doInAction();
        board.runner.step();
        EXPECT_TRUE(golden::same(board.runner.picture(), nothing, {.share = 0}));
    }
}

TEST(Board, hidesWhatACurtainOrPuzzleCovers) {
    DrawnBoard board(atFullSize());
    const uint32_t top = m3::kCurtain | m3::kIsCurtainTop.word(1);
    for (const auto& [upper, lower] : {std::pair{top, uint32_t(m3::kCurtain)}, {m3::kPuzzle, m3::kPuzzle}}) {
        const auto look = [&](const char* drawing) {
            board.start(drawing, [&](s_level_cfg& level) {
                for (const float x : {0.f, 1.f}) {
                    level.tileMap[size_t(m3::indexOf({x, 0}))] |= upper;
                    level.tileMap[size_t(m3::indexOf({x, 1}))] |= lower;
                }
            });
            board.runner.run(0.6f);
            return RefPtr<Image>(board.runner.picture());
        };
        EXPECT_TRUE(golden::same(look("12:26 12:27 / 12:25 12:28"), look("R G / B Y")));
    }
}

/*
 * Builds a scene with one sample of each thing to be drawn and lets a behaviour tree move them.
 * init adds the parts under names such as "title" and "ring", and starts the tree last, because
 * the mover looks its nodes up by name. Each frame, update passes the frame number and the time to
 * the workspace and then ticks the mover. The mover holds a plain pointer to the scene, so the
 * scene ends it in its destructor.
 */
#include "host/testscene/TestScene.h"

#include "engine/app/Stage.h"
#include "engine/controls/Button.h"
#include "engine/nodes/Layer.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/render/Canvas.h"
#include "engine/render/MaskNode.h"
#include "engine/render/ShapeNode.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/time/Clock.h"
#include "host/testscene/Mover.h"

#include <cmath>
#include <vector>

namespace testscene {

using engine::Color3;
using engine::Color4;
using engine::ColorF;
using engine::Size;
using engine::Vec2;

namespace {

constexpr Color3 kCream{0xFF, 0xF3, 0xDC}, kSky{0x9E, 0xD9, 0xF5}, kInk{0x5B, 0x3A, 0x29};
constexpr ColorF kLeaf{0.49f, 0.77f, 0.42f}, kCoral{1, 0.54f, 0.4f}, kSun{1, 0.79f, 0.3f};
constexpr const char* kFont = "Quicksand-Bold.ttf";

// The place of thing i of n on a circle, from the top clockwise.
Vec2 onCircle(float radius, int i, int n) {
    // The minus makes it clockwise: thing 1 of 4 is turned by -90 degrees, from (0, radius) to
    // (radius, 0).
    return Vec2(0, radius).rotated(-2 * engine::kPi * i / n);
}

}   // namespace

TestScene* TestScene::create() {
    return engine::createRef<TestScene>();
}

TestScene::~TestScene() {
    // It is null when init failed before startTree. destroy_ stops the agent at once and leaves
    // its memory to the workspace, so a plain delete here would free it twice.
    if (_mover) _mover->destroy_();
}

bool TestScene::init() {
    if (!Scene::init()) return false;
    // The sheet comes before the parts, since some of them look up their pictures by frame name.
    engine::spriteFrames().addSheet("gameMapUI.plist");
    add(engine::GradientLayer::create(Color4(kSky), Color4(kCream)));
    addTexts();
    addSprites();
    addMask();
    addEmitter();
    addSkeleton();
    addCanvas();
    addButton();
    startTree();
    return true;
}

void TestScene::update(float) {
    // The clock is set before the tick, so that the tree works with the time of this frame and not
    // of the last.
    behaviac::Workspace::get().setClock(int(engine::stage().getFrameNumber()), engine::clock().steadySeconds());
    if (_mover) _mover->btexec();
}

void TestScene::addTexts() {
    auto* label = engine::Label::create("Plumvale\n李子谷\nوادي البرقوق", kFont, 56);
    label->setHorizontalAlignment(engine::HAlign::center);
    label->setColor(kInk);
    label->setPosition({340, 1050});
    add(label, 0, "title");
}

void TestScene::addSprites() {
    constexpr const char* kPictures[] = {"icon_star.png", "icon_music.png", "icon_like.png", "icon_sound.png"};
    auto* ring = engine::Node::create();
    ring->setPosition({180, 770});
    for (int i = 0; i < 8; ++i) {
        // Four pictures go round twice. A missing one leaves a gap, and the others keep their
        // places, as these depend on i alone.
        auto* sprite = engine::Sprite::fromName(kPictures[i % std::size(kPictures)]);
        if (!sprite) continue;
        sprite->setPosition(onCircle(110, i, 8));
        sprite->setScale(0.8f);
        ring->add(sprite);
    }
    add(ring, 0, "ring");
}

// A round window, through which a striped wall is seen.
void TestScene::addMask() {
    std::vector<Vec2> circle;
    for (int i = 0; i < 48; ++i) circle.push_back(onCircle(110, i, 48));
    auto* window = engine::ShapeNode::create();
    window->solidPolygon(circle, ColorF());

    auto* wall = engine::ShapeNode::create();
    // The stripes are 40 wide and reach from -240 to 240, well past the window's radius of 110.
    // For a negative odd i the remainder is -1, which still counts as true, so the colours
    // alternate across zero as well.
    for (int i = -6; i < 6; ++i) {
        const float x = i * 40.f;
        wall->solidPolygon({{x, -240}, {x + 40, -240}, {x + 40, 240}, {x, 240}}, i % 2 ? kCoral : kSun);
    }
    auto* mask = engine::MaskNode::create(window);
    mask->setPosition({500, 770});
    mask->add(wall);
    add(mask, 0, "mask");
}

// A picture that is drawn once and then shown as a whole.
void TestScene::addCanvas() {
    constexpr float kSide = 160;
    auto* flower = engine::ShapeNode::create();
    // The flower stands in the middle of the canvas. Its petals reach 45 + 28 = 73 from there,
    // less than the half side of 80, so none is cut off.
    flower->setPosition({kSide / 2, kSide / 2});
    for (int i = 0; i < 7; ++i) flower->dot(onCircle(45, i, 7), 28, kLeaf);
    flower->dot({0, 0}, 30, kSun);

    _canvas = engine::Canvas::create(kSide, kSide);
    // Without a canvas the scene simply lacks this picture, and init goes on.
    if (!_canvas) return;
    _canvas->begin(ColorF(0, 0, 0, 0));
    _canvas->draw(flower);
    _canvas->end();

    auto* sprite = engine::Sprite::fromTexture(_canvas->getTexture());
    sprite->setFlippedY(true);   // a canvas keeps its bottom row first
    sprite->setPosition({540, 470});
    add(sprite, 0, "canvas");
}

// A fountain of sparks.
void TestScene::addEmitter() {
    auto* sparks = engine::QuadEmitter::createWithTotalParticles(80);
    sparks->setDisplayFrame(engine::spriteFrames().find("spark.png"));
    sparks->setPosition({340, 590});
    sparks->setDuration(engine::Emitter::kEndless);
    // 60 sparks a second that live 1.2 seconds make about 72 at a time, which stays below the 80
    // the emitter was created for.
    sparks->setEmissionRate(60);
    sparks->setLife(1.2f);
    sparks->setAngle(90);
    sparks->setAngleVar(25);
    sparks->setSpeed(260);
    sparks->setSpeedVar(40);
    // A spark that starts straight up at 260 is slowed by 300 a second, so it turns after about
    // 0.87 seconds, some 113 above its start, and falls for the rest of its life.
    sparks->setGravity({0, -300});
    sparks->setStartSize(44);
    sparks->setStartSizeVar(10);
    sparks->setEndSize(10);
    sparks->setStartColor(kSun);
    // The alpha of 0 lets the sparks fade out while they turn from yellow to coral.
    sparks->setEndColor(ColorF(kCoral.r, kCoral.g, kCoral.b, 0));
    add(sparks, 0, "sparks");
}

void TestScene::addSkeleton() {
    auto* figure = engine::SkeletonNode::create("jack.skel", "jack.atlas");
    if (!figure) return;
    figure->setPosition({140, 320});
    figure->play(0, "走路", true);
    add(figure, 0, "figure");
}

void TestScene::addButton() {
    _button = engine::Button::create("Tap me", kFont, 44);
    _button->setBackground(engine::NineSlice::fromFrame("btn_green.png"));
    _button->setPreferredSize({320, 110});
    _button->setPosition({340, 140});
    _button->addTarget(
        this, [this](Ref*, uint32_t) { tapped(); }, engine::Control::upInside);
    add(_button, 0, "button");
}

void TestScene::tapped() {
    _button->setTitle("Tapped: " + std::to_string(++_taps));
}

void TestScene::startTree() {
    // The type is described before the tree is read, because the names of methods in a tree file
    // are looked up at that moment.
    Mover::describe();
    _mover = behaviac::Agent::Create<Mover>();
    _mover->setRoot(this);
    behaviac::Workspace::get().setFiles("", 1);
    // If the tree can't be loaded, the mover has nothing to run: btexec answers BT_INVALID each
    // frame and the scene stands still.
    if (_mover->btload("testscene")) _mover->btsetcurrent("testscene");
    updateEachFrame();
}

}   // namespace testscene

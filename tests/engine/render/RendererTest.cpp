/*
 * Draws small scenes and checks them by single pixels, by the number of draw calls or vertices, or
 * against pictures known by name. Nodes only add commands in their `draw`; the renderer runs these
 * afterwards, in the drawing step, and `CallNode` brings a test's own code into that step. Nodes
 * of equal global z are drawn in the order in which they were added, and several tests rely on
 * this to place code before, between or after sprites.
 */
#include "engine/render/Renderer.h"

#include "engine/nodes/Layer.h"
#include "engine/render/Canvas.h"
#include "engine/render/MaskNode.h"
#include "engine/render/Program.h"
#include "engine/render/ShapeNode.h"
#include "engine/render/Surface.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Texture.h"
#include "tests/support/Golden.h"
#include "tests/support/Pictures.h"
#include "tests/support/Screen.h"

using namespace engine;

namespace {

Texture* plain(std::string_view letter, int size = 10) {
    return Texture::fromImage(pictures::fromLetters({letter}, size));
}

// Returns the node with its own type, so that calls can be chained or nested.
template <class T> T* put(Node* parent, T* node, float x, float y) {
    node->setPosition(x, y);
    parent->add(node);
    return node;
}

// The colour of a pixel, counted from the lower left, as one of the letters of `pictures::fromLetters`.
char letterAt(const Image* picture, int x, int y) {
    const uint8_t* p = &picture->getPixels()[size_t((picture->getHeight() - 1 - y) * picture->getWidth() + x) * 4];
    // Red counts 1, green 2 and blue 4, so yellow gives 3 and thus 'y'. A channel of 127 or less
    // counts as dark: a grey of 90 reads as 'k', just like black.
    const int bits = (p[0] > 127) | (p[1] > 127) << 1 | (p[2] > 127) << 2;
    return "krgyb?cw"[bits];
}

// Runs code in the drawing step.
class CallNode : public Node {
public:
    static CallNode* create(std::function<void()> f) {
        auto* node = createRef<CallNode>();
        // The renderer gets a pointer to this call and runs it after the nodes' `draw`, so the
        // call lives in the node and not in a local variable.
        node->_call.set(0, std::move(f));
        return node;
    }
    void draw(Renderer& renderer, const Mat4&, uint32_t) override { renderer.add(&_call); }

private:
    DrawCall _call;
};

}   // namespace

TEST(Renderer, drawsNeighboursTogether) {
    Screen screen(100, 100);
    const RefPtr<Texture> red = plain("r"), green = plain("g");
    const auto addRow = [&](std::initializer_list<Texture*> textures) {
        screen.scene->clear();
        for (Texture* texture : textures) put(screen.scene, Sprite::fromTexture(texture), 50, 50);
        screen.runner.step();
        // The counts are those of the last step, which is why a change to a sprite shows only
        // after another step.
        return screen.runner.counts().drawCalls;
    };
    EXPECT_EQ(addRow({red, red, red, red}), 1);
    EXPECT_EQ(addRow({red, green, red, green}), 4);
    for (const auto& [what, change, calls] :
         std::initializer_list<std::tuple<const char*, std::function<void(Sprite*)>, int>>{
             {"a blend function of its own", [](Sprite* s) { s->setBlendFunc(BlendFunc::additive()); }, 3},
             {"another opacity", [](Sprite* s) { s->setOpacity(9); }, 1},
             {"outside of the window", [](Sprite* s) { s->setPosition(-6, 50); }, 1},
             {"drawn last", [](Sprite* s) { s->setGlobalZ(1); }, 1},
             {"with the plain program",
              [](Sprite* s) { s->setProgramState(ProgramState::shared(programs().find(Programs::kColorNoMatrix))); },
              1},
         }) {
        // Three equal sprites make one call. A middle one that needs another state splits them
        // into three, while one that differs only in its opacity, is moved out of sight or is
        // drawn last leaves a single call. At x = -6 a sprite 10 wide ends at -1, just outside.
        addRow({red, red, red});
        change(static_cast<Sprite*>(screen.scene->getChildren()[1]));
        screen.runner.step();
        EXPECT_EQ(screen.runner.counts().drawCalls, calls) << what;
    }
}

TEST(Renderer, paintsOnlyPicturesThatSomebodyAsksFor) {
    Screen screen(StartOptions{.width = 100, .height = 100, .paintWhenAsked = true});
    Runner& runner = screen.runner;
    Sprite* sprite = put(screen.scene, Sprite::fromTexture(plain("r", 100)), 50, 50);
    runner.step();
    EXPECT_EQ(runner.counts().drawCalls, 1) << "the frame itself is the same";
    // Has to be read before `runner.picture()`, which asks for the painting: until then the
    // surface is still black, although the draw call has been counted.
    EXPECT_EQ(letterAt(Surface::current()->picture(), 50, 50), 'k');
    EXPECT_EQ(letterAt(runner.picture(), 50, 50), 'r');

    // Canvases keep their pictures, so they are always painted.
    const RefPtr<Canvas> canvas = Canvas::create(100, 100);
    sprite->setTexture(plain("g", 100));
    screen.scene->add(CallNode::create([&] {
        canvas->begin();
        canvas->draw(sprite);
        canvas->end();
    }));
    // Nobody has asked for this frame's picture, yet the callback runs and fills the canvas. The
    // surface still shows the red of the last picture until `runner.picture()` paints the green
    // one.
    runner.step();
    EXPECT_EQ(letterAt(canvas->picture(), 50, 50), 'g');
    EXPECT_EQ(letterAt(Surface::current()->picture(), 50, 50), 'r') << "still the picture before";
    EXPECT_EQ(letterAt(runner.picture(), 50, 50), 'g');
}

TEST(Renderer, spendsNothingOnWhatHasFadedOut) {
    Screen screen(100, 100);
    const RefPtr<Texture> red = plain("r");
    for (const float x : {10.f, 30.f, 50.f}) put(screen.scene, Sprite::fromTexture(red), x, 50);
    screen.scene->getChildren()[1]->setOpacity(0);
    screen.runner.step();
    // Two visible sprites with two triangles each; the faded one in the middle adds no vertices.
    EXPECT_EQ(renderer().countVertices(), 2 * 6);
    EXPECT_EQ(letterAt(screen.runner.picture(), 10, 50), 'r');
    EXPECT_EQ(letterAt(screen.runner.picture(), 50, 50), 'r');

    // As the shape of a mask it counts all the same.
    screen.scene->clear();
    Sprite* shape = Sprite::fromTexture(red);
    shape->setOpacity(0);
    // The inner call places the mask at (50, 50), the outer one puts a green sprite of 100 pixels
    // at the mask's origin. The sprite would cover x = 30 too, but the shape, 10 pixels wide, lets
    // it through only from 45 to 55.
    put(put(screen.scene, MaskNode::create(shape), 50, 50), Sprite::fromTexture(plain("g", 100)), 0, 0);
    screen.runner.step();
    EXPECT_EQ(letterAt(screen.runner.picture(), 50, 50), 'g');
    EXPECT_EQ(letterAt(screen.runner.picture(), 30, 50), 'k');
}

TEST(Renderer, splitsWhatOneCallCantReach) {
    Screen screen(100, 100);
    std::vector<Quad> quads(20000);
    DrawQuads command;
    // 20000 quads have 80000 corners, more than the 65536 that 16-bit indices can tell apart, so
    // two calls are expected. Six indices for each quad make the 120000 vertices.
    command.set(0, plain("r"), nullptr, {}, quads.data(), int(quads.size()), Mat4(), 0);
    // The frame is driven by hand here, without the scene: begin, add, then render, after which
    // the counts can be read.
    renderer().beginFrame();
    renderer().add(&command);
    renderer().render();
    EXPECT_EQ(renderer().countDrawCalls(), 2);
    EXPECT_EQ(renderer().countVertices(), 120000);
}

TEST(Renderer, ordersByGlobalZInsideOfGroups) {
    Screen screen(40, 40);
    const auto sprite = [&](std::string_view letter, float z) {
        Sprite* sprite = Sprite::fromTexture(plain(letter));
        sprite->setPosition(20, 20);
        sprite->setGlobalZ(z);
        return sprite;
    };
    screen.scene->add(sprite("r", -1));
    screen.scene->add(sprite("g", 0));
    EXPECT_EQ(letterAt(screen.look(), 20, 20), 'g');
    // Added last, but its global z is the lowest, so it lies beneath both others.
    screen.scene->add(sprite("b", -2));
    EXPECT_EQ(letterAt(screen.look(), 20, 20), 'g');
    // A mask is a group: what it holds stays in its place whatever the global z.
    MaskNode* mask = MaskNode::create(ColorLayer::create({255, 255, 255, 255}));
    // If the 5 counted outside of the mask, yellow would cover the green sprite at once. It only
    // shows when the mask itself moves from -3 to 3.
    mask->add(sprite("y", 5));
    mask->setGlobalZ(-3);
    screen.scene->add(mask);
    EXPECT_EQ(letterAt(screen.look(), 20, 20), 'g');
    mask->setGlobalZ(3);
    EXPECT_EQ(letterAt(screen.look(), 20, 20), 'y');
}

TEST(Renderer, isItselfAgainAfterAnyDrawCall) {
    Screen screen(40, 40);
    put(screen.scene, Sprite::fromTexture(plain("r")), 10, 10);
    screen.scene->add(CallNode::create([] {
        // As rude as a draw call can be, short of the frame buffer.
        ProgramState::shared(programs().find(Programs::kPlain))->apply(Mat4::scaling({0, 0, 0}));
        gl::bindTexture(0, nullptr);
        gl::bindTexture(3, nullptr);
        gl::blend({0, 0});
        // These vertices are gone once the callback returns, so the renderer must set its
        // attributes anew before it draws the green sprite, just as it must set its program,
        // textures and blending.
        const Vertex vertices[3] = {};
        gl::attributes(vertices);
    }));
    put(screen.scene, Sprite::fromTexture(plain("g")), 30, 30);
    const Image* picture = screen.look();
    EXPECT_EQ(letterAt(picture, 10, 10), 'r');
    EXPECT_EQ(letterAt(picture, 30, 30), 'g');
}

TEST(Renderer, drawsWhatEndedMeanwhile) {
    Screen screen(40, 40);
    RefPtr<Texture> texture = plain("r");
    Sprite* sprite = put(screen.scene, Sprite::fromTexture(texture), 20, 20);
    // Moves the sprite behind the callback in the drawing order although it was added first. Its
    // command has thus been collected, but not yet drawn, when the callback takes away its texture
    // and program state.
    sprite->setGlobalZ(1);
    sprite->setProgramState(ProgramState::create(programs().find(Programs::kColorNoMatrix)));
    screen.runner.step();
    screen.scene->add(CallNode::create([&] {
        sprite->setTexture(nullptr);
        sprite->setProgramState(nullptr);
        texture = nullptr;
        plain("b");   // might take its name over
    }));
    // The first picture still shows what was collected, in red and not in the blue of the new
    // texture. Only the next frame finds a sprite without a texture.
    EXPECT_EQ(letterAt(screen.look(), 20, 20), 'r');
    EXPECT_EQ(letterAt(screen.look(), 20, 20), 'k');
}

TEST(Mask, cutsNestedAndInverted) {
    Screen screen(120, 80);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    const auto disc = [](float x, float y, float radius) {
        ShapeNode* shape = ShapeNode::create();
        shape->dot({x, y}, radius, {1, 1, 1});
        return shape;
    };
    // Larger than the window of 120 by 80, so that the masks alone decide where a colour ends.
    const auto fill = [](Color4 color) { return ColorLayer::create(color, {200, 200}); };

    MaskNode* outer = MaskNode::create(disc(35, 45, 30));
    outer->add(fill({220, 60, 60, 255}));
    MaskNode* inner = MaskNode::create(disc(50, 45, 20));
    // Leaves the inside of the small disc out: the blue layer shows only where the outer disc lets
    // it through and the inner one doesn't cover.
    inner->setInverted(true);
    inner->add(fill({60, 60, 220, 255}));
    outer->add(inner);
    screen.scene->add(outer);

    // Only pixels above the threshold shape this one: the sprite's clear half doesn't.
    Sprite* half = Sprite::fromTexture(Texture::fromImage(pictures::fromLetters({"w.", ".w"}, 15)));
    half->setPosition(95, 45);
    MaskNode* sharp = MaskNode::create(half);
    sharp->setAlphaThreshold(0.5f);
    sharp->add(fill({60, 220, 60, 255}));
    screen.scene->add(sharp);
    put(screen.scene, Sprite::fromTexture(plain("w")), 60, 8);   // after them nothing is masked
    EXPECT_TRUE(looksLike("mask", screen.look()));
}

TEST(Mask, keepsItsStencilAliveLikeAChild) {
    Screen screen(20, 20);
    Node* stencil = Node::create();
    MaskNode* mask = MaskNode::create(stencil);
    screen.scene->add(mask);
    EXPECT_TRUE(stencil->isOnStage());
    EXPECT_TRUE(mask->getChildren().empty());
    // Keeps the stencil alive after the mask has let go of it, so that the lines below can still
    // ask it.
    const RefPtr<Node> held = stencil;
    mask->setStencil(nullptr);
    EXPECT_FALSE(stencil->isOnStage());
    EXPECT_EQ(stencil->getParent(), nullptr);
    mask->setStencil(stencil);
    mask->leave();
    EXPECT_FALSE(stencil->isOnStage());
}

TEST(Canvas, drawsAtOnceAndStandsOnItsHead) {
    Screen screen(130, 90);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    Sprite* letter = Sprite::fromTexture(Texture::fromImage(pictures::letterF(4)));
    letter->setPosition(20, 20);
    Canvas* canvas = Canvas::create(60, 40);
    canvas->begin({0, 0, 0, 0});
    canvas->draw(letter);
    // The letter moves and fades between two draws on the same canvas. Both copies appear as they
    // were at their own `draw`, which shows that a canvas draws at once and doesn't wait for
    // `end`.
    letter->setPosition(45, 20);
    letter->setOpacity(128);
    canvas->draw(letter);
    EXPECT_EQ(Canvas::current(), canvas);
    canvas->end();
    EXPECT_EQ(Canvas::current(), nullptr);
    put(screen.scene, Sprite::fromTexture(canvas->getTexture()), 32, 66);
    // The same texture as on the left, but flipped, so that the letters stand upright.
    put(screen.scene, Sprite::fromTexture(canvas->getTexture()), 98, 66)->setFlippedY(true);

    // From inside the drawing step, with a mask around it and a canvas inside another.
    const RefPtr<Canvas> outer = Canvas::create(60, 40), inner = Canvas::create(30, 40);
    MaskNode* mask = MaskNode::create(ColorLayer::create({255, 255, 255, 255}, {65, 40}));
    mask->add(CallNode::create([&] {
        outer->begin({0.2f, 0.2f, 0.6f, 1});
        // Begins while `outer` is still open. After `inner->end()` the drawing goes on in `outer`,
        // so the two have to be ended in the reverse order of their beginning.
        inner->begin({0.6f, 0.2f, 0.2f, 1});
        inner->draw(letter);
        inner->end();
        letter->setPosition(20, 20);
        outer->draw(letter);
        // Puts the letter back where the callback found it, so that another run of the callback
        // would draw the same.
        letter->setPosition(45, 20);
        Sprite* copy = Sprite::fromTexture(inner->getTexture());
        copy->setPosition(45, 20);
        outer->draw(copy);
        outer->end();
    }));
    // Drawn after the canvases and still cut to 65 by 40: their use inside of the mask must not
    // disturb its stencil.
    mask->add(ColorLayer::create({255, 220, 100, 255}));
    screen.scene->add(mask);
    put(screen.scene, Sprite::fromTexture(outer->getTexture()), 98, 22)->setFlippedY(true);
    EXPECT_TRUE(looksLike("canvas", screen.look()));
}

TEST(Canvas, leavesTheFrameThatIsBeingCollectedAlone) {
    Screen screen(40, 40);
    Sprite* sprite = put(screen.scene, Sprite::fromTexture(plain("r")), 10, 10);
    class Snapshot : public Node {
    public:
        void draw(Renderer&, const Mat4&, uint32_t) override {
            // This runs while the frame's commands are still being collected, not in the drawing
            // step. The canvas has to draw its sprite at once without drawing or losing what the
            // frame holds so far, which includes the same sprite.
            canvas->begin({0, 0, 0, 0});
            canvas->draw(shown);
            canvas->end();
        }
        RefPtr<Canvas> canvas = Canvas::create(20, 20);
        Node* shown = nullptr;
    };
    // `new` already counts one reference, and `adopt` takes that one over instead of adding
    // another.
    auto snapshot = RefPtr<Snapshot>::adopt(new Snapshot);
    snapshot->shown = sprite;
    screen.scene->add(snapshot);
    put(screen.scene, Sprite::fromTexture(plain("g")), 30, 30);
    const Image* picture = screen.look();
    EXPECT_EQ(letterAt(picture, 10, 10), 'r');
    EXPECT_EQ(letterAt(picture, 30, 30), 'g');
    EXPECT_EQ(letterAt(snapshot->canvas->picture(), 10, 10), 'r');
}

TEST(Shapes, addUpAndFadeAsAWhole) {
    Screen screen(120, 80);
    screen.scene->add(ColorLayer::create({90, 90, 90, 255}));
    ShapeNode* shapes = ShapeNode::create(3);
    shapes->polygon({{10, 10}, {50, 10}, {50, 40}, {30, 20}, {10, 40}}, {1, 0.6f, 0.2f}, 2, {1, 1, 1});
    shapes->line({5, 50}, {55, 70}, {0.2f, 1, 0.2f});
    shapes->segment({70, 15}, {100, 15}, 6, {0.3f, 0.5f, 1});
    shapes->dot({105, 40}, 8, {2, 0, -1});   // clamped when drawn
    shapes->triangle({65, 30}, {90, 30}, {65, 55}, {1, 1, 0, 0.5f});
    shapes->rectangle({65, 60}, {112, 74}, {1, 1, 1});
    shapes->solidRectangle({70, 64}, {107, 70}, {0, 0, 0});
    screen.scene->add(shapes);
    EXPECT_TRUE(looksLike("shapes", screen.look()));
    // Shapes of seven kinds share a single call.
    EXPECT_EQ(screen.runner.counts().drawCalls, 2);   // the layer, which covers all, and they
    shapes->setOpacity(0);
    // The point lies inside of the orange polygon, which would read as 'y'. With the shapes faded
    // out it shows the layer's grey of 90, and that reads as 'k'.
    EXPECT_EQ(letterAt(screen.look(), 20, 15), 'k');
}

TEST(Grabber, takesWhatIsDrawnBetweenItsTwoSteps) {
    Screen screen(40, 40);
    // White all over, so that whatever `before` failed to clear would show later as 'w' instead of
    // 'k'.
    const Bytes stale(40 * 40 * 4, 255);
    const RefPtr<Texture> texture = Texture::fromPixels(stale.data(), 40, 40, {40, 40}, true);
    Grabber grabber(texture);
    screen.scene->add(CallNode::create([&] { grabber.before(); }));
    put(screen.scene, Sprite::fromTexture(plain("r")), 10, 10);
    screen.scene->add(CallNode::create([&] { grabber.after(); }));
    // The red sprite went into the grabber's texture and not into the window. The second scene
    // shows that texture and finds the sprite there.
    EXPECT_EQ(letterAt(screen.look(), 10, 10), 'k');
    screen.scene->clear();
    Sprite* shown = put(screen.scene, Sprite::fromTexture(texture), 20, 20);
    shown->setFlippedY(true);
    const Image* picture = screen.look();
    EXPECT_EQ(letterAt(picture, 10, 10), 'r');
    EXPECT_EQ(letterAt(picture, 30, 30), 'k');
}

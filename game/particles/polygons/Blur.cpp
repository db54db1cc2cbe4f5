// Blurred pictures of nodes. The node is drawn small, the small picture blurred by a shader, and the result drawn once
// more at full size, so that it costs nothing afterwards.
#include "game/particles/polygons/LibPoly.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/nodes/Layer.h"
#include "engine/render/Canvas.h"
#include "engine/render/MaskNode.h"
#include "engine/render/Program.h"
#include "engine/render/ShapeNode.h"
#include "engine/sprites/Sprite.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kFrameSeconds = 0.016666668f;
constexpr char kProgram[] = "__LibPoly_Blur__", kTimer[] = "__Blur__";

// The nearer a neighbour, the more of it. A blur along the rows and then one along the columns give the same picture as
// one in both directions, for a fraction of the work.
constexpr char kShader[] = R"(varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform vec2 resolution;
uniform float blurRadius;
uniform float sampleNum;
uniform vec2 onlyAlong;   // (0, 0): in both directions

vec4 line(vec2 middle, vec2 unit) {
    vec4 sum = vec4(0.0);
    float weights = 0.0;
    for (float at = -blurRadius; at < blurRadius; at += blurRadius / sampleNum) {
        float weight = blurRadius - abs(at);
        sum += texture2D(u_texture, middle + at * unit) * weight;
        weights += weight;
    }
    return sum / weights;
}

vec4 square(vec2 middle, vec2 unit) {
    vec4 sum = vec4(0.0);
    float weights = 0.0;
    for (float at = -blurRadius; at < blurRadius; at += blurRadius / sampleNum) {
        float weight = blurRadius - abs(at);
        sum += line(middle + vec2(at * unit.x, 0.0), vec2(0.0, unit.y)) * weight;
        weights += weight;
    }
    return sum / weights;
}

vec4 blurred() {
    if (blurRadius <= 0.0 || sampleNum <= 1.0) return texture2D(u_texture, v_uv0);
    if (onlyAlong == vec2(0.0)) return square(v_uv0, 1.0 / resolution);
    return line(v_uv0, onlyAlong / resolution);
}

void main() {
    gl_FragColor = blurred() * v_fragmentColor;
}
)";

// Draws a node into a new texture, which the sprite shows from then on. False, and nothing has changed, when it has no
// size.
bool drawInto(Sprite* sprite, Node* node, Size size) {
    if (!(size.width >= 1 && size.height >= 1)) return false;
    Canvas* canvas = Canvas::create(int(size.width), int(size.height));
    if (!canvas) return false;
    canvas->begin({0, 0, 0, 0}, 0, 0);
    canvas->draw(node);
    canvas->end();
    sprite->setTexture(canvas->getTexture());
    sprite->setFlippedY(true);
    return true;
}

// The node as it is now, at that scale, without the sprite and the hidden nodes.
bool takePicture(Node* node, Sprite* sprite, float scale, LibPoly::Nodes hidden) {
    hidden.push_back(sprite);
    std::erase_if(hidden, [](const Node* other) { return !other || !other->isVisible(); });
    for (Node* other : hidden) other->setVisible(false);

    const Vec2 place = node->getPosition();
    const float scaleX = node->getScaleX(), scaleY = node->getScaleY();
    node->setScale(scale);
    node->setPosition(place - node->boxInParent().origin);   // wherever it stands, it begins at the corner
    const bool isTaken = drawInto(sprite, node, node->getContentSize() * scale);
    if (isTaken) sprite->setScale(1 / scale);
    node->setScale(scaleX, scaleY);
    node->setPosition(place);
    for (Node* other : hidden) other->setVisible(true);
    return isTaken;
}

void showBlurred(Sprite* sprite, const LibPoly::BlurStep& step, Vec2 onlyAlong = {}) {
    const Texture* texture = sprite->getTexture();
    const Size pixels(float(texture->getPixelsWide()), float(texture->getPixelsHigh()));
    ProgramState* state = LibPoly::createBlurProgramState(pixels, int(step.radius), int(step.samples));
    state->setVec2("onlyAlong", onlyAlong);
    sprite->setProgramState(state);
}

// Draws the sprite as it looks now into a texture of its own, that many times as large.
void redraw(Sprite* sprite, float scale) {
    const Size size = sprite->getContentSize() * scale;
    sprite->setScale(scale);
    sprite->setPosition(size.toVec() * 0.5f);
    if (drawInto(sprite, sprite, size)) sprite->setScale(1);
    LibPoly::resetProgrameState(sprite);
}

// From here on the sprite is a plain picture in full size. It is blurred while it is still small.
void bake(Sprite* sprite, const LibPoly::BlurStep& step) {
    for (const Vec2 direction : {Vec2(1, 0), Vec2(0, 1)}) {
        showBlurred(sprite, step, direction);
        redraw(sprite, 1);
    }
    redraw(sprite, 100 / step.percent);
}

// A blur that changes from frame to frame. The node may end before it does; then the last picture stays.
struct Course {
    WeakPtr<Node> node;
    std::vector<WeakPtr<Node>> hidden;
    LibPoly::BlurStep now, change;
    int left;
    bool keepFirst;

    void next(Sprite* sprite) {
        now.radius += change.radius;
        now.samples += change.samples;
        now.percent += change.percent;
        if (node && !keepFirst) takePicture(node, sprite, now.percent * 0.01f, {hidden.begin(), hidden.end()});
        if (--left == 0)
            bake(sprite, now);
        else
            showBlurred(sprite, now);
    }
};

}   // namespace

Sprite* LibPoly::blur(Node* node, BlurStep from, BlurStep to, float seconds, bool keepFirst, const Nodes& hidden) {
    Sprite* sprite = Sprite::create();
    if (!(from.percent > 0 && to.percent > 0) || !takePicture(node, sprite, from.percent * 0.01f, hidden)) {
        log("Nothing to blur at %g percent", from.percent);
        return nullptr;
    }
    if (seconds <= kFrameSeconds) {
        bake(sprite, to);
        return sprite;
    }

    showBlurred(sprite, from);
    const int steps = int(seconds / kFrameSeconds);
    const auto change = [&](float first, float last) { return (last - first) / float(steps); };
    const BlurStep each{change(from.radius, to.radius), change(from.samples, to.samples),
                        change(from.percent, to.percent)};
    sprite->every(kTimer, kFrameSeconds,
                  [sprite, course = Course{node, {hidden.begin(), hidden.end()}, from, each, steps, keepFirst}](
                      float) mutable { course.next(sprite); },
                  {.runs = unsigned(steps)});
    return sprite;
}

Sprite* LibPoly::blurSimple(Node* node, float radius, float samples, float percent, const Nodes&) {
    const BlurStep step{radius, std::trunc(samples), std::trunc(percent)};
    return blur(node, step, step, 0, true, {});
}

ProgramState* LibPoly::createBlurProgramState(Size pixels, int radius, int samples) {
    Program* program = programs().find(kProgram);
    if (!program) {
        program = programs().build("", kShader);
        programs().put(kProgram, program);
    }
    ProgramState* state = ProgramState::shared(program);
    state->setVec2("resolution", pixels.toVec());
    state->setFloat("blurRadius", float(radius));
    state->setFloat("sampleNum", float(samples));
    state->setVec2("onlyAlong", {});
    return state;
}

void LibPoly::resetProgrameState(Node* node) {
    if (dynamic_cast<Sprite*>(node)) node->setProgramState(nullptr);
}

void LibPoly::centerNode(Node* node, bool middleAnchor, bool ignoreAnchor) {
    if (middleAnchor) node->setAnchorPoint({0.5f, 0.5f});
    node->setIgnoreAnchorPointForPosition(ignoreAnchor);
    if (const Node* parent = node->getParent()) node->setPosition(parent->getContentSize().toVec() * 0.5f);
}

Sprite* LibPoly::createPolyBlur(Color4 color, bool blurred) const {
    const Size size = stage().getVisibleSize();
    MaskNode* curtain = MaskNode::create(createDrawNode(ColorF(1, 1, 1, 0)));
    curtain->setContentSize(size);
    curtain->setInverted(true);
    curtain->add(ColorLayer::create(color, size));

    Sprite* sprite = Sprite::create();
    if (!drawInto(sprite, curtain, size)) return nullptr;
    sprite->setPosition(size.toVec() * 0.5f);
    if (!blurred) return sprite;
    sprite = blurSimple(sprite, 8, 8, 50);
    if (sprite) sprite->setPosition(size.toVec() * 0.5f);
    return sprite;
}

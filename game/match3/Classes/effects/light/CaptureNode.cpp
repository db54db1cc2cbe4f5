/*
 * Draws the subtree into a texture, then passes that picture through the enabled effects one after
 * the other. Two pictures take turns, because a shader can't read the texture that is being drawn
 * into; the last effect draws into the target itself. The drawing is queued with the renderer, so
 * opening and closing a picture are commands, too, and have to stand in the right order among the
 * others. Update steps the effects and empties the list when none is enabled.
 */
#include "game/match3/Classes/effects/light/CaptureNode.h"

#include "engine/base/Containers.h"
#include "engine/render/Canvas.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/effects/light/EffectNode.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace engine;

namespace {

// What is drawn between `begin` and `end` goes into its texture.
struct Picture {
    RefPtr<Texture> texture;   // as big as what is drawn into, made when it is first wanted
    std::unique_ptr<Grabber> grabber;
    DrawCall opening, closing;

    bool fit(const DrawTarget& target);   // false: there can be no picture
    void begin(Renderer& renderer);
    void end(Renderer& renderer) { renderer.add(&closing); }
    void drawThrough(EffectNode& effect, Renderer& renderer) const;
};

bool Picture::fit(const DrawTarget& target) {
    // The texture is kept while the target's size in pixels stays the same. Another size builds
    // the texture and its grabber anew.
    if (texture && texture->getPixelsWide() == target.width && texture->getPixelsHigh() == target.height) return true;
    texture = Texture::fromPixels(nullptr, target.width, target.height, target.visible.size, true);
    grabber = std::make_unique<Grabber>(texture);
    // Both calls hold this picture's address, so it must not move. It lies in Capture, which the
    // constructor makes once on the heap.
    opening.set(0, [this] { grabber->before(); });
    closing.set(0, [this] { grabber->after(); });
    return texture;
}

void Picture::begin(Renderer& renderer) {
    renderer.add(&opening);
}

void Picture::drawThrough(EffectNode& effect, Renderer& renderer) const {
    const Rect seen = renderer.getTarget().visible;
    // The same u and v choose the place and the texture coordinate, so the picture covers the
    // visible area exactly. For a visible area of 720 by 1280 at the origin, corner(1, 1) lies at
    // (720, 1280).
    const auto corner = [&](float u, float v) {
        return Vertex{Vec3(seen.origin + Vec2(u * seen.size.width, v * seen.size.height)), Color4(), {u, v}};
    };
    const Quad quad{corner(0, 1), corner(0, 0), corner(1, 1), corner(1, 0)};
    effect.setupUniforms();
    DrawQuads command;
    command.set(0, texture, effect.getShader(), BlendFunc::premultiplied(), &quad, 1, Mat4(), 0);
    renderer.add(&command);
}

}   // namespace

struct CaptureNode::Capture {
    RefVector<EffectNode> effects;
    std::array<Picture, 2> pictures;   // a second effect needs both
    DrawGroup group;
};

CaptureNode* CaptureNode::create(Node* target) {
    Node* parent = target ? target->getParent() : nullptr;
    if (!parent) return nullptr;
    auto* node = createRef<CaptureNode>();
    node->setCascadeOpacityEnabled(true);
    // The order is read from the target before it moves, so the board keeps its depth among its
    // siblings.
    parent->add(node, target->getLocalZ());
    node->add(target);
    // This only switches the effect off. It leaves the list in update, once no other effect is
    // enabled.
    events().listen(
        m3::event::kEffectEnd, [](EffectNode* effect) { effect->setEffectEnable(false); }, node);
    return node;
}

CaptureNode::CaptureNode() : _capture(std::make_unique<Capture>()) {}

CaptureNode::~CaptureNode() = default;

void CaptureNode::addChildEffect(EffectNode* effect) {
    _capture->effects.push(effect);
    // Needed each time, since update stops itself when the list runs out.
    updateEachFrame();
}

// The updates may still be running with an empty list then; the next one finds nothing enabled and
// stops them.
void CaptureNode::removeEffect(EffectNode* effect) {
    _capture->effects.erase(effect);
}

void CaptureNode::update(float seconds) {
    for (const RefPtr<EffectNode>& effect : RefVector(_capture->effects))   // an end may change the list
        if (effect->isEffectEnable()) effect->update(seconds);
    // A disabled effect stays listed as long as another one is running, and takes part again if it
    // is enabled meanwhile.
    if (std::ranges::any_of(_capture->effects, &EffectNode::isEffectEnable)) return;
    _capture->effects.clear();
    stopUpdates();
}

void CaptureNode::visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) {
    std::vector<EffectNode*> shown;
    for (EffectNode* effect : _capture->effects)
        if (effect->isEffectEnable()) shown.push_back(effect);
    const DrawTarget& target = renderer.getTarget();
    auto& [first, second] = _capture->pictures;
    // The second picture is only asked for when two or more effects are shown. Where a texture
    // can't be made, the board is drawn plainly, without effects.
    if (shown.empty() || !isVisible() || !first.fit(target) || (shown.size() > 1 && !second.fit(target)))
        return Node::visit(renderer, parentTransform, flags);

    // A group of its own keeps the opening, the board's drawing and the closing together at this
    // node's global z.
    _capture->group.set(getGlobalZ());
    renderer.push(&_capture->group);
    first.begin(renderer);
    Node::visit(renderer, parentTransform, flags);
    first.end(renderer);
    Picture *latest = &first, *next = &second;
    // With effects A, B and C the board goes into the first picture, A draws it into the second, B
    // draws that back into the first, and C draws the result into the target.
    for (EffectNode* effect : shown) {
        const bool isLast = effect == shown.back();
        if (!isLast) next->begin(renderer);
        latest->drawThrough(*effect, renderer);
        if (!isLast) next->end(renderer);
        std::swap(latest, next);
    }
    renderer.pop();
}

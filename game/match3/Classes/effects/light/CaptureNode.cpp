#include "game/match3/Classes/effects/light/CaptureNode.h"

#include "engine/render/Canvas.h"
#include "game/match3/Classes/effects/light/EffectShockWave.h"
#include "game/match3/Classes/effects/light/Shaders.h"

#include <optional>

using namespace engine;

struct CaptureNode::Capture {
    // A later wave would paint over all earlier ones, and outlasts them: it takes their place.
    std::optional<EffectShockWave> wave;
    RefPtr<ProgramState> shader;

    RefPtr<Texture> picture;   // as big as what is drawn into, made for the first wave
    std::unique_ptr<Grabber> grabber;
    DrawGroup group;
    DrawCall begin, end;

    bool fit(const DrawTarget& target);   // false: there can be no picture
    void drawBent(Renderer& renderer);
};

bool CaptureNode::Capture::fit(const DrawTarget& target) {
    if (picture && picture->getPixelsWide() == target.width && picture->getPixelsHigh() == target.height) return true;
    picture = Texture::fromPixels(nullptr, target.width, target.height, target.visible.size, true);
    grabber = std::make_unique<Grabber>(picture);
    return picture;
}

void CaptureNode::Capture::drawBent(Renderer& renderer) {
    const Rect seen = renderer.getTarget().visible;
    shader->setVec2("center", wave->center);
    shader->setVec2("resolution", {seen.size.width, seen.size.height});
    shader->setVec3("shockParams", wave->shockParams);
    shader->setVec2("vertOffset", {});
    shader->setFloat("currentRadius", wave->radius);

    const auto corner = [&](float u, float v) {
        return Vertex{Vec3(seen.origin + Vec2(u * seen.size.width, v * seen.size.height)), Color4(), {u, v}};
    };
    const Quad quad{corner(0, 1), corner(0, 0), corner(1, 1), corner(1, 0)};
    DrawQuads command;
    command.set(0, picture, shader, BlendFunc::premultiplied(), &quad, 1, Mat4(), 0);
    renderer.add(&command);
}

CaptureNode* CaptureNode::create(Node* target) {
    Node* parent = target ? target->getParent() : nullptr;
    if (!parent) return nullptr;
    auto* node = createRef<CaptureNode>();
    node->setCascadeOpacityEnabled(true);
    parent->add(node, target->getLocalZ());
    node->add(target);
    return node;
}

CaptureNode::CaptureNode() : _capture(std::make_unique<Capture>()) {}

CaptureNode::~CaptureNode() = default;

void CaptureNode::addShockWave(Vec2 centre) {
    if (!_capture->shader) _capture->shader = shaderState("shockwave", "shockwave.vert", "shockwave.frag");
    if (!_capture->shader) return;
    _capture->wave = EffectShockWave{.center = centre};
    updateEachFrame();
}

void CaptureNode::update(float seconds) {
    if (_capture->wave && _capture->wave->update(seconds)) return;
    _capture->wave.reset();
    stopUpdates();
}

void CaptureNode::visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) {
    Capture& capture = *_capture;
    if (!capture.wave || !isVisible() || !capture.fit(renderer.getTarget()))
        return Node::visit(renderer, parentTransform, flags);

    capture.group.set(getGlobalZ());
    renderer.push(&capture.group);
    capture.begin.set(0, [&capture] { capture.grabber->before(); });
    renderer.add(&capture.begin);
    Node::visit(renderer, parentTransform, flags);
    capture.end.set(0, [&capture] { capture.grabber->after(); });
    renderer.add(&capture.end);
    capture.drawBent(renderer);
    renderer.pop();
}

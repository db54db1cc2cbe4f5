#include "engine/sprites/ProgressNode.h"

#include "engine/sprites/FramePicture.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The corners of the picture clockwise from the upper right one, each 0 to 1, y up.
constexpr Vec2 kCorners[4] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};

// What a clock's hand has swept after `part` of its round, as a fan: the middle first, then along the edge.
std::vector<Vec2> sweep(Vec2 middle, float part) {
    std::vector<Vec2> fan = {middle, {middle.x, 1}};
    const float angle = part * 2 * kPi;
    const Vec2 hand(std::sin(angle), std::cos(angle));
    const auto angleOf = [&](Vec2 corner) {
        const float a = std::atan2(corner.x - middle.x, corner.y - middle.y);
        // Straight above the middle: the round begins there for the right corner, and ends there for the left one.
        return a < 0 || (a == 0 && corner.x == 0) ? a + 2 * kPi : a;
    };
    for (const Vec2 corner : kCorners)
        if (part >= 1 || angleOf(corner) < angle) fan.push_back(corner);
    if (part >= 1) {
        fan.push_back(fan[1]);
        return fan;
    }
    // Where the hand meets the edge.
    float reach = 1e9f;
    if (hand.x > 0) reach = std::min(reach, (1 - middle.x) / hand.x);
    if (hand.x < 0) reach = std::min(reach, -middle.x / hand.x);
    if (hand.y > 0) reach = std::min(reach, (1 - middle.y) / hand.y);
    if (hand.y < 0) reach = std::min(reach, -middle.y / hand.y);
    fan.push_back(middle + hand * reach);
    return fan;
}

}   // namespace

ProgressNode* ProgressNode::create(Sprite* sprite) {
    return createRef<ProgressNode>(sprite);
}

ProgressNode::ProgressNode() {
    Node::setAnchorPoint({0.5f, 0.5f});
}

bool ProgressNode::init(Sprite* sprite) {
    setSprite(sprite);
    return Node::init();
}

void ProgressNode::setType(int type) {
    _type = type;
    _dirty = true;
}

void ProgressNode::setPercentage(float percentage) {
    _percentage = std::clamp(percentage, 0.f, 100.f);
    _dirty = true;
}

void ProgressNode::setMidpoint(Vec2 midpoint) {
    _midpoint = {std::clamp(midpoint.x, 0.f, 1.f), std::clamp(midpoint.y, 0.f, 1.f)};
    _dirty = true;
}

void ProgressNode::setBarChangeRate(Vec2 rate) {
    _barChangeRate = rate;
    _dirty = true;
}

void ProgressNode::setReverse(bool reverse) {
    _reverse = reverse;
    _dirty = true;
}

void ProgressNode::setSprite(Sprite* sprite) {
    _sprite = sprite;
    resetBySpriteFrame();
    updateSpriteLook();
}

void ProgressNode::setSpriteFrame(SpriteFrame* frame) {
    if (!_sprite) setSprite(Sprite::create());
    _sprite->setSpriteFrame(frame);
    resetBySpriteFrame();
}

void ProgressNode::resetBySpriteFrame() {
    if (_sprite) setContentSize(_sprite->getContentSize());
    _dirty = true;
}

void ProgressNode::onLookChanged() {
    updateSpriteLook();
}

// The sprite is no child, yet fades and tints like one.
void ProgressNode::updateSpriteLook() {
    if (!_sprite) return;
    _sprite->updateDisplayedOpacity(getDisplayedOpacity());
    _sprite->updateDisplayedColor(getDisplayedColor());
    _dirty = true;
}

void ProgressNode::updateShape() {
    _vertices.clear();
    _indices.clear();
    const float progress = _percentage / 100;
    if (progress <= 0 && (_type == radial || _barChangeRate == Vec2(1, 1))) return;

    const FramePicture picture(*_sprite->getSpriteFrame(), getContentSize(), _sprite->isFlippedX(),
                               _sprite->isFlippedY());
    Color4 color(_sprite->getDisplayedColor(), _sprite->getDisplayedOpacity());
    if (_sprite->isOpacityModifyRGB()) color = premultiplied(color);
    const auto addVertex = [&](Vec2 at) {
        const Rect& box = picture.box;
        _vertices.push_back({{box.left() + at.x * box.size.width, box.bottom() + at.y * box.size.height, 0},
                             color,
                             picture.uv(at.x, 1 - at.y)});
    };
    if (_type == radial) {
        const Vec2 middle(_reverse ? 1 - _midpoint.x : _midpoint.x, _midpoint.y);
        for (const Vec2 at : sweep(middle, progress)) addVertex({_reverse ? 1 - at.x : at.x, at.y});
    } else {
        const Vec2 shown(1 - _barChangeRate.x + _barChangeRate.x * progress,
                         1 - _barChangeRate.y + _barChangeRate.y * progress);
        const Vec2 low(_midpoint.x * (1 - shown.x), _midpoint.y * (1 - shown.y)), high = low + shown;
        for (const Vec2 at : {low, Vec2(low.x, high.y), high, Vec2(high.x, low.y)}) addVertex(at);
    }
    for (uint16_t i = 2; i < _vertices.size(); ++i) _indices.insert(_indices.end(), {0, uint16_t(i - 1), i});
}

void ProgressNode::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (!_sprite || !_sprite->getTexture()) return;
    if (_dirty) {
        _dirty = false;
        updateShape();
    }
    DrawTriangles command;
    command.set(getGlobalZ(), _sprite->getTexture(), _sprite->getProgramState(), _sprite->getBlendFunc(),
                {_vertices.data(), _indices.data(), int(_vertices.size()), int(_indices.size())}, transform, flags);
    renderer.add(&command);
}

}   // namespace engine

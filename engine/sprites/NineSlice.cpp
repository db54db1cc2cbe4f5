#include "engine/sprites/NineSlice.h"

#include "engine/sprites/FramePicture.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <algorithm>

namespace engine {

namespace {

// The four lines that cut one axis: in the picture (0 to 1 of the trimmed part) and in the node.
struct Cuts {
    float picture[4], node[4];
};

// `length` is the whole picture's and `first`, `last` the insets at its two ends; the trimmed part lies at `start`.
Cuts cut(float length, float start, float trimmed, float first, float last, float size) {
    if (first <= 0) first = length / 3;
    if (last <= 0) last = length / 3;
    if (first + last > length) first = last = length / 2;
    // A node smaller than its corners shrinks them.
    const float shrink = first + last > size ? std::max(size, 0.f) / (first + last) : 1;
    const float middle = length - first - last, stretch = middle > 0 ? (size - (first + last) * shrink) / middle : 0;
    const auto place = [&](float at) {
        if (at <= first) return at * shrink;
        if (at >= length - last) return size - (length - at) * shrink;
        return first * shrink + (at - first) * stretch;
    };
    const float end = start + trimmed;
    const float lines[4] = {start, std::clamp(first, start, end), std::clamp(length - last, start, end), end};
    Cuts cuts;
    for (int i = 0; i < 4; ++i) {
        cuts.picture[i] = trimmed > 0 ? (lines[i] - start) / trimmed : 0;
        cuts.node[i] = place(lines[i]);
    }
    return cuts;
}

}   // namespace

NineSlice* NineSlice::create() {
    return createRef<NineSlice>();
}

NineSlice* NineSlice::fromFile(const std::string& file) {
    return fromFrame(SpriteFrame::whole(textures().addImage(file)));
}

NineSlice* NineSlice::fromFrame(const std::string& name) {
    return fromFrame(spriteFrames().findOrLoad(name));
}

NineSlice* NineSlice::fromFrame(SpriteFrame* frame) {
    NineSlice* slice = frame ? create() : nullptr;
    if (slice) slice->setSpriteFrame(frame);
    return slice;
}

NineSlice::NineSlice() {
    Node::setAnchorPoint({0.5f, 0.5f});
}

bool NineSlice::init() {
    return Node::init();
}

void NineSlice::setSpriteFrame(SpriteFrame* frame) {
    if (!frame) return;
    _frame = frame;
    _dirty = true;
    if (!_sized) Node::setContentSize(frame->logicalSize());
    const Texture* texture = frame->getTexture();
    if (texture && (_blend == BlendFunc::premultiplied() || _blend == BlendFunc::straight()))
        _blend = texture->plainBlend();
}

void NineSlice::setSpriteFrame(const std::string& name) {
    setSpriteFrame(spriteFrames().findOrLoad(name));
}

void NineSlice::setTexture(Texture* texture) {
    setSpriteFrame(SpriteFrame::whole(texture));
}

void NineSlice::reset() {
    _frame = nullptr;
}

void NineSlice::setPreferredSize(Size size) {
    setContentSize(size);
}

void NineSlice::setContentSize(Size size) {
    Node::setContentSize(size);
    _sized = _dirty = true;
}

void NineSlice::setInsets(float left, float top, float right, float bottom) {
    const float insets[4] = {left, top, right, bottom};
    std::copy_n(insets, 4, _insets);
    _dirty = true;
}

void NineSlice::setBlendFunc(BlendFunc blend) {
    _blend = blend;
}

void NineSlice::updateQuads() {
    const Size whole = _frame->logicalSize(), size = getContentSize();
    const FramePicture picture(*_frame, whole);
    const Texture* texture = _frame->getTexture();
    Color4 color(getDisplayedColor(), getDisplayedOpacity());
    if (texture->isPremultiplied()) color = premultiplied(color);
    const Cuts x = cut(whole.width, picture.box.left(), picture.box.size.width, _insets[0], _insets[2], size.width);
    const Cuts y =
        cut(whole.height, picture.box.bottom(), picture.box.size.height, _insets[3], _insets[1], size.height);

    _quadCount = 0;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            if (x.node[column] == x.node[column + 1] || y.node[row] == y.node[row + 1]) continue;
            const auto corner = [&](int i, int k) {
                return Vertex{{x.node[i], y.node[k], 0}, color, picture.uv(x.picture[i], 1 - y.picture[k])};
            };
            _quads[_quadCount++] = {corner(column, row + 1), corner(column, row), corner(column + 1, row + 1),
                                    corner(column + 1, row)};
        }
    }
}

void NineSlice::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (!_frame || !_frame->getTexture() || !renderer.canSee(transform, Rect(Vec2(), getContentSize()))) return;
    if (_dirty) {
        _dirty = false;
        updateQuads();
    }
    DrawQuads command;
    command.set(getGlobalZ(), _frame->getTexture(), getProgramState(), _blend, _quads, _quadCount, transform, flags);
    renderer.add(&command);
}

}   // namespace engine

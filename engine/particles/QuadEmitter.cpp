/*
 * Turns the particles that Emitter throws out and moves into quads, and draws them unless a batch
 * does. Alone, the emitter keeps the quads in _quads; in a batch they lie in the batch's array
 * from _atlasIndex on, and setBatchNode() switches between the two. Each call of
 * updateParticleQuads() writes the quads of the living particles anew from _particles and _frame,
 * so a changed frame shows after the next update. draw() just submits what is there.
 */
#include "engine/particles/QuadEmitter.h"

#include "engine/app/EngineConfig.h"
#include "engine/particles/EmitterBatch.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
// Converting a float that does not fit a byte is undefined, so both ends are cut first and NaN
// becomes 0. Fractions are dropped: 254.9 gives 254.
uint8_t toByte(float v) {
    return v >= 255 ? 255 : v > 0 ? uint8_t(v) : 0;
}
}   // namespace

QuadEmitter* QuadEmitter::create() {
    return createRef<QuadEmitter>();
}

QuadEmitter* QuadEmitter::create(const std::string& file) {
    return createRef<QuadEmitter>(file);
}

QuadEmitter* QuadEmitter::create(const Dict& dictionary) {
    return createRef<QuadEmitter>(dictionary);
}

QuadEmitter* QuadEmitter::createWithTotalParticles(int count) {
    return createRef<QuadEmitter>(count);
}

bool QuadEmitter::initWithTotalParticles(int count) {
    if (!Emitter::initWithTotalParticles(count)) return false;
    _quads.assign(size_t(_allocatedParticles), Quad());
    return true;
}

std::string QuadEmitter::getDescription() const {
    return "<QuadEmitter | Tag = " + std::to_string(getTag()) +
           ", Total Particles = " + std::to_string(getTotalParticles()) + ">";
}

// Without a texture the size is 0, which leaves the frame's extents at 0 and hides the particles.
void QuadEmitter::setTexture(Texture* texture) {
    const Size size = texture ? texture->getContentSize() : Size();
    setTextureWithRect(texture, Rect(Vec2(), size), false, Vec2(), size);
}

void QuadEmitter::setTextureWithRect(Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed) {
    // The base class is called only for a different texture or when one of the two is null;
    // another frame of the same texture just replaces _frame.
    if (!_texture || !texture || _texture->getName() != texture->getName()) Emitter::setTexture(texture);
    _frame = ParticleFrame(texture, rect, turned, offset, untrimmed);
}

void QuadEmitter::setTotalParticles(int count) {
    count = std::clamp(count, 0, kMostParticles);
    if (count > _allocatedParticles) {
        // Made beside the old arrays, so that a failure leaves the emitter as it was. The living
        // particles are not copied over.
        ParticleData bigger;
        if (!bigger.init(count)) return;
        // The attribute pointers stay right after the move, because the block they point into
        // changes its owner and not its address.
        _particles = std::move(bigger);
        _allocatedParticles = count;
        if (!_batch) _quads.assign(size_t(count), Quad());
    }
    _totalParticles = count;
    // 200 particles with a life of 4 seconds give a rate of 50, which just keeps the emitter full.
    if (!EngineConfig::isSceneParticleUseEmitrate()) _emissionRate = _totalParticles / _life;
    resetSystem();
}

void QuadEmitter::setBatchNode(EmitterBatch* batch) {
    // This reference keeps the old batch alive while the base class lets go of it; its texture is
    // still needed below.
    const RefPtr<EmitterBatch> old = getBatchNode();
    if (old == batch) return;
    Emitter::setBatchNode(batch);
    // Leaving a batch starts with blank quads until the next update. setTexture() also sets _frame
    // back to the whole texture.
    if (!batch) {
        _quads.assign(size_t(_allocatedParticles), Quad());
        setTexture(old->getTexture());
    } else if (!old) {
        // Copies no more than fits: with a capacity of 100 and an atlas index of 80, 20 of 50
        // quads. A change from one batch to another copies nothing, and the next update fills the
        // new place.
        const int room = std::clamp(batch->getCapacity() - _atlasIndex, 0, int(_quads.size()));
        std::copy_n(_quads.data(), room, batch->getQuads() + _atlasIndex);
        _quads = {};
    }
}

void QuadEmitter::setParticlyKeyInfo(bool enabled, std::string frameName, SpriteFrames::Sheets sheets) {
    _keyInfo = {enabled, std::move(frameName), std::move(sheets)};
}

void QuadEmitter::resetTextureByKeyInfo(const SpriteFrames::Sheets& sheets) {
    if (!_keyInfo.enabled) return;
    SpriteFrame* frame = spriteFrames().find(_keyInfo.frameName, sheets);
    if (!frame) frame = spriteFrames().find(_keyInfo.frameName, _keyInfo.sheets);
    setDisplayFrame(frame);
}

void QuadEmitter::updateParticleQuads() {
    fillQuads({_particles.size, _particles.size, &_frame});
}

void QuadEmitter::fillQuads(const Shapes& shapes) {
    if (_particleCount < 1) return;
    Quad* quads = _quads.data();
    int count = _particleCount;
    Vec2 base;   // of the emitter in what draws it
    // The batch draws in its own space, so the emitter's position has to be added to each
    // particle; alone, the transform given to draw() does that. The count is cut at the end of the
    // batch's array.
    if (_batch) {
        quads = _batch->getQuads() + _atlasIndex;
        count = std::clamp(_batch->getCapacity() - _atlasIndex, 0, count);
        base = getPosition();
    } else if (_quads.size() < size_t(count)) {   // the batch has ended
        _quads.resize(size_t(_allocatedParticles));
        quads = _quads.data();
    }

    const ParticleData& p = _particles;
    const bool free = _positionType == kFree, relative = _positionType == kRelative;
    const Mat4 toNode = free ? worldToNode() : Mat4();
    const Vec2 here = relative ? getPosition() : Vec2();
    const Color3 tint = getDisplayedColor();
    const float opacity = getDisplayedOpacity();

    for (int i = 0; i < count; ++i) {
        // What is free lies where the emitter was then; what is relative, where it was in its parent.
        Vec2 place = base + Vec2(p.x[i], p.y[i]);
        const Vec2 start(p.startX[i], p.startY[i]);
        if (free) place += toNode.transformPoint(start);
        // A particle thrown out at x = 10 by an emitter that is now at 30 shifts by -20, and so
        // keeps its place in the parent.
        if (relative) place += start - here;

        const ParticleFrame& frame = shapes.frames[shapes.frame ? shapes.frame[i] : 0];
        const float halfWidth = shapes.width[i] * 0.5f, halfHeight = shapes.height[i] * 0.5f;
        const float x1 = -halfWidth * frame.left, x2 = halfWidth * frame.right;
        const float y1 = -halfHeight * frame.bottom, y2 = halfHeight * frame.top;
        const float z = shapes.z ? shapes.z[i] : 0;
        // Rotation counts degrees clockwise while corner() turns counterclockwise, hence the
        // minus.
        const float turn = p.rotation[i] * -0.017453292f;
        const float c = std::cos(turn), s = std::sin(turn);
        const auto corner = [&](float x, float y) { return Vec3(x * c - y * s + place.x, x * s + y * c + place.y, z); };

        // With _modifyRGB the particle's alpha darkens the colour as well, as premultiplied
        // blending expects. Red 1, alpha 0.5, full tint and opacity 255 give a shine of 127.5 and
        // a red byte of 127.
        const float shine = (_modifyRGB ? p.a[i] : 1) * opacity;
        const Color4 color(toByte(p.r[i] * tint.r * shine / 255), toByte(p.g[i] * tint.g * shine / 255),
                           toByte(p.b[i] * tint.b * shine / 255), toByte(p.a[i] * opacity));
        quads[i] = {{corner(x1, y2), color, frame.topLeft},
                    {corner(x1, y1), color, frame.bottomLeft},
                    {corner(x2, y2), color, frame.topRight},
                    {corner(x2, y1), color, frame.bottomRight}};
    }
}

void QuadEmitter::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    // _quads can be shorter than the particle count until fillQuads() has resized it, so the
    // command gets no more than the array holds.
    const int count = std::min(_particleCount, int(_quads.size()));
    if (_batch || count < 1) return;
    _command.set(getGlobalZ(), _texture, getProgramState(), _blend, _quads.data(), count, transform, flags);
    renderer.add(&_command);
}

}   // namespace engine

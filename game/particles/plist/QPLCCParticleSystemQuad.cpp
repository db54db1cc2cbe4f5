/*
 * Creates the emitters that draw their particles, registers their loader for scene files and picks
 * the part of the texture to show. Both ways of picking it end in initTexCoordsWithRect, which
 * replaces _frame.
 */
#include "game/particles/plist/QPLCCParticleSystemQuad.h"

#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/loaders/ParticleLoaders.h"

using namespace engine;

QPLCCParticleSystemQuad* QPLCCParticleSystemQuad::create() {
    return createRef<QPLCCParticleSystemQuad>();
}

QPLCCParticleSystemQuad* QPLCCParticleSystemQuad::create(const std::string& file) {
    return createRef<QPLCCParticleSystemQuad>(file);
}

QPLCCParticleSystemQuad* QPLCCParticleSystemQuad::create(const Dict& dictionary) {
    return createRef<QPLCCParticleSystemQuad>(dictionary);
}

QPLCCParticleSystemQuad* QPLCCParticleSystemQuad::createWithTotalParticles(int count) {
    return createRef<QPLCCParticleSystemQuad>(count);
}

void QPLCCParticleSystemQuad::addToSceneFiles() {
    using namespace zyream;
    // Scene files name the class by this string, so it has to stay the same as the entry in
    // kSceneClasses.
    NodeLoaderLibrary::plugDefaultNodeLoader<LoaderFor<QPLCCParticleSystemQuad, QPLCCParticleSystemQuadLoader>>(
        "QPLParticleSystem");
}

std::string QPLCCParticleSystemQuad::getDescription() const {
    return "<QPLCCParticleSystemQuad | Tag = " + std::to_string(getTag()) +
           ", Total Particles = " + std::to_string(getTotalParticles()) + ">";
}

void QPLCCParticleSystemQuad::initTexCoordsWithRect(const Rect& rect, bool turned, Vec2 offset, Size untrimmed) {
    _frame = ParticleFrame(_texture, rect, turned, offset, untrimmed);
}

void QPLCCParticleSystemQuad::updateTexCoords() {
    // Without a texture there is no size to take, and the frame stays as it was.
    if (!_texture) return;
    const Size size = _texture->getContentSize();
    // The rectangle is as large as the untrimmed size, which together with the zero offset means
    // that nothing was cut off.
    initTexCoordsWithRect(Rect(Vec2(), size), false, Vec2(), size);
}

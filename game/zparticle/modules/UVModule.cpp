/*
 * Turns a particle's age into a place between 0 and 1 in its sheet of tiles, and builds the list
 * of sprite frames for the mode that plays named pictures. Update works the same in both modes and
 * writes only places; the list changes only in RefreshFrames, and there only while the dirty flag
 * is up.
 */
#include "game/zparticle/modules/UVModule.h"

#include "engine/textures/SpriteFrames.h"

#include <cmath>

namespace ZRP {

namespace {

constexpr uint32_t kFrameSeed = 0x13740583, kRowSeed = 0xAF502044;
constexpr int kMostFrames = 1000;

}   // namespace

ZRP_PARTICLEQUAD_VERTEX_INFO CreateVertexInfo(const engine::Texture* texture, const engine::Rect& rect, bool rotated,
                                              engine::Vec2 offset, engine::Size untrimmedSize) {
    // The width stands for both sides: a picture of 100 by 50 is measured against a square of 100
    // by 100.
    return {texture, rect, rotated, offset, {untrimmedSize.width, untrimmedSize.width}};
}

void UVModule::Update(const ParticleSystemParticles& particles, std::vector<float>& sheetIndex, size_t first,
                      size_t last) const {
    if (animationType != kWholeSheet && animationType != kSingleRow) return;
    const int rows = std::max(tilesY, 1);
    // The middle of a row's last tile: at its very end, rounding would show the next row.
    const float lastPlace = mode == kTiles ? 1 - 0.5f / float(std::max(tilesX, 1)) : 1;
    for (size_t i = first; i < last; ++i) {
        const uint32_t seed = particles.randomSeed[i];
        // The random number comes from the particle's own seed, so it is the same at every update.
        // 3 cycles at 0.5 give 1.5 turns, of which the fraction 0.5 is the place.
        const float turns = cycles * frameOverTime.Evaluate(particles.Age(i), Rand(seed + kFrameSeed).GetFloat());
        const float place = within(turns - std::floor(turns), 0, 1);
        if (animationType == kWholeSheet) {
            sheetIndex[i] = place;
        } else {
            const int row = randomRow ? toIndex(Rand(seed + kRowSeed).GetFloat() * float(rows), rows)
                                      : std::clamp(rowIndex, 0, rows - 1);
            // Row 1 of 4 at place 0.5 gives (1 + 0.5) / 4 = 0.375.
            sheetIndex[i] = (float(row) + std::min(place, lastPlace)) / float(rows);
        }
    }
}

void UVModule::RefreshFrames(std::vector<ZRP_PARTICLEQUAD_VERTEX_INFO>& frames) {
    // On this return the old frames stay, and a raised flag stays up for a later call.
    if (mode != kFrames || !_framesDirty || _frameNamePrefix.empty() || _frameStartIndex < 0 ||
        _frameStartIndex >= _frameEndIndex)
        return;
    _framesDirty = false;
    frames.clear();
    // 3 to 7 makes 5 names. The limit comes before the added 1, which therefore can't overflow.
    const int count = std::min(_frameEndIndex - _frameStartIndex, kMostFrames - 1) + 1;
    for (int i = 0; i < count; ++i) {
        const std::string name = _frameNamePrefix + std::to_string(_frameStartIndex + i) + ".png";
        if (const engine::SpriteFrame* frame = engine::spriteFrames().find(name))
            frames.push_back(CreateVertexInfo(frame->getTexture(), frame->getRect(), frame->isTurned(),
                                              frame->getOffset(), frame->getUntrimmedSize()));
    }
}

void UVModule::CheckConsistency() {
    mode = std::clamp(mode, 0, 1);
    animationType = std::clamp(animationType, 0, 1);
    tilesX = std::max(tilesX, 1);
    tilesY = std::max(tilesY, 1);
    cycles = std::trunc(within(cycles, 1, 1e6f));
    // Needs the corrected tilesY: with 0 tiles the upper bound would lie below the lower one.
    rowIndex = std::clamp(rowIndex, 0, tilesY - 1);
    frameOverTime.scalar = within(frameOverTime.scalar, 0, 1);
    frameOverTime.BuildCurves();
}

}   // namespace ZRP

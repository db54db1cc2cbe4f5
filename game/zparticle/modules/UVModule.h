#pragma once

#include "engine/particles/ParticleFrame.h"
#include "game/zparticle/modules/Module.h"

#include <string>

namespace ZRP {

// How a sprite frame sits in the square of a particle: its longer or shorter height shows.
using ZRP_PARTICLEQUAD_VERTEX_INFO = engine::ParticleFrame;
ZRP_PARTICLEQUAD_VERTEX_INFO CreateVertexInfo(const engine::Texture* texture, const engine::Rect& rect, bool rotated,
                                              engine::Vec2 offset, engine::Size untrimmedSize);

// Lets particles play through pictures: tiles of the node's texture, or sprite frames with numbers in their names.
struct UVModule : ParticleSystemModule {
    enum Mode { kTiles, kFrames };
    enum Animation { kWholeSheet, kSingleRow };

    int mode = kTiles;
    MinMaxCurve frameOverTime;   // where in the sheet (0 to 1), over a particle's life
    int tilesX = 1, tilesY = 1;
    int animationType = kWholeSheet;
    int rowIndex = 0;   // 0 is the top one
    float cycles = 1;   // times through the sheet in a life
    bool randomRow = true;

    const std::string& GetFrameNamePrefix() const { return _frameNamePrefix; }
    void SetFrameNamePrefix(const std::string& prefix) { Set(_frameNamePrefix, prefix); }
    int GetFrameStartIndex() const { return _frameStartIndex; }
    void SetFrameStartIndex(int index) { Set(_frameStartIndex, index); }
    int GetFrameEndIndex() const { return _frameEndIndex; }
    void SetFrameEndIndex(int index) { Set(_frameEndIndex, index); }   // included
    void MarkFramesDirty() { _framesDirty = true; }

    // Where in the sheet each particle is.
    void Update(const ParticleSystemParticles& particles, std::vector<float>& sheetIndex, size_t first,
                size_t last) const;
    // Looks the frames up again after their names or the texture changed. Unknown ones are left out. All must lie in
    // the node's own texture.
    void RefreshFrames(std::vector<ZRP_PARTICLEQUAD_VERTEX_INFO>& frames);
    void CheckConsistency();

private:
    template <class T> void Set(T& member, const T& value) {
        if (member == value) return;
        member = value;
        _framesDirty = true;
    }

    std::string _frameNamePrefix;
    int _frameStartIndex = 0, _frameEndIndex = 0;
    bool _framesDirty = true;
};

}   // namespace ZRP

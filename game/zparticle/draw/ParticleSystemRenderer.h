#pragma once

#include "engine/render/Vertex.h"
#include "game/zparticle/data/Matrix3x3f.h"
#include "game/zparticle/modules/UVModule.h"

#include <utility>
#include <vector>

namespace ZRP {

class ZParticleSystem;

enum class ParticleSystemRenderMode {
    Billboard,    // in the plane of the screen, turned by the particle's rotation
    Stretched,    // along the way it goes, its picture's left side first
    Horizontal,   // flat on the ground, the x-z plane
    Vertical,     // in the x-y plane, smaller than a billboard: the size is its diagonal
    None,
};

enum class ParticleSystemSortMode { None, ByDepth, YoungestFirst, OldestFirst };   // what is first lies below

// How a system draws its particles, as its file says.
struct ParticleSystemRendererData {
    bool orthographic = false;   // its own material sees places without a depth
    float m_Scale = 1;
    int m_RenderMode = 0;
    int m_SortMode = 0;
    float m_VelocityScale = 0;   // stretched: length for each unit of speed
    float m_LengthScale = 2;     // stretched: length for each unit of size

    // Files carry these along; they change nothing.
    float m_MaxParticleSize = 0.5f, m_CameraVelocityScale = 0, m_SortingFudge = 0, m_NormalDirection = 1;
};

// How particles look at this moment, one entry for each.
struct ParticleSystemParticlesTempData {
    std::vector<Color4> colors;
    std::vector<float> sizes, sheetIndices;

    void element_swap(size_t a, size_t b) {
        std::swap(colors[a], colors[b]);
        std::swap(sizes[a], sizes[b]);
        std::swap(sheetIndices[a], sheetIndices[b]);
    }
};

// Makes a quad of each particle, with the colour, size and picture that its modules give it at this moment.
class ParticleSystemRenderer {
public:
    // `quads` has room for all particles of the system, `transform` takes it to the world. Answers how many quads there
    // are; they stand in the world.
    int Render(ZParticleSystem& system, engine::Quad* quads, const Mat4& transform);

    // For several systems in one row: how many particles they have, and a copy of each system's from `index` on, where
    // the next one's begin afterwards. The copies stand in the world.
    static void CalculateTotalParticleCount(unsigned& total, const ZParticleSystem& system);
    void CombineParticleBuffersRec(int& index, ParticleSystemParticles& target, ParticleSystemParticlesTempData& look,
                                   ZParticleSystem& system);
    // Into the order in which they are drawn; their looks go with them, if they are given.
    void Sort(const Mat4& matrix, ParticleSystemParticles& particles, ParticleSystemSortMode mode,
              ParticleSystemParticlesTempData* look = nullptr);

private:
    struct ParticleSort {
        int key;
        uint32_t index;
    };
    struct Input;

    void UpdateModulesNonIncremental(ZParticleSystem& system, const ParticleSystemParticles& particles, size_t first,
                                     ParticleSystemParticlesTempData& look);
    template <ParticleSystemRenderMode mode>
    void GenerateParticleGeometry(engine::Quad* quads, const Input& input,
                                  const ParticleSystemParticles& particles) const;

    // For the time of a render; kept for their room.
    ParticleSystemParticlesTempData _look;
    std::vector<ParticleSort> _order;

    std::vector<ZRP_PARTICLEQUAD_VERTEX_INFO> _frames;   // of the texture-sheet module
};

}   // namespace ZRP

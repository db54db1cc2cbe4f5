#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Holders.h"
#include "engine/textures/Texture.h"
#include "game/zparticle/ModuleSettings.h"

#include <string>
#include <vector>

namespace ZRP {

// For editors, which call it when a node has all its properties.
class IEditorNodeLoadListener {
public:
    virtual ~IEditorNodeLoadListener() = default;
    virtual void onEditorNodeLoaded() = 0;
};

// An effect made of particles: a burst, a trail, a glow. What it does is put together from modules, which scene files
// configure.
//
// It plays by itself when it comes on stage, unless its file says otherwise, and stops being stepped when it leaves, is
// hidden, or has ended. Systems below a system form one effect, which plays and stops as a tree. A child may also be a
// sub-emitter: then it is born of its parent's particles and can't be played on its own.
class ZParticleSystem : public engine::Node,
                        public engine::TextureHolder,
                        public SceneSettings,
                        public ModuleSettings,
                        public IEditorNodeLoadListener {
public:
    static ZParticleSystem* create();
    // From now on scene files may have nodes of this class.
    static void addToSceneFiles();
    ~ZParticleSystem() override;

    // --- Playing ---
    // Begins the cycle anew; particles that live stay. Hidden systems and sub-emitters don't play.
    void Play(bool = true);
    void Stop();   // bears no more; what lives lives on
    bool IsPlaying() const { return _state.playing; }
    void Clear(bool updateAtOnce);
    void KeepUpdating();   // moves what lives, bears nothing
    // Bears these besides its own, also while it doesn't play.
    void Emit(const SubEmitterEmitCommand& command, ParticleSystemEmitMode mode);
    void AwakeFromLoad();

    // With all systems below.
    void PlayTree();
    void StopTree();
    void ClearTree();
    void StopAndClearTree();
    void AwakeFromLoadTree();   // only this one and its children
    // From the topmost system on.
    ZParticleSystem* FindGroupRoot();
    void PlayGroup() { FindGroupRoot()->PlayTree(); }
    void StopGroup() { FindGroupRoot()->StopTree(); }
    void ClearGroup() { FindGroupRoot()->ClearTree(); }
    void StopAndClearGroup() { FindGroupRoot()->StopAndClearTree(); }
    void AwakeFromLoadGroup() { FindGroupRoot()->AwakeFromLoadTree(); }

    int GetParticleCount() const { return int(_particles.array_size()); }
    ParticleSystemParticles& GetParticles(int = 0) { return _particles; }
    float GetLengthInSec() const { return settings.system.lengthInSec; }
    bool GetLoop() const { return settings.system.looping; }
    bool GetIsDistanceEmitter() const { return settings.emission.data.type == ParticleSystemEmissionData::kByDistance; }
    void GetNumTiles(int& x, int& y) const;   // of the texture; at least 1
    const ParticleSystemState& state() const { return _state; }

    // --- As scene files set it ---
    bool applySetting(const std::string& name, const SettingValue& value) override;
    void setEmissionModuleBurstData(const EmissionData& data);
    void setUseMaterialFile(bool use) { _useMaterialFile = use; }
    bool usesMaterialFile() const { return _useMaterialFile; }
    void setMaterialFile(const std::string& path);

    void setDisplayFrame(engine::SpriteFrame* frame) override;
    void setTexture(engine::Texture* texture) override;
    engine::Texture* getTexture() const override { return _texture; }
    void setBlendFunc(engine::BlendFunc blend) override;
    engine::BlendFunc getBlendFunc() const override { return _blend; }

    // Reads or writes all settings; see Transfer.h.
    template <class Kind> void Transfer(Kind& kind);

    // --- Of the node ---
    void setVisible(bool visible) override;
    void onEnter() override;
    void onExit() override;
    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override;
    void onEditorNodeLoaded() override { AwakeFromLoad(); }

    // --- For the renderer ---
    const ZRP_PARTICLEQUAD_VERTEX_INFO& frameVertexInfo() const { return _frameVertexInfo; }
    bool frameNeedsVertexInfo() const { return _frameNeedsVertexInfo; }   // it doesn't fill the particle's square
    bool isPremultiplied() const { return _premultipliedAlpha; }

private:
    friend class ParticleSystemManager;

    template <class F> void eachSystemBelow(F f) {
        for (engine::Node* child : getChildren())
            if (auto* system = dynamic_cast<ZParticleSystem*>(child)) f(system);
    }
    void setTextureWithRect(engine::Texture* texture, const engine::Rect& rect, bool rotated, engine::Vec2 offset,
                            engine::Size untrimmedSize);
    void updateBlendFunc();
    void allocMemory(size_t count);

    // --- A frame, see ParticleSystemManager ---
    void Update0(float dt);
    void Update1(float dt);
    void Update2();
    void Update1Incremental(float step);
    void RefreshTransform();
    void AddStagingBuffer() { _particles.array_merge(_staging); }

    // --- Birth and life ---
    using Amount = EmissionModule::Amount;
    Amount EmitFromModules(float t0, float t1, float dt);
    size_t MakeRoom(ParticleSystemParticles& particles, int count) const;   // answers the first new one
    void StartParticles(Amount amount, float t, float dt, int frameOffset);
    void StartModules(ParticleSystemParticles& particles, const ParticleSystemEmissionState& carry,
                      Vec3 emitterVelocity, const engine::Mat4& matrix, size_t first, float dt, float t, int continuous,
                      int frameOffset);
    void UpdateModulesIncremental(ParticleSystemParticles& particles, size_t first, float dt);
    void UpdateModulesPreSimulationIncremental(ParticleSystemParticles& particles, size_t first, size_t last, float dt);
    void SimulateParticles(ParticleSystemParticles& particles, size_t first, float dt);
    // The last one takes its place; the caller cuts the arrays when he is through.
    void KillParticle(ParticleSystemParticles& particles, size_t i, size_t& count);

    // --- Children born of particles ---
    bool isSubEmitter() const;
    void SetupSubEmitters();
    void UpdateSubEmitters(ParticleSystemParticles& particles, size_t first, size_t last, float dt);
    void RecordEmit(ParticleSystemEmissionState& carry, const ParticleSystemSubEmitterData& entry,
                    const ParticleSystemParticles& particles, size_t i, float t, float dt);
    SubEmitterInheritValues InheritFrom(const ParticleSystemParticles& particles, size_t i,
                                        const SubEmitterModule& child, float t) const;

    ParticleSystemParticles _particles;
    ParticleSystemParticles _staging;   // born of a parent's particles since the last merge
    ParticleSystemState _state;
    int _managerIndex = -1;

    ParticleSystemRenderer _renderer;
    engine::DrawQuads _command;
    std::vector<engine::Quad> _quads;

    engine::RefPtr<engine::Texture> _texture;
    engine::BlendFunc _blend;
    bool _premultipliedAlpha = false;
    ZRP_PARTICLEQUAD_VERTEX_INFO _frameVertexInfo;
    bool _frameNeedsVertexInfo = false;

    bool _useMaterialFile = false;
    std::string _materialFile;
    engine::RefPtr<engine::Material> _material;
};

}   // namespace ZRP

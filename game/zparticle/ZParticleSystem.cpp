#include "game/zparticle/ZParticleSystem.h"

#include "engine/textures/SpriteFrame.h"
#include "game/zparticle/ParticleSystemManager.h"
#include "game/zparticle/data/Transform.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/loaders/ZParticleSystemLoader.h"

#include <cmath>

namespace ZRP {

using engine::BlendFunc;
using engine::Rect;
using engine::Size;
using engine::Vec2;

void ZParticleSystem::addToSceneFiles() {
    zyream::NodeLoaderLibrary::plugDefaultNodeLoader<zyream::LoaderFor<ZParticleSystem, zyream::ZParticleSystemLoader>>(
        "ZParticleSystem");
}

ZParticleSystem* ZParticleSystem::create() {
    return engine::createRef<ZParticleSystem>();
}

ZParticleSystem::~ZParticleSystem() {
    ParticleSystemManager::remove(this);
}

// --- Playing ---

void ZParticleSystem::AwakeFromLoad() {
    settings.initial.AwakeFromLoad(settings.system);
    settings.shape.AwakeFromLoad(settings.system);
    if (!isVisible()) return;
    RefreshTransform();
    if (settings.system.playOnAwake) Play();
    if (!_particles.empty() || _state.playing) ParticleSystemManager::getInstance()->add(this);
}

void ZParticleSystem::Play(bool) {
    if (!isVisible() || isSubEmitter()) return;
    _state.stopEmitting = false;
    _state.playing = true;
    if (!settings.system.prewarm) _state.delayRemaining = settings.system.startDelay;
    _state.elapsedInCycle = _state.accumulatedTime = 0;
    _state.numLoops = 0;
    _state.emissionState = {};
    ParticleSystemManager::getInstance()->add(this);
}

void ZParticleSystem::Stop() {
    _state.stopEmitting = true;
}

void ZParticleSystem::Clear(bool updateAtOnce) {
    _particles.array_resize(0);
    _staging.array_resize(0);
    if (_state.stopEmitting) {
        _state.playing = false;
        ParticleSystemManager::remove(this);
    }
    if (updateAtOnce) Update2();
}

void ZParticleSystem::KeepUpdating() {
    if (!isVisible()) return;
    _state.playing = _state.stopEmitting = true;
    ParticleSystemManager::getInstance()->add(this);
}

void ZParticleSystem::PlayTree() {
    Play();
    eachSystemBelow([](ZParticleSystem* system) { system->PlayTree(); });
}

void ZParticleSystem::StopTree() {
    Stop();
    eachSystemBelow([](ZParticleSystem* system) { system->StopTree(); });
}

void ZParticleSystem::ClearTree() {
    Clear(true);
    eachSystemBelow([](ZParticleSystem* system) { system->ClearTree(); });
}

void ZParticleSystem::StopAndClearTree() {
    Stop();
    Clear(true);
    eachSystemBelow([](ZParticleSystem* system) { system->StopAndClearTree(); });
}

void ZParticleSystem::AwakeFromLoadTree() {
    if (!isVisible()) return;
    AwakeFromLoad();
    eachSystemBelow([](ZParticleSystem* system) { system->AwakeFromLoad(); });
}

ZParticleSystem* ZParticleSystem::FindGroupRoot() {
    auto* above = dynamic_cast<ZParticleSystem*>(getParent());
    return above ? above->FindGroupRoot() : this;
}

void ZParticleSystem::GetNumTiles(int& x, int& y) const {
    constexpr int kMost = 4096;
    x = settings.uv.enabled ? std::clamp(settings.uv.tilesX, 1, kMost) : 1;
    y = settings.uv.enabled ? std::clamp(settings.uv.tilesY, 1, kMost) : 1;
}

// --- Of the node ---

void ZParticleSystem::setVisible(bool visible) {
    const bool changes = visible != isVisible();
    Node::setVisible(visible);
    if (!changes) return;
    if (settings.system.playOnAwake) {
        StopAndClearTree();   // also when it is shown: what lies below may have begun unseen
        if (!visible) return;
        AwakeFromLoadTree();
        PlayTree();
    } else if (visible && _state.playing && isOnStage()) {
        ParticleSystemManager::getInstance()->add(this);   // it goes on where it was hidden
    }
}

void ZParticleSystem::onEnter() {
    Node::onEnter();
    AwakeFromLoad();
}

void ZParticleSystem::onExit() {
    ParticleSystemManager::remove(this);
    Node::onExit();
}

void ZParticleSystem::draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) {
    const bool hasLook = _useMaterialFile ? bool(_material) : bool(_texture);
    if (!hasLook || _particles.empty()) return;
    allocMemory(_particles.array_size());
    const int count = _renderer.Render(*this, _quads.data(), transform);
    if (!count) return;

    engine::ProgramState* program = getProgramState();
    BlendFunc blend = _blend;
    if (_useMaterialFile) {
        if (_material->getTechniques().empty() || _material->getTechniques()[0].passes.empty()) return;
        const engine::Material::Pass& pass = _material->getTechniques()[0].passes[0];
        program = pass.state;
        blend = pass.blend;
    }
    _command.set(getGlobalZ(), _texture, program, blend, _quads.data(), count, {}, flags);
    renderer.add(&_command);
}

void ZParticleSystem::allocMemory(size_t count) {
    if (_quads.size() < count) _quads.resize(count);
}

// --- Texture and blending ---

void ZParticleSystem::setDisplayFrame(engine::SpriteFrame* frame) {
    if (frame)
        setTextureWithRect(frame->getTexture(), frame->getRect(), frame->isTurned(), frame->getOffset(),
                           frame->getUntrimmedSize());
    else
        _texture = nullptr;
}

void ZParticleSystem::setTexture(engine::Texture* texture) {
    if (texture)
        setTextureWithRect(texture, {{}, texture->getContentSize()}, false, {}, texture->getContentSize());
    else
        _texture = nullptr;
}

void ZParticleSystem::setTextureWithRect(engine::Texture* texture, const Rect& rect, bool rotated, Vec2 offset,
                                         Size untrimmedSize) {
    if (_texture != texture) {
        _texture = texture;
        updateBlendFunc();
        settings.uv.MarkFramesDirty();
    }
    if (_useMaterialFile) return;
    const auto same = [](float a, float b) { return std::abs(a - b) < 1e-6f; };
    const bool fillsSquare = !rotated && rect.origin == Vec2() && offset == Vec2() &&
                             same(untrimmedSize.width, untrimmedSize.height) &&
                             same(rect.size.width, untrimmedSize.width) && same(rect.size.height, untrimmedSize.height);
    _frameNeedsVertexInfo = !fillsSquare;
    _frameVertexInfo = CreateVertexInfo(_texture, rect, rotated, offset, untrimmedSize);
}

void ZParticleSystem::setBlendFunc(BlendFunc blend) {
    if (blend == _blend) return;
    _blend = blend;
    updateBlendFunc();
}

void ZParticleSystem::updateBlendFunc() {
    if (!_texture) return;
    _premultipliedAlpha = _blend == BlendFunc::premultiplied() && _texture->isPremultiplied();
    if (_blend == BlendFunc::premultiplied() && !_premultipliedAlpha) _blend = BlendFunc::straight();
}

void ZParticleSystem::setMaterialFile(const std::string& path) {
    _materialFile = path;
    _material = engine::Material::fromFile(path);
    if (!_material || !_useMaterialFile) return;
    _frameNeedsVertexInfo = false;
    _frameVertexInfo = CreateVertexInfo(nullptr, {0, 0, 1, 1}, false, {}, {1, 1});
}

}   // namespace ZRP

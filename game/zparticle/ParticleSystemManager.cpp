#include "game/zparticle/ParticleSystemManager.h"

#include "engine/app/Stage.h"
#include "engine/base/Single.h"
#include "engine/schedule/Scheduler.h"
#include "game/zparticle/ZParticleSystem.h"

namespace ZRP {

using Manager = engine::Single<ParticleSystemManager>;

ParticleSystemManager* ParticleSystemManager::getInstance() {
    return Manager::get();
}

ParticleSystemManager::ParticleSystemManager() {
    engine::scheduler().every(this, "ParticleSystemManager_update", 0, [this](float) {
        BeginUpdateAll();
        EndUpdateAll();
    });
}

ParticleSystemManager::~ParticleSystemManager() {
    engine::scheduler().cancelAll(this);
    for (ZParticleSystem* system : _systems) system->_managerIndex = -1;
}

void ParticleSystemManager::add(ZParticleSystem* system) {
    if (system->_managerIndex >= 0) return;
    system->_managerIndex = int(_systems.size());
    _systems.push_back(system);
    system->_state.isPlaced = false;   // it may have moved far since its last step, and may do so again in this frame
}

void ParticleSystemManager::remove(ZParticleSystem* system) {
    if (system->_managerIndex < 0) return;
    std::vector<ZParticleSystem*>& systems = getInstance()->_systems;
    const auto place = size_t(system->_managerIndex);
    systems[place] = systems.back();
    systems[place]->_managerIndex = int(place);
    systems.pop_back();
    system->_managerIndex = -1;
}

void ParticleSystemManager::BeginUpdateAll() {
    const float dt = engine::stage().getDelta();
    for (size_t i = 0; i < _systems.size();) {
        ZParticleSystem* system = _systems[i];
        if (system->isVisible()) {
            system->Update0(dt);
            ++i;
        } else {
            remove(system);
        }
    }
    for (size_t i = 0; i < _systems.size(); ++i) _systems[i]->Update1(dt);
}

void ParticleSystemManager::EndUpdateAll() {
    for (size_t i = 0; i < _systems.size();) {
        ZParticleSystem* system = _systems[i];
        system->Update2();
        ParticleSystemState& state = system->_state;
        if (system->_particles.empty() && state.playing && state.stopEmitting) {
            state.playing = false;
            remove(system);
        } else {
            ++i;
        }
    }
}

}   // namespace ZRP

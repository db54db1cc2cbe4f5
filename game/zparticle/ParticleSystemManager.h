#pragma once

#include <vector>

namespace ZRP {

class ZParticleSystem;

// Steps all systems that play, once a frame, in three rounds: all of them prepare, so that a parent can bear particles
// of its children; all of them bear and move; all of them clean up. One that a parent wakes on the way is stepped in
// the same frame.
class ParticleSystemManager {
public:
    static ParticleSystemManager* getInstance();
    ParticleSystemManager();
    ~ParticleSystemManager();

    void add(ZParticleSystem* system);
    static void remove(ZParticleSystem* system);   // harmless for one that isn't there

    void BeginUpdateAll();
    void EndUpdateAll();
    int count() const { return int(_systems.size()); }

private:
    std::vector<ZParticleSystem*> _systems;   // each knows its place; the order changes when one leaves
};

}   // namespace ZRP

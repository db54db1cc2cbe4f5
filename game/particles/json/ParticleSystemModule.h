#pragma once

class QPLParticleSystem;

// The bits of "moduleFlag" in particle files.
enum ParticleSystemModuleFlag : int { kTextureSheetAnimationModule = 2, kNoiseModule = 8 };

// Something that a particle system may have besides.
class ParticleSystemModule {
public:
    explicit ParticleSystemModule(ParticleSystemModuleFlag flag) : _flag(flag) {}
    virtual ~ParticleSystemModule() = default;

    ParticleSystemModuleFlag getFlag() const { return _flag; }
    void setOwner(QPLParticleSystem* owner) { _owner = owner; }
    virtual void onEnable(bool on) {}

protected:
    QPLParticleSystem* _owner = nullptr;   // it owns this module

private:
    ParticleSystemModuleFlag _flag;
};

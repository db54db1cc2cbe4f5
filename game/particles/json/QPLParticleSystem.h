#pragma once

#include "engine/base/Json.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/particles/Spread.h"
#include "game/particles/json/LifeCurve.h"
#include "game/particles/json/ParticleSystemModule.h"
#include "game/particles/json/QPLParticleDataExpansion.h"

#include <map>
#include <memory>
#include <string>

class NoiseModule;
class TextureSheetAnimationModule;

// The emitter of the match-3 effects, described by a JSON file. Beyond the engine's emitter
// - its particles have a width and a height, and change size, spin and opacity along curves that were drawn for them;
// - they run through the frames of an animation;
// - wind, side steps and noise drive them, and they may win speed;
// - one that moves spreads what it throws out along its way, so that trails have no gaps.
//
// This one only moves its particles; QPLParticleSystemQuad shows them.
class QPLParticleSystem : public engine::QuadEmitter {
public:
    // Null when the text is no JSON. A file is read once; what it doesn't tell is 0.
    static QPLParticleSystem* createWithJsonFile(const std::string& file);
    static QPLParticleSystem* createWithJsonString(const std::string& text);
    ~QPLParticleSystem() override;

    bool initWithJsonFile(const std::string& file);
    bool initWithJsonString(const std::string& text);
    bool initWithJsonData(const engine::Json& json);
    bool initWithTotalParticles(int count) override;
    void setTotalParticles(int count) override;

    // The first of each kind stays, later ones are dropped.
    void addModule(std::unique_ptr<ParticleSystemModule> module);
    ParticleSystemModule* getModule(ParticleSystemModuleFlag flag) const;   // or null
    void SetColorPower(float power);                                        // for the shaders that know it

    void update(float seconds) override;
    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override {}

    // Pictures that an editor shows before they are in a sheet. The game has none.
    static inline std::string s_mainTexturePathInEditor, s_secondTexturePathInEditor;

protected:
    void addParticles(int count) override;
    void copyParticle(int to, int from) override;
    void updateParticleQuads() override {}

    template <class System, class... Arguments>
    static System* make(bool (QPLParticleSystem::*init)(Arguments...), const std::string& text) {
        auto system = engine::RefPtr<System>::adopt(new System);
        if (!(system->*init)(text)) return nullptr;
        system->retain();
        system->autorelease();
        return system;
    }

    QPLParticleDataExpansion _more;
    int _frameCount = 0;   // that whoever shows the particles has
    std::string _mainTextureName, _alphaTextureName;
    float _colorPower = 1;
    int _shaderType = 0;

private:
    void readNumbers(const engine::Json& json);
    void readCurves(const engine::Json& json);
    void readModules(const engine::Json& json);

    // How a particle begins.
    void drawLook(int i, engine::Spread& spread);
    void drawFlight(int i, engine::Spread& spread);
    void drawCircling(int i, engine::Spread& spread);

    // The steps of `update`.
    void emitByTime(float seconds);
    void fly(float seconds);
    void circle(float seconds);
    void changeLook(float seconds);
    void chooseFrames();

    float _explosiveness = 0;   // above 0: one burst of that share of the room instead of a stream
    LifeCurve _widthCurve, _heightCurve, _spinCurve, _alphaCurve;
    LifeCurve _speedXCurve, _speedYCurve, _speedZCurve, _windCurve;
    float _velocityAcc = 0, _velocityAccDamping = 0;
    float _maxSpeedZ = 0, _posVarZ = 0;
    float _frameRate = kByLife;
    static constexpr float kByLife = -1;   // the last frame comes with the end
    float _startWidth = 0, _startWidthVar = 0, _finishWidth = 0, _finishWidthVar = 0;
    float _startHeight = 0, _startHeightVar = 0, _finishHeight = 0, _finishHeightVar = 0;
    bool _lockAspectRatio = false;
    float _aspectRatio = 1;
    engine::Vec2 _maxWind;
    float _windCycle = 1, _windPhase = 0;
    engine::Vec2 _lastPlace = kNowhere;   // in the world, when it last threw something out
    static constexpr engine::Vec2 kNowhere{-1, -1};

    std::map<ParticleSystemModuleFlag, std::unique_ptr<ParticleSystemModule>> _modules;
};

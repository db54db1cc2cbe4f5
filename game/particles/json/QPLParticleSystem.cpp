/*
 * Builds an emitter from a JSON description and keeps the modules that belong to it. Both ways of
 * creating one, by file and by text, meet in `initWithJsonData`, which makes the room for the
 * particles and then reads numbers, curves and modules. The order there matters: the shader
 * settings come before the room, and the values worked out from others come after the numbers.
 * Parsed files are shared between all systems, while the extra particle arrays in `_more` are kept
 * as long as the engine's own.
 */
#include "game/particles/json/QPLParticleSystem.h"

#include "engine/base/Single.h"
#include "engine/files/FileCache.h"
#include "engine/files/Files.h"
#include "engine/render/Program.h"
#include "engine/textures/Textures.h"
#include "game/particles/json/NoiseModule.h"
#include "game/particles/json/TextureSheetAnimationModule.h"

using namespace engine;

namespace {
// Parsed descriptions by file name, one store for all systems.
struct ParticleFiles {
    FileCache<std::map<std::string, Json>> byName;
};
}   // namespace

// Null if the init method fails. The result is autoreleased, so whoever wants to keep it has to
// retain it.
QPLParticleSystem* QPLParticleSystem::createWithJsonFile(const std::string& file) {
    return make<QPLParticleSystem>(&QPLParticleSystem::initWithJsonFile, file);
}

QPLParticleSystem* QPLParticleSystem::createWithJsonString(const std::string& text) {
    return make<QPLParticleSystem>(&QPLParticleSystem::initWithJsonString, text);
}

QPLParticleSystem::~QPLParticleSystem() = default;

bool QPLParticleSystem::initWithJsonFile(const std::string& file) {
    auto& known = *Single<ParticleFiles>::get()->byName;
    // The name has to match exactly. A hit saves both reading and parsing.
    if (const auto found = known.find(file); found != known.end()) return initWithJsonData(found->second);
    Json::Error error;
    const Json json = Json::parse(files().text(file), &error);
    // The order of the two sides matters: text with an error is never stored, so the next call
    // tries the file again. Text that parses is stored even if the system then can't be set up.
    return error.reason.empty() && initWithJsonData(known[file] = json);
}

// Text has no name to be found by, so it is parsed on every call.
bool QPLParticleSystem::initWithJsonString(const std::string& text) {
    Json::Error error;
    const Json json = Json::parse(text, &error);
    return error.reason.empty() && initWithJsonData(json);
}

bool QPLParticleSystem::initWithJsonData(const Json& json) {
    // The shader is chosen when the room is made.
    _mainTextureName = json["mainTexture"].toText();
    _alphaTextureName = json["alphaTexture"].toText();
    _colorPower = json["colorPower"].toFloat();
    _shaderType = json["shaderType"].toInt();
    // This call is virtual: in `QPLParticleSystemQuad` it goes on to `UpdateGLProgramState`, which
    // reads the fields set above. What is read below is not there yet at that moment.
    if (!initWithTotalParticles(json["maxParticles"].toInt())) return false;

    _blend = {uint32_t(json["blendFuncSource"].toInt()), uint32_t(json["blendFuncDestination"].toInt())};
    const int type = json["positionType"].toInt();
    // Any number that is neither relative nor grouped counts as free.
    _positionType = type == kRelative || type == kGrouped ? type : kFree;
    _emitterMode = json["emitterMode"].toInt();
    _rotationIsDir = json["rotationIsDir"].toBool();
    // Goes through a whole number, so -1 arrives as exactly `kByLife`, which `chooseFrames`
    // compares with ==.
    _frameRate = float(json["frameRate"].toInt());
    // Has to come before the lines below, which work with the sizes, the life and the wind's
    // cycle.
    readNumbers(json);
    readCurves(json);

    _lockAspectRatio = json["lockAspectRatio"].toBool();
    // Height per width: 10 wide and 20 high gives 2. A width of 0 would divide by zero, so the
    // ratio is then 1.
    _aspectRatio = _startWidth == 0 ? 1 : _startHeight / _startWidth;
    // With room for 100 and a life of 2 seconds this is 42.5 particles a second. If all live that
    // long, about 85 are there at a time, so the stream doesn't run into the limit.
    _emissionRate = float(double(float(_totalParticles) / _life) * 0.85);
    // `emitByTime` divides by it.
    if (_windCycle == 0) _windCycle = 1;
    _windPhase = 0;
    readModules(json);
    return true;
}

// Adding a plain number takes one row in the table: its key in the file and the field it goes to.
void QPLParticleSystem::readNumbers(const Json& json) {
    using System = QPLParticleSystem;
    static constexpr struct {
        const char* name;
        // A pointer to a member, not to a value, so one constant table serves all systems.
        float System::*number;
    } kNumbers[] = {
        {"angle", &System::_angle},
        {"angleVariance", &System::_angleVar},
        {"duration", &System::_duration},
        {"explosiveness_ratio", &System::_explosiveness},
        {"startParticleSizeWidth", &System::_startWidth},
        {"startParticleSizeWidthVariance", &System::_startWidthVar},
        {"finishParticleSizeWidth", &System::_finishWidth},
        {"finishParticleSizeWidthVariance", &System::_finishWidthVar},
        {"startParticleSizeHeight", &System::_startHeight},
        {"startParticleSizeHeightVariance", &System::_startHeightVar},
        {"finishParticleSizeHeight", &System::_finishHeight},
        {"finishParticleSizeHeightVariance", &System::_finishHeightVar},
        {"sourcePositionVariancez", &System::_posVarZ},
        {"rotationStart", &System::_startSpin},
        {"rotationStartVariance", &System::_startSpinVar},
        {"rotationEnd", &System::_endSpin},
        {"rotationEndVariance", &System::_endSpinVar},
        {"particleLifespan", &System::_life},
        {"particleLifespanVariance", &System::_lifeVar},
        {"startRadius", &System::_startRadius},
        {"startRadiusVar", &System::_startRadiusVar},
        {"endRadius", &System::_endRadius},
        {"endRadiusVar", &System::_endRadiusVar},
        {"rotatePerSecond", &System::_rotatePerSecond},
        {"rotatePerSecondVar", &System::_rotatePerSecondVar},
        {"speed", &System::_speed},
        {"speedVariance", &System::_speedVar},
        {"radialAcceleration", &System::_radialAccel},
        {"radialAccelVariance", &System::_radialAccelVar},
        {"tangentialAcceleration", &System::_tangentialAccel},
        {"tangentialAccelVariance", &System::_tangentialAccelVar},
        {"maxSpeendZOffset", &System::_maxSpeedZ},
        {"velocityAcc", &System::_velocityAcc},
        {"velocityAccDamping", &System::_velocityAccDamping},
        {"windCycle", &System::_windCycle},
    };
    // A missing key writes 0 over the default from the header. `_windCycle` loses its 1 this way,
    // which is why `initWithJsonData` looks at it again.
    for (const auto& [name, number] : kNumbers) this->*number = json[name].toFloat();

    const auto vector = [&](const char* x, const char* y) { return Vec2(json[x].toFloat(), json[y].toFloat()); };
    _posVar = vector("sourcePositionVariancex", "sourcePositionVariancey");
    _gravity = vector("gravityx", "gravityy");
    _maxWind = vector("maxWindX", "maxWindY");

    // Puts the key together from stem and channel: "startColor" and "Red" read "startColorRed".
    const auto color = [&](const std::string& stem) {
        const auto channel = [&](const char* name) { return json[stem + name].toFloat(); };
        return ColorF(channel("Red"), channel("Green"), channel("Blue"), channel("Alpha"));
    };
    _startColor = color("startColor");
    _startColorVar = color("startColorVariance");
    _endColor = color("finishColor");
    _endColorVar = color("finishColorVariance");
}

void QPLParticleSystem::readCurves(const Json& json) {
    constexpr double kPercent = 0.01;
    // The four laws with `kPercent` are shares of a whole change: `changeLook` multiplies them by
    // the difference between start and end.
    _widthCurve = LifeCurve(json["sizeWidthChangeLaw"], kPercent);
    _heightCurve = LifeCurve(json["sizeHeightChangeLaw"], kPercent);
    _spinCurve = LifeCurve(json["spinChangeLaw"], kPercent);
    _alphaCurve = LifeCurve(json["colorAChangeLaw"], kPercent);
    // The x and y offsets are speeds that `fly` multiplies by the seconds. The one for z is a
    // factor on each particle's own `zSpeed`.
    _speedXCurve = LifeCurve(json["speedXOffset"]);
    _speedYCurve = LifeCurve(json["speedYOffset"]);
    _speedZCurve = LifeCurve(json["speedZOffset"]);
    // Read at the phase of the wind, not at the progress of a particle, and multiplied by
    // `_maxWind`.
    _windCurve = LifeCurve(json["windOffset"]);
}

void QPLParticleSystem::readModules(const Json& json) {
    // A set of bits: 10 is 2 + 8 and brings both modules.
    const int flags = json["moduleFlag"].toInt();
    if (flags & kTextureSheetAnimationModule) {
        // Without a path from an editor the module gets no texture, only the description.
        const bool hasTexture = !_mainTextureName.empty() && !s_mainTexturePathInEditor.empty();
        Texture* texture = hasTexture ? textures().addImage(s_mainTexturePathInEditor) : nullptr;
        addModule(std::make_unique<TextureSheetAnimationModule>(json, texture));
    }
    if (flags & kNoiseModule) addModule(std::make_unique<NoiseModule>(json));
    // Done in a loop of its own, so that each module finds its owner set and the others in place
    // when it is switched on.
    for (const auto& [flag, module] : _modules) module->onEnable(true);
}

// The engine's part goes first, because it settles `_allocatedParticles`, the length that `_more`
// has to match.
bool QPLParticleSystem::initWithTotalParticles(int count) {
    if (!QuadEmitter::initWithTotalParticles(count)) return false;
    _more.init(_allocatedParticles);
    return true;
}

void QPLParticleSystem::setTotalParticles(int count) {
    const int before = _allocatedParticles;
    QuadEmitter::setTotalParticles(count);
    // `init` sets all values back to 0, not just those of new places, so it runs only if the room
    // has really changed.
    if (_allocatedParticles != before) _more.init(_allocatedParticles);
}

void QPLParticleSystem::addModule(std::unique_ptr<ParticleSystemModule> module) {
    module->setOwner(this);
    // Read before the pointer is moved away. If the kind is already there, `try_emplace` leaves
    // the pointer alone, and the module dies with the parameter.
    const ParticleSystemModuleFlag flag = module->getFlag();
    _modules.try_emplace(flag, std::move(module));
}

// The system keeps ownership. Callers cast the result to the class that belongs to the flag, so a
// module must be made with its own flag.
ParticleSystemModule* QPLParticleSystem::getModule(ParticleSystemModuleFlag flag) const {
    const auto found = _modules.find(flag);
    return found == _modules.end() ? nullptr : found->second.get();
}

void QPLParticleSystem::SetColorPower(float power) {
    _colorPower = power;
    // With the engine's own shader there may be no state; the number is then just kept in the
    // field.
    if (ProgramState* state = getProgramState()) state->setFloat("color_power", power);
}

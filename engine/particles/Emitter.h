#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Value.h"
#include "engine/math/Color.h"
#include "engine/nodes/Node.h"
#include "engine/particles/ParticleData.h"
#include "engine/textures/Holders.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

class EmitterBatch;
class SpriteFrame;

// Fire, sparks, dust, confetti: a place on the stage that throws out particles, each with a life of its own.
//
// Every property comes with a variance: a particle draws its own value from property ± variance. This class moves the
// particles; QuadEmitter shows them. It starts as soon as it is on stage, and stops when its duration is over.
//
// Particles are free (they stay in the world where they were thrown out), relative (they move with the parent) or
// grouped (they move with the emitter).
class Emitter : public Node, public TextureHolder, public Playable {
public:
    enum Mode : int { kGravity = 0, kRadius = 1 };                        // others behave as radius
    enum PositionType : int { kFree = 0, kRelative = 1, kGrouped = 2 };   // others behave as grouped
    static constexpr float kEndless = -1;                                 // as duration
    static constexpr float kAsAtStart = -1;                               // as end size or end radius
    static constexpr int kMostParticles = 16384;

    static Emitter* create(const std::string& file);
    static Emitter* createWithTotalParticles(int count);
    Emitter();
    ~Emitter() override;

    bool init() override;   // with room for 150 particles
    bool init(const std::string& file) { return initWithFile(file); }
    bool init(const Dict& dictionary) { return initWithDictionary(dictionary); }
    bool init(int count) { return initWithTotalParticles(count); }
    // A property list. False when it describes no emitter; a missing key reads as 0.
    bool initWithFile(const std::string& file);
    bool initWithDictionary(const Dict& dictionary, const std::string& folder = "");
    virtual bool initWithTotalParticles(int count);

    // --- Running ---
    void start() override { resetSystem(); }
    void stop() override { stopSystem(); }
    void stopSystem();    // those that live finish their lives
    void resetSystem();   // from empty
    bool isActive() const { return _active; }
    // While paused nothing new comes, and what would have come is not made up for.
    void pauseEmissions() { _emissionPaused = true; }
    void resumeEmissions() { _emissionPaused = false; }
    bool isPaused() const { return _emissionPaused; }
    bool isFull() const { return _particleCount == _totalParticles; }
    int getParticleCount() const { return _particleCount; }
    // Primes a burst for the first update, as big as the room allows.
    void setEmitFirstFrameEnabled(bool enabled);
    void setAutoRemoveOnFinish(bool remove) { _autoRemoveOnFinish = remove; }
    bool isAutoRemoveOnFinish() const { return _autoRemoveOnFinish; }

    // Called when the emitter leaves the stage, with the file's name exactly as it was asked for; never for one that
    // wasn't made from a file. Answers the function it replaces.
    using Exit = std::function<void(const std::string& file, Emitter* emitter)>;
    Exit setCbOnExit(Exit f);

    // --- Look ---
    Texture* getTexture() const override { return _texture; }
    void setTexture(Texture* texture) override;
    virtual void setTextureWithRect(Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed);
    void setDisplayFrame(SpriteFrame* frame);   // null changes nothing
    BlendFunc getBlendFunc() const override { return _blend; }
    void setBlendFunc(BlendFunc blend) override;
    void setBlendAdditive(bool additive);
    bool isBlendAdditive() const { return _blend == BlendFunc::additive(); }
    void setOpacityModifyRGB(bool modify) override { _modifyRGB = modify; }
    bool isOpacityModifyRGB() const override { return _modifyRGB; }
    void updateDisplayedOpacity(uint8_t parentOpacity) override;

    // Hiding stops the emitter and showing starts it from empty, where the engine's switches want it.
    void setVisible(bool visible) override;
    void setVisibleOnly(bool visible) { Node::setVisible(visible); }

    // The emitter's own batch, not the node's slot of the same name.
    virtual void setBatchNode(EmitterBatch* batch);
    EmitterBatch* getBatchNode() const;
    int getAtlasIndex() const { return _atlasIndex; }   // of its first quad in the batch
    void setAtlasIndex(int index) { _atlasIndex = index; }

    // --- What is thrown out ---
    virtual void setTotalParticles(int count);
    int getTotalParticles() const { return _totalParticles; }
    float getEmissionRate() const { return _emissionRate; }   // particles a second
    void setEmissionRate(float rate) { _emissionRate = rate; }
    float getDuration() const { return _duration; }
    void setDuration(float seconds) { _duration = seconds; }
    int getEmitterMode() const { return _emitterMode; }
    void setEmitterMode(int mode) { _emitterMode = mode; }
    int getPositionType() const { return _positionType; }
    void setPositionType(int type) { _positionType = type; }
    Vec2 getPosVar() const { return _posVar; }
    void setPosVar(Vec2 v) { _posVar = v; }

    // Life in seconds, the angle of flight in degrees counterclockwise from the right, sizes in points, spin in degrees
    // clockwise.
    float getLife() const { return _life; }
    void setLife(float v) { _life = v; }
    float getLifeVar() const { return _lifeVar; }
    void setLifeVar(float v) { _lifeVar = v; }
    float getAngle() const { return _angle; }
    void setAngle(float v) { _angle = v; }
    float getAngleVar() const { return _angleVar; }
    void setAngleVar(float v) { _angleVar = v; }
    float getStartSize() const { return _startSize; }
    void setStartSize(float v) { _startSize = v; }
    float getStartSizeVar() const { return _startSizeVar; }
    void setStartSizeVar(float v) { _startSizeVar = v; }
    float getEndSize() const { return _endSize; }
    void setEndSize(float v) { _endSize = v; }
    float getEndSizeVar() const { return _endSizeVar; }
    void setEndSizeVar(float v) { _endSizeVar = v; }
    float getStartSpin() const { return _startSpin; }
    void setStartSpin(float v) { _startSpin = v; }
    float getStartSpinVar() const { return _startSpinVar; }
    void setStartSpinVar(float v) { _startSpinVar = v; }
    float getEndSpin() const { return _endSpin; }
    void setEndSpin(float v) { _endSpin = v; }
    float getEndSpinVar() const { return _endSpinVar; }
    void setEndSpinVar(float v) { _endSpinVar = v; }

    ColorF getStartColor() const { return _startColor; }
    void setStartColor(ColorF c) { _startColor = c; }
    ColorF getStartColorVar() const { return _startColorVar; }
    void setStartColorVar(ColorF c) { _startColorVar = c; }
    ColorF getEndColor() const { return _endColor; }
    void setEndColor(ColorF c) { _endColor = c; }
    ColorF getEndColorVar() const { return _endColorVar; }
    void setEndColorVar(ColorF c) { _endColorVar = c; }

    // Gravity mode: points a second, and points a second² towards, along and round the emitter.
    Vec2 getGravity() const { return _gravity; }
    void setGravity(Vec2 v) { _gravity = v; }
    float getSpeed() const { return _speed; }
    void setSpeed(float v) { _speed = v; }
    float getSpeedVar() const { return _speedVar; }
    void setSpeedVar(float v) { _speedVar = v; }
    float getTangentialAccel() const { return _tangentialAccel; }
    void setTangentialAccel(float v) { _tangentialAccel = v; }
    float getTangentialAccelVar() const { return _tangentialAccelVar; }
    void setTangentialAccelVar(float v) { _tangentialAccelVar = v; }
    float getRadialAccel() const { return _radialAccel; }
    void setRadialAccel(float v) { _radialAccel = v; }
    float getRadialAccelVar() const { return _radialAccelVar; }
    void setRadialAccelVar(float v) { _radialAccelVar = v; }
    bool getRotationIsDir() const { return _rotationIsDir; }   // particles point where they fly
    void setRotationIsDir(bool v) { _rotationIsDir = v; }

    // Radius mode: points, and degrees a second.
    float getStartRadius() const { return _startRadius; }
    void setStartRadius(float v) { _startRadius = v; }
    float getStartRadiusVar() const { return _startRadiusVar; }
    void setStartRadiusVar(float v) { _startRadiusVar = v; }
    float getEndRadius() const { return _endRadius; }
    void setEndRadius(float v) { _endRadius = v; }
    float getEndRadiusVar() const { return _endRadiusVar; }
    void setEndRadiusVar(float v) { _endRadiusVar = v; }
    float getRotatePerSecond() const { return _rotatePerSecond; }
    void setRotatePerSecond(float v) { _rotatePerSecond = v; }
    float getRotatePerSecondVar() const { return _rotatePerSecondVar; }
    void setRotatePerSecondVar(float v) { _rotatePerSecondVar = v; }

    // --- Each frame ---
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void updateWithNoTime() { update(0); }

protected:
    // The emission step: `count` new particles behind those that live. The caller keeps it within the room.
    virtual void addParticles(int count);
    // A particle takes the place of one that died.
    virtual void copyParticle(int to, int from) { _particles.copyParticle(to, from); }
    // For those that draw: after the particles have moved; and once more when they are shown by the emitter itself.
    virtual void updateParticleQuads() {}
    virtual void postStep() {}
    void updateBlendFunc();

    // The steps of `update`.
    void emit(float seconds);
    // What lives ages, and the dead make room. False: the emitter itself has gone with the last of them.
    bool age(float seconds);
    void move(float seconds);
    void moveByRadius(float seconds);
    void startFromEmpty();                 // not even one frame shows what was there before
    void clearQuads(int first, int end);   // in the batch, which draws them all

    ParticleData _particles;   // those that live come first
    int _particleCount = 0;
    int _allocatedParticles = 0, _totalParticles = 0;
    float _countFactor = 1;   // the share of the room that emission may fill

    bool _active = true, _emissionPaused = false, _autoRemoveOnFinish = false;
    float _elapsed = 0, _duration = 0;
    float _emissionRate = 0, _emitCounter = 0;
    int _emitterMode = kGravity, _positionType = kFree;
    int _yFlip = 1;   // -1 mirrors the motion

    Vec2 _posVar, _gravity;
    float _life = 0, _lifeVar = 0, _angle = 0, _angleVar = 0;
    float _startSize = 0, _startSizeVar = 0, _endSize = 0, _endSizeVar = 0;
    float _startSpin = 0, _startSpinVar = 0, _endSpin = 0, _endSpinVar = 0;
    ColorF _startColor{0, 0, 0, 0}, _startColorVar{0, 0, 0, 0}, _endColor{0, 0, 0, 0}, _endColorVar{0, 0, 0, 0};
    float _speed = 0, _speedVar = 0;
    float _tangentialAccel = 0, _tangentialAccelVar = 0, _radialAccel = 0, _radialAccelVar = 0;
    bool _rotationIsDir = false;
    float _startRadius = 0, _startRadiusVar = 0, _endRadius = 0, _endRadiusVar = 0;
    float _rotatePerSecond = 0, _rotatePerSecondVar = 0;

    RefPtr<Texture> _texture;
    BlendFunc _blend = BlendFunc::premultiplied();
    bool _modifyRGB = false;
    WeakPtr<EmitterBatch> _batch;
    int _atlasIndex = 0;
    std::string _file, _fullPath, _configName;

private:
    struct Configured {
        ColorF startColor, startColorVar, endColor, endColorVar;
        BlendFunc blend;
    };
    bool readTexture(const Dict& dictionary, const std::string& folder);
    bool readPackedTexture(const std::string& packed, const std::string& key);   // "": not shared
    void moveByGravity(float seconds);

    std::unique_ptr<Configured> _configured;   // what the opacity rule scales
    Exit _onExit;
};

}   // namespace engine

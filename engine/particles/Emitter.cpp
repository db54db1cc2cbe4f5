/*
 * Builds emitters from a property list or a bare particle count, and governs their start and stop,
 * texture, blending and fading. Files and dictionaries pass through initWithTotalParticles, which
 * makes room and sets defaults, so values from the list are written after it. The texture is
 * sought as a sprite frame, then as an image file, then as data packed in the list. Texture and
 * blend are tied: setTexture and setBlendFunc both end in updateBlendFunc when something changed.
 * Lists that were found are kept by full path and shared.
 */
#include "engine/particles/Emitter.h"

#include "engine/app/EngineConfig.h"
#include "engine/base/Single.h"
#include "engine/files/Codec.h"
#include "engine/files/FileCache.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/images/Image.h"
#include "engine/particles/EmitterBatch.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace engine {

namespace {
// Property lists that were read, by full path. A missing file isn't remembered, for it may still arrive.
struct EmitterFiles {
    FileCache<std::map<std::string, Dict>> dictionaries;

    // The reference stays good while other lists are added, because std::map doesn't move its
    // entries.
    const Dict& read(const std::string& path) {
        static const Dict nothing;
        if (const auto found = dictionaries->find(path); found != dictionaries->end()) return found->second;
        Dict dictionary = plist::read(path);
        if (dictionary.empty()) return nothing;
        return (*dictionaries)[path] = std::move(dictionary);
    }
};

// A missing key gives a shared empty value, so callers can convert the result without checking.
const Value& at(const Dict& dictionary, std::string_view key) {
    static const Value none;
    const auto found = dictionary.find(key);
    return found == dictionary.end() ? none : found->second;
}

}   // namespace

Emitter::Emitter() = default;
Emitter::~Emitter() = default;

Emitter* Emitter::create(const std::string& file) {
    return createRef<Emitter>(file);
}

Emitter* Emitter::createWithTotalParticles(int count) {
    return createRef<Emitter>(count);
}

bool Emitter::init() {
    return initWithTotalParticles(150);
}

bool Emitter::initWithFile(const std::string& file) {
    _file = file;
    // Set before the dictionary is read, since readTexture builds the key for a packed picture
    // from it.
    _fullPath = files().fullPath(file);
    return initWithDictionary(Single<EmitterFiles>::get()->read(_fullPath), paths::folderOf(file));
}

bool Emitter::initWithDictionary(const Dict& dictionary, const std::string& folder) {
    const auto number = [&](std::string_view key) { return at(dictionary, key).toFloat(); };
    const auto color = [&](const std::string& stem) {
        return ColorF(number(stem + "Red"), number(stem + "Green"), number(stem + "Blue"), number(stem + "Alpha"));
    };

    // Comes first because it resets the blend and the mode, which the list then overrides.
    if (!initWithTotalParticles(at(dictionary, "maxParticles").toInt())) return false;
    _configName = at(dictionary, "configName").toText();
    _angle = number("angle");
    _angleVar = number("angleVariance");
    _duration = number("duration");
    _blend.src = uint32_t(at(dictionary, "blendFuncSource").toInt());
    _blend.dst = uint32_t(at(dictionary, "blendFuncDestination").toInt());
    _startColor = color("startColor");
    _startColorVar = color("startColorVariance");
    _endColor = color("finishColor");
    _endColorVar = color("finishColorVariance");
    _startSize = number("startParticleSize");
    _startSizeVar = number("startParticleSizeVariance");
    _endSize = number("finishParticleSize");
    _endSizeVar = number("finishParticleSizeVariance");
    setPosition(number("sourcePositionx"), number("sourcePositiony"));
    _posVar = {number("sourcePositionVariancex"), number("sourcePositionVariancey")};
    _startSpin = number("rotationStart");
    _startSpinVar = number("rotationStartVariance");
    _endSpin = number("rotationEnd");
    _endSpinVar = number("rotationEndVariance");

    _emitterMode = at(dictionary, "emitterType").toInt();
    if (_emitterMode == kGravity) {
        _gravity = {number("gravityx"), number("gravityy")};
        _speed = number("speed");
        _speedVar = number("speedVariance");
        _radialAccel = number("radialAcceleration");
        _radialAccelVar = number("radialAccelVariance");
        _tangentialAccel = number("tangentialAcceleration");
        _tangentialAccelVar = number("tangentialAccelVariance");
        _rotationIsDir = at(dictionary, "rotationIsDir").toBool();
    } else if (_emitterMode == kRadius) {
        // Files of one editor, which writes its name into them, mean whole numbers here.
        const auto whole = [&](std::string_view key) {
            // Depends on _configName having been read further up.
            return _configName.empty() ? number(key) : float(at(dictionary, key).toInt());
        };
        _startRadius = whole("maxRadius");
        _startRadiusVar = number("maxRadiusVariance");
        _endRadius = whole("minRadius");
        _endRadiusVar = number("minRadiusVariance");
        _rotatePerSecond = whole("rotatePerSecond");
        _rotatePerSecondVar = number("rotatePerSecondVariance");
    } else {
        return false;
    }

    _life = number("particleLifespan");
    _lifeVar = number("particleLifespanVariance");
    // At this rate the room fills in one average life. It uses the clamped count: a list asking
    // for 20000 particles with a life of 4 seconds gets 16384 / 4 = 4096 a second.
    _emissionRate = _totalParticles / _life;
    if (_batch) return true;

    _modifyRGB = false;
    if (!readTexture(dictionary, folder)) return false;
    const Value& flip = at(dictionary, "yCoordFlipped");
    _yFlip = flip.isNone() ? 1 : flip.toInt();
    return true;
}

// The picture lies beside the property list, whatever folder the list names.
bool Emitter::readTexture(const Dict& dictionary, const std::string& folder) {
    std::string name = at(dictionary, "textureFileName").toText();
    // The parts are simply joined, so the folder must end in its separator: "fx/" and
    // "old/spark.png" give "fx/spark.png".
    if (!name.empty() && !folder.empty()) name = folder + paths::fileOf(name);

    if (!name.empty()) {
        if (SpriteFrame* frame = spriteFrames().find(name)) {
            setDisplayFrame(frame);
            return true;
        }
        // A missing file is no error yet, as the picture may be packed in the list. Reporting is
        // silenced for this one call and then put back to what it was.
        const bool reports = textures().reportMissing(false);
        Texture* texture = textures().addImage(name);
        textures().reportMissing(reports);
        // A non-null texture isn't enough, because a placeholder would hide the packed picture.
        if (texture && !textures().isPlaceholder(texture)) {
            setTexture(texture);
            return true;
        }
    }
    const std::string packed = at(dictionary, "textureImageData").toText();
    // Without packed data the emitter succeeds with no texture. The list's path is part of the
    // key, so equal picture names in two lists don't collide; a bare dictionary has no path and
    // shares nothing.
    return packed.empty() || readPackedTexture(packed, _fullPath.empty() ? "" : _fullPath + name);
}

bool Emitter::readPackedTexture(const std::string& packed, const std::string& key) {
    // Looking up the key first spares unpacking the same picture for each emitter.
    if (Texture* known = key.empty() ? nullptr : textures().find(key)) {
        setTexture(known);
        return true;
    }
    const Image* image = Image::fromBytes(codec::inflate(codec::fromBase64(packed)));
    if (!image) return false;
    setTexture(key.empty() ? Texture::fromImage(image) : textures().put(image, key));
    return true;
}

bool Emitter::initWithTotalParticles(int count) {
    count = std::clamp(count, 0, kMostParticles);
    if (!_particles.init(count)) return false;
    // The allocated count stays as the ceiling for setTotalParticles, while the total may drop
    // below it.
    _totalParticles = _allocatedParticles = count;
    _particleCount = 0;
    _active = true;
    _blend = BlendFunc::premultiplied();
    _positionType = kFree;
    _emitterMode = kGravity;
    _autoRemoveOnFinish = false;
    return true;
}

void Emitter::stopSystem() {
    _active = false;
    // Counts the duration as used up and drops any emission still owed, but leaves living
    // particles alone.
    _elapsed = _duration;
    _emitCounter = 0;
}

void Emitter::resetSystem() {
    _active = true;
    _elapsed = 0;
    // Only ends their lives; the particle count stays until the dead are removed. startFromEmpty
    // drops them at once.
    std::fill_n(_particles.timeToLive, _particleCount, 0.f);
}

void Emitter::startFromEmpty() {
    resetSystem();
    // The old count is needed twice: by resetSystem above, and here as the end of the quads to
    // clear. With 40 alive, quads 0 to 40 are cleared and the count becomes 0.
    clearQuads(0, std::exchange(_particleCount, 0));
}

void Emitter::setEmitFirstFrameEnabled(bool enabled) {
    // Copies the rate as it is now, so set the rate first. stopSystem wipes the counter; passing
    // false leaves it alone.
    if (enabled) _emitCounter = _emissionRate;
}

Emitter::Exit Emitter::setCbOnExit(Exit f) {
    return std::exchange(_onExit, std::move(f));
}

void Emitter::setTexture(Texture* texture) {
    if (_texture == texture) return;
    _texture = texture;
    updateBlendFunc();
}

void Emitter::setTextureWithRect(Texture* texture, const Rect&, bool, Vec2, Size) {
    setTexture(texture);
}

void Emitter::setDisplayFrame(SpriteFrame* frame) {
    if (!frame) return;
    setTextureWithRect(frame->getTexture(), frame->getRect(), frame->isTurned(), frame->getOffset(),
                       frame->getUntrimmedSize());
}

void Emitter::setBlendFunc(BlendFunc blend) {
    if (_blend == blend) return;
    _blend = blend;
    updateBlendFunc();
}

void Emitter::updateBlendFunc() {
    if (!_texture) return;
    _modifyRGB = false;
    // Only the premultiplied blend is fitted to the texture. A premultiplied texture keeps it and
    // has opacity applied to RGB; another texture switches it to straight. Other blends stay as
    // chosen.
    if (_blend != BlendFunc::premultiplied()) return;
    if (_texture->isPremultiplied())
        _modifyRGB = true;
    else
        _blend = BlendFunc::straight();
}

void Emitter::setBlendAdditive(bool additive) {
    const bool straight = _texture && !_texture->isPremultiplied();
    _blend = additive ? BlendFunc::additive() : straight ? BlendFunc::straight() : BlendFunc::premultiplied();
}

void Emitter::updateDisplayedOpacity(uint8_t parentOpacity) {
    Node::updateDisplayedOpacity(parentOpacity);
    if (!EngineConfig::getParticleOpacity()) return;
    // Taken once, so that each fade starts from the full colors. Scaling the current ones would
    // add up: half opacity applied twice would leave a quarter.
    if (!_configured) {
        _configured =
            std::make_unique<Configured>(Configured{_startColor, _startColorVar, _endColor, _endColorVar, _blend});
    }

    const uint8_t opacity = getDisplayedOpacity();
    // Below 100 the particles are added to what lies behind, so darker RGB means fainter and alpha
    // can stay. At opacity 51 the share is 0.2, and a red of 0.5 becomes 0.1. From 100 up, the
    // configured blend returns.
    setBlendFunc(opacity < 100 ? BlendFunc::additive() : _configured->blend);
    const auto faded = [share = opacity / 255.f](ColorF c) {
        return ColorF(c.r * share, c.g * share, c.b * share, c.a);
    };
    _startColor = faded(_configured->startColor);
    _startColorVar = faded(_configured->startColorVar);
    _endColor = faded(_configured->endColor);
    _endColorVar = faded(_configured->endColorVar);
}

void Emitter::setVisible(bool visible) {
    // Compared before Node::setVisible stores the new value, so only a real change stops or
    // restarts the emitter.
    if (visible != isVisible() && EngineConfig::getParticleVisibleReset()) {
        if (visible)
            startFromEmpty();
        else
            stopSystem();
    }
    Node::setVisible(visible);
}

void Emitter::setBatchNode(EmitterBatch* batch) {
    _batch = batch;
}

EmitterBatch* Emitter::getBatchNode() const {
    return _batch;
}

void Emitter::setTotalParticles(int count) {
    // Never grows past the room made at init: with room for 150, asking for 500 gives 150. The
    // emission rate isn't adjusted.
    _totalParticles = std::clamp(count, 0, _allocatedParticles);
}

void Emitter::onEnter() {
    Node::onEnter();
    updateEachFrame(1);
}

void Emitter::onExit() {
    const Exit tell = _onExit;   // it may set another one
    // Runs before updates stop and before Node::onExit, so the callback still sees the emitter as
    // it was on stage.
    if (tell && !_file.empty()) tell(_file, this);
    stopUpdates();
    Node::onExit();
}

}   // namespace engine

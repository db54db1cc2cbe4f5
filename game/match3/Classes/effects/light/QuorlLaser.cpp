/*
 * Lays two sprites over the line between two points and stretches them to its length. Each change
 * of an end works out their place, angle, scale and colour anew, while update feeds time and fade
 * to the one program state that both share. An action from reachTo moves the end over time.
 */
#include "game/match3/Classes/effects/light/QuorlLaser.h"

#include "engine/sprites/Sprite.h"
#include "engine/textures/Textures.h"
#include "game/match3/Classes/effects/light/Shaders.h"

#include <cmath>

using namespace engine;

namespace {

// These go into the blue channel, in the order of _halves.
constexpr uint8_t kIdentities[] = {30, 40};
constexpr std::pair<const char*, const char*> kTextures[] = {
    {"u_maskTex", "mask.png"}, {"u_maskTex2", "mask2.png"}, {"u_noiseTex", "noise.png"}, {"u_noiseTex2", "noise2.png"}};

Texture* repeating(const char* file) {
    constexpr uint32_t kLinear = 0x2601, kRepeat = 0x2901;
    Texture* texture = textures().addImage(file);
    if (texture && !textures().isPlaceholder(texture)) texture->setSampling(kLinear, kLinear, kRepeat, kRepeat);
    return texture;
}

// Must run on a QuorlLaser, as the target is cast without a check. It sets out from where the end
// is when the action starts, not when it was made.
class Reach : public IntervalAction {
public:
    bool init(float seconds, Vec2 end) {
        _to = end;
        return initWithDuration(seconds);
    }
    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        _from = static_cast<QuorlLaser*>(target)->getEnd();
    }
    void update(float progress) override { static_cast<QuorlLaser*>(_target)->setEnd(_from.lerp(_to, progress)); }

private:
    Vec2 _from, _to;
};

}   // namespace

FiniteAction* QuorlLaser::reachTo(float seconds, Vec2 end) {
    return createRef<Reach>(seconds, end);
}

// Without the program the beam still comes up: the state is null, and update then leaves out the
// uniforms.
bool QuorlLaser::init() {
    ProgramState* state = shaderState("laser", "", "laser.fsh");
    if (state)
        for (const auto& [uniform, file] : kTextures) state->setTexture(uniform, repeating(file));
    setProgramState(state);   // keeps it for both halves

    for (Sprite*& half : _halves) {
        half = Sprite::create();
        if (Texture* light = repeating("light2.png")) half->setTexture(light);
        half->setBlendFunc({1, 1});
        half->setProgramState(state);
        add(half);
    }
    // Place, colour and uniforms get their first values here, before anything is drawn.
    updateStartAndEnd();
    update(0);
    updateEachFrame();
    return true;
}

void QuorlLaser::setStart(Vec2 start) {
    _start = start;
    updateStartAndEnd();
}

void QuorlLaser::setEnd(Vec2 end) {
    _end = end;
    updateStartAndEnd();
}

void QuorlLaser::updateStartAndEnd() {
    const Vec2 way = _end - _start;
    for (size_t i = 0; i < _halves.size(); ++i) {
        Sprite* half = _halves[i];
        // How many picture widths the beam is long. The lower bound of 1 avoids dividing by zero
        // for a sprite without a picture.
        const float widths = way.length() / std::max(half->getContentSize().width, 1.f);
        half->setPosition(_start + way / 2);
        // Angles count anticlockwise and a node's rotation clockwise, hence the minus.
        half->setRotation(-toDegrees(way.angle()));
        half->setScale(widths, 0.4f);
        // Red carries the whole widths and green the hundredths. A beam of 320 on a picture 128
        // wide is 2.5 widths: red 2, green 50. Red has room for 255 widths.
        half->setColor({uint8_t(int(widths)), uint8_t(100 * std::fmod(widths, 1.f)), kIdentities[i]});
    }
}

void QuorlLaser::update(float seconds) {
    // Begins again at 0 on reaching 10000, so the shader's time stays bounded.
    _time = _time + seconds < 10000 ? _time + seconds : 0;
    // Falls by a step for each call, whatever the seconds: 0.75, 0.5, 0.25, 0.
    if (_isFading) _fade = std::max(_fade - 0.25f, 0.f);
    if (ProgramState* state = getProgramState()) {
        state->setFloat("u_time", _time);
        state->setFloat("u_fade", _fade);
    }
}

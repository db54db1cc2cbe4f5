#pragma once

#include "game/match3/Classes/effects/light/EffectNode.h"

// A ring that runs outwards from a blast, ever slower and weaker, and then perhaps again, like an echo.
class EffectShockWave : public EffectNode {
public:
    static EffectShockWave* createEffectShockWave();   // runs without end; null without its shader files

    void setCenter(engine::Vec2 inWorld) { _center = inWorld; }
    void setMaxRadius(float points) { _maxRadius = points; }
    // For the beginning. How far it pushes, how much it brightens, how broad it is.
    void setSpeed(float pointsPerSecond) { _first.speed = _now.speed = pointsPerSecond; }
    void setShockParam(float push, float light, float breadth) {
        _first.shockParams = _now.shockParams = {push, light, breadth};
    }
    void setRepeat(int runs);   // begins anew, and tells kEffectEnd after the last one; below 0: without end

    engine::Vec3 getShockParam() const { return _now.shockParams; }

    void update(float seconds) override;
    void setupUniforms() override;

private:
    struct Force {
        float speed = 100;
        engine::Vec3 shockParams;
    };

    const char* getCachedFragKey() const override { return "shockwave"; }
    const char* getVertName() const override { return "shockwave.vert"; }
    const char* getFragName() const override { return "shockwave.frag"; }

    engine::Vec2 _center;
    float _radius = 0, _maxRadius = 1;
    Force _first, _now;
    int _runs = -1;   // still to come
};

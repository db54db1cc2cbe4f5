#pragma once

#include "engine/actions/Action.h"
#include "engine/math/Vec.h"

// Makes a node tremble round where it stands, from not at all to its full strength, and puts it back at the end.
class EfxShake : public engine::IntervalAction {
public:
    static EfxShake* create(float seconds, float strength) { return createWithStrength(seconds, strength, strength); }
    static EfxShake* createWithStrength(float seconds, float strengthX, float strengthY);
    bool init(float seconds, engine::Vec2 strength);

    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;
    void stop() override;

private:
    engine::Vec2 _strength, _startPos;
};

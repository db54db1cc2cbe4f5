#pragma once

#include "engine/actions/Action.h"

namespace zyrutils {

// Counts the number on a label up or down to another one, a step each frame. Runs on labels only.
class LbNumberIncrease : public engine::IntervalAction {
public:
    static LbNumberIncrease* create(float duration, int from, int to);
    bool init(float duration, int from, int to);

    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;
    void stop() override;

private:
    void show(int number);

    int _from = 0, _to = 0;
    float _step = 0;
    int _frameCount = 0;
};

}   // namespace zyrutils

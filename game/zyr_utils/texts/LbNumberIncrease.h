#pragma once

#include "engine/actions/Action.h"

namespace engine {
class Label;
}

namespace zyrutils {

// Counts the number on a label up or down to another one, a step each frame. Runs on labels only.
// A count that is cut short jumps to its end, unless somebody else has written on the label since.
class LbNumberIncrease : public engine::IntervalAction {
public:
    static LbNumberIncrease* create(float duration, int from, int to);
    bool init(float duration, int from, int to);
    ~LbNumberIncrease() override;

    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;
    void stop() override;

private:
    void show(int number);

    int _from = 0, _to = 0;
    float _step = 0;
    int _frameCount = 0;
    engine::WeakPtr<engine::Label> _label;   // while it counts
    int _shown = 0;
};

}   // namespace zyrutils

#pragma once

#include "engine/actions/Action.h"

#include <vector>

namespace engine {

// One after the other, in exact time: what a part leaves over goes into the next one. A part that takes the sequence
// off its node is the last to run.
class Sequence : public IntervalAction {
public:
    // Null parts are skipped; an empty list is done at once.
    static Sequence* create(const std::vector<FiniteAction*>& parts);

    void startWithTarget(Node* target) override;
    void update(float progress) override;
    void stop() override;
    void setDuration(float seconds) override;
    Sequence* clone() const override;
    Action* reverse() const override;

private:
    struct Part {
        RefPtr<FiniteAction> action;
        double begin, end;   // seconds
    };
    std::vector<Part> _parts;
    size_t _current = 0;
    bool _started = false;   // the current part
};

// All at once; it takes as long as the longest part.
class Spawn : public IntervalAction {
public:
    // Null parts are skipped; an empty list is done at once.
    static Spawn* create(const std::vector<FiniteAction*>& parts);

    void startWithTarget(Node* target) override;
    void update(float progress) override;
    void stop() override;
    void setDuration(float seconds) override;
    Spawn* clone() const override;
    Action* reverse() const override;

private:
    struct Part {
        RefPtr<FiniteAction> action;
        bool done;
    };
    std::vector<Part> _parts;
};

// Again and again, in exact time, until it is taken off.
class RepeatForever : public Action {
public:
    static RepeatForever* create(FiniteAction* inner);

    void startWithTarget(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return false; }
    RepeatForever* clone() const override;
    RepeatForever* reverse() const override;
    FiniteAction* getInnerAction() const { return _inner; }

private:
    RefPtr<FiniteAction> _inner;
};

// Runs another action faster or slower; the factor may change while it runs.
class SpeedAction : public Action {
public:
    static SpeedAction* create(Action* inner, float factor);

    void startWithTarget(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override;
    void stop() override;
    SpeedAction* clone() const override;

    float getSpeed() const { return _factor; }
    void setSpeed(float factor) { _factor = factor; }
    Action* getInnerAction() const { return _inner; }

private:
    RefPtr<Action> _inner;
    float _factor = 1;
};

// Bends the time of an inner action. Subclasses override `update(progress)` and call the inner one's.
class EaseAction : public IntervalAction {
public:
    // Takes over the inner action's duration. False without one.
    bool initWithAction(FiniteAction* inner);

    void startWithTarget(Node* target) override;
    void stop() override;
    void setDuration(float seconds) override;
    FiniteAction* getInnerAction() const { return _inner; }

protected:
    RefPtr<FiniteAction> _inner;
};

}   // namespace engine

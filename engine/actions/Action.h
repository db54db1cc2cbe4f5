#pragma once

#include "engine/base/RefPtr.h"

#include <cstdint>

namespace engine {

class Node;

// Something that a node does over time: it moves, fades, waits, calls.
//
// In each frame `step` runs, then `stop` when `isDone`. `stop` runs only at the natural end: an action that is taken
// off, or whose node ends, is released without it. It may start actions on the same node or remove it.
// An action that no node runs can be driven by hand through `startWithTarget`, `update` and `stop`.
class Action : public Ref {
public:
    // Start values are read here, never at creation. Overrides call the base.
    virtual void startWithTarget(Node* target) { _target = target; }
    virtual void step(float seconds) = 0;
    virtual bool isDone() const = 0;
    virtual void stop() { _target = nullptr; }

    // Autoreleased. Null for an action that can't be copied or turned round.
    virtual Action* clone() const { return nullptr; }
    virtual Action* reverse() const { return nullptr; }

    Node* getTarget() const { return _target; }
    void setTag(int tag) { _tag = tag; }
    int getTag() const { return _tag; }

protected:
    Node* _target = nullptr;   // not ours: the node's actions end with it

private:
    friend class ActionLoop;
    Node* _runner = nullptr;   // the node that runs it at the moment
    int _tag = -1;
};

// An action with an end. `update` gets the progress, 0 to 1; easings pass values beyond on.
class FiniteAction : public Action {
public:
    virtual void update(float progress) = 0;

    float getDuration() const { return _duration; }
    // Before it runs. A composite stretches as a whole.
    virtual void setDuration(float seconds) { _duration = seconds; }

private:
    float _duration = 0;
};

// Done at once: `update(1)`, and that once.
class InstantAction : public FiniteAction {
public:
    void startWithTarget(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return _done; }
    void setDuration(float) override {}   // it has none

private:
    bool _done = false;
};

// Takes its time: first `update(0)`, which uses none, then the elapsed part, last `update(1)`.
// With a duration of 0 the first step is `update(1)`.
class IntervalAction : public FiniteAction {
public:
    virtual bool initWithDuration(float seconds);
    void startWithTarget(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return _done; }

    float getElapsed() const { return float(_elapsed); }
    // What the last step had left over after the end, below 0 when it came a little early; a repetition hands it on.
    float getRest() const { return float(_rest); }

private:
    double _elapsed = 0, _rest = 0;
    bool _first = true, _done = false;
};

}   // namespace engine

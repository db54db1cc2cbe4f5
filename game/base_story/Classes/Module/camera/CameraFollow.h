#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"

#include <functional>

namespace base_story {

// The camera goes with someone who walks, until the view has come to where the way ends.
//
// It catches up within a second. Then it keeps the walker in the middle; or, when it follows loosely, only inside an
// ellipse round the middle, and glides to the end when the walker is there. Someone who has stood still for a while
// counts as arrived wherever that is: the way may have been blocked.
class CameraFollow : public engine::Action {
public:
    bool init(engine::Vec2 endPos, engine::Node* walker, bool isFollow, std::function<void()> onFinish);

    void startWithTarget(engine::Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return _isDone; }
    void stop() override;

private:
    enum class Phase { pursuing, following, gliding };

    engine::Vec2 findWalker() const;
    void watchWalker(float seconds);
    void pursue(float seconds);
    void follow();
    void followLoosely();
    void glide(float seconds);
    void beginPhase(Phase phase);
    bool hasWalkerArrived() const;
    bool hasViewArrived() const;

    engine::RefPtr<engine::Node> _walker;
    bool _isFollow = true;   // false: loosely
    engine::Vec2 _endPos;
    engine::Vec2 _realEndPos;   // as near to it as the view can get
    std::function<void()> _onFinish;

    engine::Vec2 _walkerPos;
    float _stillTime = 0;
    Phase _phase = Phase::pursuing;
    engine::Vec2 _phaseStart;   // what the view looked at
    float _phaseTime = 0;
    bool _isDone = false;
};

}   // namespace base_story

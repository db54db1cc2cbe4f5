#pragma once

#include "engine/actions/Action.h"
#include "engine/base/Life.h"
#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <functional>

namespace base_story {

// Moves the view of the map for stories: one zoom at a time, and beside it one move, follow or shake.
//
// Each call answers whether it has begun; only then does `onFinish` run, and it may start the next of its kind. An
// action that is taken off the map before its end makes way, too.
class CameraManager {
public:
    using Finished = std::function<void()>;

    bool cameraFocus(const CameraFocusData& data, Finished onFinish);
    bool cameraFollow(const CameraFollowData& data, Finished onFinish);
    bool cameraMove(const CameraToGridData& data, Finished onFinish);
    bool cameraMove(const CameraToObjectData& data, Finished onFinish);
    bool cameraShake(const CameraShakeData& data, Finished onFinish);

private:
    using Lock = engine::WeakPtr<engine::Action>;   // the action that holds it

    bool moveTo(engine::Vec2 mapPos, float duration, const EaseOutRate& easeOutRate, Finished onFinish);
    Finished unlocking(Lock& lock, Finished onFinish);

    Lock _focusLock, _moveLock;
    engine::Life _life;
};

}   // namespace base_story

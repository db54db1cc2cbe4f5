/*
 * Turns a story's camera orders into actions that run on the map. There are two locks, one for the
 * zoom and one shared by move, follow and shake, and a call whose lock is held is refused.
 * Otherwise onFinish is wrapped so that it frees the lock first, and run takes the lock and starts
 * the action. The locks are weak, so they don't keep an action alive.
 */
#include "game/base_story/Classes/Module/camera/CameraManager.h"

#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/camera/CameraActions.h"
#include "game/base_story/Classes/Module/camera/CameraFollow.h"
#include "game/base_story/Classes/Module/data/StoryTables.h"

#include <cmath>

using namespace engine;

namespace base_story {

namespace {

// Of the table's rates only the whole number counts.
Action* eased(FiniteAction* action, const EaseOutRate& name, float (*rateOf)(const std::string&)) {
    if (!name) return action;
    return createRef<CameraEaseOut>(action, std::trunc(rateOf(*name)));
}

bool run(Action* action, WeakPtr<Action>& lock) {
    if (!action) return false;
    // Taken before the map gets the action. If it were taken afterwards, an action that ended at
    // once would free the lock first and then be locked again. What is held is the outermost
    // action, so the easing one where there is a rate.
    lock = action;
    game().mapRunAction(action);
    return true;
}

}   // namespace

bool CameraManager::cameraFocus(const CameraFocusData& data, Finished onFinish) {
    if (_focusLock) return false;
    auto* focus = createRef<CameraFocus>(data.duration, data.zoomScale, unlocking(_focusLock, std::move(onFinish)));
    return run(eased(focus, data.easeOutRate, tables::getCameraFocusRate), _focusLock);
}

bool CameraManager::cameraFollow(const CameraFollowData& data, Finished onFinish) {
    if (_moveLock) return false;
    const Vec2 end = game().getGridToMapPos(data.gridPos);
    // A null walker makes the action's init fail, so the call answers false and the lock stays
    // free.
    Node* walker = game().getCharacterNode(data.characterId);
    return run(createRef<CameraFollow>(end, walker, data.follow, unlocking(_moveLock, std::move(onFinish))), _moveLock);
}

bool CameraManager::cameraMove(const CameraToGridData& data, Finished onFinish) {
    return moveTo(game().getGridToMapPos(data.gridPos), data.duration, data.easeOutRate, std::move(onFinish));
}

bool CameraManager::cameraMove(const CameraToObjectData& data, Finished onFinish) {
    const Vec2 position = game().getObjectPosition(data.objectName);
    if (position == Vec2()) return false;   // an unknown thing: the view would be left in the map's empty corner
    // The offset is added after the test, so it can't make an unknown thing look like a known one.
    return moveTo(position + data.offset, data.duration, data.easeOutRate, std::move(onFinish));
}

bool CameraManager::cameraShake(const CameraShakeData& data, Finished onFinish) {
    if (_moveLock) return false;
    // A rate of 12.7 shakes by 12, and one below 1 doesn't shake at all.
    const float amplitude = std::trunc(tables::getCameraShakeRate(data.level));
    return run(createRef<CameraShake>(data.duration, amplitude, unlocking(_moveLock, std::move(onFinish))), _moveLock);
}

bool CameraManager::moveTo(Vec2 mapPos, float duration, const EaseOutRate& easeOutRate, Finished onFinish) {
    if (_moveLock) return false;
    auto* move = createRef<CameraMove>(duration, mapPos, unlocking(_moveLock, std::move(onFinish)));
    return run(eased(move, easeOutRate, tables::getCameraMoveRate), _moveLock);
}

CameraManager::Finished CameraManager::unlocking(Lock& lock, Finished onFinish) {
    // The lock is captured by reference and lives in this manager, hence the guard.
    return _life.guard([&lock, onFinish = std::move(onFinish)] {
        // Freed before the callback, or the next action that it starts would be refused.
        lock = nullptr;
        if (onFinish) onFinish();
    });
}

}   // namespace base_story

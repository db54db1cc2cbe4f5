/*
 * Blocks touches by adding a covering layer to the running scene. A timed lock removes itself
 * through an action; a tagged one stays until it is looked up by its tag and taken off. Without a
 * scene, nothing is locked or unlocked.
 */
#include "game/zyr_utils/tools/TouchLock.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Layer.h"
#include "game/zyr_utils/tools/Platform.h"

namespace zyrutils {

namespace {

constexpr int kInFront = 100000;

// Null without a scene: then there is nothing to touch either.
engine::Layer* addLock(int z, int tag) {
    engine::Scene* scene = engine::stage().scene();
    if (!scene) return nullptr;
    engine::Layer* lock = engine::Layer::create();
    scene->add(lock, z, tag);
    engine::TouchListener::cover(lock);
    return lock;
}

}   // namespace

void LockScreenForSec(float seconds) {
    Platform::getInstance()->reportLog("LockScreenForSec start");
    // The lock outlives this call: the end line below is logged at once, not when the seconds are
    // over.
    if (engine::Layer* lock = addLock(0, -1))
        lock->run(engine::act::sequence(engine::act::delay(seconds), engine::act::removeSelf()));
    Platform::getInstance()->reportLog("LockScreenForSec end");
}

void LockScreenByTag(int tag) {
    addLock(kInFront, tag);
}

void unLockScreenByTag(int tag) {
    engine::Scene* scene = engine::stage().scene();
    if (engine::Node* lock = scene ? scene->childTagged(tag) : nullptr) lock->leave();
}

}   // namespace zyrutils

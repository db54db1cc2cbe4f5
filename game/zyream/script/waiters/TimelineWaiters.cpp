/*
 * Starts timelines and flights for scripts and turns their end into the end of a wait, or into the
 * run of a callback tree.
 */
#include "game/zyream/script/waiters/TimelineWaiters.h"

#include "engine/actions/act.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"
#include "game/zyream/timeline/ZyreamAnim.h"

using namespace engine;

namespace zyream {

void Flight::run(Node* node, std::function<void()> landed, VorbelErrorInfo& error) const {
    const Node* parent = node ? node->getParent() : nullptr;
    // A null node ends up here as well, with the same error.
    if (!parent) {
        error = {2, "播放动画文件的节点，没有父节点，所以他不能播放"};
        return;
    }
    ZyreamAnim* animation = ZyreamAnim::createFromAnimFile(file);
    // Positions of a node count from its parent, so both screen points are converted first.
    animation->startPoint = parent->toLocal(start);
    animation->endPoint = parent->toLocal(end);
    // In a sequence, `landed` comes only after the whole flight.
    node->run(act::sequence(animation->getAction(), act::call(std::move(landed))));
}

PlayTimelineWaiter::PlayTimelineWaiter(int id, ZYRAnimationManager* manager) : _id(id), _timelines(manager) {}

void PlayTimelineWaiter::run(VorbelErrorInfo&) {
    if (!_timelines) return onFailureEnd();
    _timelines->runAnimationsWithListen(_id, this);
}

void NodeAnimWaiter::run(VorbelErrorInfo& error) {
    _flight.run(
        _node, [self = RefPtr<NodeAnimWaiter>(this)] { self->onSuccessEnd(); }, error);
}

PlayTimeLineAsyncWaiter::PlayTimeLineAsyncWaiter(VorbelZyrManager* manager, std::string callback, int id,
                                                 ZYRAnimationManager* timelines) :
    AsyncWaiter(manager, std::move(callback)),
    _id(id), _timelines(timelines) {}

void PlayTimeLineAsyncWaiter::run(VorbelErrorInfo&) {
    // Leaves the container without running the callback.
    if (!_timelines) return onEnd();
    _timelines->runAnimationsWithListen(_id, this);
}

void NodeAnimAsyncWaiter::run(VorbelErrorInfo& error) {
    _flight.run(
        _node, [self = RefPtr<NodeAnimAsyncWaiter>(this)] { self->endAndCall(); }, error);
    // After an error `landed` never comes, so the waiter has to leave the container here or it
    // would stay there as long as the container does.
    if (error.errorType) onEnd();
}

}   // namespace zyream

#pragma once

#include "engine/math/Vec.h"
#include "engine/nodes/Node.h"
#include "game/zyream/reader/OwnerInterfaces.h"
#include "game/zyream/script/waiters/AsyncWaiter.h"
#include "game/zyream/script/waiters/WaitableStateBase.h"

#include <functional>
#include <string>

namespace zyream {

class ZYRAnimationManager;

// A way for a node to fly, drawn in a file, between two places on the screen.
struct Flight {
    std::string file;
    engine::Vec2 start, end;

    // The node needs a parent; without one that is the error and `landed` never runs.
    void run(engine::Node* node, std::function<void()> landed, VorbelErrorInfo& error) const;
};

// Until a timeline is at its end. Cut short by another one, the wait fails.
class PlayTimelineWaiter : public WaitableStateBase, public ZYRAnimationManagerDelegate {
public:
    // Without a manager the wait fails at once.
    PlayTimelineWaiter(int id, ZYRAnimationManager* manager);
    void run(VorbelErrorInfo& error) override;

    void completedAnimationSequenceNamed(const std::string&, int, int) override { onSuccessEnd(); }
    void stopAnimationSequenceNamed(const std::string&, int, int) override { onFailureEnd(); }

private:
    int _id;
    engine::WeakPtr<ZYRAnimationManager> _timelines;
};

class NodeAnimWaiter : public WaitableStateBase {
public:
    NodeAnimWaiter(engine::Node* node, Flight flight) : _node(node), _flight(std::move(flight)) {}
    void run(VorbelErrorInfo& error) override;

private:
    engine::WeakPtr<engine::Node> _node;
    Flight _flight;
};

// The same two for trees that don't wait: the callback runs only after a full timeline.
class PlayTimeLineAsyncWaiter : public AsyncWaiter, public ZYRAnimationManagerDelegate {
public:
    PlayTimeLineAsyncWaiter(VorbelZyrManager* manager, std::string callback, int id, ZYRAnimationManager* timelines);
    void run(VorbelErrorInfo& error) override;

    void completedAnimationSequenceNamed(const std::string&, int, int) override { endAndCall(); }
    void stopAnimationSequenceNamed(const std::string&, int, int) override { onEnd(); }

private:
    int _id;
    engine::WeakPtr<ZYRAnimationManager> _timelines;
};

class NodeAnimAsyncWaiter : public AsyncWaiter {
public:
    NodeAnimAsyncWaiter(VorbelZyrManager* manager, std::string callback, engine::Node* node, Flight flight) :
        AsyncWaiter(manager, std::move(callback)), _node(node), _flight(std::move(flight)) {}
    void run(VorbelErrorInfo& error) override;

private:
    engine::WeakPtr<engine::Node> _node;
    Flight _flight;
};

}   // namespace zyream

/*
 * Turns the callback and sound tracks of a sequence into actions that run beside its node
 * movements. Each public function hands the shared track walker a small maker that reads one
 * keyframe's value as a list, and the walker strings the results together with delays. Functions
 * are looked up while the action is built, but called only when their keyframe is reached.
 */
#include "game/zyream/timeline/Channels.h"

#include "engine/actions/act.h"
#include "engine/events/Events.h"
#include "game/zyream/reader/OwnerInterfaces.h"
#include "game/zyream/timeline/SoundActions.h"

using namespace engine;

namespace zyream {

namespace {

enum CallbackKind { kRoot = 1, kOwner = 2, kEvent = 3 };

// `make` turns a keyframe's value into an action, or null.
template <class Make> FiniteAction* actionForChannel(const ZYRSequenceProperty* channel, Make make) {
    if (!channel) return nullptr;
    std::vector<FiniteAction*> steps;
    float before = 0;
    for (const auto& keyframe : channel->getKeyframes()) {
        // Times count from the start of the track, delays from the keyframe before: 0.5, 0.5 and 2
        // give delays of 0.5, none and 1.5. This relies on keyframes in ascending order.
        const float wait = keyframe->getTime() - before;
        if (wait > 0) steps.push_back(act::delay(wait));
        before = keyframe->getTime();
        // The delay is already in the list, so a keyframe without an action still holds its place
        // in time.
        if (FiniteAction* action = make(keyframe->getValue())) steps.push_back(action);
    }
    return steps.empty() ? nullptr : act::sequence(steps);
}

// The target may have gone by then.
FiniteAction* callFunction(Ref* target, const std::string& name) {
    auto* resolver = dynamic_cast<ZYRSelectorResolver*>(target);
    if (!resolver || name.empty()) return nullptr;
    const CallMember function = resolver->onResolveZYRQxCallFuncSelector(target, name);
    if (!function) return nullptr;
    // The action holds its target weakly, so a timeline doesn't keep a root or owner alive.
    return act::callWithNode(
        [weak = WeakPtr<Ref>(target), function, event = std::string(notify::kCallFunction) + name](Node* node) {
            const RefPtr<Ref> target = weak.get();
            if (!target) return;
            // Both target and node are held until the call returns, as a listener or the function
            // itself may release them.
            const RefPtr<Node> held = node;
            events().send(Event<>{event});
            (target.get()->*function)(node);
        });
}

}   // namespace

FiniteAction* actionForCallbackChannel(const ZYRSequenceProperty* channel, Node* root, Ref* owner) {
    return actionForChannel(channel, [&](const Value& value) -> FiniteAction* {
        const std::string name = value[size_t(0)].toText();
        switch (value[size_t(1)].toInt()) {
        case kRoot: return callFunction(root, name);
        case kOwner: return callFunction(owner, name);
        // The name is copied, since the action runs long after this keyframe has been read.
        case kEvent: return act::call([name] { events().send(notify::kTimelineEvent, name); });
        default: return nullptr;
        }
    });
}

FiniteAction* actionForSoundChannel(const ZYRSequenceProperty* channel) {
    return actionForChannel(
        channel, [](const Value& value) { return ZYRSoundEffect::actionWithSoundFile(value[size_t(0)].toText()); });
}

FiniteAction* actionForWiseChannel(const ZYRSequenceProperty* channel) {
    return actionForChannel(channel, [](const Value& value) {
        return ZYRWiseEffect::actionWithConfig(value[size_t(0)].toText(), value[size_t(1)].toText(),
                                               value[size_t(2)].toBool(), value[size_t(3)].toList());
    });
}

}   // namespace zyream

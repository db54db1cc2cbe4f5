/*
 * Delivers named events to listeners, fingers to touch listeners, and typed text and keys to the
 * newest keyboard owner. Any function called may send, listen, remove, end a node or cancel
 * touches, and the code is built around that: calls run over gathered or copied lists, each
 * listener is checked again just before its turn, and lists are put in order before references are
 * let go. A finger asks listeners from front to back when it comes down; those who claim it get
 * its moves and its end. Claims are set to null, not erased, when their listener goes.
 */
#include "engine/events/Events.h"

#include "engine/app/Device.h"
#include "engine/app/Services.h"
#include "engine/app/Stage.h"
#include "engine/base/TextMap.h"
#include "engine/nodes/Node.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr size_t kMostFingers = 10;

// Whether `a` lies in front of `b`: in the overlay, by global z, then by the tree.
bool isInFront(const Node* a, const Node* b) {
    // A node isn't in front of itself; sorting needs this, and it also keeps a cover from covering
    // its own node.
    if (a == b) return false;
    const Node* overlay = stage().overlay();
    const bool aAbove = a == overlay || overlay->isAncestorOf(a);
    const bool bAbove = b == overlay || overlay->isAncestorOf(b);
    if (aAbove != bAbove) return aAbove;
    if (a->getGlobalZ() != b->getGlobalZ()) return a->getGlobalZ() > b->getGlobalZ();
    return isDrawnBefore(b, a);
}

}   // namespace

struct Events::State {
    using Listeners = std::vector<RefPtr<Listener>>;

    // A finger that is down, with those who claimed it. One that leaves the stage becomes null.
    struct Finger {
        RefPtr<Touch> touch;
        std::vector<RefPtr<TouchListener>> claims;
        // Set before the end is told. From then on finger() passes over this entry, though it
        // stays in the list until all claims have heard.
        bool ending = false;
    };
    struct Writer {
        const void* owner;
        std::shared_ptr<const Keyboard> keyboard;
    };

    TextMap<Listeners> listeners;    // by priority, then by age
    // Used like a stack: a send with three listeners fills places 0 to 2, one started inside it
    // appends from 3 on and cuts back to 3 when done. The bare pointers stay valid because removed
    // holds what is taken out meanwhile.
    std::vector<Listener*> called;   // by the sends under way, one after the other
    Listeners removed;               // meanwhile, so that what is called lives on
    int sending = 0;

    std::vector<RefPtr<TouchListener>> touchListeners;   // oldest first
    std::vector<std::shared_ptr<Finger>> fingers;
    std::vector<Writer> writers;   // the newest is last

    std::shared_ptr<Finger> finger(int id) const {
        for (const auto& finger : fingers)
            if (finger->touch->getId() == id && !finger->ending) return finger;
        return nullptr;
    }

    // Those who are asked, in their order. No copy of a list is made: the sends share one.
    void gather(const Listeners& all, const std::type_info& type) {
        // Everything before this place belongs to sends still under way and must not be touched.
        const size_t begin = called.size();
        for (const auto& listener : all)
            if (*listener->_payload == type && (!listener->_node || listener->_node->isOnStage()))
                called.push_back(listener);
        // The first unbroken run of listeners with a node is put in order from front to back; the
        // others keep their order by priority and age.
        const auto ofNode = [](const Listener* listener) { return listener->_node != nullptr; };
        const auto first = std::find_if(called.begin() + begin, called.end(), ofNode);
        const auto last = std::find_if_not(first, called.end(), ofNode);
        const auto inFront = [](const Listener* a, const Listener* b) {
            if (a->_node == b->_node) return a->getSerial() < b->getSerial();
            return isInFront(a->_node, b->_node);
        };
        if (!std::is_sorted(first, last, inFront)) std::sort(first, last, inFront);
    }

    // Whoever takes it lets it go last: what its function held may end with it and come back here.
    [[nodiscard]] RefPtr<Listener> takeOut(Listeners& from, size_t index) {
        RefPtr<Listener> listener = std::move(from[index]);
        from.erase(from.begin() + index);
        // Tells a send under way to skip this listener, whose pointer may still wait in called.
        listener->_removed = true;
        listener->_node = nullptr;
        if (sending) removed.push_back(listener);
        return listener;
    }

    // The places stay in the vector as null, so loops over claims by index go on undisturbed, and
    // touchDown still finds the claim it filed last at the end.
    void forget(const TouchListener* listener) {
        for (const auto& finger : fingers)
            for (auto& claim : finger->claims)
                if (claim == listener) claim = nullptr;
    }

    // A cover counts while it is enabled, on the stage, shown and in front of the claiming node.
    bool isCovered(const TouchListener& claim) const {
        return std::ranges::any_of(touchListeners, [&claim](const TouchListener* other) {
            const Node* node = other->_node;
            return other->_isCover && other->_enabled && node->isOnStage() && node->isShown() &&
                   isInFront(node, claim._node);
        });
    }

    void cancelCoveredClaims(Finger& finger) const {
        for (auto& claim : finger.claims) {
            if (!claim || !isCovered(*claim)) continue;
            // The claim is emptied before the call, so the listener is told once even if its
            // function leads back here. The finger stays down for its other claims.
            const RefPtr<TouchListener> listener = std::exchange(claim, nullptr);
            TouchEvent event(listener->getNode());
            if (listener->cancelled) listener->cancelled(finger.touch, &event);
        }
    }

    // Ends the touch before anyone hears of it, so that the same finger may come down again.
    void end(const std::shared_ptr<Finger>& finger, std::function<void(Touch*, TouchEvent*)> TouchListener::*what) {
        // The caller must pass its own pointer, not a reference into fingers, since the functions
        // called may change that list before the erase below.
        finger->ending = true;
        // One that is cancelled rests, so that it throws nothing.
        if (what == &TouchListener::cancelled) finger->touch->moveTo(finger->touch->getLocation());
        tell(*finger, what);
        std::erase(fingers, finger);
    }

    void tell(const Finger& finger, std::function<void(Touch*, TouchEvent*)> TouchListener::*what) {
        for (size_t i = 0; i < finger.claims.size(); ++i) {
            // A copy, because the function may remove its own listener, which empties the claim
            // during the call.
            const RefPtr<TouchListener> listener = finger.claims[i];
            if (!listener || !(listener->*what)) continue;
            TouchEvent event(listener->getNode());
            (listener->*what)(finger.touch, &event);
        }
    }
};

Events::Events() : _state(std::make_unique<State>()) {}
Events::~Events() = default;

// --- Named events ---

void Events::send(std::string_view name, const std::type_info& type, const void* payload) {
    const auto found = _state->listeners.find(name);
    if (found == _state->listeners.end()) return;

    auto& called = _state->called;
    const size_t begin = called.size();
    // The last use of the found list: the functions called below may change or erase it. Listeners
    // added by them aren't reached by this send.
    _state->gather(found->second, type);
    const size_t end = called.size();
    ++_state->sending;
    // Goes by index, since a send inside a function may make called grow and move.
    for (size_t i = begin; i < end; ++i) {
        const Listener* listener = called[i];
        // An earlier function of this send may have removed this listener or taken its node off
        // the stage.
        if (!listener->_removed && (!listener->_node || listener->_node->isOnStage())) listener->_function(payload);
    }
    called.resize(begin);
    // The outermost send lets go of the removed listeners. They are swapped out first, so that a
    // listener ending here can come back and find an empty, whole list.
    if (--_state->sending == 0 && !_state->removed.empty()) State::Listeners().swap(_state->removed);
}

Listener* Events::listen(std::string_view name, const std::type_info& type, Listener::Function f, Node* node,
                         int priority) {
    if (!f) return nullptr;
    if (node) node->_hasListeners = true;
    const auto listener = RefPtr<Listener>::adopt(new Listener);
    listener->_name = name;
    listener->_payload = &type;
    listener->_function = std::move(f);
    listener->_node = node;
    listener->_priority = priority;
    auto& all = _state->listeners[listener->_name];
    const auto isLower = [](int priority, const RefPtr<Listener>& other) { return priority < other->_priority; };
    // Goes behind those of equal priority: a new 0 among -1, 0, 0, 5 is placed just before the 5.
    // The list keeps the reference, and the caller gets a bare pointer.
    all.insert(std::upper_bound(all.begin(), all.end(), priority, isLower), listener);
    return listener;
}

void Events::remove(Listener* listener) {
    if (!listener || listener->_removed) return;
    const auto found = _state->listeners.find(listener->_name);
    if (found == _state->listeners.end()) return;
    auto& all = found->second;
    const auto place = std::find(all.begin(), all.end(), listener);
    if (place == all.end()) return;
    // Held until the method returns, so the empty list is gone from the map before the listener's
    // function can end.
    const RefPtr<Listener> gone = _state->takeOut(all, place - all.begin());
    if (all.empty()) _state->listeners.erase(found);
}

void Events::removeAll(std::string_view name) {
    const auto found = _state->listeners.find(name);
    if (found == _state->listeners.end()) return;
    // Moved out and erased from the map first; a function ending below may then listen under the
    // same name or remove others without disturbing this loop.
    State::Listeners all = std::move(found->second);
    _state->listeners.erase(found);
    while (!all.empty()) const RefPtr<Listener> gone = _state->takeOut(all, all.size() - 1);
}

// --- Touches ---

void Events::add(TouchListener* listener) {
    listener->_node->_hasListeners = true;
    _state->touchListeners.emplace_back(listener);
}

void Events::remove(TouchListener* listener) {
    if (!listener || !listener->_node) return;
    const RefPtr<TouchListener> held = listener;
    // A null node marks the listener as removed: a second call returns early, and a touchDown
    // under way passes over it.
    listener->_node = nullptr;
    std::erase(_state->touchListeners, listener);
    // It hears neither an end nor a cancel for the fingers it had claimed.
    _state->forget(listener);
}

void Events::touchDown(int id, Vec2 point) {
    // A finger already down is ignored, as is one beyond the limit. A device without multi-touch
    // gets just the first.
    if (_state->finger(id) || _state->fingers.size() >= kMostFingers) return;
    if (!_state->fingers.empty() && !device().isMultiTouch()) return;

    auto finger = std::make_shared<State::Finger>();
    finger->touch = RefPtr<Touch>::adopt(new Touch(id));
    finger->touch->moveTo(point);
    // Filed before anyone is asked, so that a listener can cancel this touch from inside its
    // began.
    _state->fingers.push_back(finger);

    // A copy that holds its listeners, as functions may add or remove some. Added ones aren't
    // asked about this finger.
    std::vector<RefPtr<TouchListener>> asked;
    for (const auto& listener : _state->touchListeners)
        if (listener->_enabled && listener->_node->isOnStage()) asked.push_back(listener);
    std::sort(asked.begin(), asked.end(), [](const auto& a, const auto& b) {
        // On the same node the higher serial is asked first, the reverse of the order for named
        // events.
        if (a->_node == b->_node) return a->getSerial() > b->getSerial();
        return isInFront(a->_node, b->_node);
    });

    for (const auto& listener : asked) {
        if (finger->ending) return;   // cancelled by one of those before
        // Checked again, since a listener asked before may have disabled or removed this one or
        // taken its node off the stage.
        if (!listener->_node || !listener->_enabled || !listener->_node->isOnStage() || !listener->began) continue;
        TouchEvent event(listener->_node);
        // Filed first: when the node leaves the stage inside the call, the claim is forgotten.
        finger->claims.push_back(listener);
        if (!listener->began(finger->touch, &event))
            finger->claims.pop_back();
        else if (listener->_swallow)
            return;
    }
}

void Events::touchMove(int id, Vec2 point) {
    const auto finger = _state->finger(id);
    // A finger reported at the same point again is no move and nobody is told.
    if (!finger || finger->touch->getLocation() == point) return;
    finger->touch->moveTo(point);
    _state->tell(*finger, &TouchListener::moved);
}

void Events::touchUp(int id, Vec2 point) {
    cancelCoveredTouches();   // another finger may have opened a window in this very frame
    // Looked up after the covered claims are cancelled, because their functions may have ended
    // this finger. Claims that remain hear ended with the final point, without a move before it.
    const auto finger = _state->finger(id);
    if (!finger) return;
    finger->touch->moveTo(point);
    _state->end(finger, &TouchListener::ended);
}

void Events::touchCancel(int id) {
    if (const auto finger = _state->finger(id)) _state->end(finger, &TouchListener::cancelled);
}

void Events::cancelTouches() {
    // A copy, since each end erases from the list. The check below passes over fingers that an
    // earlier function has already ended.
    const auto fingers = _state->fingers;
    for (const auto& finger : fingers)
        if (!finger->ending) _state->end(finger, &TouchListener::cancelled);
}

void Events::cancelCoveredTouches() {
    if (_state->fingers.empty()) return;
    for (const auto& finger : std::vector(_state->fingers))
        if (!finger->ending) _state->cancelCoveredClaims(*finger);
}

// --- Keys and text ---

void Events::takeKeyboard(const void* owner, Keyboard keyboard) {
    // Drops an older entry, so an owner has one at most and becomes the newest: after A, B, A the
    // order is B, A.
    releaseKeyboard(owner);
    _state->writers.push_back({owner, std::make_shared<const Keyboard>(std::move(keyboard))});
}

// When the newest owner lets go, the one before it gets the input again. An owner without an entry
// changes nothing.
void Events::releaseKeyboard(const void* owner) {
    std::erase_if(_state->writers, [owner](const State::Writer& writer) { return writer.owner == owner; });
}

bool Events::isKeyboardTaken() const {
    return !_state->writers.empty();
}

void Events::type(const std::string& text) {
    if (_state->writers.empty()) return;
    // The shared pointer keeps the functions alive if the one called releases its own keyboard.
    const auto keyboard = _state->writers.back().keyboard;   // may be released inside
    if (keyboard->text) keyboard->text(text);
}

void Events::press(Key key) {
    if (_state->writers.empty()) return;
    const auto keyboard = _state->writers.back().keyboard;
    if (keyboard->key) keyboard->key(key);
}

// --- Nodes ---

void Events::nodeLeftStage(Node* node) {
    // Claims are dropped without a call to cancelled. The listeners themselves stay in their lists
    // and are asked again once the node is on the stage.
    for (const auto& finger : _state->fingers)
        for (auto& claim : finger->claims)
            if (claim && claim->_node == node) claim = nullptr;
}

void Events::nodeEnds(Node* node) {
    nodeLeftStage(node);
    // What a function held may end with it and come back here, so the lists are whole before anything is let go.
    State::Listeners ended;
    for (auto place = _state->listeners.begin(); place != _state->listeners.end();) {
        // Moving the node's listeners out leaves nulls, which are erased next; a list left empty
        // goes from the map too.
        auto& all = place->second;
        for (auto& listener : all)
            if (listener->_node == node) ended.push_back(std::move(listener));
        std::erase(all, nullptr);
        place = all.empty() ? _state->listeners.erase(place) : std::next(place);
    }
    std::vector<RefPtr<TouchListener>> endedTouch;
    for (auto& listener : _state->touchListeners)
        if (listener->_node == node) endedTouch.push_back(std::move(listener));
    std::erase(_state->touchListeners, nullptr);

    // Marks the listeners as gone, so that a touchDown or send under way skips them.
    for (const auto& listener : endedTouch) listener->_node = nullptr;
    for (const auto& listener : ended) {
        listener->_removed = true;
        listener->_node = nullptr;
    }
    // A send under way may still hold bare pointers to them, so they live on in removed until the
    // outermost send is done.
    if (_state->sending) std::move(ended.begin(), ended.end(), std::back_inserter(_state->removed));
}

// Counts touch and named listeners together; those removed during a send no longer count, though
// they are still held.
int Events::countListeners() const {
    size_t count = _state->touchListeners.size();
    for (const auto& [name, all] : _state->listeners) count += all.size();
    return int(count);
}

Events& events() {
    if (services() && services()->events) return *services()->events;
    // Created at first need and never deleted, so that it can still be used while static objects
    // are being destroyed.
    static auto* idle = new Events;   // for what is made or ends while no engine runs
    return *idle;
}

}   // namespace engine

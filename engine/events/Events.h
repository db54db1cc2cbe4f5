#pragma once

#include "engine/events/Event.h"
#include "engine/events/Touch.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <typeinfo>

namespace engine {

class Node;

enum class Key { back, enter, backspace, escape, left, right, up, down };

// A function that waits for a named event.
class Listener : public Ref {
    friend class Events;
    using Function = std::function<void(const void* payload)>;

    std::string _name;
    const std::type_info* _payload = nullptr;
    Function _function;
    int _priority = 0;
    Node* _node = nullptr;   // told when the node ends
    bool _removed = false;
};

// Named events between parts of the game that don't know each other, and the way of touches to the nodes.
//
// `send` calls the listeners before it returns: negative priorities first, then listeners of nodes (front-most node
// first), then positive priorities; equal ones oldest first. The payload is valid during the call. Events of one name
// with different payloads don't hear each other, so a name may come from outside. A node's listener sleeps while the
// node is off stage, survives clean-up and ends with the node.
class Events {
public:
    Events();
    ~Events();

    template <class... Payload> using Hear = std::type_identity_t<std::function<void(const Payload&...)>>;

    template <class... Payload> void send(Event<Payload...> event, const std::type_identity_t<Payload>&... values) {
        const std::tuple<const Payload&...> payload(values...);
        send(event.name, typeid(event), &payload);
    }

    // Null without a function or a node.
    template <class... Payload> Listener* listen(Event<Payload...> event, Hear<Payload...> f, int priority = 1) {
        return listen(event.name, typeid(event), unpacking(std::move(f)), nullptr, priority ? priority : 1);
    }
    template <class... Payload> Listener* listen(Event<Payload...> event, Hear<Payload...> f, Node* node) {
        return node ? listen(event.name, typeid(event), unpacking(std::move(f)), node, 0) : nullptr;
    }
    void remove(Listener* listener);   // null and removed ones are harmless
    void removeAll(std::string_view name);

    // Where typed text and keys go. The newest target gets them; each ends by `releaseKeyboard` or with its owner.
    struct Keyboard {
        std::function<void(const std::string& text)> text;
        std::function<void(Key key)> key;
    };
    void takeKeyboard(const void* owner, Keyboard keyboard);
    void releaseKeyboard(const void* owner);
    bool isKeyboardTaken() const;

    // For the Runner and the stage.
    void touchDown(int id, Vec2 point);
    void touchMove(int id, Vec2 point);
    void touchUp(int id, Vec2 point);
    void touchCancel(int id);
    void cancelTouches();
    void cancelCoveredTouches();   // once a frame; see TouchListener::cover
    void type(const std::string& text);
    void press(Key key);
    int countListeners() const;

    // For nodes and touch listeners.
    void add(TouchListener* listener);
    void remove(TouchListener* listener);
    void nodeLeftStage(Node* node);
    void nodeEnds(Node* node);

private:
    template <class... Payload> static Listener::Function unpacking(std::function<void(const Payload&...)> f) {
        if (!f) return {};
        return [f = std::move(f)](const void* payload) {
            std::apply(f, *static_cast<const std::tuple<const Payload&...>*>(payload));
        };
    }
    void send(std::string_view name, const std::type_info& type, const void* payload);
    // Priority 0 is that of nodes.
    Listener* listen(std::string_view name, const std::type_info& type, Listener::Function f, Node* node, int priority);

    struct State;
    std::unique_ptr<State> _state;
};

Events& events();

}   // namespace engine

#pragma once

#include "engine/events/Touch.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Node;

enum class Key { back, enter, backspace, escape, left, right, up, down };

// A function that waits for a named event.
class Listener : public Ref {
public:
    using Function = std::function<void(void* data)>;

private:
    friend class Events;
    std::string _name;
    Function _function;
    int _priority = 0;
    Node* _node = nullptr;   // told when the node ends
    bool _removed = false;
};

// Named events between parts of the game that don't know each other, and the way of touches to the nodes.
//
// `send` calls the listeners before it returns: negative priorities first, then listeners of nodes (front-most node
// first), then positive priorities; equal ones oldest first. `data` is a plain pointer that both ends agree on, valid
// during the call. A node's listener sleeps while the node is off stage, survives clean-up and ends with the node.
//
// The engine itself sends "appEnterBackground" and "director_after_draw".
class Events {
public:
    Events();
    ~Events();

    void send(std::string_view name, void* data = nullptr);
    void send(std::string_view name, const std::string& text) { send(name, const_cast<std::string*>(&text)); }

    Listener* listen(std::string_view name, Listener::Function f, int priority = 1);
    Listener* listen(std::string_view name, Listener::Function f, Node* node);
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
    void type(const std::string& text);
    void press(Key key);
    int countListeners() const;

    // For nodes and touch listeners.
    void add(TouchListener* listener);
    void remove(TouchListener* listener);
    void nodeLeftStage(Node* node);
    void nodeEnds(Node* node);

private:
    Listener* listen(std::string_view name, Listener::Function f, Node* node, int priority);

    struct State;
    std::unique_ptr<State> _state;
};

Events& events();

}   // namespace engine

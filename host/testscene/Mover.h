#pragma once

#include "kits/behaviac/behaviac.h"

#include <string>

namespace engine {
class FiniteAction;
class Node;
}   // namespace engine

namespace testscene {

// Moves the named nodes of a scene as its behaviour tree tells it.
class Mover : public behaviac::Agent {
public:
    // Makes the type known to tree files.
    static void describe();

    void setRoot(engine::Node* root) { _root = root; }

    // They take their time, and the tree goes on meanwhile. A new one of a kind replaces the old one.
    void move(std::string name, float x, float y, float seconds);
    void turn(std::string name, float degrees, float seconds);
    void grow(std::string name, float scale, float seconds);

private:
    enum Kind { moving = 1, turning, growing };
    void run(engine::Node* node, Kind kind, engine::FiniteAction* action);

    engine::Node* _root = nullptr;   // owns this agent
};

}   // namespace testscene

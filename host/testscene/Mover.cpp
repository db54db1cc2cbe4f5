/*
 * Turns the calls of a behaviour tree into timed actions on nodes that are found by name from the
 * root. describe registers the three methods under the names that tree files use, and each of them
 * builds an action and leaves the rest to run.
 */
#include "host/testscene/Mover.h"

#include "engine/actions/act.h"
#include "engine/nodes/Node.h"

namespace testscene {

using engine::Ease;
namespace act = engine::act;

void Mover::describe() {
    behaviac::AgentMeta::describe<Mover>("testscene::Mover", 0)
        .RegisterMethod("move", &Mover::move)
        .RegisterMethod("turn", &Mover::turn)
        .RegisterMethod("grow", &Mover::grow);
}

void Mover::move(std::string name, float x, float y, float seconds) {
    run(_root->childNamed(name), moving, act::ease(Ease::sineInOut, act::moveTo(seconds, {x, y})));
}

void Mover::turn(std::string name, float degrees, float seconds) {
    engine::Node* node = _root->childNamed(name);
    // The goal is counted from the present rotation, so the node must be found first: at 30
    // degrees, a turn by 90 ends at 120.
    if (node) run(node, turning, act::rotateTo(seconds, node->getRotation() + degrees));
}

void Mover::grow(std::string name, float scale, float seconds) {
    run(_root->childNamed(name), growing, act::ease(Ease::backOut, act::scaleTo(seconds, scale)));
}

void Mover::run(engine::Node* node, Kind kind, engine::FiniteAction* action) {
    if (!node) return;
    // The kind is the tag, so only an action of the same kind is halted, and a node can move and
    // grow at once.
    node->haltTagged(kind);
    action->setTag(kind);
    node->run(action);
}

}   // namespace testscene

#pragma once

#include "engine/base/Value.h"
#include "engine/controls/Members.h"

#include <string>

// What the object that owns a screen may answer while its scene file is read and its timelines play.
// A screen implements those that it needs; the reader finds them by a cast.
namespace zyream {

class NodeLoader;

// Finds functions of `target` for the names that the file binds to buttons, timelines and widgets.
// A null answer means "not mine": the next resolver is asked.
class ZYRSelectorResolver {
public:
    virtual ~ZYRSelectorResolver() = default;
    virtual engine::MenuMember onResolveZYRQxMenuItemSelector(engine::Ref* target, const std::string& name) = 0;
    virtual engine::CallMember onResolveZYRQxCallFuncSelector(engine::Ref* target, const std::string& name) {
        return nullptr;
    }
    virtual engine::ControlMember onResolveZYRQxControlSelector(engine::Ref* target, const std::string& name) = 0;
    virtual engine::KindMember onResolveZYRUISliderSelector(engine::Ref* target, const std::string& name) {
        return nullptr;
    }
    virtual engine::EditMember onResolveZYRUIEditBoxSelector(engine::Ref* target, const std::string& name) {
        return nullptr;
    }
    virtual engine::KindMember onResolveZYRUICheckBoxSelector(engine::Ref* target, const std::string& name) {
        return nullptr;
    }
};

// Receives the nodes that the file names as members, and the values that it sets from outside.
class ZYRMemberVariableAssigner {
public:
    virtual ~ZYRMemberVariableAssigner() = default;
    // True: taken, nobody else is asked.
    virtual bool onAssignZYRMemberVariable(engine::Ref* target, const std::string& name, engine::Node* node) = 0;
    // Follows each call of the one above, whatever it answered.
    virtual void onAssignZYRMemberVariableWithClass(engine::Ref* target, const std::string& name, engine::Node* node,
                                                    const std::string& className) {}
    virtual bool onAssignZYRCustomProperty(engine::Ref* target, const std::string& name, const engine::Value& value) {
        return false;
    }
};

// Told once for each node, when its children are complete.
class NodeLoaderListener {
public:
    virtual ~NodeLoaderListener() = default;
    virtual void onNodeLoaded(engine::Node* node, NodeLoader* loader) = 0;
};

// Told how sequences end.
class ZYRAnimationManagerDelegate {
public:
    virtual ~ZYRAnimationManagerDelegate() = default;
    virtual void completedAnimationSequenceNamed(const std::string& name, int sequenceId, int tag) = 0;
    // Comes before the call above when another sequence follows.
    virtual void completedAnimationAndPlayNextSequenceNamed(const std::string& name, int sequenceId, int tag) {}
    virtual void stopAnimationSequenceNamed(const std::string& name, int sequenceId, int tag) {}
};

}   // namespace zyream

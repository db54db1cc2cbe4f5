#pragma once

#include "kits/behaviac/AgentMeta.h"

#include <vector>

namespace behaviac {

// Describes the game's kinds of agents to the tree kit, which asks for them before its first tree.
// Each module that has such a kind adds its own functions: at any time before its first tree, and as often
// as it likes.
class ZyrBehaviorLoader : public BehaviorLoader {
public:
    static ZyrBehaviorLoader* getInstance();

    using Function = void (*)();
    // `create` tells what trees may use of the kind; `registerTypes` makes it a type of values, `unregisterTypes` takes
    // that back.
    void addAgentMeta(Function create, Function registerTypes, Function unregisterTypes);

    bool load() override;
    bool unLoad() override;

private:
    ZyrBehaviorLoader() = default;

    struct Kind {
        Function create, registerTypes, unregisterTypes;
    };
    std::vector<Kind> _kinds;
    bool _isLoaded = false;
};

}   // namespace behaviac

#pragma once

#include <functional>
#include <type_traits>
#include <utility>

namespace bworld {

// What `operation` answers for the target. Without a target nothing happens, and the answer is empty, 0 or false.
template <class Target, class Operation, class... Arguments>
auto ask(Target* target, Operation operation, Arguments&&... arguments) {
    using Answer = std::decay_t<std::invoke_result_t<Operation, Target&, Arguments...>>;
    return target ? std::invoke(operation, *target, std::forward<Arguments>(arguments)...) : Answer();
}

}   // namespace bworld

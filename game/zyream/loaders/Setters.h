#pragma once

#include <string>
#include <string_view>

namespace zyream {

// One name of a loader's list, with the function of the node that takes its value.
template <class T, class Value> struct Setter {
    std::string_view name;
    void (T::*function)(Value);
};

// False when the list doesn't have the name. The node is one that the loader made.
template <class T, class Value, size_t count, class Node>
bool set(const Setter<T, Value> (&list)[count], Node* node, const std::string& name, Value value) {
    for (const Setter<T, Value>& setter : list) {
        if (setter.name != name) continue;
        (static_cast<T*>(node)->*setter.function)(value);
        return true;
    }
    return false;
}

}   // namespace zyream

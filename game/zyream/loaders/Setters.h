#pragma once

#include "game/zyream/loaders/Property.h"

#include <string_view>

namespace zyream {

// One name of a loader's list, with the function of the node that takes its value.
template <class T, class Value> struct Setter {
    std::string_view name;
    void (T::*function)(Value);
};

// False when the list doesn't have the name. The node is one that the loader made.
template <class T, class Value, size_t count>
bool set(const Setter<T, Value> (&list)[count], const Property& property, Value value) {
    for (const Setter<T, Value>& setter : list) {
        if (setter.name != property.name) continue;
        (static_cast<T*>(property.node)->*setter.function)(value);
        return true;
    }
    return false;
}

}   // namespace zyream

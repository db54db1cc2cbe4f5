#pragma once

#include "engine/base/RefPtr.h"

#include <cstdint>
#include <functional>

namespace engine {

class Node;

// Callbacks that scene files bind by name: pointers to members of Ref.
using MenuMember = void (Ref::*)(Ref* sender);
using CallMember = void (Ref::*)(Node* node);
using ControlMember = void (Ref::*)(Ref* sender, uint32_t event);
using KindMember = void (Ref::*)(Ref* sender, int kind);   // check boxes and sliders
using EditMember = void (Ref::*)(Ref* sender);

// member<ControlMember>(&MyPanel::onClose)
template <class Wanted, class T, class... Arguments> Wanted member(void (T::*function)(Arguments...)) {
    return static_cast<Wanted>(function);
}

// Calls the member as long as its target lives. Empty without one of them.
template <class... Arguments>
std::function<void(Arguments...)> boundTo(Ref* target, void (Ref::*member)(Arguments...)) {
    if (!target || !member) return {};
    return [weak = WeakPtr<Ref>(target), member](Arguments... arguments) {
        if (const RefPtr<Ref> held = weak.get()) (held.get()->*member)(arguments...);
    };
}

}   // namespace engine

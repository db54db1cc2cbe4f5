#pragma once

#include "engine/base/Ref.h"

#include <cstdint>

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

}   // namespace engine

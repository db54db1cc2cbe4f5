#include "game/base_world/characters/Character.h"

namespace bworld {

Character* Character::createWith(const std::string&, const std::string&) {
    return nullptr;
}

}   // namespace bworld

#include "game/app/launch/People.h"

#include "game/base_world/BaseWorldSys.h"
#include "game/building/BuildingSys.h"

void bringToMap(const std::string& person) {
    bworld::BaseWorldSys* world = bworld::BaseWorldSys::getInstance();
    world->createCharacter(person, "character_" + person + ".json");
    building::BuildingSys::getInstance()->addChracter2Map(person, world->getCharacterNode(person));
}

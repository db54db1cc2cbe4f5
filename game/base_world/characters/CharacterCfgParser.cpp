#include "game/base_world/characters/CharacterCfgParser.h"

#include "engine/files/Files.h"
#include "game/zyr_utils/machines/StateMachineLoader.h"

using engine::Json;
using engine::Vec2;

namespace bworld {

namespace {

Vec2 wholePair(const Json& pair) {
    return {float(pair[0].toInt()), float(pair[1].toInt())};
}

}   // namespace

CharacterCfgParser::CharacterCfgParser(const std::string& text) :
    _json(Json::parse(text, nullptr, Json::Dialect::comments)) {}

std::string CharacterCfgParser::getAnimCfg() const {
    return engine::files().text(_json["anim"].toText());
}

Vec2 CharacterCfgParser::getBuubleOffset() const {
    return wholePair(_json["bubble-offset"]);
}

void CharacterCfgParser::getMoveDistancesAtOri(const std::string& orientation, std::vector<int>& speeds,
                                               MoveConfig::MOVE_TYPE type) const {
    for (const Json& speed : _json[MoveConfig::getSpeedKey(type)][orientation].toList())
        speeds.push_back(speed.toInt());
}

zyrutils::StateMachine* CharacterCfgParser::createMachine(const char* kind, Character* owner) const {
    const std::string& name = _json["fsm"][kind].toText();
    return name.empty() ? nullptr : zyrutils::StateMachineLoader::getInstance()->createStateMachine(name, owner);
}

std::vector<Vec2> CharacterCfgParser::parseVec2List(const Json& list) {
    std::vector<Vec2> cells;
    for (const Json& pair : list.toList()) cells.push_back(wholePair(pair));
    return cells;
}

}   // namespace bworld

#pragma once

#include "engine/base/Json.h"
#include "engine/math/Vec.h"
#include "game/base_world/characters/MoveConfig.h"

#include <string>
#include <vector>

namespace zyrutils {
class StateMachine;
}

namespace bworld {

class Character;

// What "character_NAME.json" says of a person: figure, machines, speeds, and the cells that they take. Comments are
// allowed; a text that can't be read gives all the defaults.
class CharacterCfgParser {
public:
    explicit CharacterCfgParser(const std::string& text);

    std::string getAnimCfg() const;   // the contents of the file that it names
    const std::string& getTexture() const { return _json["texture"].toText(); }
    float getScale() const { return _json.has("scale") ? _json["scale"].toFloat() : 1; }
    engine::Vec2 getBuubleOffset() const;

    // Autoreleased; null when the text names none.
    zyrutils::StateMachine* createPoseFSM(Character* owner) const { return createMachine("pose", owner); }
    zyrutils::StateMachine* createActionFSM(Character* owner) const { return createMachine("action", owner); }

    // Appends the speeds to that side, in points a second.
    void getMoveDistancesAtOri(const std::string& orientation, std::vector<int>& speeds,
                               MoveConfig::MOVE_TYPE type) const;

    // Counted from the person's own cell.
    std::vector<engine::Vec2> getPedestalArea() const { return parseVec2List(_json["pedastal_area"]); }
    std::vector<engine::Vec2> getVisibleArea() const { return parseVec2List(_json["visible_area"]); }

private:
    zyrutils::StateMachine* createMachine(const char* kind, Character* owner) const;
    static std::vector<engine::Vec2> parseVec2List(const engine::Json& list);

    engine::Json _json;
};

}   // namespace bworld

#include "engine/files/Files.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/characters/Character.h"

namespace bworld {

void BaseWorldSys::createCharacter(const std::string& id, const std::string& file) {
    if (!Character::getCharacter(id)) Character::createWith(id, engine::files().text(file));
}

engine::Node* BaseWorldSys::getCharacterNode(const std::string& id) const {
    return Character::getCharacter(id);
}

engine::Vec2 BaseWorldSys::getCharacterHeight(const std::string& id) const {
    const Character* character = Character::getCharacter(id);
    return character ? character->getHeight() : engine::Vec2(-1, -1);
}

int BaseWorldSys::characterBeginPlotSegment(const std::string& id) {
    Character* character = Character::getCharacter(id);
    return character ? character->beginPlotSegment() : 0;
}

void BaseWorldSys::characterEndPlotSegment(const std::string& id, int segment) {
    if (Character* character = Character::getCharacter(id)) character->endPlotSegment(segment);
}

void BaseWorldSys::sendOneOffEventToCharacter(int segment, const std::string& id, const std::string& event,
                                              const Params& params, const std::function<void()>& done) {
    const auto report = [done](int, int) {
        if (done) done();
    };
    if (Character* character = Character::getCharacter(id))
        character->doPlot(segment, {event, params}, report);
    else
        report(0, 0);
}

void BaseWorldSys::sendLoopEventToCharacter(int segment, const std::string& id, const std::string& event,
                                            const Params& params) {
    sendOneOffEventToCharacter(segment, id, event, params, {});
}

}   // namespace bworld

#include "game/base_story/Classes/Module/world/CharacterManager.h"

#include "engine/base/Log.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/data/StoryTables.h"

#include <utility>

namespace base_story {

namespace {
constexpr std::string_view kLoopEvent = "循环动作";
}

bool CharacterManager::triggerCharacterEvent(const CharacterData& data, std::function<void()> onDone) {
    auto event = tables::getCharacterEvent(data.characterId, data.eventName);
    if (!event) {
        engine::log("Stories: %s has no event \"%s\"", data.characterId.c_str(), data.eventName.c_str());
        return false;
    }
    const int segment = getPlotSegment(data.characterId);
    if (segment == 0) {
        engine::log("Stories: nobody on the map is called \"%s\"", data.characterId.c_str());
        return false;
    }

    Params params = data.params;
    params.merge(event->params);   // the plot's own win
    if (event->realEvent == kLoopEvent) {
        game().sendLoopEventToCharacter(segment, data.characterId, event->realEvent, params);
        return false;
    }
    game().sendOneOffEventToCharacter(segment, data.characterId, event->realEvent, params, std::move(onDone));
    return true;
}

void CharacterManager::endPlotSegments() {
    for (const auto& [character, segment] : std::exchange(_segments, {}))
        if (hasGame()) game().characterEndPlotSegment(character, segment);
}

int CharacterManager::getPlotSegment(const std::string& character) {
    if (const auto open = _segments.find(character); open != _segments.end()) return open->second;
    const int segment = game().characterBeginPlotSegment(character);
    if (segment != 0) _segments[character] = segment;
    return segment;
}

}   // namespace base_story

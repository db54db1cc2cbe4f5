#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <array>

// The six places in which the people of a dialogue stand.
namespace base_story {

struct DialogueSlot {
    const char* name;   // in the scene file
    const char* side;   // in the table of portraits
};

inline constexpr std::array<DialogueSlot, 6> kDialogueSlots{{
    {"左1", "left"},
    {"左2", "left"},
    {"左3", "left"},
    {"右1", "right"},
    {"右2", "right"},
    {"右3", "right"},
}};

// A step's first list fills the slots from the start, its second list goes on from there. Nobody stands in the rest.
inline const CharacterInfo& characterIn(const DialogInfo& step, size_t slot) {
    static const CharacterInfo nobody;
    if (slot < step.firstCharacters.size()) return step.firstCharacters[slot];
    slot -= step.firstCharacters.size();
    return slot < step.secondCharacters.size() ? step.secondCharacters[slot] : nobody;
}

inline bool isSomebody(const CharacterInfo& character) {
    return !character.characterId.empty();
}

// The same person with another portrait.
inline bool changesFace(const CharacterInfo& before, const CharacterInfo& now) {
    return isSomebody(now) && before.characterId == now.characterId &&
           (before.emotion != now.emotion || before.highlight != now.highlight);
}

}   // namespace base_story

#pragma once

#include "game/base_story/Classes/Module/dialogue/DialogueSlots.h"

#include <string>
#include <vector>

// The scene of a dialogue doesn't know who speaks or comes. It is told in single words which of its animations to
// play; "" means none.
namespace base_story {

struct DialogueAnimParams {
    using SlotWords = std::vector<std::string>;

    std::string dialogueUI;    // the dialogue as a whole
    std::string dialogueBox;   // the box with its name tag
    std::string characterUI;   // all people together
    SlotWords moves = SlotWords(kDialogueSlots.size());
    SlotWords scales = SlotWords(kDialogueSlots.size());
    SlotWords fades = SlotWords(kDialogueSlots.size());

    // Those who come or go. The scene tells the end of each, and its own.
    int getCharacterAnimNum() const;
};

// Everything comes.
DialogueAnimParams paramsToOpen(const DialogInfo& first);
// From one step to the next: first what is over goes and faces change, then what is new comes.
DialogueAnimParams paramsToSwitchOut(const DialogInfo& before, const DialogInfo& now);
DialogueAnimParams paramsToSwitchIn(const DialogInfo& before, const DialogInfo& now);
// Everything goes.
DialogueAnimParams paramsToClose(const DialogInfo& last);

}   // namespace base_story

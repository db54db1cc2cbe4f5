#pragma once

#include "game/base_story/Classes/Module/animations/TemplateAnimPlayer.h"
#include "game/base_story/Classes/Module/dialogue/DialogueSlots.h"

#include <array>
#include <vector>

namespace base_story {

class DialogueUI;

// The people who are seen in a dialogue. The scene moves and fades its slots; this class hangs the right portraits
// into them at the right moments.
//
// A slot has two nodes. A portrait rests in the lower one. A new face of the same person arrives in the upper one,
// where the scene fades it in, and then takes the old one's place. Without its portrait a person is simply not seen.
class DialoguePortraits {
public:
    explicit DialoguePortraits(DialogueUI& ui) : _ui(ui) {}

    // Those who stay, but look otherwise now.
    void createEmotions(const DialogInfo& before, const DialogInfo& now);
    // The scene has faded that slot's new face in.
    void updateEmotion(size_t slot);
    // Those who have left go, those who are new appear.
    void updateCharacters(const DialogInfo& before, const DialogInfo& now);

private:
    using AnimId = TemplateAnimPlayer::Id;
    struct Slot {
        AnimId portrait = TemplateAnimPlayer::kNone;
        std::vector<AnimId> replaced;   // still seen under the new face
    };

    void createCharacterAnim(size_t slot, const CharacterInfo& character);
    void dropReplaced(size_t slot);
    void moveDown(size_t slot);

    DialogueUI& _ui;
    TemplateAnimPlayer _animPlayer;
    std::array<Slot, kDialogueSlots.size()> _slots;
};

}   // namespace base_story

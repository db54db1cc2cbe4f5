#include "game/base_story/Classes/Module/dialogue/DialoguePortraits.h"

#include "engine/base/Log.h"
#include "game/base_story/Classes/Module/dialogue/DialogueUI.h"

#include <utility>

using namespace engine;

namespace base_story {

namespace {
constexpr int kSpeakerZ = 100, kListenerZ = 1;
}

void DialoguePortraits::createEmotions(const DialogInfo& before, const DialogInfo& now) {
    for (size_t slot = 0; slot < _slots.size(); ++slot) {
        if (!changesFace(characterIn(before, slot), characterIn(now, slot))) continue;
        _slots[slot].replaced.push_back(_slots[slot].portrait);
        createCharacterAnim(slot, characterIn(now, slot));
    }
}

void DialoguePortraits::updateEmotion(size_t slot) {
    if (slot >= _slots.size() || _slots[slot].replaced.empty()) return;
    dropReplaced(slot);
    moveDown(slot);
}

void DialoguePortraits::updateCharacters(const DialogInfo& before, const DialogInfo& now) {
    for (size_t slot = 0; slot < _slots.size(); ++slot) {
        const CharacterInfo& character = characterIn(now, slot);
        if (character.characterId == characterIn(before, slot).characterId) continue;
        dropReplaced(slot);
        _animPlayer.stop(_slots[slot].portrait);
        if (!isSomebody(character)) continue;
        createCharacterAnim(slot, character);
        moveDown(slot);
    }
}

void DialoguePortraits::createCharacterAnim(size_t slot, const CharacterInfo& character) {
    _slots[slot].portrait = TemplateAnimPlayer::kNone;
    const auto portrait = tables::getPortrait(character, kDialogueSlots[slot].side);
    if (!portrait) {
        log("Stories: %s has no portrait \"%s\"", character.characterId.c_str(), character.emotion.c_str());
        return;
    }
    _slots[slot].portrait = _animPlayer.play(_ui.catchCharacterUpParentNode(slot), *portrait);
    if (Node* top = _ui.catchCharacterTopZyream(slot)) top->setLocalZ(character.highlight ? kSpeakerZ : kListenerZ);
}

void DialoguePortraits::dropReplaced(size_t slot) {
    for (const AnimId id : std::exchange(_slots[slot].replaced, {})) _animPlayer.stop(id);
}

// Their timelines go on as they change hands.
void DialoguePortraits::moveDown(size_t slot) {
    const Node* upper = _ui.catchCharacterUpParentNode(slot);
    Node* lower = _ui.catchCharacterDownParentNode(slot);
    if (!upper || !lower) return;
    const RefVector<Node> portraits = upper->getChildren();
    for (Node* portrait : portraits) lower->add(portrait);
}

}   // namespace base_story

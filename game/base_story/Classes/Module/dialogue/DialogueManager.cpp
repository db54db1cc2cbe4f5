#include "game/base_story/Classes/Module/dialogue/DialogueManager.h"

#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/dialogue/Dialogue.h"

namespace base_story {

bool DialogueManager::play(const std::vector<DialogInfo>& steps, std::function<void()> onFinish) {
    if (_dialogue && _dialogue->getParent()) return false;
    engine::Node* parent = game().getDialogueUIParentNode();
    Dialogue* dialogue = parent ? Dialogue::create(steps, std::move(onFinish)) : nullptr;
    if (!dialogue) return false;
    _dialogue = dialogue;
    parent->add(dialogue);
    dialogue->open();
    return true;
}

void DialogueManager::stop() {
    if (_dialogue) _dialogue->stop();
}

}   // namespace base_story

#pragma once

#include "engine/nodes/Node.h"
#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <functional>
#include <vector>

namespace base_story {

// Puts dialogues on the screen, one at a time.
class DialogueManager {
public:
    // False while another one plays, and when this one can't be shown. `onFinish` may start the next.
    bool play(const std::vector<DialogInfo>& steps, std::function<void()> onFinish);

private:
    engine::WeakPtr<engine::Node> _dialogue;   // its parent keeps it
};

}   // namespace base_story

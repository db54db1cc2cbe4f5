#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <functional>
#include <vector>

namespace base_story {

class Dialogue;

// Puts dialogues on the screen, one at a time.
class DialogueManager {
public:
    // False while another one plays, and when this one can't be shown. `onFinish` may start the next.
    bool play(const std::vector<DialogInfo>& steps, std::function<void()> onFinish);
    void stop();   // takes it away; `onFinish` is let go

private:
    engine::WeakPtr<Dialogue> _dialogue;   // its parent keeps it
};

}   // namespace base_story

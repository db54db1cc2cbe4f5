#pragma once

#include "engine/nodes/Node.h"
#include "game/base_story/Classes/Module/animations/CGManager.h"
#include "game/base_story/Classes/Module/dialogue/DialogueAnimParams.h"
#include "game/base_story/Classes/Module/dialogue/DialoguePortraits.h"
#include "game/zyr_utils/Tarnix/Answers.h"

#include <functional>
#include <optional>
#include <vector>

namespace base_story {

// One conversation in portraits. The player reads a step and taps for the next, or skips the rest.
//
// The next step can be asked for whenever nothing moves. Skipping is possible from the end of the opening until the
// closing begins, also in the middle of a change of steps.
class Dialogue : public engine::Node {
public:
    using Finished = std::function<void()>;

    // Null without steps, or when the scene file can't be used.
    static Dialogue* create(std::vector<DialogInfo> steps, Finished onFinish);
    bool init(std::vector<DialogInfo> steps, Finished onFinish);
    using Node::init;

    // Once it has a parent. In the end it leaves that, and then calls back.
    void open();
    void stop();   // at once, without calling back

private:
    using Notification = zyrutils::VorbelNotifyData;
    enum class Phase { opening, reading, switching, closing };

    void switchStep();
    void close();
    void finish();
    void playIn(DialogueAnimParams params);
    void playOut(DialogueAnimParams params, Finished onFinish);
    void playCG();

    // --- What the scene tells and asks ---
    zyrutils::Notified answers();
    void onNextTapped();
    void onSkipTapped();
    void onFadeFinished(const Notification& notification);
    void tellName(const Notification& question);
    void tellWords(const Notification& question);
    void tellDialogueUI(const Notification& question);
    void tellDialogueBox(const Notification& question);
    void tellCharacterUI(const Notification& question);
    void tellMoves(const Notification& question);
    void tellScales(const Notification& question);
    void tellFades(const Notification& question);

    std::vector<DialogInfo> _steps;
    size_t _step = 0;
    Phase _phase = Phase::opening;
    Finished _onFinish;

    DialogueUI* _ui = nullptr;   // a child
    std::optional<DialoguePortraits> _portraits;
    CGManager _cgManager;
    DialogueAnimParams _params;   // of the latest animation
};

}   // namespace base_story

#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "engine/math/Rect.h"
#include "game/match3/Classes/M3Types.h"

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

class TutorialNode;
namespace engine {
class Node;
}

// One step of a lesson, as "game_tutorial_config.json" has it.
struct s_tutorial_step {
    int id = 0;
    int type = 0;                  // 1: it points at cells; else at a node
    std::string scene;             // "LyGame": it ends with a match
    std::string focus_layer;       // whose members are named below
    bool save_touch = false;       // the cell that matched belongs to the next step, too
    std::vector<LogicPos> focus;   // may be touched; the hand points at the first
    std::vector<LogicPos> next_focus;
    std::vector<LogicPos> pos;                    // are lit
    std::string desc_content, desc_target_node;   // the bubble's text, and where it stands
    engine::Vec2 desc_offset;
    bool can_force_close = false;                 // by a touch anywhere
    std::string show_rect_node, show_rect_mask;   // the node that is lit, and the picture of the hole
    engine::Size show_rect_size;
    engine::Vec2 show_rect_hand;
    bool show_rect_swallow_touch = false;
    std::string hand_ccb_timeline;
    bool forbid_input = false;   // from its end until the next step

    bool isBoardStep() const { return type == 1; }
    bool endsWithMatch() const { return scene == "LyGame"; }
};

// Knows the steps of all lessons, and lets those that are opened together follow each other.
class CtlTutorial : public engine::Singleton<CtlTutorial> {
public:
    void initConfig();   // unless there are steps already
    std::optional<s_tutorial_step> getStepWithId(int id);

    TutorialNode* getCurrentTutorial();   // null: none is shown
    void pushTutorialNode(TutorialNode* node);
    void popupTutorialNode();
    void removeTutorialNode(TutorialNode* node);   // wherever it waits
    void clearTutorialNode() { _queue.clear(); }

    // --- What steps share ---
    std::map<std::string, engine::WeakPtr<engine::Node>> scenes, focusLayers;
    std::optional<LogicPos> carriedCell;

private:
    std::map<int, s_tutorial_step> _steps;
    std::deque<engine::WeakPtr<TutorialNode>> _queue;
};

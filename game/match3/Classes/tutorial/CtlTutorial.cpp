#include "game/match3/Classes/tutorial/CtlTutorial.h"

#include "engine/base/Log.h"
#include "game/match3/Classes/tutorial/Sheets.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"

using namespace engine;
namespace sheet = m3::sheet;

namespace {

// From "NAME_x" and "NAME_y".
std::vector<LogicPos> cellsOf(const Json& row, const std::string& name) {
    const std::vector<int> columns = sheet::numbers(row[name + "_x"], ","),
                           rows = sheet::numbers(row[name + "_y"], ",");
    if (rows.size() < columns.size()) log("Lesson step %d: \"%s_y\" is too short", row["id"].toInt(), name.c_str());
    std::vector<LogicPos> cells;
    for (size_t i = 0; i < std::min(columns.size(), rows.size()); ++i)
        cells.emplace_back(float(columns[i]), float(rows[i]));
    return cells;
}

Vec2 pairOf(const Json& text) {
    std::vector<int> numbers = sheet::numbers(text, ",");
    numbers.resize(2);
    return {float(numbers[0]), float(numbers[1])};
}

s_tutorial_step stepOf(const Json& row) {
    const Vec2 hole = pairOf(row["show_rect_size"]);
    return {
        .id = row["id"].toInt(),
        .type = row["type"].toInt(),
        .scene = row["scene"].toText(),
        .focus_layer = row["focus_layer"].toText(),
        .save_touch = sheet::flag(row["save_touch"]),
        .focus = cellsOf(row, "focus"),
        .next_focus = cellsOf(row, "next_focus"),
        .pos = cellsOf(row, "pos"),
        .desc_content = row["desc_content"].toText(),
        .desc_target_node = row["desc_target_node"].toText(),
        .desc_offset = pairOf(row["desc_offset"]),
        .can_force_close = sheet::flag(row["can_force_close"]),
        .show_rect_node = row["show_rect_node"].toText(),
        .show_rect_mask = row["show_rect_mask"].toText(),
        .show_rect_size = {hole.x, hole.y},
        .show_rect_hand = pairOf(row["show_rect_hand"]),
        .show_rect_swallow_touch = sheet::flag(row["show_rect_swallow_touch"]),
        .hand_ccb_timeline = row["hand_ccb_timeline"].toText(),
        .forbid_input = sheet::flag(row["forbid_input"]),
    };
}

}   // namespace

void CtlTutorial::initConfig() {
    if (!_steps.empty()) return;
    for (const Json& row : sheet::rows("game_tutorial_config")) _steps.emplace(row["id"].toInt(), stepOf(row));
}

std::optional<s_tutorial_step> CtlTutorial::getStepWithId(int id) {
    initConfig();
    if (const auto found = _steps.find(id); found != _steps.end()) return found->second;
    log("There is no lesson step %d", id);
    return std::nullopt;
}

TutorialNode* CtlTutorial::getCurrentTutorial() {
    while (!_queue.empty() && !(_queue.front() && _queue.front()->isOnStage())) _queue.pop_front();
    return _queue.empty() ? nullptr : _queue.front().get();
}

void CtlTutorial::pushTutorialNode(TutorialNode* node) {
    const bool waits = getCurrentTutorial();
    _queue.emplace_back(node);
    if (waits)
        node->setVisible(false);
    else
        node->fadeIn();
}

void CtlTutorial::popupTutorialNode() {
    if (!_queue.empty()) _queue.pop_front();
    if (TutorialNode* next = getCurrentTutorial()) {
        next->setVisible(true);
        next->fadeIn();
    }
}

void CtlTutorial::removeTutorialNode(TutorialNode* node) {
    std::erase_if(_queue, [&](const TutorialNode* waiting) { return waiting == node; });
}

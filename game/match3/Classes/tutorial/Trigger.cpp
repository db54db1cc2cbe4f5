#include "game/match3/Classes/tutorial/Trigger.h"

#include "engine/app/Stage.h"
#include "engine/files/Settings.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/tutorial/Sheets.h"
#include "game/match3/Classes/tutorial/TriggerManager.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"

#include <algorithm>

namespace {

struct Variable {
    std::string_view name;
    int (*read)();
};

constexpr Variable kNumbers[] = {
    {"var_level_id", [] { return M3GVar::_lvId; }},
    {"var_play_step", [] { return CtlMoveLimit::getInstance()->getUseMoveLimit(); }},
    {"var_user_group", [] { return M3GVar::_userGroup; }},
    {"var_mini_level_id", [] { return engine::settings().getInt(kMiniGameLevelKey); }},
};

std::string_view firstWord(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return text.substr(0, text.find(' '));
}

}   // namespace

TriggerCondition::TriggerCondition(const s_trigger_condition_config& config) :
    _config(config), _number(m3::sheet::number(config.value)) {}

bool TriggerCondition::checkStatus() const {
    return _config.type == 0 || (_config.type == 1 && checkNumberCompare());
}

bool TriggerCondition::compareValue(const std::string& how, int actual, int configured) {
    if (actual == configured) return how == "==" || how == ">=" || how == "<=";
    return how == "!=" || (actual > configured ? how == ">" || how == ">=" : how == "<" || how == "<=");
}

bool TriggerCondition::checkNumberCompare() const {
    const std::string& name = _config.variable.name;
    for (const Variable& variable : kNumbers)
        if (name == variable.name) return compareValue(_config.compare_type, variable.read(), _number);
    if (name == "var_level_type") return firstWord(_config.value) == (M3GVar::_isMiniGame ? "mini" : "normal");
    return name == "var_trigger_finish" && PlayerData::getInstance()->getTriggerStatus(_number);
}

Trigger::Trigger(s_trigger_config config) :
    _config(std::move(config)), _conditions(_config.conditions.begin(), _config.conditions.end()) {
    for (const s_trigger_event_config& event : _config.events)
        if (auto made = TriggerEventFactory::create(event.class_type, [this] { onUpdate(); }))
            _events.push_back(std::move(made));
}

void Trigger::onUpdate() {
    if (_isPause) return;
    const bool isDue = checkEvent() && checkCondition();
    if (!_isActive || !_config.opened) {
        if (_config.cycle_triggle && !isDue) updateStatus(true);
    } else if (isDue) {
        _isActive = false;
        TriggerManager::getInstance()->moveTriggerInExcuteList(_config.id);
    }
}

void Trigger::updateStatus(bool active) {
    _isActive = active;
    if (!active) return;
    for (const auto& event : _events) event->resetTriggle();
}

void Trigger::release() {
    TriggerManager::getInstance()->removeTriggleById(_config.id);
}

void Trigger::excuteAction() const {
    for (const s_trigger_action_config& action : _config.actions) {
        const int step = m3::sheet::number(action.param1);
        if (action.type == 0 && step > 0 && engine::stage().scene())
            engine::stage().scene()->add(TutorialNode::create(step));
    }
}

bool Trigger::checkEvent() const {
    return std::ranges::all_of(_events, &TriggerEvent::checkStatus);
}

bool Trigger::checkCondition() const {
    return std::ranges::all_of(_conditions, &TriggerCondition::checkStatus);
}

#include "game/match3/Classes/tutorial/TriggerManager.h"

#include "engine/schedule/Scheduler.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/player/PlayerData.h"

#include <algorithm>

namespace {

bool isLevelCovered() {
    const IG_TileMap* board = M3GVar::_IG_TileMap;
    return board && board->isOnStage() &&
           (CtlLevelEnd::getInstance()->hasEnded() || CtlMoveLimit::getInstance()->getMoveLimit() <= 0 ||
            match3::Match3GameSystem::getInstance()->isLevelBoardOpen());
}

int priorityOf(const std::unique_ptr<Trigger>& trigger) {
    return trigger->getConfig().priority;
}

}   // namespace

TriggerManager::~TriggerManager() {
    engine::scheduler().cancelAll(this);
}

void TriggerManager::initConfigs() {
    if (!_tables.triggers.empty()) return;
    _tables.load();
    for (const auto& [id, config] : _tables.triggers) addTriggleByConfig(config);
    engine::scheduler().every(this, "updateTriggles", 1 / 30.f, [this](float) { updateTriggles(); });
}

s_trigger_event_config TriggerManager::getEventConfigWithClassType(const std::string& name) const {
    for (const auto& [id, event] : _tables.events)
        if (event.class_type == name) return event;
    return {};
}

const std::map<int, s_trigger_config>& TriggerManager::getTriggerConfigs() {
    initConfigs();
    return _tables.triggers;
}

void TriggerManager::addTriggleByConfig(const s_trigger_config& config) {
    if (!_triggers.contains(config.id)) _triggers[config.id] = std::make_unique<Trigger>(config);
}

void TriggerManager::removeTriggleById(int id) {
    _triggers.erase(id);
    std::erase_if(_excuteList, [id](const auto& trigger) { return trigger->getConfig().id == id; });
}

Trigger* TriggerManager::getTriggerByConfigId(int id) const {
    const auto found = _triggers.find(id);
    return found == _triggers.end() ? nullptr : found->second.get();
}

void TriggerManager::moveTriggerInExcuteList(int id) {
    auto fired = _triggers.extract(id);
    if (!fired) return;
    const auto place = std::ranges::upper_bound(_excuteList, priorityOf(fired.mapped()), std::greater(), priorityOf);
    _excuteList.insert(place, std::move(fired.mapped()));
}

bool TriggerManager::hasHighLevelTrigger() const {
    return !_excuteList.empty() && priorityOf(_excuteList.front()) >= 1;
}

void TriggerManager::updateTriggles() {
    for (auto next = _triggers.begin(); next != _triggers.end();) {
        Trigger& trigger = *(next++)->second;   // one that fires takes itself out
        if (trigger.getConfig().type == 0) trigger.onUpdate();
    }

    while (!_excuteList.empty() && isLevelCovered()) wake(takeLowest());
    while (_excuteList.size() > 1 && priorityOf(_excuteList.back()) != 1) wake(takeLowest());

    while (!_excuteList.empty()) {
        std::unique_ptr<Trigger> trigger = takeLowest();
        trigger->excuteAction();
        PlayerData::getInstance()->setTriggerStatus(trigger->getConfig().id, true);
        if (trigger->getConfig().cycle_triggle) wake(std::move(trigger));
    }
}

void TriggerManager::pause() {
    for (const auto& [id, trigger] : _triggers) trigger->pause();
}

void TriggerManager::resume() {
    for (const auto& [id, trigger] : _triggers) trigger->resume();
}

void TriggerManager::wake(std::unique_ptr<Trigger> trigger) {
    trigger->updateStatus(true);
    const int id = trigger->getConfig().id;
    _triggers.try_emplace(id, std::move(trigger));
}

std::unique_ptr<Trigger> TriggerManager::takeLowest() {
    std::unique_ptr<Trigger> trigger = std::move(_excuteList.back());
    _excuteList.pop_back();
    return trigger;
}

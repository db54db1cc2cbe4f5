#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/Fields.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/LoadedSingle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <set>
#include <utility>

using engine::Json;

namespace ad::event {

namespace {

// Events that all name each other would ask in every possible order.
constexpr int kMostQuestions = 200;

bool isOnline() {
    return CorvanePlatform::getInstance()->isNetworkAvailable();
}

int today() {
    return CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC();
}

WorthWeights::Coefficients _jsonObject2map(const Json& table) {
    WorthWeights::Coefficients steps;
    for (const auto& [name, coefficient] : table.toObject()) {
        if (int2String(string2Int(name)) == name)
            steps[string2Int(name)] = coefficient.toFloat();
        else
            complain(kEventsFile, "a step of a weight that is no whole number is left out");
    }
    return steps;
}

void _initConditionConfig(const Json& config) {
    AdWorthEventDataUtils* data = AdWorthEventDataUtils::getInstance();
    for (const auto& [name, table] : config["weightWorth"].toObject()) {
        data->weights.createWorthRightType(name, _jsonObject2map(table));
    }
    for (const Json& level : config["worthLevels"].toList()) data->worthLevels.push_back(level.toFloat());
}

}   // namespace

AdWorthEventUtils* AdWorthEventUtils::getInstance() {
    return loadedSingle(&AdWorthEventUtils::_init);
}

void AdWorthEventUtils::_init() {
    _read();
    const int firstVersion = CorvaneFile::getInstance()->getFirstVersionCode();
    if (firstVersion < CorvaneAppConfig::getInstance()->getAdSourceStartUseEventAppVersion()) return;
    _timers.every("AdWorthDataUtils_ScheduleCountTimeInGameForEvent", 3, [this] { tick(); });
}

void AdWorthEventUtils::_read() {
    _events.clear();
    AdWorthEventDataUtils::getInstance()->updateCommonValue();
    AdWorthEventDataUtils::getInstance()->clearAllKeysWhenRestart();
    const Json file = readJsonFile(kEventsFile);
    if (file.isObject() && !file["events"].isObject()) complain(kEventsFile, "it lacks \"events\"");
    _initConditionConfig(file["extras"]["condition_config"]);
    std::set<int> taken;
    for (const auto& [name, object] : file["events"].toObject()) {
        const int id = string2Int(name);
        if (!taken.insert(id).second) continue;
        _questions = 0;
        if (auto event = AdWorthEvent::create(object, id)) _events[id] = std::move(event);
    }
    AdWorthEventDataUtils::getInstance()->finishLoading();
}

void AdWorthEventUtils::sendTotalWorthForEventByGame() {
    _due = {AWESendingTime::gameStart};
    if (today() != GameTimeDataMonitor::getInstance()->getLastLoginDay(true)) {
        _due.push_back(AWESendingTime::dayFirstLogin);
    }
    if (isOnline()) sendDue();
}

void AdWorthEventUtils::sendDue() {
    for (const AWESendingTime time : std::exchange(_due, {})) sendEventsInTimePoint(time);
}

void AdWorthEventUtils::sendEventsInTimePoint(AWESendingTime time) {
    if (!isOnline()) return;
    AdWorthEventDataUtils::getInstance()->updateCommonValue();
    for (const auto& [id, event] : _events) {
        _questions = 0;
        if (!event->isSendAtThisTime(time) || !event->checkEventSend(false)) continue;
        CorvaneTool::AweLog("Event【%d】will be send", id);
        event->sendMsgToPlatform(_facebook);
    }
    _facebook.saveChanges();
}

void AdWorthEventUtils::tick() {
    if (!isOnline()) return;
    sendDue();
    const int day = today();
    if (std::exchange(_day, day).value_or(day) != day) {
        _read();
        sendEventsInTimePoint(AWESendingTime::dayFirstLogin);
    }
    sendEventsInTimePoint(AWESendingTime::update);
    _facebook._sendFackBookEvent();
}

bool AdWorthEventUtils::getEventResult(int id) {
    const auto found = _events.find(id);
    return found != _events.end() && ++_questions <= kMostQuestions && found->second->checkEventSend(true);
}

bool AdWorthEventUtils::getEventHasBeSent(int id) const {
    const auto found = _events.find(id);
    return found != _events.end() && found->second->isEventHasBeenSent();
}

}   // namespace ad::event

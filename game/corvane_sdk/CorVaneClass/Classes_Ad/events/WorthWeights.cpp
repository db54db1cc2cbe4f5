/*
 * Multiplies a show's worth by a factor for each weight table that the accumulator's key is
 * attached to. A table maps a first day or minute to a factor, and the key's mode in that table
 * decides which of the two is looked up. Tables have to be created before keys are attached,
 * because attaching to an unknown name creates an empty table that a later creation doesn't
 * replace.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/WorthWeights.h"

#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace ad::event {

namespace {

using enum WorthWeightMode;

constexpr std::pair<std::string_view, WorthWeightMode> kModes[] = {
    {"loginDay", loginDay}, {"loginDayMax", loginDayMax}, {"dayTime", dayTime}, {"dayTimeExcDay0", dayTimeExcDay0}};

// Finds the last step at or below the value. With steps 0: 2 and 3: 1.5, the value 2 gives 2 and
// the value 7 gives 1.5; below the first step, or without steps, it is 1.
float stepAt(const WorthWeights::Coefficients& steps, int value) {
    const auto above = steps.upper_bound(value);
    return above == steps.begin() ? 1 : std::prev(above)->second;
}

float _getWeightCoefWithMode(WorthWeightMode mode, const WorthWeights::Coefficients& steps, bool isUtc) {
    gtuser2::GTUser* user = gtuser2::GTUser::getInstance();
    const int day = isUtc ? CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC() : user->getTodayIndex();
    const int seconds = isUtc ? GameTimeDataMonitor::getInstance()->getTodayPlayTimeSecUTC() : user->getTodayGameTime();
    switch (mode) {
    // The empty table is tested first because it has no last step to read. With a last step of 3,
    // day 3 still gets its factor and day 4 gets 1.
    case loginDay: return steps.empty() || day > steps.rbegin()->first ? 1 : stepAt(steps, day);
    case loginDayMax: return stepAt(steps, day);
    case dayTime: return stepAt(steps, seconds / 60);
    case dayTimeExcDay0: return day == 0 && seconds < 1800 ? 0.5f : stepAt(steps, seconds / 60);
    default: return 1;
    }
}

}   // namespace

void WorthWeights::createWorthRightType(const std::string& name, Coefficients coefficients) {
    _types.emplace(name, worthWeightType{std::move(coefficients)});
}

void WorthWeights::addWeightKey(int key, const std::string& typeName, const std::string& modeName) {
    // Set to none first, so that a name that matches no mode also replaces an earlier mode of this
    // key.
    WorthWeightMode& chosen = _types[typeName].keys[key] = none;
    for (const auto& [name, mode] : kModes) {
        if (name == modeName) chosen = mode;
    }
}

// Factors of several tables multiply: 2 from one and 0.5 from another leave the worth as it was. A
// key in no table returns it unchanged.
float WorthWeights::_weightTheWorth(int key, float worth) const {
    for (const auto& [name, type] : _types) {
        const auto mode = type.keys.find(key);
        if (mode == type.keys.end()) continue;
        worth *= _getWeightCoefWithMode(mode->second, type.coefficients, _utcKeys.contains(key));
    }
    return worth;
}

}   // namespace ad::event

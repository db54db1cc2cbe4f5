#include "game/match3/Classes/statistics/M3LevelGoalCollect.h"

#include "game/match3/Classes/level/CtlLevelData.h"

#include <numeric>
#include <utility>

using enum _StepDataCache::Means;

namespace {

// Each hit counts half for two means, which mostly are the same one. By kFbBeatType, from 1.
constexpr _StepDataCache::Means kHalves[][2] = {
    {cascade, cascade},         {match, match},           {ownSpecial, ownSpecial},
    {freeSpecial, freeSpecial}, {ownPair, ownPair},       {freePair, freePair},
    {ownPair, freePair},        {ownRainbow, ownRainbow}, {freeRainbow, freeRainbow},
    {ownRainbow, freeRainbow},
};

}   // namespace

void _StepDataCache::add(int goal, const Amounts& amounts) {
    Amounts& own = byGoal[goal];
    for (size_t i = 0; i < own.size(); ++i) own[i] += amounts[i];
}

float _StepDataCache::sumOf(int means) const {
    float sum = 0;
    for (const auto& [goal, amounts] : byGoal) sum += amounts[size_t(means)];
    return sum;
}

void M3LevelGoalCollectEventStatisticalManager::addCollectNum(int goalType, int num, kFbBeatType beat) {
    if (!_running || beat < kBeatByMatch || beat > kBeatByMixedRainbowPair) return;
    _StepDataCache::Amounts amounts{};
    for (const auto means : kHalves[beat - kBeatByMatch]) amounts[means] += float(num) / 2;
    _current.add(goalType, amounts);
}

void M3LevelGoalCollectEventStatisticalManager::submitStepDataInfos() {
    for (const auto& [goal, amounts] : std::exchange(_current.byGoal, {})) _submitted.add(goal, amounts);
}

void M3LevelGoalCollectEventStatisticalManager::settleStepDataInfos() {
    if (!_running) return;
    _updateGoalInfos();
    _level.autoTotal += int(_submitted.sumOf(cascade));
    float byPlayer = 0;
    for (int means = match; means < meansCount; ++means) {
        const float sum = _submitted.sumOf(means);
        const bool getsOddHalf = means == ownPair || means == ownRainbow;
        _level.perMove[size_t(means)].push_back(int(sum + (getsOddHalf ? 0.5f : 0)));
        byPlayer += sum;
    }
    _level.opTotal += int(byPlayer);
    _submitted = {};
}

void M3LevelGoalCollectEventStatisticalManager::_clearCache() {
    _level = {};
    _current = _submitted = {};
}

void M3LevelGoalCollectEventStatisticalManager::_sendEndEvents(kM3LevelEndType type) {
    submitStepDataInfos();
    settleStepDataInfos();

    M3Sdk::Parameters goals = _getGoalInfoSquences();
    goals.insert({{"op", _level.opTotal}, {"auto", _level.autoTotal}});
    _params.sendEnd("M3LevelGoalCollect1", type, std::move(goals));
    _params.sendEnd("M3LevelGoalCollect2", type,
                    {{"op_info", _getStringSequence(match)},
                     {"op_prop_info", _getStringSequence(ownSpecial)},
                     {"auto_prop_info", _getStringSequence(freeSpecial)}});
    _params.sendEnd("M3LevelGoalCollect3", type,
                    {{"op_combo_info", _getStringSequence(ownPair)},
                     {"auto_combo_info", _getStringSequence(freePair)},
                     {"op_rainbow_info", _getStringSequence(ownRainbow)},
                     {"auto_rainbow_info", _getStringSequence(freeRainbow)}});
}

void M3LevelGoalCollectEventStatisticalManager::_updateGoalInfos() {
    for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition()) {
        const _StepDataCache::Amounts& amounts = _submitted.byGoal[goal.type];
        std::vector<int>& history = _level.remaining[goal.type];
        history.push_back(history.empty() ? goal.count
                                          : history.back() - int(std::accumulate(amounts.begin(), amounts.end(), 0.f)));
    }
}

// "goal1": "20-17-12", and so on.
M3Sdk::Parameters M3LevelGoalCollectEventStatisticalManager::_getGoalInfoSquences() const {
    const auto append = [](std::string& text, const std::string& part) { text += (text.empty() ? "" : "-") + part; };
    M3Sdk::Parameters parameters;
    std::string errors;
    for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition()) {
        std::string text;
        const auto history = _level.remaining.find(goal.type);
        if (history == _level.remaining.end())
            append(errors, "关卡目标:" + std::to_string(goal.type));
        else
            for (const int count : history->second) append(text, std::to_string(count));
        parameters.emplace("goal" + std::to_string(parameters.size() + 1), text);
    }
    if (!errors.empty()) parameters["error_info"] = errors;
    return parameters;
}

// Two digits for each move; what came before the first is left out.
std::string M3LevelGoalCollectEventStatisticalManager::_getStringSequence(_StepDataCache::Means means) const {
    const std::vector<int>& counts = _level.perMove[means];
    std::string text;
    for (size_t move = 1; move < counts.size(); ++move)
        text += (counts[move] < 10 ? "0" : "") + std::to_string(std::min(counts[move], 99));
    return text;
}

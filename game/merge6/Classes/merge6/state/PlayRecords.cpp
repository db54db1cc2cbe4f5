#include "game/merge6/Classes/merge6/state/PlayRecords.h"

#include "engine/base/Json.h"
#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>

using engine::Json;
using engine::settings;

namespace merge6 {

namespace {

constexpr char kMaxCombosKey[] = "merge6_maxComboRecord_Savekey";
constexpr char kLaterLevelsTimeKey[] = "merge6_allLevelTimeRecord_2_Savekey";
constexpr char kHomeLevelsTimeKey[] = "merge6_firstHomeLevelsTime";
constexpr char kWholeTaleKey[] = "merge6_hasPlayedWholeTale";

constexpr int kFailuresPerStep = 2, kMostSteps = 3;
constexpr int kLongPlayTime = 999999;

bool recordsCombos(int level) {
    return level >= 2 && level <= 5;
}

}   // namespace

void Easing::prepare(int level) {
    if (level != _level) {
        _level = level;
        _failures = _steps = 0;
    }
    if (_failures >= kFailuresPerStep && _steps < kMostSteps) {
        ++_steps;
        _failures = 0;
    }
}

void PlayRecords::loadPreSaveData() {
    const Json combos = Json::parse(settings().getText(kMaxCombosKey));
    for (const auto& [level, combo] : combos.toObject()) _maxCombos[level] = combo.toInt();
    _firstLevelsTime = settings().getInt(kFirstLevelsTimeKey);
    _laterLevelsTime = settings().getInt(kLaterLevelsTimeKey);
    _homeLevelsTime = settings().getInt(kHomeLevelsTimeKey);
    _hasPlayedWholeTale = settings().getBool(kWholeTaleKey);
}

void PlayRecords::saveLevelFinishRecord() const {
    settings().setText(kMaxCombosKey, Json(_maxCombos).write());
    settings().setInt(kFirstLevelsTimeKey, _firstLevelsTime);
    settings().setInt(kLaterLevelsTimeKey, _laterLevelsTime);
    settings().setInt(kHomeLevelsTimeKey, _homeLevelsTime);
    settings().setBool(kWholeTaleKey, _hasPlayedWholeTale);
    settings().flush();
}

void PlayRecords::setMaxComboForRecord(int level) {
    if (!recordsCombos(level)) return;
    int& best = _maxCombos[std::to_string(level)];
    best = std::max(best, _comboCount);
}

void PlayRecords::countMaxComboAndUpload(int level) {
    if (recordsCombos(level)) endCombo();
}

int PlayRecords::getMaxCombo(int level) const {
    const auto best = _maxCombos.find(std::to_string(level));
    return best == _maxCombos.end() ? 0 : best->second;
}

void PlayRecords::countAllLevelTimeAndUpload(int level, int seconds) {
    auto* user = gtuser2::GTUser::getInstance();
    if (level >= -5 && level <= -1) {
        _firstLevelsTime += seconds;
        user->setCustomInt4(_firstLevelsTime);
        if (level >= -2) user->setCustomInt3(_firstLevelsTime);
        _hasPlayedWholeTale |= level == -5;
    } else if (level >= -25 && level <= -10) {
        _laterLevelsTime += seconds;
        user->setCustomInt5(_laterLevelsTime);
    } else if (level >= 1 && level <= 5) {
        _homeLevelsTime += seconds;
    }
}

int PlayRecords::getAllLevelTimeCount() const {
    if (levelState().type == kMiniGameLevel) return kLongPlayTime;
    return _hasPlayedWholeTale ? _firstLevelsTime : std::max(_firstLevelsTime, _homeLevelsTime);
}

PlayRecords& playRecords() {
    return *engine::Single<PlayRecords>::get();
}

}   // namespace merge6

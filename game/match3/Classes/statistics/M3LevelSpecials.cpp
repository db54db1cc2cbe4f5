#include "game/match3/Classes/statistics/M3LevelSpecials.h"

std::string M3LevelSpeciaCandyEventStatisticalManager::digitOf(CANDY_TYPE type) {
    constexpr const char* kDigits[] = {"1", "2", "3", "0", "4"};   // row, column, X, bomb, rainbow
    return m3::isSpecial(type) ? kDigits[type - kCandyHor] : "";
}

void M3LevelSpeciaCandyEventStatisticalManager::append(std::string& list, CANDY_TYPE type) const {
    if (_running) list += digitOf(type);
}

void M3LevelSpeciaCandyEventStatisticalManager::_sendEndEvents(kM3LevelEndType type) {
    _params.sendEnd("M3LevelSpecialCandyCreate", type,
                    {{"initial_prop_type", _lists.initial},
                     {"op_prop_info", _lists.opCreated},
                     {"auto_prop_info", _lists.autoCreated}});
    _params.sendEnd("M3LevelSpecialCandyUse", type,
                    {{"op_prop_info", _lists.opUsed},
                     {"auto_prop_info", _lists.autoUsed},
                     {"combo_info", _lists.combos},
                     {"rainbow_combo_info", _lists.rainbowCombos}});
}

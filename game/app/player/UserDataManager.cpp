#include "game/app/player/UserDataManager.h"

#include "game/app/ScriptVariables.h"

#include <algorithm>
#include <limits>

void UserDataManager::setPlayerName(const std::string& name) {
    _data.edit().set_player_name(name);
}

void UserDataManager::setPrivacyPolicyStatus(const bool& ticked) {
    _data.edit().set_privacy_unticked(!ticked);
}

void UserDataManager::changeStarNum(const int& delta) {
    const int64_t stars = int64_t(_data->star_num()) + delta;
    _data.edit().set_star_num(int32_t(std::clamp<int64_t>(stars, 0, std::numeric_limits<int32_t>::max())));
    scriptvariables::set(scriptvariables::kStars, getStarNum());
}

void UserDataManager::setMaxLevel(const int& level) {
    _data.edit().set_max_level_minus_one(std::max(level, 1) - 1);
    scriptvariables::set(scriptvariables::kMaxLevel, getMaxLevel());
}

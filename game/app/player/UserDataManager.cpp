#include "game/app/player/UserDataManager.h"

#include "engine/base/Single.h"
#include "game/app/ScriptVariables.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <algorithm>
#include <limits>

namespace {

constexpr const char* kFile = "pv_user_data.dat";

}   // namespace

UserDataManager* UserDataManager::getInstance() {
    return engine::Single<UserDataManager>::get();
}

UserDataManager::UserDataManager() {
    zyrutils::protobufLoad(kFile, _data);
}

void UserDataManager::_saveUserData() {
    zyrutils::protobufSave(kFile, _data);
}

void UserDataManager::setPlayerName(const std::string& name) {
    _data.set_player_name(name);
    _saveUserData();
}

void UserDataManager::setPrivacyPolicyStatus(const bool& ticked) {
    _data.set_privacy_unticked(!ticked);
    _saveUserData();
}

void UserDataManager::changeStarNum(const int& delta) {
    const int64_t stars = int64_t(_data.star_num()) + delta;
    _data.set_star_num(int32_t(std::clamp<int64_t>(stars, 0, std::numeric_limits<int32_t>::max())));
    scriptvariables::set(scriptvariables::kStars, getStarNum());
    _saveUserData();
}

void UserDataManager::setMaxLevel(const int& level) {
    _data.set_max_level_minus_one(std::max(level, 1) - 1);
    scriptvariables::set(scriptvariables::kMaxLevel, getMaxLevel());
    _saveUserData();
}

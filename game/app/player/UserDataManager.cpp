#include "game/app/player/UserDataManager.h"

#include "engine/base/Single.h"
#include "engine/events/Events.h"
#include "game/app/ScriptVariables.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {

constexpr const char* kFile = "pv_user_data.dat";

}   // namespace

UserDataManager* UserDataManager::getInstance() {
    return engine::Single<UserDataManager>::get();
}

UserDataManager::UserDataManager() {
    zyrutils::protobufLoad(kFile, _data);
    engine::events().listen("director_after_draw", [this](void*) { save(); });
}

UserDataManager::~UserDataManager() {
    save();
}

void UserDataManager::save() {
    if (std::exchange(_hasChanged, false)) zyrutils::protobufSave(kFile, _data);
}

void UserDataManager::setPlayerName(const std::string& name) {
    _data.set_player_name(name);
    _hasChanged = true;
}

void UserDataManager::setPrivacyPolicyStatus(const bool& ticked) {
    _data.set_privacy_unticked(!ticked);
    _hasChanged = true;
}

void UserDataManager::changeStarNum(const int& delta) {
    const int64_t stars = int64_t(_data.star_num()) + delta;
    _data.set_star_num(int32_t(std::clamp<int64_t>(stars, 0, std::numeric_limits<int32_t>::max())));
    scriptvariables::set(scriptvariables::kStars, getStarNum());
    _hasChanged = true;
}

void UserDataManager::setMaxLevel(const int& level) {
    _data.set_max_level_minus_one(std::max(level, 1) - 1);
    scriptvariables::set(scriptvariables::kMaxLevel, getMaxLevel());
    _hasChanged = true;
}

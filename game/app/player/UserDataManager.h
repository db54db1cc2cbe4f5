#pragma once

#include "engine/base/Single.h"
#include "game/proto/UserData.pb.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <string>

// What the player has reached: name, stars, highest level, and the tick under the privacy policy.
class UserDataManager : public engine::Singleton<UserDataManager> {
public:
    bool wasFound() const { return _data.wasFound(); }   // its file, at this launch

    void setPlayerName(const std::string& name);
    const std::string& getPlayerName() const { return _data->player_name(); }

    void setPrivacyPolicyStatus(const bool& ticked);
    bool getPrivacyPolicyStatus() const { return !_data->privacy_unticked(); }

    void changeStarNum(const int& delta);   // never below 0
    int getStarNum() const { return _data->star_num(); }

    void setMaxLevel(const int& level);
    int getMaxLevel() const { return _data->max_level_minus_one() + 1; }

private:
    zyrutils::SaveFile<pvuserdataproto::UserData> _data{"pv_user_data.dat"};
};

#pragma once

#include "game/proto/UserData.pb.h"

#include <string>

// What the player has reached: name, stars, highest level, and the tick under the privacy policy.
//
// All changes of a frame reach the disk together at its end, before the settings. So a game that is killed at any
// moment knows a won level and its star, or neither.
class UserDataManager {
public:
    static UserDataManager* getInstance();
    UserDataManager();
    ~UserDataManager();

    void setPlayerName(const std::string& name);
    const std::string& getPlayerName() const { return _data.player_name(); }

    void setPrivacyPolicyStatus(const bool& ticked);
    bool getPrivacyPolicyStatus() const { return !_data.privacy_unticked(); }

    void changeStarNum(const int& delta);   // never below 0
    int getStarNum() const { return _data.star_num(); }

    void setMaxLevel(const int& level);
    int getMaxLevel() const { return _data.max_level_minus_one() + 1; }

    void save();   // now, for when no frame will end

private:
    pvuserdataproto::UserData _data;
    bool _hasChanged = false;
};

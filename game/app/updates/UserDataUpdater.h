#pragma once

// Brings what a player has reached in an older version of the game into today's save files, one version after the
// other. The steps and the number of the new version are saved together, so a step never counts twice.
class UserDataUpdater {
public:
    static constexpr const char* kVersionKey = "KEY_FOR_USER_DATA_VERSION";   // in the settings
    static constexpr int kCurrentVersion = 5;

    // Once a launch: after the world has read its tables, before there is a map.
    static void checkUserDataUpdate();
};

namespace updates {

inline constexpr const char* kOldLevelKey = "STORAGE_KEY_MAXLEVEL";   // in the settings, up to version 3

void fromV1ToV3();   // tasks and furniture move from the settings into the world's save
void fromV3ToV4();   // name, stars and level move into the player's save
void fromV4ToV5();   // the map is downloaded in archives, no longer thing by thing

}   // namespace updates

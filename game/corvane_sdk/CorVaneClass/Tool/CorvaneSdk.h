#pragma once

#include "engine/base/Single.h"

#include <cstdint>
#include <string>

class CorvaneDelegate;

// The entry of everything under the game that counts, reports and earns. The launcher starts it once; afterwards the
// game only tells it when the app leaves and comes back, and when levels begin and end.
class CorvaneSdk : public engine::Singleton<CorvaneSdk> {
public:
    void init(CorvaneDelegate* delegate, int levelType, int userGroup);
    CorvaneDelegate* getCorvaneDelegate() const { return _delegate; }

    // The Java side answers later, and only as long as no device id is known.
    void requestDeviceId();

    void applicationDidEnterBackground();
    void applicationWillEnterForeground();

    void levelStart(int level);
    void levelEnd(int level, int gameState);
    // For each shot of a shooting level.
    void levelShootStart();
    void levelShootEnd();

    // Whether the reports on the player's behaviour go out.
    void setIsUserBehaviorData(bool on) { _isUserBehaviorData = on; }
    bool isUserBehaviorData() const { return _isUserBehaviorData; }

    void setLogMode(bool on);
    bool isLogMode() const;

    void showGDPRPrivacySettings();
    bool isPrivacySettingsButtonEnabled();

    int _userGroup = 0;     // of the player, for ads and analytics
    int _adTestGroup = 0;   // picks the ads' section of app.txt; always 0 so far

private:
    void _init(CorvaneDelegate* delegate, int levelType, int userGroup, int adTestGroup);
    void requestConfigDataFromServer();
    void takeConfigReply(const std::string& reply);
    void sendSessionEvent();
    void countPlayTime();

    bool _isUserBehaviorData = false;
    bool _isInBackground = false;
    CorvaneDelegate* _delegate = nullptr;
};

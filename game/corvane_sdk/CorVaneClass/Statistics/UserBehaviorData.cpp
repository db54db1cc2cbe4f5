/*
 * Builds three reports, on the device and user, on the session, and on a level play, and sends
 * each as encrypted JSON. Each report first asks the SDK's switch and returns without gathering
 * anything if it is off. The values then come from CorvaneUserData and, for a level, from what the
 * game has set on this object. All go through send(), which adds the fields that they share.
 */
#include "game/corvane_sdk/CorVaneClass/Statistics/UserBehaviorData.h"

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneUserData.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"

using engine::Json;

namespace {

// Takes the fields by value, as it adds two of its own; a report's field named packname or uid
// would be overwritten.
void send(NET_ACT act, Json::Object fields) {
    fields["packname"] = CorvanePlatform::getInstance()->getPackageName();
    fields["uid"] = CorvaneUserData::getInstance()->getRandomUUID();
    const std::string text = CorvaneTool::getInstance()->encrypt(Json(fields).write());
    CorvaneNet::getInstance()->sendHttp(act, text, {}, 1, 5);
}

bool isOn() {
    return CorvaneSdk::getInstance()->isUserBehaviorData();
}

}   // namespace

void UserBehaviorData::sendUserInfo() {
    if (!isOn()) return;
    CorvaneUserData* user = CorvaneUserData::getInstance();
    send(NET_ACT_USER_INFO, {{"deviceName", user->getDeviceName()},
                             {"resolution", user->getDeviceResolution()},
                             {"osVersion", user->getAndroidVersion()},
                             {"language", user->getCurrentLanguageCode()},
                             {"country", user->getCountryCode()},
                             {"appVersion", user->getAppVersion()},
                             {"firstVersion", user->getFirstAppVersion()},
                             {"firstLaunch", user->getFirstLaunchSec()}});
}

void UserBehaviorData::sendGameOutInfo(bool isLaunch) {
    if (!isOn()) return;
    CorvaneUserData* user = CorvaneUserData::getInstance();
    send(NET_ACT_GAME_OUT_INFO, {{"isLaunch", isLaunch},
                                 {"launches", user->getLoginGameNum()},
                                 {"loginTime", user->getCurLoginGameTimeSec()},
                                 {"playSeconds", user->getCurPlayGameTimeSec()},
                                 {"totalSeconds", user->getGameTotalTimeSec()},
                                 {"maxLevel", user->getMaxLevel()}});
}

// The game has to set the level's stars, state and seconds before this call. Sending clears
// nothing, so a value that isn't set anew goes out again with the next report.
void UserBehaviorData::sendPlayLevelInfo() {
    if (!isOn()) return;
    CorvaneUserData* user = CorvaneUserData::getInstance();
    // The level and its number of plays also form the key of the shot texts, so they must be the
    // same numbers that addLevelInfoForShootStep() was given. Otherwise the lookup below finds no
    // text, and an empty one is sent.
    const int level = user->getCurLevel(), plays = user->getPlayNumForLevel(level);
    send(NET_ACT_PLAY_LEVEL_INFO, {{"level", level},
                                   {"plays", plays},
                                   {"stars", _stars},
                                   {"state", _gameState},
                                   {"playSeconds", _playSeconds},
                                   {"score", _score},
                                   {"shots", _shots[level + plays * 10000]}});
}

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneUserData.h"

#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

int CorvaneUserData::getPlayNumForLevel(int level) {
    return CorvaneFile::getInstance()->getPlayNumForLevel(level);
}
int CorvaneUserData::getCurEnterLevelTimeSec() {
    return CorvaneLevelStatistics::getInstance()->getCurEnterLevelTimeSec();
}
int CorvaneUserData::getCurLevel() {
    return CorvaneFile::getInstance()->getCurLevel();
}
void CorvaneUserData::setCurLevel(int level) {
    CorvaneFile::getInstance()->setCurLevel(level);
}
int CorvaneUserData::getMaxLevel() {
    return CorvaneFile::getInstance()->getMaxLevel();
}
int CorvaneUserData::getLoginGameNum() {
    return CorvaneFile::getInstance()->getLoginGameNum();
}
int CorvaneUserData::getFirstLaunchSec() {
    return CorvaneFile::getInstance()->getFirstLaunchSec();
}
int CorvaneUserData::getGameTotalTimeSec() {
    return CorvaneFile::getInstance()->getGameTotalTimeSec();
}
int CorvaneUserData::getLevelTotalTimeSec() {
    return CorvaneFile::getInstance()->getLevelTotalTimeSec();
}
int CorvaneUserData::getAdShowForDay(int day) {
    return CorvaneFile::getInstance()->getAdShowForDay(day);
}

std::string CorvaneUserData::getDeviceName() {
    return CorvanePlatform::getInstance()->getDeviceName();
}
std::string CorvaneUserData::getDeviceResolution() {
    return CorvanePlatform::getInstance()->getDeviceResolution();
}
int CorvaneUserData::getAndroidAPIVersion() {
    return CorvanePlatform::getInstance()->getAndroidAPIVersion();
}
std::string CorvaneUserData::getAndroidVersion() {
    return CorvanePlatform::getInstance()->getAndroidVersion();
}
std::string CorvaneUserData::getCurrentLanguageCode() {
    return CorvaneTool::getInstance()->getCurrentLanguageCode();
}
std::string CorvaneUserData::getCountryCode() {
    return CorvanePlatform::getInstance()->getCountryCode();
}
int CorvaneUserData::getAppVersion() {
    return CorvanePlatform::getInstance()->getAppVersion();
}
int CorvaneUserData::getFirstAppVersion() {
    return CorvaneFile::getInstance()->getFirstVersionCode();
}
std::string CorvaneUserData::getRandomUUID() {
    return CorvaneFile::getInstance()->getRandomUUID();
}

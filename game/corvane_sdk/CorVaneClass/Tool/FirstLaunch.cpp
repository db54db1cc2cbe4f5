// What CorvaneTool tells about the time since the first launch, and the test groups that are drawn once per install.

#include "engine/time/Random.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <random>

namespace {

constexpr int kDaySeconds = 86400, kDayMinutes = 1440;

int storedGroup(const std::string& key) {
    return CorvanePlatform::getInstance()->getIntForKey(key, 0);
}

int store(const std::string& key, int group) {
    CorvanePlatform::getInstance()->setIntForKey(key, group);
    return group;
}

int anyOf(const std::set<int>& values) {
    std::mt19937 chance(engine::entropy32());
    return *std::next(values.begin(), std::uniform_int_distribution<long>(0, long(values.size()) - 1)(chance));
}

}   // namespace

int CorvaneTool::getIntervalSecForFirstLaunch() {
    return int(getCurTimeSec() - CorvaneFile::getInstance()->getFirstLaunchSec());
}

int CorvaneTool::getIntervalMinForFirstLaunch() {
    return int(getCurTimeSec() / 60) - CorvaneFile::getInstance()->getFirstLaunchMin();
}

int CorvaneTool::getIntervalDayForFirstLaunch() {
    return getIntervalMinForFirstLaunch() / kDayMinutes + 1;
}

int CorvaneTool::getIntervalDayForFirstLaunchUTC() {
    return getIntervalDayForFirstLaunchUTC(getCurTimeSec());
}

int CorvaneTool::getIntervalDayForFirstLaunchUTC(long time) {
    return int(time / kDaySeconds) - CorvaneFile::getInstance()->getFirstLaunchSec() / kDaySeconds;
}

int CorvaneTool::getABTestForFirstLaunchRandom(const std::string& key, int min, int max) {
    if (!CorvaneFile::getInstance()->isFirstLaunchGame()) return storedGroup(key);
    return store(key, randomInt(min, max));
}

int CorvaneTool::getABCTestForFirstLaunchRandom(const std::string& key, const int* values, int count) {
    if (!CorvaneFile::getInstance()->isFirstLaunchGame()) return storedGroup(key);
    return count < 1 ? 0 : store(key, values[engine::rand31() % count]);
}

int CorvaneTool::getABTestForFirstLaunchRandom(const std::string& key, const std::set<int>& values) {
    if (values.empty()) return 0;
    return CorvaneFile::getInstance()->isFirstLaunchGame() ? store(key, anyOf(values)) : storedGroup(key);
}

int CorvaneTool::getABTestRandomValue(const std::string& key, const std::set<int>& values) {
    if (values.empty()) return 0;
    const int group = storedGroup(key);
    return values.contains(group) ? group : store(key, anyOf(values));
}

int CorvaneTool::getABTestRandomValue(const std::string& key, int min, int max) {
    const int group = storedGroup(key);
    return min <= group && group <= max ? group : store(key, randomInt(min, max));
}

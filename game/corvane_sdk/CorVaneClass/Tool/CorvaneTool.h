#pragma once

#include "engine/base/Single.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace engine {
class Node;
}

// The SDK's box of small tools: logs behind one switch, chance, paths, start marks, days since the first launch, test
// groups that stay with the install, the form in which payloads travel, and archives.
class CorvaneTool : public engine::Singleton<CorvaneTool> {
public:
    CorvaneTool();

    // --- Logs, silent unless the log mode is on ---
    static void SetLogMode(bool on);
    static bool IsLogMode();
    static void Log(const char* format, ...) __attribute__((format(printf, 1, 2)));      // the game
    static void AdLog(const char* format, ...) __attribute__((format(printf, 1, 2)));    // ads
    static void AweLog(const char* format, ...) __attribute__((format(printf, 1, 2)));   // ad revenue

    std::string getCurrentLanguageCode();   // two letters
    long getCurTimeSec();                   // since 1970

    // --- Chance; both ends belong to the range, an empty range gives min ---
    int randomInt(int min, int max);
    int randomIntEx(int min, int max);
    float randomFloat(float min, float max);
    std::string randomString(int length);   // of a to z and 0 to 9
    // The numbers from min to max in random order, cut or filled with zeros to `count`.
    std::vector<int> randomIntVector(int min, int max, int count);

    // --- Paths; "/" and "\" both part folders ---
    bool isPath(const std::string& text);
    // Each is the whole text where the mark that it looks for is missing. A folder's dot counts too.
    std::string getFileNameForPath(const std::string& path);
    std::string getFileNameNoSuffix(const std::string& path);
    std::string getSuffix(const std::string& path);
    std::vector<std::string> getFilePathVector(const std::string& folder);   // bare names of its files

    // --- For the SDK's own screens ---
    void smartScaleHeightNoContentSize(engine::Node* node);
    void swallowTouches(engine::Node* node);   // none that begins on it reaches what lies behind
    void openCorvaneCpiUrl();                  // the makers' web site
    // In the browser, if there is an address. Who comes back from there isn't greeted by an ad.
    void openAddress(const std::string& address);

    // --- Start marks: how long ago something began. 0 for a mark that isn't set ---
    void setStartTime(const std::string& name);
    void resetStartTime(const std::string& name);
    int getIntervalTimeForStart(const std::string& name);
    void setStartTimeMsec(const std::string& name);
    int getIntervalTimeMsecForStart(const std::string& name);

    // --- Since the first launch ---
    int getIntervalSecForFirstLaunch();
    int getIntervalMinForFirstLaunch();
    int getIntervalDayForFirstLaunch();      // from 1, in whole 24 hours
    int getIntervalDayForFirstLaunchUTC();   // from 0, in calendar days
    int getIntervalDayForFirstLaunchUTC(long time);

    // --- Test groups. Those "ForFirstLaunch" are drawn in the first run only, 0 later when none was ---
    int getABTestForFirstLaunchRandom(const std::string& key, int min, int max);
    int getABCTestForFirstLaunchRandom(const std::string& key, const int* values, int count);
    int getABTestForFirstLaunchRandom(const std::string& key, const std::set<int>& values);
    int getABTestRandomValue(const std::string& key, const std::set<int>& values);
    int getABTestRandomValue(const std::string& key, int min, int max);

    // --- Payloads: texts that survive any address and form. No secret: there is no key ---
    std::string encrypt(const std::string& text);   // up to its first zero byte
    std::string decrypt(const std::string& text);   // "" for what is none
    std::string compress(const std::string& text);
    std::string decompress(const std::string& text);

    // --- Archives ---
    // Unpacks a packaged archive into the writable folder.
    bool loadZIP(const std::string& zipName, const std::string& password);
    // Unpacks an archive beside itself, then deletes it. Any thread. False keeps the archive; entries that would leave
    // its folder are refused.
    bool unCompress(const char* zipPath, const std::string& password);

private:
    uint32_t stepChance();

    uint64_t _minstdState = 1;
    std::map<std::string, int64_t> _startTimes;   // seconds and milliseconds side by side
};

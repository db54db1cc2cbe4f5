/*
 * Reads the app's settings from an INI text, app.txt unless another text is given, and answers
 * questions about ads, events, logging and tests. Four general getters look up a section and key
 * and return the caller's default where there is none; the named methods only fix the section, key
 * and default. The start version for ad sources is the exception: once found, it is stored on the
 * device and no longer follows the file.
 */
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

// The whole library, here alone; texts stay the bytes that they are.
#define SI_IMPLEMENTATION
#define SI_NO_CONVERSION
#include <SimpleIni.h>

// Defined here so that SimpleIni stays out of the header. Names of sections and keys match in
// upper and lower case alike.
struct CorvaneAppConfig::Ini : CSimpleIniTempl<char, SI_GenericNoCase<char>, SI_ConvertA<char>> {};

CorvaneAppConfig::CorvaneAppConfig() : CorvaneAppConfig(engine::files().text("app.txt")) {}

CorvaneAppConfig::CorvaneAppConfig(const std::string& text) : _ini(std::make_unique<Ini>()) {
    // The result isn't looked at: where nothing was loaded, the getters give their defaults.
    _ini->LoadData(text);
}

// Has to stand here, where Ini is complete; unique_ptr can't delete an incomplete type.
CorvaneAppConfig::~CorvaneAppConfig() = default;

std::string CorvaneAppConfig::getConfigStringValue(const std::string& section, const std::string& key,
                                                   const std::string& otherwise) {
    // The library returns a pointer into its own data or to the default; the string made from it
    // is a copy that the caller can keep.
    return _ini->GetValue(section.c_str(), key.c_str(), otherwise.c_str());
}

bool CorvaneAppConfig::getConfigBoolValue(const std::string& section, const std::string& key, bool otherwise) {
    // SimpleIni goes by the first letters: true, yes, 1 and on are true; false, no, 0 and off are
    // false. Other texts give the default.
    return _ini->GetBoolValue(section.c_str(), key.c_str(), otherwise);
}

double CorvaneAppConfig::getConfigDoubleValue(const std::string& section, const std::string& key, double otherwise) {
    return _ini->GetDoubleValue(section.c_str(), key.c_str(), otherwise);
}

long CorvaneAppConfig::getConfigLongValue(const std::string& section, const std::string& key, long otherwise) {
    // The whole value must be a number: 0x10 gives 16, but 12abc gives the default.
    return _ini->GetLongValue(section.c_str(), key.c_str(), otherwise);
}

bool CorvaneAppConfig::isUseAdSdk() {
    return getConfigBoolValue("ad", "isUseAdSdk", true);
}
bool CorvaneAppConfig::isRefreshFacebookAd() {
    return getConfigBoolValue("FacebookBid", "isRefreshFacebook", false);
}
float CorvaneAppConfig::getFacebookRefreshTime() {
    return float(getConfigDoubleValue("FacebookBid", "refreshTime", 50));
}
float CorvaneAppConfig::getBannerRefreshTime(const std::string& key) {
    return float(getConfigDoubleValue("banner_refresh_time", key, 50));
}
std::string CorvaneAppConfig::getADIDx8x16() {
    return getConfigStringValue("adidx8x16", "adIDStr", "");
}
std::string CorvaneAppConfig::getFirebaseProjectId() {
    return getConfigStringValue("admob_gbid", "firebase_project_id", "");
}
// The set sorts the groups and drops repeats: 3,1,3 becomes 1 and 3.
std::set<int> CorvaneAppConfig::getAdTestGroup() {
    // A comma at the end begins no group: that would be group 0, in which everybody is.
    const std::vector<int> groups = ad::string2Vector<int>(getConfigStringValue("ab_test", "group", ""), ',');
    return {groups.begin(), groups.end()};
}

bool CorvaneAppConfig::isRequestGoogleS2S() {
    return getConfigBoolValue("gs2s", "isRequestGoogleS2S", false);
}
std::string CorvaneAppConfig::getGoogleS2SDeviceToken() {
    return getConfigStringValue("gs2s", "googleS2SToken", "");
}
std::string CorvaneAppConfig::getGoogleS2SLinkId() {
    return getConfigStringValue("gs2s", "googleS2SLinkId", "");
}
// Looks in memory, then in the stored settings, then in the file, and at last takes the app's
// current version. With nothing in the file, a first call in version 120 stores 120, and that is
// still the answer after an update to 130. In each place -1 means that there is none.
int CorvaneAppConfig::getAdSourceStartAppVersion() {
    static constexpr std::string_view kKey = "CorvaneAppConfig_adSourceFirstSaveVersion_no1";
    // A reference, so each assignment below also fills the member for the next call.
    int& version = _adSourceStartAppVersion;
    if (version != -1) return version;
    version = engine::settings().getInt(kKey, -1);
    if (version != -1) return version;
    // The empty section name stands for keys above the first section header.
    version = int(getConfigLongValue("", "adSourceStartAppVersion", -1));
    if (version == -1) version = CorvanePlatform::getInstance()->getAppVersion();
    engine::settings().setInt(kKey, version);
    // Flushed at once: if the value were lost, a later version would be taken for the first.
    engine::settings().flush();
    return version;
}
bool CorvaneAppConfig::isEventOpen(const std::string& key) {
    return getConfigBoolValue("event_config", key, false);
}
int CorvaneAppConfig::getEventConfig_InGameTimeIntervalForEvent3_Minute() {
    // In minutes; 20 where the file has no number.
    return int(getConfigLongValue("event_config", "kInGameTimeIntervalForEvent3", 20));
}
// On unless the file turns it off, unlike the events of isEventOpen().
bool CorvaneAppConfig::isSet0_TotalAdWorth3() {
    return getConfigBoolValue("event_config", "is_set0_TotalAdWorth3", true);
}

// The caller brings the default, so a missing key leaves the choice with the caller.
bool CorvaneAppConfig::isLoggingOpen(bool otherwise) {
    return getConfigBoolValue("ZyrGoolgLog", "isOpen", otherwise);
}
bool CorvaneAppConfig::isLoggingFilterOrNot(bool otherwise) {
    return getConfigBoolValue("ZyrGoolgLog", "FilterOrNot", otherwise);
}
std::string CorvaneAppConfig::getLoggingProjectId() {
    return getConfigStringValue("ZyrGoolgLog", "project_id", "");
}
std::string CorvaneAppConfig::getLoggingType() {
    return getConfigStringValue("ZyrGoolgLog", "type", "");
}
std::string CorvaneAppConfig::getLoggingTokenUrl() {
    return getConfigStringValue("ZyrGoolgLog", "token_url", "");
}

// The three test getters share one section; a missing key reads as false, 0 or an empty text.
bool CorvaneAppConfig::isTestOpen(const std::string& key) {
    return getConfigBoolValue("is_test_open", key, false);
}
long CorvaneAppConfig::getTestInt(const std::string& key) {
    return getConfigLongValue("is_test_open", key, 0);
}
std::string CorvaneAppConfig::getTestString(const std::string& key) {
    return getConfigStringValue("is_test_open", key, "");
}
bool CorvaneAppConfig::isSectionOpenBool(const std::string& section, const std::string& key) {
    return getConfigBoolValue(section, key, false);
}

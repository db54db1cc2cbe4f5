#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"

namespace corvanehosts {

namespace {

std::string host(const char* key) {
    return CorvaneAppConfig::getInstance()->getConfigStringValue("hosts", key, "");
}

}   // namespace

std::string adPush() {
    return host("ad_push");
}
std::string adTrack() {
    return host("ad_track");
}
std::string otherReports() {
    return host("other_reports");
}
std::string adAccount() {
    return host("ad_account");
}
std::string levelData() {
    return host("level_data");
}
std::string retention() {
    return host("retention");
}
std::string ecpm() {
    return host("ecpm");
}
std::string country() {
    return host("country");
}
std::string cpmLog() {
    return host("cpm_log");
}
std::string webSite() {
    return host("web_site");
}
std::string googleConversions() {
    return host("google_conversions");
}
std::string unityEvents() {
    return host("unity_events");
}

}   // namespace corvanehosts

#include "game/app/player/Addresses.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"

namespace addresses {

namespace {

std::string address(const char* key) {
    return CorvaneAppConfig::getInstance()->getConfigStringValue("addresses", key, "");
}

}   // namespace

std::string privacyPolicy() {
    return address("privacy_policy");
}
std::string feedbackMail() {
    return address("feedback_mail");
}

}   // namespace addresses

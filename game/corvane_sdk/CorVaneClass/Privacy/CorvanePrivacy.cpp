#include "game/corvane_sdk/CorVaneClass/Privacy/CorvanePrivacy.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"

std::string androidPrivacyUrl;

void CorvanePrivacy::init(const std::string& address) {
    androidPrivacyUrl = address;
    const bool isDue = CorvaneFile::getInstance()->isFirstLaunchGame();
    CorvaneFile::getInstance()->setPrivacyPromptState(isDue);
    if (isDue) ad::AdUtils::shared()->adUtilsBanner->_setHide();
}

#include "game/corvane_sdk/CorVaneClass/Privacy/CorvanePrivacy.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"

std::string androidPrivacyUrl;

CorvanePrivacy* CorvanePrivacy::getInstance() {
    return engine::Single<CorvanePrivacy>::get();
}

void CorvanePrivacy::init(const std::string& address) {
    androidPrivacyUrl = address;
    const bool isDue = CorvaneFile::getInstance()->isFirstLaunchGame();
    CorvaneFile::getInstance()->setPrivacyPromptState(isDue);
    if (isDue) ad::AdUtils::shared()->adUtilsBanner->_setHide();
}

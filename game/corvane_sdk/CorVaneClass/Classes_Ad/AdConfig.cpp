#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"

namespace ad {

void AdConfig::initAdConfig() {
    CorvaneAppConfig* app = CorvaneAppConfig::getInstance();
    _mediation = app->getConfigStringValue("ad_init", "mediation", "inhouse");
    _adFileName = app->getConfigStringValue("ad_init", "file_path", "ad.json");
}

}   // namespace ad

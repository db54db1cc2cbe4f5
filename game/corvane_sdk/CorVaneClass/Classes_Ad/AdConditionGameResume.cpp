#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace ad {

AdConditionGameResume* AdConditionGameResume::shared() {
    return engine::Single<AdConditionGameResume>::get();
}

void AdConditionGameResume::resumeBySdk() {
    CorvaneTool::AdLog("SDK导致进入后台，返回时不弹广告");
    isUserPause = false;
}

bool AdConditionGameResume::isResumeCanShow() {
    CorvaneTool::AdLog("后台返回广告条件:，本次是否用户进入后台【%s】，没有展示native广告【%s】",
                       isUserPause ? "true" : "false", nativeAdShowing ? "false" : "true");
    return isUserPause && !nativeAdShowing;
}

void AdConditionGameResume::onResume() {
    CorvaneTool::AdLog("进入前台，重置状态");
    isUserPause = true;
}

}   // namespace ad

#include "game/corvane_sdk/CorVaneClass/Tool/net/ServerSendController.h"

#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"

namespace {

constexpr int kDay = 86400;

}   // namespace

ServerSendController::ServerSendController() :
    _firstLaunchSec(CorvaneFile::getInstance()->getFirstLaunchSec()), _firstLaunchDay(_firstLaunchSec / kDay) {}

bool ServerSendController::isSendCheckOk(SERVER_TYPE type) const {
    return isSendCheckOk(_lastSendSec[type], _firstLaunchSec, _firstLaunchDay, int(engine::clock().seconds()));
}

bool ServerSendController::isSendCheckOk(int lastSendSec, int, int firstLaunchDay, int nowSec) const {
    if (lastSendSec == 0) return true;
    const int days = nowSec / kDay - firstLaunchDay, pause = nowSec - lastSendSec;
    if (days > 5) return pause >= 600;
    if (days >= 3) return pause >= 300;
    return days >= 0;   // a clock that was set back counts for nothing
}

void ServerSendController::onSendSuccess(SERVER_TYPE type) {
    _lastSendSec[type] = int(engine::clock().seconds());
}

void ServerSendController::resetAllOnPause() {
    if (!ad::AdUtils::shared()->getAdShowing()) _lastSendSec = {};
}

#pragma once

#include "engine/base/Single.h"

#include <array>

// Keeps reports to the makers' servers apart: none is held back in the first three days of an install, then five
// minutes lie between two, later ten. A trip to the background starts anew, unless it was an ad's.
class ServerSendController : public engine::Singleton<ServerSendController> {
public:
    enum SERVER_TYPE { SERVER_RETENTION = 0, SERVER_USER_STATISTICS = 1 };

    ServerSendController();

    bool isSendCheckOk(SERVER_TYPE type) const;
    bool isSendCheckOk(int lastSendSec, int firstLaunchSec, int firstLaunchDay, int nowSec) const;
    void onSendSuccess(SERVER_TYPE type);
    void resetAllOnPause();

private:
    std::array<int, 2> _lastSendSec{};   // 0: none since the start or the last reset
    int _firstLaunchSec, _firstLaunchDay;
};

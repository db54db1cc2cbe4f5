/*
 * Adds the common level facts to analytics events, and frames the gathering of such facts between
 * the start and the end of a level.
 */
#include "game/match3/Classes/statistics/M3LevelBaseParams.h"

void _M3LevelBaseParams::send(const std::string& event, M3Sdk::Parameters more) const {
    more.insert({{"have_star", haveStar},
                 {"level_id", levelId},
                 {"task_name", taskName},
                 {"room_id", roomId},
                 {"day_id", dayId},
                 {"task_id", taskId},
                 {"subtask_id", subtaskId}});
    M3Sdk::getInstance()->sendEvent(event, more);
}

void _M3LevelBaseParams::sendEnd(const std::string& event, kM3LevelEndType type, M3Sdk::Parameters more) const {
    more.insert({{"level_num", playCount}, {"end_type", int(type)}, {"resurge_num", resurgeCount}});
    send(event, std::move(more));
}

void M3LevelStatisticalManager::m3LevelStart() {
    // Cleared before _started, so that what a subclass notes down there is kept.
    _clearCache();
    _running = true;
    _started();
}

void M3LevelStatisticalManager::m3LevelEnd(kM3LevelEndType type) {
    // Has to come before the clearing, which would wipe the facts to be sent.
    _sendEndEvents(type);
    _running = false;
    _clearCache();
}

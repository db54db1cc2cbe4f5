#pragma once

#include "game/match3/Classes/M3Sdk.h"

#include <string>

enum kM3LevelEndType : int32_t { kM3LevelWon = 1, kM3LevelLost, kM3LevelRestarted, kM3LevelLeft };
enum kM3LevelResurgeType : int32_t { kM3ResurgeByVideo = 1 };

// What all of match-3's analytics events begin with. Of the home it knows nothing, so those go out empty.
struct _M3LevelBaseParams {
    int haveStar = 0, levelId = 0;
    std::string taskName;
    int roomId = 0, dayId = 0, taskId = 0, subtaskId = 0;
    int playCount = 0, resurgeCount = 0;

    // The first seven, and more.
    void send(const std::string& event, M3Sdk::Parameters more) const;
    // All of them, how the level ended, and more.
    void sendEnd(const std::string& event, kM3LevelEndType type, M3Sdk::Parameters more) const;
};

// Gathers facts of one sort from the start of a level to its end, and sends them then. Between levels it ignores them.
class M3LevelStatisticalManager {
public:
    virtual ~M3LevelStatisticalManager() = default;

    void setM3LevelBaseParams(const _M3LevelBaseParams& params) { _params = params; }
    void m3LevelStart();
    void m3LevelEnd(kM3LevelEndType type);

protected:
    virtual void _clearCache() = 0;
    virtual void _started() {}
    virtual void _sendEndEvents(kM3LevelEndType type) = 0;

    _M3LevelBaseParams _params;
    bool _running = false;
};

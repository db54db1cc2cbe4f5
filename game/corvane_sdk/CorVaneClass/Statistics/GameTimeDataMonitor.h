#pragma once

#include "engine/base/Single.h"

#include <cstdint>
#include <map>

// On which days the player was here, and for how long. Days count from the first launch: by the calendar of UTC, or in
// whole 24 hours.
class GameTimeDataMonitor : public engine::Singleton<GameTimeDataMonitor> {
public:
    GameTimeDataMonitor();

    void onApplicationPause();
    void onLeverStartOrEnd();

    int getPlayTimeInDaySec(int day, bool utc);   // -1 for a day that isn't recorded
    int getTodayPlayTimeSecUTC();
    int getTotalLoginDays(bool utc);
    bool isLoginDayUTC(int day);
    int getLastLoginDay(bool utc);   // before this run; far below 0 in the first one

private:
    using Days = std::map<int, int>;   // seconds; who was here has an entry
    const Days& days(bool utc) const { return utc ? _utcDays : _localDays; }
    void countTime();   // in memory only: conversion events ask every few seconds
    void keepTime();

    Days _utcDays, _localDays;
    int64_t _counted;   // in-game seconds that the days have already
    int64_t _lastLoginSec;
};

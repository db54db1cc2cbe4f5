#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

#include <vector>

enum kM3LevelBoardCloseType : int32_t { kM3BoardClosed, kM3BoardPlayed };
using kM3LevelBoardOpenType = int;   // as the pop-up's trigger type

// Reports the panels from which a level is started: the pop-up and the lose panel.
class M3LevelBoardEventStatisticalManager : public engine::Singleton<M3LevelBoardEventStatisticalManager> {
public:
    void m3LevelBoardOpen(kM3LevelBoardOpenType type);
    void m3LevelBoardClose(kM3LevelBoardCloseType type);

private:
    kM3LevelBoardOpenType _openType = -1;
};

// Reports the gift on those panels.
class M3LevelTreasureBoxEventStatisticalManager : public engine::Singleton<M3LevelTreasureBoxEventStatisticalManager> {
public:
    void openTreasureBox(bool adReady, const std::vector<BOOST_TYPE>& boosters);
};

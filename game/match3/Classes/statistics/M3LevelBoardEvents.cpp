#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"

#include "game/match3/Classes/statistics/M3LevelSpecials.h"

#include <utility>

void M3LevelBoardEventStatisticalManager::m3LevelBoardOpen(kM3LevelBoardOpenType type) {
    _openType = type;
    _M3LevelBaseParams().send("M3LevelBoardOpen", {{"open_type", type}});
}

void M3LevelBoardEventStatisticalManager::m3LevelBoardClose(kM3LevelBoardCloseType type) {
    _M3LevelBaseParams().send("M3LevelBoardClose",
                              {{"open_type", std::exchange(_openType, -1)}, {"end_type", int(type)}});
}

void M3LevelTreasureBoxEventStatisticalManager::openTreasureBox(bool adReady, const std::vector<BOOST_TYPE>& boosters) {
    std::string gifts;
    for (const BOOST_TYPE boost : boosters)
        gifts += M3LevelSpeciaCandyEventStatisticalManager::digitOf(m3::pieceOf(boost));
    _M3LevelBaseParams().send("ClickM3LevelTreasureBox", {{"end_type", int(adReady)}, {"gift_prop_info", gifts}});
}

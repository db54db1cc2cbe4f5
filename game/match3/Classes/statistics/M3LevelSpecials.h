#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/statistics/M3LevelBaseParams.h"

// The specials of a level: which were there at its start, which were made, went off, and were swapped with each other.
class M3LevelSpeciaCandyEventStatisticalManager : public M3LevelStatisticalManager {
public:
    static std::string digitOf(CANDY_TYPE type);   // in the reports; "" for what is no special

    void appendInitialSpecialCandyInfo(CANDY_TYPE type) { append(_lists.initial, type); }
    // "Op": the player's move has made it.
    void appendOpCreateSpecialCandyInfo(CANDY_TYPE type) { append(_lists.opCreated, type); }
    void appendAutoCreateSpecialCandyInfo(CANDY_TYPE type) { append(_lists.autoCreated, type); }
    void appendUseOpSpecialCandyInfo(CANDY_TYPE type) { append(_lists.opUsed, type); }
    void appendUseAutoSpecialCandyInfo(CANDY_TYPE type) { append(_lists.autoUsed, type); }
    void appendNormalComboInfo(CANDY_TYPE type) { append(_lists.combos, type); }
    void appendRainbowComboInfo(CANDY_TYPE type) { append(_lists.rainbowCombos, type); }

private:
    struct Lists {
        std::string initial, opCreated, autoCreated, opUsed, autoUsed, combos, rainbowCombos;
    };

    void append(std::string& list, CANDY_TYPE type) const;
    void _clearCache() override { _lists = {}; }
    void _sendEndEvents(kM3LevelEndType type) override;

    Lists _lists;
};

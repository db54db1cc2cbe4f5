#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/statistics/M3LevelBaseParams.h"

using kUserOperationType = ZYR_DIR;

// How the player has worked the board: the direction of each swipe, the swaps that came to nothing, the moves given for
// a video.
class M3LevelUseOperationEventStatisticalManager : public M3LevelStatisticalManager {
public:
    void addUserOperation(kUserOperationType direction);
    void addInvaildStep();
    void addExtraSteps(int steps);

private:
    void _clearCache() override;
    void _started() override;
    void _sendEndEvents(kM3LevelEndType type) override;

    int _initialSteps = 0, _invalidSteps = 0, _extraSteps = 0;
    std::string _operations;   // a digit each
};

#pragma once

#include "engine/base/RefPtr.h"
#include "game/match3/Classes/M3Types.h"

#include <string>
#include <vector>

class IG_TileMap;
class LyGame;

// Which level runs, and where.
struct M3GVar {
    static inline int _lvId = 0;
    static inline int _levelType = 0;   // picks a variant of levels and lessons
    static inline int _userGroup = 0;
    static inline int _passLv = 0;          // levels won since the program started
    static inline int _gameOverCount = 0;   // ends of levels that had an ad of the first kind
    static inline bool _isMiniGame = false;
    static inline bool _useZipFloor = true;   // main levels come from the packed pair
    static inline bool _captureScreen = false;
    static inline float _tileMapScale = 1;
    static inline std::vector<s_boost_mes> _boostCandyFreeArray;   // the gift for the coming level
    static inline engine::WeakPtr<LyGame> _lyGame;
    static inline engine::WeakPtr<IG_TileMap> _IG_TileMap;

    static void reset();   // when the module ends, so that it can start anew

    // NAME with the level type before its ending where there is such a file, else without.
    static std::string variantFile(const std::string& name, const std::string& ending);
};

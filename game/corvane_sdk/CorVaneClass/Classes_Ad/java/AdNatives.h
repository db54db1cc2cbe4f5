#pragma once

namespace ad {

// The ad layer's ways into the game; kits/java/Names.h lists them. Each reaches the unit or the bidder that it names,
// and nobody when there is none.
class AdNatives {
public:
    static void provide();   // until the Runner ends

    AdNatives();
    ~AdNatives();
};

}   // namespace ad

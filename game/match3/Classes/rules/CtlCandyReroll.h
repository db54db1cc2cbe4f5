#pragma once

#include "engine/base/Single.h"

// Mixes the pieces of a board on which no swap would do anything, until one does. After twenty tries the level is lost.
//
// The cells hold the new order at once; what the player sees hop about are copies.
class CtlCandyReroll : public engine::Singleton<CtlCandyReroll> {
public:
    void startReroll();

private:
    void finish();

    bool _failed = false;
};

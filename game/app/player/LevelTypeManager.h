#pragma once

#include "engine/base/Single.h"

// Which kind of levels the player gets, as the SDK's reports name it.
class LevelTypeManager : public engine::Singleton<LevelTypeManager> {
public:
    int getLevelType() const;
};

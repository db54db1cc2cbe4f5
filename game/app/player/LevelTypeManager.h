#pragma once

// Which kind of levels the player gets, as the SDK's reports name it.
class LevelTypeManager {
public:
    static LevelTypeManager* getInstance();

    int getLevelType() const;
};

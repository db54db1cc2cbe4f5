#pragma once

#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/building/BuildingSys.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/minigames/MiniGame2System.h"
#include "game/minigames/MiniGameSystem.h"

// Where the game's modules meet. They never call each other: each asks its delegate, which the app gives it here, and
// the app passes the wish on.
class SystemManager {
public:
    static SystemManager* getInstance();

    void initDelegates();                      // makes the modules, in the order in which they build on each other
    void loadBaseWorldConfigFileDataAsync();   // in the background
    void initDatas();                          // waits for it, and reads the other tables

    // Null before `initDelegates`.
    bworld::BaseWorldSys* getBaseWorldSys() const { return _world; }
    base_story::BaseStorySystem* getBaseStorySystem() const { return _stories; }
    building::BuildingSys* getBuildingSys() const { return _building; }
    minigame::MiniGameSystem* getMiniGameSystem() const { return _miniGames; }
    match3::Match3GameSystem* getMatch3GameSystem() const { return _match3; }
    merge6::Merge6GameSystem* getMerge6GameSystem() const { return _merge; }
    ministory2::MiniGame2System* getMiniGame2System() const { return _entryStories; }

private:
    void _parseConfig();

    // The modules live as long as the game, by themselves.
    bworld::BaseWorldSys* _world = nullptr;
    base_story::BaseStorySystem* _stories = nullptr;
    building::BuildingSys* _building = nullptr;
    minigame::MiniGameSystem* _miniGames = nullptr;
    match3::Match3GameSystem* _match3 = nullptr;
    merge6::Merge6GameSystem* _merge = nullptr;
    ministory2::MiniGame2System* _entryStories = nullptr;
};

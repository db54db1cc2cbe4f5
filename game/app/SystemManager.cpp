#include "game/app/SystemManager.h"

#include "engine/base/Single.h"
#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/delegates/Merge6GameDelegateImpl.h"
#include "game/app/delegates/MiniGame2DelegateImpl.h"
#include "game/app/delegates/MiniGameDelegateImpl.h"
#include "game/base_world/triggers/TriggerModule.h"

SystemManager* SystemManager::getInstance() {
    return engine::Single<SystemManager>::get();
}

// World, stories and building have no delegates yet: theirs come with them.
void SystemManager::initDelegates() {
    _world = bworld::BaseWorldSys::getInstance();
    _world->init();
    _stories = base_story::BaseStorySystem::getInstance();
    _building = building::BuildingSys::getInstance();
    _building->init();
    _miniGames = minigame::MiniGameSystem::getInstance();
    _miniGames->setMiniGameDelegate(MiniGameDelegateImpl::getInstance());
    _match3 = match3::Match3GameSystem::getInstance();
    _match3->setMatch3GameDelegate(Match3GameDelegateImpl::getInstance());
    _merge = merge6::Merge6GameSystem::getInstance();
    _merge->setMerge6GameDelegate(Merge6GameDelegateImpl::getInstance());
    _entryStories = ministory2::MiniGame2System::getInstance();
    _entryStories->setMiniGame2Delegate(MiniGame2DelegateImpl::getInstance());
}

void SystemManager::loadBaseWorldConfigFileDataAsync() {
    _world->loadConfigFileDataAsync();
}

void SystemManager::initDatas() {
    _parseConfig();
}

void SystemManager::_parseConfig() {
    trigger::TriggerModule::getInstance()->parseFile("triiger_config.pb");
    _world->parseConfig();
}

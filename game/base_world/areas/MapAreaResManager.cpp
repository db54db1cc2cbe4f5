#include "game/base_world/areas/MapAreaResManager.h"

#include "engine/base/Single.h"
#include "game/base_world/downloads/MapResDownloadManager.h"

namespace bworld {

MapAreaResManager* MapAreaResManager::getInstance() {
    return engine::Single<MapAreaResManager>::get();
}

MapAreaResManager::MapAreaResManager() {
    MapResDownloadManager::getInstance()->initMapResDownloadFolder();
}

MapAreaResManager::~MapAreaResManager() = default;

void MapAreaResManager::downloadCurChapterRes() {}
void MapAreaResManager::downloadNextChapterRes() {}
void MapAreaResManager::checkMapResUpdate() {}
void MapAreaResManager::onAreaResDownloadSuccess(const std::string&) {}

}   // namespace bworld

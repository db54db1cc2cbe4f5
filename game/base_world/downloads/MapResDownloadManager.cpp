#include "game/base_world/downloads/MapResDownloadManager.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/schedule/Scheduler.h"
#include "engine/textures/Textures.h"
#include "game/base_world/downloads/AreaFiles.h"
#include "game/base_world/downloads/MapResDownloadDataManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include <algorithm>

namespace bworld {

namespace {

constexpr float kFirstPause = 2, kLongestPause = 60;   // seconds between two tries of an archive
constexpr int kMostFailures = 5;
constexpr float kAreaRest = 300;   // seconds, after it has made way

const MapResDownloadCfg& table() {
    return *MapResDownloadCfgParser::getInstance()->getMapResDownloadCfg();
}

MapResDownloadDataManager& record() {
    return *MapResDownloadDataManager::getInstance();
}

int _getMaxDownloadCnt() {
    const auto megabytes = CorvanePlatform::getInstance()->getTotalMemory();
    return megabytes <= 2048 ? 2 : megabytes <= 4096 ? 4 : 6;
}

std::string archivePassword() {
    return CorvaneAppConfig::getInstance()->getConfigStringValue("map_download", "archive_password", "");
}

}   // namespace

MapResDownloadManager::~MapResDownloadManager() {
    engine::scheduler().cancelAll(this);
}

void MapResDownloadManager::initMapResDownloadFolder() {
    engine::files().createFolder(areafiles::folder());
    engine::files().addSearchPath(areafiles::folder(), true);
}

bool MapResDownloadManager::isReadyForAreaRes(const std::string& area) const {
    const _AreaDownloadInfo* info = table().getAreaDownloadInfo(area);
    return !info || record().getAreaResVers(area) == info->vers;
}

bool MapResDownloadManager::hasAreaRes(const std::string& area) const {
    return isReadyForAreaRes(area) || !record().getAreaResVers(area).empty();
}

void MapResDownloadManager::downloadAreaRes(const std::string& area) {
    if (isReadyForAreaRes(area) || std::ranges::find(_queue, area, &Request::area) != _queue.end()) return;
    Request request{area, {}};
    for (const std::string& name : table().getAreaDownloadInfo(area)->zips) {
        const _ZipDownloadInfo* zip = table().getZipDownloadInfo(name);
        if (!zip) return engine::log("map downloads: %s needs %s, which the table lacks", area.c_str(), name.c_str());
        if (record().getZipVers(name) != zip->md5) request.zips.push_back(*zip);
    }
    if (request.zips.empty()) return record().updateAreaResVers(area);
    _queue.push_back(std::move(request));
    _dispatchAreaResDownload();
}

bool MapResDownloadManager::registerDelegate(const std::string& area, const std::string& key,
                                             MapResDownloadDelegate* delegate) {
    if (!delegate || !_delegates[area].try_emplace(key, delegate).second) return false;
    if (_downloader && _queue.front().area == area) {
        delegate->onAreaResDownloadPercent(area, percent());
        delegate->onAreaResDownloadProgress(area, countArrived(), int(_archives.size()));
        delegate->onAreaResDownloadSpeed(area, _speed);
        delegate->onAreaResDownloadState(area, _state);
    }
    return true;
}

void MapResDownloadManager::removeDelegate(const std::string& area, const std::string& key) {
    if (const auto found = _delegates.find(area); found != _delegates.end()) found->second.erase(key);
}

void MapResDownloadManager::removeDelegate(const MapResDownloadDelegate* delegate) {
    for (auto& [area, delegates] : _delegates)
        std::erase_if(delegates, [delegate](const auto& entry) { return entry.second == delegate; });
}

void MapResDownloadManager::onDownloadFileSuccess(const std::string& url) {
    _archives.at(url).stage = Archive::Stage::unpacking;
    const auto files = std::make_shared<std::vector<std::string>>();
    _unpacker.add([url, files, password = archivePassword()] { *files = areafiles::install(url, password); },
                  _life.guard([this, url, files] { onUnpacked(url, *files); }));
    setState(kMapResDownloadState::Uncompressing);
}

void MapResDownloadManager::onDownloadFileFail(const std::string& url, const std::string& error) {
    Archive& archive = _archives.at(url);
    const bool offline = error == engine::Downloads::kOffline;
    // With a network, it is only this address that can't be found.
    const bool waits = offline && !CorvanePlatform::getInstance()->isNetworkAvailable();
    if (!waits && ++archive.failures == kMostFailures) {
        engine::log("map downloads: %s doesn't come: %s", url.c_str(), error.c_str());
        archive.stage = Archive::Stage::givenUp;
        engine::scheduler().once(this, "settle", 0, [this](float) { endAreaIfSettled(); });
        return;
    }
    archive.stage = Archive::Stage::fetching;
    archive.pause = std::clamp(archive.pause * 2, kFirstPause, kLongestPause);
    engine::scheduler().once(this, "retry " + url, archive.pause, [this, url](float) { fetch(url); });
    if (offline) setState(kMapResDownloadState::NetworkOffline);
}

// The downloader's own numbers count a failed file as done, and each new try as one file more.
void MapResDownloadManager::onDownloaderPercent(const int&) {
    tell(_queue.front().area,
         [this](auto& delegate, auto& area) { delegate.onAreaResDownloadPercent(area, percent()); });
}

void MapResDownloadManager::onDownloaderProgress(const int&, const int&) {
    tell(_queue.front().area, [this](auto& delegate, auto& area) {
        delegate.onAreaResDownloadProgress(area, countArrived(), int(_archives.size()));
    });
}

void MapResDownloadManager::onDownloaderSpeed(const double& bytesPerSecond) {
    _speed = int(bytesPerSecond);
    tell(_queue.front().area, [this](auto& delegate, auto& area) { delegate.onAreaResDownloadSpeed(area, _speed); });
}

void MapResDownloadManager::_dispatchAreaResDownload() {
    if (_downloader) return;
    engine::Files& files = engine::files();
    if (_queue.empty()) {
        if (files.isFolder(areafiles::archiveFolder())) files.removeFolder(areafiles::archiveFolder());
        return;
    }
    files.createFolder(areafiles::archiveFolder());
    _speed = 0;
    _state = kMapResDownloadState::Downloading;
    _downloader = zyrutils::Downloader::create({_queue.front().area, _getMaxDownloadCnt()}, this);
    std::vector<std::string> addresses;
    for (const _ZipDownloadInfo& zip : _queue.front().zips) {
        if (_archives.try_emplace(zip.url, Archive{zip}).second) addresses.push_back(zip.url);
    }
    for (const std::string& url : addresses) fetch(url);
}

void MapResDownloadManager::fetch(const std::string& url) {
    if (!_downloader->downloadFileAndVerifyMd5(url, areafiles::archiveFolder() + "/", _archives.at(url).info.md5))
        onDownloadFileFail(url, "there is no place for it");
}

void MapResDownloadManager::onUnpacked(const std::string& url, const std::vector<std::string>& files) {
    if (files.empty()) return onDownloadFileFail(url, "it can't be unpacked");
    Archive& archive = _archives.at(url);
    archive.stage = Archive::Stage::installed;
    record().updateZipVers(archive.info.name);
    areafiles::forgetOlder(files);
    endAreaIfSettled();
}

// Only when nothing of the area is under way any more: the next one takes over its folder.
void MapResDownloadManager::endAreaIfSettled() {
    if (!_downloader || count(Archive::Stage::fetching) + count(Archive::Stage::unpacking) > 0) return;
    if (count(Archive::Stage::givenUp) > 0)
        endArea(false);
    else
        loadFirstPictures();
}

// In the background, or the game would stand still when the area appears.
void MapResDownloadManager::loadFirstPictures() {
    std::set<std::string> pictures;
    tell(_queue.front().area, [&](auto& delegate, auto& area) { pictures.merge(delegate.onAreaResInstalled(area)); });
    const auto missing = std::make_shared<size_t>(pictures.size() + 1);   // this call counts as one
    const engine::Textures::Loaded onOne = _life.guard([this, missing](engine::Texture*) {
        if (--*missing == 0) endArea(true);
    });
    for (const std::string& picture : pictures) engine::textures().addImageAsync(picture, onOne);
    onOne(nullptr);
}

void MapResDownloadManager::endArea(bool whole) {
    const std::string area = _queue.front().area;
    _queue.pop_front();
    _archives.clear();
    _downloader.reset();
    if (whole) {
        record().updateAreaResVers(area);
        tell(area, [](auto& delegate, auto& area) { delegate.onAreaResDownloadSuccess(area); });
    } else {
        // A network that finds no address may be back soon.
        const float rest = _state == kMapResDownloadState::NetworkOffline ? kLongestPause : kAreaRest;
        engine::scheduler().once(this, "ask for " + area, rest, [this, area](float) { askAgain(area); });
    }
    _dispatchAreaResDownload();
}

// Meanwhile another area may have brought the archives that were missing.
void MapResDownloadManager::askAgain(const std::string& area) {
    if (isReadyForAreaRes(area)) return;
    downloadAreaRes(area);
    if (isReadyForAreaRes(area))
        tell(area, [](auto& delegate, auto& area) { delegate.onAreaResDownloadSuccess(area); });
}

int MapResDownloadManager::count(Archive::Stage stage) const {
    return int(std::ranges::count_if(_archives, [stage](const auto& entry) { return entry.second.stage == stage; }));
}

int MapResDownloadManager::countArrived() const {
    return count(Archive::Stage::unpacking) + count(Archive::Stage::installed);
}

int MapResDownloadManager::percent() const {
    return countArrived() * 100 / int(_archives.size());
}

void MapResDownloadManager::setState(kMapResDownloadState state) {
    _state = state;
    tell(_queue.front().area, [state](auto& delegate, auto& area) { delegate.onAreaResDownloadState(area, state); });
}

// Delegates come and go meanwhile: an area that has arrived takes its badge away.
void MapResDownloadManager::tell(std::string area,
                                 const std::function<void(MapResDownloadDelegate&, const std::string&)>& news) {
    const auto& present = _delegates[area];
    for (const auto& [key, delegate] : std::map(present)) {
        const auto still = present.find(key);
        if (still != present.end() && still->second == delegate) news(*delegate, area);
    }
}

}   // namespace bworld

#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"
#include "engine/threads/Worker.h"
#include "game/base_world/downloads/MapResDownloadCfg.h"
#include "game/base_world/downloads/MapResDownloadDelegate.h"
#include "game/zyr_utils/loading/Downloader.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace bworld {

// Brings the files of the map's areas onto the device while the player plays on: one area at a time, in the order in
// which they were asked for. All files end in one folder in front of the search paths.
//
// An archive counts only when its digest is right and each of its files is in place. One that fails is fetched again
// after a pause that grows. After some failures its area makes way for the next, and is asked for again minutes later.
// Without a network nobody makes way.
//
// None of its delegates may end it: it may still have more to tell them.
class MapResDownloadManager : private zyrutils::DownloaderDelegate, public engine::Singleton<MapResDownloadManager> {
public:
    ~MapResDownloadManager() override;

    // From now on downloaded files are found by their bare names.
    void initMapResDownloadFolder();

    // It came with the game, or its present version is here.
    bool isReadyForAreaRes(const std::string& area) const;
    // The same, or an older version is here: that one serves until the new one is whole.
    bool hasAreaRes(const std::string& area) const;
    // An area whose archives are all here is ready when this returns, and no delegate is told.
    void downloadAreaRes(const std::string& area);

    // False for null, and for a key that the area has already. The delegate of a running download hears at once how it
    // stands. Delegates aren't ours: each takes itself off, at any time.
    bool registerDelegate(const std::string& area, const std::string& key, MapResDownloadDelegate* delegate);
    void removeDelegate(const std::string& area, const std::string& key);
    void removeDelegate(const MapResDownloadDelegate* delegate);   // from all areas

private:
    struct Request {
        std::string area;
        std::vector<_ZipDownloadInfo> zips;   // those that were missing when it was asked for
    };

    struct Archive {
        enum class Stage { fetching, unpacking, installed, givenUp };

        _ZipDownloadInfo info;
        Stage stage = Stage::fetching;
        int failures = 0;
        float pause = 0;   // the last one, in seconds
    };

    void onDownloadFileSuccess(const std::string& url) override;
    void onDownloadFileFail(const std::string& url, const std::string& error) override;
    void onDownloaderPercent(const int&) override;
    void onDownloaderProgress(const int&, const int&) override;
    void onDownloaderSpeed(const double& bytesPerSecond) override;

    void _dispatchAreaResDownload();
    void fetch(const std::string& url);
    void onUnpacked(const std::string& url, const std::vector<std::string>& files);
    void endAreaIfSettled();
    void loadFirstPictures();   // then the area ends, whole
    void endArea(bool whole);
    void askAgain(const std::string& area);

    int count(Archive::Stage stage) const;
    int countArrived() const;
    int percent() const;
    void setState(kMapResDownloadState state);
    void tell(std::string area, const std::function<void(MapResDownloadDelegate&, const std::string& area)>& news);

    std::map<std::string, std::map<std::string, MapResDownloadDelegate*>> _delegates;   // by area and key
    std::deque<Request> _queue;                                                         // the first is under way

    // Of the area that is under way.
    std::unique_ptr<zyrutils::Downloader> _downloader;
    std::map<std::string, Archive> _archives;   // by address
    int _speed = 0;
    kMapResDownloadState _state = kMapResDownloadState::Downloading;

    engine::Life _life;
    engine::Worker _unpacker;
};

}   // namespace bworld

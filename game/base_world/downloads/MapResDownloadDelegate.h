#pragma once

#include <set>
#include <string>

namespace bworld {

enum class kMapResDownloadState { Downloading = 0, Uncompressing = 1, NetworkOffline = 2 };

// Hears how the download of an area goes.
class MapResDownloadDelegate {
public:
    // All of its files are in place. Answers the pictures to decode before the area counts as here.
    virtual std::set<std::string> onAreaResInstalled(const std::string& area) { return {}; }
    // All of its archives are unpacked and recorded.
    virtual void onAreaResDownloadSuccess(const std::string& area) {}
    // Both count the archives that have arrived.
    virtual void onAreaResDownloadPercent(const std::string& area, const int& percent) {}
    virtual void onAreaResDownloadProgress(const std::string& area, const int& done, const int& total) {}
    virtual void onAreaResDownloadSpeed(const std::string& area, const double& bytesPerSecond) {}
    virtual void onAreaResDownloadState(const std::string& area, const kMapResDownloadState& state) {}

    virtual ~MapResDownloadDelegate() = default;
};

}   // namespace bworld

#pragma once

#include "engine/base/Single.h"
#include "engine/net/Downloads.h"

#include <functional>
#include <memory>
#include <string>

namespace ad {

// Brings newer models, prices and parameters as one archive, and unpacks it into the writable folder "dynamic_ad".
// An archive that isn't the one announced, is damaged, is huge or would leave the folder changes nothing.
class StrategyBundle : public engine::Singleton<StrategyBundle> {
public:
    // Whether this very archive came earlier; it is unpacked again.
    static bool isDownLoadConfigExisting(const std::string& md5);

    // Takes the place of a download that is on its way, whose `done` never runs.
    void startDownloadRCConfigFile(const std::string& url, const std::string& md5, std::function<void(bool)> done);

private:
    void finish(const std::string& path, const std::string& error);

    std::unique_ptr<engine::Downloads> _downloader;
    std::function<void(bool)> _done;
};

}   // namespace ad

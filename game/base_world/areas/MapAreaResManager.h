#pragma once

#include "engine/base/Single.h"
#include "game/base_world/downloads/MapResDownloadDelegate.h"

#include <deque>
#include <string>

namespace bworld {

// Looks ahead in the chain of tasks and orders the areas of the map in which the coming stories play. Until an area is
// here, a flat picture of it stands in its place. Stories have to be read for that, so each frame looks at only a few.
class MapAreaResManager : public MapResDownloadDelegate, public engine::Singleton<MapAreaResManager> {
public:
    MapAreaResManager();   // from now on downloaded files are found
    ~MapAreaResManager() override;

    void downloadCurChapterRes();
    void downloadNextChapterRes();   // up to three chapters ahead
    // Covers the areas that never came, and orders new versions of those that finished chapters have played in.
    void checkMapResUpdate();
    void checkChapterResDownloadAsync(const std::string& chapterId) { _chapters.push_back(chapterId); }

    void update(float seconds);
    std::set<std::string> onAreaResInstalled(const std::string& area) override;
    void onAreaResDownloadSuccess(const std::string& area) override;

private:
    void queueStoriesOf(const std::string& chapterId);
    void _downloadAreaRes(const std::string& area);

    std::deque<std::string> _chapters, _stories;   // still to be looked at
};

}   // namespace bworld

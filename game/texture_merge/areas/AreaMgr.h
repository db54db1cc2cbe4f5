#pragma once

#include "game/texture_merge/DataDefault.h"
#include "game/texture_merge/areas/Area.h"
#include "game/texture_merge/areas/MergeCenter.h"

#include <functional>
#include <map>
#include <string>

namespace tp {

// Keeps the records of all areas from run to run, and decides for each: its atlases can be loaded, or must be made.
class AreaMgr {
public:
    // An area's atlases are among the engine's frames: just made, or else loaded.
    using Ready = std::function<void(Area& area, bool merged)>;

    explicit AreaMgr(Ready onReady);
    ~AreaMgr();

    void setMergeScale(float scale) { _mergeScale = scale; }
    Area* getArea(const std::string& areaId);   // null for one that was never checked

    // False when the record is complete and of this version of the app.
    bool needNewZyrrmMpInfo(const std::string& areaId, int appVersion);
    // Loads or merges. Without `frames`, the record is taken as it is.
    void checkArea(const std::string& areaId, const NameSet& defaultPlists, SceneFrames frames, int appVersion);
    // Merges anew, at the scale of before. Nothing happens for an area that was never checked.
    void updateArea(const std::string& areaId, SceneFrames frames);
    void replaceZyreams(const std::string& areaId, const NameSet& sceneFiles, const SceneFrames& frames);
    void whenIdle(std::function<void()> f) { _mergeCenter.whenIdle(std::move(f)); }

private:
    void compareSources(Area& area, int appVersion);
    void load(Area& area);
    void mergeAtCurrentScale(Area& area);
    void merge(Area& area);
    void onMerged(Area& area);
    void saveData();

    Ready _onReady;
    float _mergeScale = 1;
    DataDefault _store;
    std::map<std::string, Area> _areas;
    MergeCenter _mergeCenter;
    engine::Life _life;
};

}   // namespace tp

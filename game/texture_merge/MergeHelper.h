#pragma once

#include "engine/base/Single.h"
#include "game/texture_merge/NameSets.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace tp {

class Area;
class AreaMgr;

// Knows what the areas of the map show.
class MergeDataSource {
public:
    virtual SceneFrames mergeDataInfoById(const std::string& areaId) = 0;
    // What the area had to load beside its atlases. Asked when new ones are in place; then it goes.
    virtual NameSet needClearPlist(const std::string& areaId) = 0;
    virtual NameSet needClearTexturePath(const std::string& areaId) = 0;
    // Atlases that the area comes with, in place of a first merge.
    virtual NameSet defaultInitPlist(const std::string& areaId) { return {}; }

protected:
    ~MergeDataSource() = default;
};

class MergeDelegate {
public:
    // The area's frames are in these sheets now: just merged, or else loaded. Scenes that are open follow by
    // themselves.
    virtual void finishMergeTexture(const std::string& areaId, const NameSet& plists, bool merged) = 0;

protected:
    ~MergeDelegate() = default;
};

// The one entry to the atlas merger.
//
// Furniture lies in dozens of sheets, and a map that is drawn from them changes textures all the time. So while the
// player plays, the frames that an area really shows are packed into a few atlases, which quietly take the old sheets'
// place and are kept for the next start. Until then, and whenever a merge fails, the old sheets serve.
class MergeHelper : public engine::Singleton<MergeHelper> {
public:
    MergeHelper();
    ~MergeHelper();

    // They live as long as the merger is asked anything.
    void addDataSource(MergeDataSource* source) { _dataSources.push_back(source); }
    void addDelegate(MergeDelegate* delegate) { _delegates.push_back(delegate); }

    void setMergeScale(float scale);   // for the merges that checks start from now on

    // Loads the area's atlases, or makes them when they are missing, damaged or outdated. Without `force` a record of
    // this version of the app is trusted, and the data sources aren't asked.
    void checkAndMergeIfNeed(const std::string& areaId, int appVersion, bool force);
    // For who needs a picture now: atlases that are being loaded are there when it returns. A merge isn't waited for.
    void finishPreload(const std::string& areaId);
    // The area shows other things than before.
    void willReplaceSomeZyream(const std::string& areaId);
    // The same for who knows what changes: these scene files go, and `frames` come. The data sources aren't asked.
    void replaceZyreams(const std::string& areaId, const NameSet& sceneFiles, const SceneFrames& frames);
    // At once, or when the last merge has ended, well or not. A merge takes three times its atlas's memory: big loads
    // that can wait should.
    void whenIdle(std::function<void()> f);

    // Whether the last merge that was asked for includes this sheet, for whichever scene file; or a frame, for which it
    // may read sheets.
    bool IsMergedInArea(const std::string& areaId, const std::string& sceneFile, const std::string& plist) const;
    bool IsMergedInArea(const std::string& areaId, const std::string& frameName) const;

private:
    template <class Names>
    Names gather(Names (MergeDataSource::*ask)(const std::string&), const std::string& areaId) const;
    const SceneFrames& framesOf(const std::string& areaId) const;
    void onAreaReady(Area& area, bool merged);

    std::vector<MergeDataSource*> _dataSources;
    std::vector<MergeDelegate*> _delegates;
    std::unique_ptr<AreaMgr> _areaMgr;
};

}   // namespace tp

#pragma once

#include "engine/base/Single.h"
#include "game/base_world/areas/ObjectArea.h"
#include "game/texture_merge/DataDefault.h"
#include "game/texture_merge/MergeHelper.h"

#include <map>
#include <string>
#include <vector>

namespace bworld {

// Knows the areas of the map with the things in each, and from which sheets their pictures come.
//
// It is the map's side of the atlas merger. An area is first checked when one of its things is drawn; until its atlases
// are made, things load their own sheets. When a thing takes on a look that the atlases don't hold, they are made anew.
class ObjectAreaMgr final : private tp::MergeDataSource,
                            private tp::MergeDelegate,
                            public engine::Singleton<ObjectAreaMgr> {
public:
    using Areas = std::map<std::string, ObjectArea>;

    ObjectAreaMgr();
    ~ObjectAreaMgr();

    void setObjectAreas(Areas areas) { _areas = std::move(areas); }   // while no object stands in any
    const Areas& getObjectAreas() const { return _areas; }
    void addBaseObjectToArea(const std::string& area, BaseObject* object);   // nothing for an unknown area
    void removeBaseObject(BaseObject* object);
    void calculateAllAreaRect();

    // Once all objects stand in their areas. The atlases of the first view begin to load.
    void readMergeAreaObjectData();

    void saveMergeAreaObjectData();

    // They answer whether the area's atlases are there. Only an area's first check in a run reaches the merger.
    bool checkAreaAndMergeIfNeedByArea(ObjectArea* area, bool force);
    bool checkAreaAndMergeIfNeedByAreaName(const std::string& area, bool force);
    void checkAndMergingAllArea(float);   // may be a timer's
    // For a thing that is to be drawn now. It waits for atlases that are being loaded, rather than load its own sheet.
    bool checkAreaAndMergingIfNeedSomeObject(BaseObject* object, bool force);

    bool IsMergedInArea(BaseObject* object, const std::string& plist) const;
    bool isMergedInArea(BaseObject* object, const std::string& frame) const;
    // Loads a sheet for a picture that isn't in its area's atlases, until their next merge.
    void loadBaseObject3StyleRes(BaseObject* object, const std::string& plist);

    void updateAreaWithChangedObjects(const std::vector<BaseObject*>& objects);   // their new states are saved
    void updateAreaWithChangedObject(BaseObject* object);                         // whatever has changed
    void updateAreaWithAreaName(const std::string& area);                         // its files are new

private:
    ObjectArea* findArea(const std::string& name);
    void renewMerge(const std::string& name);
    void renewMergeSoon(const char* reason, const std::string& name);
    tp::NameSet loadedOnlyFor(const std::string& name, ObjectArea::Names ObjectArea::*list);

    tp::SceneFrames mergeDataInfoById(const std::string& name) override;
    tp::NameSet needClearPlist(const std::string& name) override;
    tp::NameSet needClearTexturePath(const std::string& name) override;
    void finishMergeTexture(const std::string& name, const tp::NameSet& plists, bool merged) override;

    Areas _areas;
    tp::DataDefault _store;
};

}   // namespace bworld

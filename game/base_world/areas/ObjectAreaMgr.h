#pragma once

#include "game/base_world/areas/ObjectArea.h"

#include <map>
#include <string>
#include <vector>

namespace bworld {

// Knows the areas of the map with the things in each, and from which sheets their pictures come.
class ObjectAreaMgr {
public:
    using Areas = std::map<std::string, ObjectArea>;

    static ObjectAreaMgr* getInstance();

    void setObjectAreas(Areas areas) { _areas = std::move(areas); }   // while no object stands in any
    const Areas& getObjectAreas() const { return _areas; }
    void addBaseObjectToArea(const std::string& area, BaseObject* object);   // nothing for an unknown area
    void removeBaseObject(BaseObject* object);
    void calculateAllAreaRect();

    // Loads a sheet for a picture that isn't in its area's atlases.
    void loadBaseObject3StyleRes(BaseObject* object, const std::string& sceneFile, const std::string& plist);

    // No area is merged so far: pictures come from their own sheets.
    void readMergeAreaObjectData() {}
    bool checkAreaAndMergeIfNeedByAreaName(const std::string& area, bool force) { return false; }
    bool checkAreaAndMergingIfNeedSomeObject(BaseObject* object, bool force) { return false; }
    bool IsMergedInArea(BaseObject* object, const std::string& sceneFile, const std::string& plist) { return false; }
    void updateAreaWithChangedObjects(const std::vector<BaseObject*>& objects) {}
    void updateAreaWithAreaName(const std::string& area) {}

private:
    Areas _areas;
};

}   // namespace bworld

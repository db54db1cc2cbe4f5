#pragma once

#include "engine/base/Single.h"
#include "game/base_world/objects/BaseObject.h"

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

namespace bworld {

class AssetParser;
class ObjectParser;

// All things of the home, by name. Through it the game moves them, sends them events, and keeps or takes back what has
// changed: the player tries looks on, and only a save makes one stay.
//
// A name or an index that no object has is no error: nothing happens, the answer is empty, 0 or false, and `done` runs
// at once. `BaseObject` tells what each operation does.
class ObjectSys : public engine::Singleton<ObjectSys> {
public:
    using StatePath = BaseObject::StatePath;
    using Params = BaseObject::Params;
    using Done = BaseObject::Done;

    ObjectSys();
    ~ObjectSys();

    // --- The list ---
    void loadConfigFileDataAsync();   // begins to read both tables
    void parseFile();                 // waits for them, and makes the objects in place of any earlier ones

    // False when its name is taken.
    bool addObject(BaseObject* object);
    void removeObject(const std::string& name);
    BaseObject* getObject(const std::string& name) const;
    int getMaxObjectIdx() const { return int(_objects.size()); }   // the next index: those of removed ones stay unused
    std::vector<std::string> getAllObjectNames() const;            // by index
    std::unordered_map<std::string, std::string> getObjectDescMap() const;
    // The pictures of the first view; none while atlases are merged.
    const std::set<std::string>& getPreloadImages() const { return _preloadImages; }

    // --- The map comes and goes ---
    void activateAllObjectOnBlockLayerEnter();
    void invalidAllObjectOnBlockLayerExit();
    void activateObjectOnBlockLayerEnter(const std::string& name);
    void invalidObjectOnBlockLayerExit(const std::string& name);
    void loadWhatHasCome(const std::string& area);   // for its things; its files have arrived

    // --- Keeping and taking back ---
    void markChanged(BaseObject* object);   // by the object itself
    void saveObjectsUserData();             // all changed ones
    void rollbackObjectsUserData();
    void saveObjectsUserData(const std::string& name);   // changed or not; the others stay as they are

    // --- States and events ---
    void sendEventToObject(const std::string& name, const std::string& event, const Params& params,
                           const std::function<void(bool)>& done);
    void setAgentData(const std::string& name, const Params& data);
    void fireEvent(const std::string& name, const std::string& event);
    void fireEvent(const std::string& name, const std::string& event, const std::string& p1, const std::string& p2 = {},
                   const std::string& p3 = {});
    void handleFSMEvent(const std::string& name, const std::string& event, const Done& done);
    void handleFSMEvent4Dbg(const std::string& name, const std::string& event);
    bool canResponseFSMEvent(int index, const std::string& event) const;
    void forceToStateNames(const std::string& name, const StatePath& states, const Done& done);
    void forceToInitState(const std::string& name, const Done& done);
    std::string getStateMachineName(const std::string& name) const;
    StatePath getInitStateNames(const std::string& name) const;
    StatePath getRunningStateNames(const std::string& name) const;
    StatePath getRunningStateNames(int index) const;

    // --- Place, sight and marks (ObjectSys+Places.cpp) ---
    engine::Vec2 getObjectPosition(const std::string& name) const;
    void setObjectPosition(const std::string& name, engine::Vec2 position);
    void setObjectRotate(const std::string& name, float degrees);
    void setObjectScale(const std::string& name, float x, float y);
    void setObjectShow(const std::string& name, bool show);
    bool isShowByObject(const std::string& name) const;
    void setObjectsInVisibleGroup(const std::vector<std::string>& names, bool visible);   // hidden ones are passed over
    void setObjectLock(const std::string& name, bool lock);
    bool isLockByObject(const std::string& name) const;
    void setObjectArea(const std::string& name, const std::string& area);
    std::string getObjectArea(const std::string& name) const;
    engine::Dict getCustomProperties(const std::string& name) const;
    void setNeedDownloadNewStyleResource(const std::string& name);
    void setNoNeedDownloadNewStyleResource(const std::string& name);

    // --- Blocks ---
    std::vector<std::string> getAllBlockName(const std::string& name) const;
    std::vector<std::string> getObjectArchiveStateBlocks(const std::string& name) const;
    std::vector<std::string> getArchiveStateBlocks(const std::string& name, const StatePath& states) const;
    BlockNode* createCaptureBlockNode(const std::string& name, const std::string& block);
    std::string getBlockTextrueFileName(const std::string& name, const std::string& block) const;

    engine::Vec2 getBlockPosition(const std::string& name, const std::string& block) const;
    engine::Vec2 getBlockOffset(const std::string& name, const std::string& block) const;
    void setBlockOffset(const std::string& name, const std::string& block, engine::Vec2 offset);
    float getBlockScaleX(const std::string& name, const std::string& block) const;
    float getBlockScaleY(const std::string& name, const std::string& block) const;
    void setBlockScale(const std::string& name, const std::string& block, float x, float y);
    void setBlockRotate(const std::string& name, const std::string& block, float degrees);
    std::string getBlockLayerName(const std::string& name, const std::string& block) const;
    void setBlockLayerName(const std::string& name, const std::string& block, const std::string& layer);
    int getBlockZOrder(const std::string& name, const std::string& block) const;
    void setBlockZOrder(const std::string& name, const std::string& block, int z);
    void updateBlockZOrder(const std::string& name, const std::string& block);

    Polygons getClickArea(const std::string& name, const std::string& block) const;
    Polygons getOverlayArea(const std::string& name, const std::string& block) const;
    Polygons getBottomArea(const std::string& name, const std::string& block) const;
    void setBottomArea(const std::string& name, const std::string& block, const Polygons& polygons);
    Polygons getObstacleArea(const std::string& name, const std::string& block) const;
    void setObstacleArea(const std::string& name, const std::string& block, const Polygons& polygons);

    Cells getOccupiedGrids(const std::string& name, const std::string& block, const std::string& key) const;
    void updateOccupiedGrids(const std::string& name, const std::string& block);
    Cells getObstacleGrids(const std::string& name) const;
    Cells getObstacleGrids(const std::string& name, const StatePath& states) const;
    Cells getObstacleGrids(const std::string& name, const std::string& block) const;
    Cells getAllObstacleGrids(const std::string& name, const std::string& block) const {
        return getObstacleGrids(name, block);
    }
    void setObstacleGrids(const std::string& name, const std::string& block, const Cells& cells);
    Cells getOverlayGrids(const std::string& name) const;
    Cells getOverlayGrids(const std::string& name, const StatePath& states) const;
    Cells getOverlayGrids(const std::string& name, const std::string& block) const;
    void setOverlayGrids(const std::string& name, const std::string& block, const Cells& cells);

private:
    BaseObject* getObject(int index) const;
    std::vector<engine::RefPtr<BaseObject>> liveObjects() const;

    std::vector<engine::RefPtr<BaseObject>> _objects;   // by index; null where one was removed
    std::unordered_map<std::string, BaseObject*> _objectsByName;
    std::vector<BaseObject*> _changed;
    std::set<std::string> _preloadImages;
    std::unique_ptr<AssetParser> _assetParser;   // both only until the tables are parsed
    std::unique_ptr<ObjectParser> _objectParser;
};

}   // namespace bworld

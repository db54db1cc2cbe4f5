#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_world/behaviors/OwnedAgent.h"
#include "game/base_world/objects/OpenEnd.h"
#include "game/base_world/tables/ObjectInfo.h"
#include "game/zyr_utils/machines/StateMachine.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace zyrutils {
class ZUBehaviacTree;
}

namespace bworld {

class BaseObjectExt;
class Block;
class BlockNode;
struct ObjectArea;

// One thing of the home: a sofa, a fence, the cat. It is drawn by blocks. A state machine tells which of them are seen
// and what they play, and a behaviour tree may stand before the machine and decide what an event means.
//
// Each kind of thing derives from this class and brings machine and tree.
//
// Every `done` below runs exactly once: when the thing has played to the end, or when a later event, a forced state,
// the end of the map or the thing's removal overtakes it. In the last two cases it runs in the next frame.
class BaseObject : public engine::Ref {
public:
    using StatePath = zyrutils::StatePath;
    using Params = std::map<std::string, std::string>;
    using Done = std::function<void()>;

    BaseObject();
    ~BaseObject() override;
    // Once, before everything else. Nothing is shown until the map comes.
    void load(int index, std::unique_ptr<const ObjectInfo> info);
    // Files of its area have arrived: from now on it lives by them. It keeps its state, also a look that isn't saved,
    // and a tree in the middle of an event goes on.
    void loadWhatHasCome();

    const ObjectInfo* getObjectInfo() const { return _objectInfo.get(); }
    const std::string& getObjectName() const { return _objectInfo->getObjectName(); }
    int getObjectIdx() const { return _objectIdx; }
    BaseObjectExt* getExt() const { return _ext.get(); }

    const std::string& getAreaName() const { return _areaName; }
    void setAreaName(const std::string& area) { _areaName = area; }
    ObjectArea* getObjectArea() const { return _objectArea; }   // null: in none
    void setObjectArea(ObjectArea* area) { _objectArea = area; }

    // --- Place and sight ---
    engine::Vec2 getPosition() const { return _position; }
    void setPosition(engine::Vec2 position);
    float getScaleX() const { return _scaleX; }
    float getScaleY() const { return _scaleY; }
    void setScale(float x, float y);
    float getRotateAngle() const { return _rotateAngle; }
    void setRotateAngle(float degrees);

    // Without `remember` it is only the window that comes or goes: that never shows a thing that was hidden.
    void setShow(bool show, bool remember);
    bool isShow() const { return _isShow; }
    void setInVisibleGroup(bool visible);
    bool isInVisibleGroup() const { return _isInVisibleGroup; }

    // Marks for the makers' tools.
    void setLock(bool lock) { _isLock = lock; }
    bool isLock() const { return _isLock; }
    void setNeedDownloadNewStyleResource() { _noNeedDownloadNewStyleResource = false; }
    void setNoNeedDownloadNewStyleResource() { _noNeedDownloadNewStyleResource = true; }
    bool needsNewStyleResource() const { return !_noNeedDownloadNewStyleResource; }

    // --- States and events (BaseObject+Events.cpp) ---
    // The machine runs from its saved state while there is a map. What wasn't saved by the map's end is lost.
    virtual void activateOnBlockLayerEnter();
    virtual void invalidOnBlockLayerExit();

    // To the tree, without one to the machine; the world's delegate hears start and end. A tree that is still busy only
    // gets the data, and `done` gets false.
    void handleEvent(const std::string& event, const Params& params, const std::function<void(bool)>& done);
    bool isHandleEvent() const { return _isHandleEvent; }   // ever has
    void setAgentData(const Params& data);
    void fireEvent(const std::string& event);
    void fireEvent(const std::string& event, const std::string& p1, const std::string& p2 = {},
                   const std::string& p3 = {});

    // From here on the object counts as changed, until the registry saves it or rolls it back.
    virtual void handleFSMEvent(const std::string& event, const Done& done);
    virtual void handleFSMEvent4Dbg(const std::string& event);   // no action runs
    virtual bool canResponseFSMEvent(const std::string& event) const;
    virtual void forceToStateNames(const StatePath& path, const Done& done);
    virtual void forceToInitState(const Done& done);
    // By an event or by force, since the map came. Then its pictures play at once, seen or not.
    bool isStateChanged() const { return _isStateChanged; }
    void setIsStateChanged(bool changed) { _isStateChanged = changed; }

    virtual StatePath getRunningStateNames() const;   // empty without a map
    StatePath getInitStateNames() const;
    // The saved path as far as the machine still knows it, and initial states from there on.
    StatePath _getArchiveState() const;
    virtual void saveObjectState();
    virtual void rollbackObjectState();

    // --- For the delegates of its states (BaseObject+Blocks.cpp) ---
    // The key by which an action of a state makes the blocks play; empty for other actions.
    static std::string getBehaviorKey(const zyrutils::_StateActInfo& act);
    // Only the blocks of that state stay on the map. `done` runs when each has played what it has for the key, and
    // never when a later call overtakes one of them: the rest of an old state's list must not run.
    virtual void runBlockBehavior(const StatePath& path, const std::string& key, const Done& done);
    virtual void removeUselessBlockNodes(const StatePath& path);
    const StatePath& getLastBehaviorStateNames() const { return _lastBehaviorStateNames; }

    // --- Blocks ---
    Block* getBlock(const std::string& block) const;   // null when unknown
    std::vector<Block*> _getBlocks(const StatePath& path) const;
    std::vector<std::string> getAllBlockName() const;
    std::vector<std::string> getArchiveStateBlocks() const { return getArchiveStateBlocks(_getArchiveState()); }
    std::vector<std::string> getArchiveStateBlocks(const StatePath& path) const;

    // Of all blocks of a state; without a path, of the running one.
    Cells getObstacleGrids() const { return getObstacleGrids(getRunningStateNames()); }
    Cells getObstacleGrids(const StatePath& path) const;
    Cells getOverlayGrids() const { return getOverlayGrids(getRunningStateNames()); }
    Cells getOverlayGrids(const StatePath& path) const;

    // The asset's behaviours that the block plays while the thing rests in its saved state.
    std::vector<std::string> getIdleBehaviors(const std::string& block) const;
    // By the first of those.
    BlockNode* createCaptureBlockNode(const std::string& block);
    std::string getBlockTextrueFileName(const std::string& block) const;
    std::set<std::string> getPreloadImages() const;   // of the blocks in the first view

    // As `Block` tells them. For an unknown name nothing happens, and the answer is empty or 0.
    engine::Vec2 getBlockPosition(const std::string& block) const;
    engine::Vec2 getBlockOffset(const std::string& block) const;
    void setBlockOffset(const std::string& block, engine::Vec2 offset);
    float getBlockScaleX(const std::string& block) const;
    float getBlockScaleY(const std::string& block) const;
    void setBlockScale(const std::string& block, float x, float y);
    void setBlockRotate(const std::string& block, float degrees);
    std::string getBlockLayerName(const std::string& block) const;
    void setBlockLayerName(const std::string& block, const std::string& layer);
    int getBlockZOrder(const std::string& block) const;
    void setBlockZOrder(const std::string& block, int z);
    void updateBlockZOrder(const std::string& block);
    Polygons getClickArea(const std::string& block) const;
    Polygons getOverlayArea(const std::string& block) const;
    Polygons getBottomArea(const std::string& block) const;
    void setBottomArea(const std::string& block, const Polygons& polygons);
    Polygons getObstacleArea(const std::string& block) const;
    void setObstacleArea(const std::string& block, const Polygons& polygons);
    Cells getOccupiedGrids(const std::string& block, const std::string& key) const;
    void updateOccupiedGrids(const std::string& block);
    Cells getObstacleGrids(const std::string& block) const;
    void setObstacleGrids(const std::string& block, const Cells& cells);
    Cells getOverlayGrids(const std::string& block) const;
    void setOverlayGrids(const std::string& block, const Cells& cells);

protected:
    // Called by `load`. Null: none. The machine is autoreleased; its user object is `static_cast<BaseObject*>(this)`.
    virtual zyrutils::StateMachine* _createStateMachine(const std::string& name) { return nullptr; }
    // The object ends the agent with itself.
    virtual zyrutils::ZUBehaviacTree* _createBehaviacTree() { return nullptr; }
    zyrutils::StateMachine* getStateMachine() const { return _stateMachine; }

private:
    void _createBlocks();
    void showBlocks(bool show);
    void leaveMap();
    void runFrom(const StatePath& path);
    StatePath completed(const StatePath& path) const;   // as far as the machine knows it, then initial states
    void changeState(const Done& done, const std::function<void(const Done& end)>& start);

    std::unique_ptr<const ObjectInfo> _objectInfo;
    int _objectIdx = -1;
    std::unique_ptr<BaseObjectExt> _ext;
    ObjectArea* _objectArea = nullptr;
    std::string _areaName;

    engine::Vec2 _position;
    float _scaleX = 1, _scaleY = 1, _rotateAngle = 0;
    bool _isShow = true, _isInVisibleGroup = true, _isLock = false, _noNeedDownloadNewStyleResource = false;

    std::map<std::string, std::unique_ptr<Block>> _blocks;
    engine::RefPtr<zyrutils::StateMachine> _stateMachine;
    OwnedAgent<zyrutils::ZUBehaviacTree> _agent;
    StatePath _lastBehaviorStateNames;
    bool _isStateChanged = false, _isHandleEvent = false;
    OpenEnd _changeEnd;   // of what the machine does
    OpenEnd _treeEnd;     // of the event that the tree handles
};

}   // namespace bworld

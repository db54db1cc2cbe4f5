#pragma once

#include "engine/base/Life.h"
#include "engine/base/RefPtr.h"
#include "game/base_world/behaviors/OwnedAgent.h"
#include "game/base_world/map/MapInterfaces.h"
#include "game/base_world/tables/BlockInfo.h"
#include "game/zyr_utils/floor/RhombusableItem.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace bworld {

class AssetAgent;
class BaseObject;
class BlockNode;

// One picture of a thing of the home: the sofa, or only its cushion. It knows where it stands, which cells it covers
// and blocks, and what it is drawn in front of; it plays its asset's behaviours, and hands touches to its object.
//
// It is on the map, and on the floor, from its first behaviour until its node is removed.
class Block final : public AssetTouchReceiver, public zyrutils::RhombusableItem {
public:
    using Done = std::function<void()>;

    // Null when the asset is unknown. `info` and `holder` outlive the block.
    static std::unique_ptr<Block> create(const std::string& name, const BlockInfo& info, BaseObject* holder);
    Block(const std::string& name, const BlockInfo& info, const AssetInfo& asset, BaseObject* holder);
    ~Block() override;

    BaseObject* getObjectHolder() const { return _holder; }
    const std::string& getBlockName() const { return _name; }
    bool isHandleEvent() const;
    bool isAreaReady() const;   // whether the files of its area are on the device, in any version
    const engine::Life& getLife() const { return _life; }

    // --- Playing (Block+Play.cpp) ---
    // `done` runs when the timelines have played once, at once when there is nothing to play or no map. A later
    // behaviour takes the place of this one, whose `done` then never runs.
    void runBehavior(const std::string& behavior, float delay, bool hideWhileWaiting, Done done);
    const std::string& getBehavior() const { return _behavior; }
    void show(bool show);

    bool isHaveBlockNode() const;
    void _removeBlockNode();   // off the map, with all that it plays or waits for
    void resetBlockNode();     // for the map, which has taken the node off

    // A picture of the behaviour that is on no map, autoreleased. Null when the behaviour is unknown.
    BlockNode* createCaptureBlockNode(const std::string& behavior);
    std::string getTextrueFileName(const std::string& behavior) const;
    std::vector<std::string> getImagesForBehavior(const std::string& behavior) const;
    // Null unless the behaviour shows a scene file.
    const AssetBehaviorInfo* getZyreamPreloadPlistsForBehavior(const std::string& behavior) const;

    // --- Place (Block+Geometry.cpp) ---
    // Cells of the floor and the drawing order follow a change only while there is a map.
    engine::Vec2 getPosition() const { return _position; }    // on the map
    engine::Vec2 getBlockOffset() const { return _offset; }   // within the object
    void setBlockOffset(engine::Vec2 offset);
    float getScaleX() const { return _scale.x; }
    float getScaleY() const { return _scale.y; }
    void setScale(float x, float y);
    float getRotate() const { return _rotation; }
    void setRotate(float degrees);
    void onObjectPositonChanged();   // the cells of the floor stay: who moves an object sets them
    void onObjectScaleChanged();
    void onObjectAngleChanged();

    const std::string& getLayerName() const { return _layerName; }
    void setLayerName(const std::string& layer);
    int getBlockZOrder() const { return _zOrder; }
    void setBlockZOrder(int z);
    void updateBlockZOrder();

    // Scaled and turned, measured from the position. The setters take them before that.
    const Polygons& getClickArea() const { return _areas[kAssetAreaClick]; }
    const Polygons& getBottomArea() const { return _areas[kAssetAreaBottom]; }
    const Polygons& getObstacleArea() const { return _areas[kAssetAreaObstacle]; }
    const Polygons& getOverlayArea() const { return _areas[kAssetAreaOverlay]; }
    void setBottomArea(const Polygons& polygons);
    void setObstacleArea(const Polygons& polygons);

    // Display cells: those of that behaviour, else the default ones.
    const Cells& getOccupiedGrids() const { return getOccupiedGrids(_behavior); }
    const Cells& getOccupiedGrids(const std::string& behavior) const;
    void setOccupiedGrids(const std::string& behavior, const Cells& cells);
    void updateOccupiedGrids();

    // Cells of the floor.
    const Cells& getObstacleGrids() const { return _obstacleGrids; }
    void setObstacleGrids(const Cells& cells);
    void updateObstacleGrids();
    const Cells& getOverlayGrids() const { return _overlayGrids; }
    void setOverlayGrids(const Cells& cells);
    void updateOverlayGrids();

    int getCurZOrder() override { return _zOrder; }
    engine::Vec2 getCenterPosition() override { return _position; }
    const Cells& getVisibleArea() override { return _overlayGrids; }
    const Cells& getPedestalArea() override { return _obstacleGrids; }
    const Cells& getWalkableArea() override;
    bool isCrossable() override { return false; }
    std::string getRhombusableItemName() override { return _info.getAssetId(); }

    // --- Touches (Block+Touch.cpp) ---
    bool hasTouchedByPoint(engine::Vec2 mapPos) const;
    // Gestures by name. It accepts none until its tree has told them.
    bool isAcceptTouch(const std::string& touchType) const;
    void setAcceptTouch(const std::vector<std::string>& touchTypes) { _acceptedTouches = touchTypes; }
    void receiveAssetTouchEvent(const std::string& touchType, kAssetTouchEvent event, engine::Vec2 position) override;
    void forwardToObject(const std::string& eventName, kAssetTouchEvent event, const Location* location);
    void startAgent();   // by its tree as it is now, unless it is busy

private:
    // `f`, as long as the block lives and no later behaviour has begun.
    Done inThisRun(Done f) const;
    void endRun();
    void startAfter(float delay, bool hideWhileWaiting, Done start);
    void _execBehaviorEfxs(const AssetBehaviorInfo& behavior, Done done);
    void _runLoopBehavior(const AssetBehaviorInfo& behavior);
    void playTimeLines(const AssetBehaviorInfo& behavior, Done done, bool waitForPicture);
    void _execSequeneEfxs(const AssetBehaviorInfo& behavior, size_t index, Done done, bool waitForPicture);
    void _execOneEfx(const std::string& timeLine, Done done, bool waitForPicture);
    void _initBlockNode(const AssetBehaviorInfo& behavior);

    void place(BlockNode* node) const;
    void _updateBlockPosition();
    void _updateBlockArea();
    void _updateBlockGrid();
    void updateShape();
    void refile();
    void replaceFloorCells(Cells& own, const Cells& cells);

    BaseObject* _holder;
    std::string _name;
    const BlockInfo& _info;
    const AssetInfo& _asset;

    std::string _behavior;
    engine::WeakPtr<BlockNode> _node;                   // the map keeps it
    const AssetBehaviorInfo* _nodeBehavior = nullptr;   // for which the node was made
    unsigned _run = 0;                                  // counts behaviours
    bool _isDelayed = false;

    std::string _layerName;
    int _zOrder;
    engine::Vec2 _offset, _position, _scale;
    float _rotation;
    Polygons _configBottomArea, _configObstacleArea;   // before scale and rotation
    AssetAreas _areas;
    std::map<std::string, Cells> _occupiedGrids;
    Cells _obstacleGrids, _overlayGrids;

    std::vector<std::string> _acceptedTouches;
    Location _touchLocation;   // the agent looks at it
    OwnedAgent<AssetAgent> _agent;
    engine::Life _life;
};

}   // namespace bworld

#pragma once

#include "engine/base/TextMap.h"
#include "game/base_world/map/MapInterfaces.h"
#include "game/base_world/map/MapScrollView.h"
#include "game/zyr_utils/floor/MapRhombusGrid.h"

#include <optional>
#include <string>
#include <vector>

namespace bworld {

class BlockNode;

// The home as the player sees it: a map to scroll and pinch, with the pictures of all things on it and a floor for
// people to walk on. What is added to the layer lies on the map, in map points.
//
// The world's objects run from the layer's making to its end. There is one layer at a time.
class BlockLayer : public MapScrollView, public AssetTouchMgrDelegate {
public:
    static BlockLayer* create();
    static BlockLayer* getInstance();   // null when there is none; never makes one
    BlockLayer();
    ~BlockLayer() override;
    bool init() override;

    zyrutils::MapRhombusGrid* getMapRhombusGrid() const { return _floor; }

    // The offset that shows the same place in the middle of the view at zoom 1: what a new layer is to be given before
    // it enters the stage.
    engine::Vec2 getUnzoomedOffset() const;

    // The layer keeps the node, also while it is out of sight, and puts its block on the floor. False, and nothing
    // happens, when the name is taken.
    bool addBlockNode(const std::string& blockName, BlockNode* node);
    void removeBlockNode(const std::string& blockName);
    BlockNode* getBlockNode(const std::string& blockName) const;   // null when unknown
    // Asked by each node that comes into view. A frame makes only so many pictures, the rest follow in the next ones.
    bool mayMakePicture();

    // Not ours. One that is added twice is told twice; removing takes both.
    void addObserver(BlockLayerObserver* observer) { _observers.push_back(observer); }
    void removeObserver(BlockLayerObserver* observer) { std::erase(_observers, observer); }

    // In place of the gestures. Not ours; null: nobody.
    void setTouchDelegate(BlockLayerTouchDelegate* delegate) { _touchDelegate = delegate; }
    AssetTouchReceiver* getAssetTouchReceiver(const std::string& detectName, engine::Vec2 position) override;

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    void layFloor();
    void _registerTouchEvent();
    BlockLayerTouchDelegate* touchDelegate() const;

    engine::TextMap<engine::RefPtr<BlockNode>> _blockNodes;
    engine::RefPtr<zyrutils::MapRhombusGrid> _floor;
    std::optional<BlockLayerTouchDelegate*> _touchDelegate;
    std::vector<BlockLayerObserver*> _observers;
    float _savedZoom = 0;    // 0 until it has left the stage
    int _picturesMade = 0;   // in this frame
};

}   // namespace bworld

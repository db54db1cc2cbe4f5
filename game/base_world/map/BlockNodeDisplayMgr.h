#pragma once

#include "engine/base/Single.h"
#include "engine/math/Rect.h"
#include "game/base_world/tables/Outlines.h"

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

namespace bworld {

class BaseObject;
class BlockNode;

// Keeps a big map cheap: only the things that the player can see are on stage.
//
// Each block's node is filed under the display cells that it covers. An object is shown, with all its blocks, as long
// as one of those cells is in the window. The same cells tell what lies under a finger.
class BlockNodeDisplayMgr : public engine::Singleton<BlockNodeDisplayMgr> {
public:
    // Files the node under its block's cells of this moment, in place of earlier ones. In the window it is shown at
    // once. Nodes aren't ours: the map takes each out before it goes.
    void addBlockNode(BlockNode* node);
    void updateBlockNodeGrids(const Cells& cells, BlockNode* node);   // the same with other cells
    void removeBlockNode(BlockNode* node);
    void forgetObject(BaseObject* object);   // before it ends
    void clearDataOnBlockLayerExit();

    // For each frame. Costs next to nothing until a cell comes into the window or leaves it.
    void updateWindow(engine::Vec2 offset, float scale);
    // New files have come: what is in the window is shown again, with its pictures in the same frame, or the home would
    // blink. Those that couldn't be made get another try.
    void refreshDisplayBlockNodes();
    const std::vector<BaseObject*>& getShownObjects() const { return _shown; }   // in the window

    engine::Rect getDisplayRect() const { return _displayRect; }   // in map points
    // From the first to the last cell of the first view at zoom 1. That view becomes the display rectangle.
    engine::Rect getInitDisplayGridRect();

    // Those whose block is hit, the front-most first.
    std::vector<BlockNode*> getTouchedBlockNodes(engine::Vec2 mapPos) const;

private:
    // Both ends belong to it.
    struct Window {
        int firstColumn, lastColumn, firstRow, lastRow;
        bool operator==(const Window&) const = default;
        bool contains(engine::Vec2 cell) const;
    };
    Window lookAt(engine::Vec2 offset, float scale);
    std::vector<BaseObject*> objectsIn(const Window& window) const;
    const std::vector<BlockNode*>& _getBlockNodesInGrid(engine::Vec2 cell) const;

    std::unordered_map<uint64_t, std::vector<BlockNode*>> _nodesByCell;
    std::unordered_map<BlockNode*, Cells> _cellsByNode;
    std::vector<BaseObject*> _shown;   // oldest object first
    std::optional<Window> _window;
    engine::Rect _displayRect;
};

}   // namespace bworld

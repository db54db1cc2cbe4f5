#pragma once

#include "engine/base/RefPtr.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"
#include "engine/sprites/Sprite.h"
#include "game/merge6/Classes/merge6/board/merge6Tile.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/merge6/Classes/merge6/generator/Places.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string_view>
#include <utility>
#include <vector>

class TarnixLoader;
class merge6Container;

// A free slot that a dragged piece could land on.
struct merge6Drop {
    float distance = 0;
    merge6Container* shelf = nullptr;
    engine::Vec2 slotCentre;     // in the world
    bool hasSameGroup = false;   // the shelf holds goods of the same group already
};

// One shelf: a front row of goods, a faint row behind it, and the layers that the level still holds for it.
//
// It knows which piece a finger picks and where a dragged one may land, clears three of a kind, and brings the next
// layer forward when its row is empty. Some shelves are closed for a while: by a clock, by glass, by a lock.
//
// A conveyor holds no goods. Five small shelves glide over it, and whatever is asked of it is asked of them.
class merge6Container : public engine::Node {
public:
    using IntList = std::vector<int>;
    // {shelf id, layer}, then for each slot {tile id, group, type, feature}, or nothing for an empty one.
    using Status = std::vector<IntList>;

    static merge6Container* create();
    ~merge6Container() override;
    // Once, right after `create`. Types: see shelfType.
    void initType(int containerId, int containerType);

    int getContainerId() const { return _containerId; }
    int getContainerType() const { return _containerType; }
    int getTilesCountIn() const { return _tilsCountIn; }
    bool isClosed() const { return _isClosed; }          // by its clock, glass or lock
    int getTilesPoolID() const { return _tilsPoolID; }   // the layer in front, from 1
    // Who holds the goods: this shelf itself, or a conveyor's small ones from left to right.
    const std::vector<merge6Container*>& getShelves() const { return _shelves; }
    bool isSubContainer() const { return !_shelves.empty() && _shelves[0] != this; }   // a conveyor
    merge6Container* getSubContainerByIndex(int index) const;                          // null: none, or no conveyor
    engine::Vec2 getSubContainerPosition(int index) const;                             // at first
    bool isTileSubContIndexValid(int index) const;                                     // of a slot, or of a small shelf
    bool isCountFullByContainerType(int count) const;                                  // so many goods could clear
    // This shelf or the small one with that id, else null.
    merge6Container* isContainerIDInThis(int containerId);

    // --- Layers ---
    void createTiles();   // brings the next layer forward; for shelves whose row is empty
    bool checkHaveTiles() const;
    bool gotoNextTilesStack();                                         // if the row is empty; answers whether it isn't
    int getShadowTilesCount() const;                                   // 0: nothing stands behind
    void setContainerNeedRefresh(bool need) { _needRefresh = need; }   // false: takes no layers from the level

    // --- Under the finger ---
    bool isTouchInContainer(const engine::Touch* touch) const;
    std::pair<merge6Container*, merge6Tile*> getTouchInTile(const engine::Touch* touch);
    std::vector<merge6Drop> getTilePosDistanceToDrag(merge6Tile* tile, engine::Vec2 dragPoint);
    // Takes the piece from its shelf. Null, and all as before, when it can't stand here.
    // Without a point, the piece's own place tells the slot.
    merge6Container* dealPutTile(merge6Tile* tile, merge6Container* fromShelf, bool useGivenPoint, engine::Vec2 point);
    bool worldPosInContainer(engine::Vec2 point) const;        // or a little beside it
    int worldPosToTileIndex(engine::Vec2 point) const;         // -1: not near this shelf
    int isHaveSameTilesInThis(const merge6Tile* tile) const;   // others of its group in the row
    engine::Vec2 getTilePosition(int index) const;
    int getTileIndexByPointer(const merge6Tile* tile) const;   // -1 when absent
    int tilePointToTileIndex(const merge6Tile* tile) const;    // the same, but never on a conveyor
    merge6Tile* getTilePointerByIndex(int index) const;
    void setIsDrag(bool isDrag) { _isDrag = isDrag; }
    bool getIsDrag() const { return _isDrag; }
    void onlyMoveContainerLockDragTile(engine::Vec2 way);   // the dragged goods of this shelf

    // --- Taking goods off and putting them back, without a sound ---
    void removeTilePreMove(merge6Tile* tile);
    bool removeTileAfterMove() { return gotoNextTilesStack(); }
    void putTileBackAfterMove(merge6Tile* tile, int index);   // where it is drawn; nothing on a slot that isn't free
    // For good. Each answers whether goods are left in the row.
    bool removeTile(const merge6Tile* tile);
    bool removeTile(int index);
    bool removeTileByType(int groupId);
    bool removeAllTiles();

    // --- Clearing ---
    void checkRemoveTiles();
    void removeTilesWithTileGroupID(int groupId);   // clears a whole group from the row
    void setFullTilesRemove(bool removed) { _fullTilesRemove = removed; }
    bool getFullTilesRemove() const { return _fullTilesRemove; }   // the last check cleared something
    bool isGameOver(int mode) const;                               // 0: nothing in the row; 1: no free slot
    void stopContainerMoveSchedule();
    // A conveyor at rest turns until these two are in sight, if it carries them.
    void turnTo(const merge6Container* a, const merge6Container* b);

    // --- What others keep of a shelf ---
    Status getContainerCurrentStatus() const;
    void setContainerCurrentStatus(const Status& status);   // of another shelf: nothing
    void getNowAndNextPoolIDAndTiles(std::vector<merge6::ShelfView>& list) const;
    void getContainerIDToIndexPoolMap(std::map<int, int>& pools) const;

    // --- Clock, glass and lock: merge6::merge6ContainerFeature ---
    int getContainerFeature() const { return _containerFeature; }
    void removeContainerFeature(int feature);   // nothing for a shelf with another one
    // A shelf that still has the feature and no key on its way, else null.
    merge6Container* getContainerByFeature(int feature);
    void setContainerSignToRemoveFeature(bool isSigned) { _signToRemoveFeature = isSigned; }
    bool getContainerSignToRemoveFeature() const { return _signToRemoveFeature; }
    // Whether it took a hit, and the shelf if that opened it.
    std::pair<bool, merge6Container*> removeGlassLidOneByOne();
    // A watched video opens it, and the level needs one key less.
    void openByVideo(int feature);
    // Where the keys were, in the world, that went with the last goods. Told once.
    std::vector<engine::Vec2> takeSpentKeys();
    bool removeTileKeySPByTTID(int tileId);

    // --- For the items ---
    void removeTilesByUseDelItem(int groupId);
    std::vector<IntList> getContainerCurrentTilesInfo() const;   // {group, 1, 0} in front, {group, 0, 1} behind
    void getTilesGroupID(std::map<int, int>& counts) const;
    void getTilesTypeID(std::map<int, IntList>& groupsByType) const;
    void refreshTilesInfoInArrForItem(const IntList& groupIds);
    void resetContainerTilesStack();
    void getContainerFeatureWorking(std::map<int, IntList>& shelvesByFeature) const;
    void getContainerTilesFeatureWorking(std::map<int, int>& countsByFeature) const;

private:
    // --- Building ---
    engine::Size sizeOfType() const;
    void initSubContainers();
    void drawNodeLineAndPic();
    void addLid();
    void glide(float speed);   // 1 is the usual one
    void shift(float way);     // goods under the finger stay there

    // --- One plain shelf ---
    bool createTilesCore();   // false: only deleted groups lay in this layer
    void createTilesShadow();
    void addShadowBlanks();
    void clearShadows();
    merge6Tile* placeTile(int index, int tileId, int groupId, int tileType, int feature);
    bool putTileToIndex(merge6Tile* tile, int index);
    bool putTileToBlank(merge6Tile* tile);
    bool isTileMoveInThisContainer(const merge6Tile* tile, int sameCount) const;
    bool refusesHands() const;
    using Tiles = std::vector<engine::RefPtr<merge6Tile>>;
    // Takes the goods that match out of their slots, at most so many.
    Tiles takeTiles(const std::function<bool(const merge6Tile&)>& matches, size_t most = SIZE_MAX);
    void spendKey(const merge6Tile* tile);
    bool removeTiles(const std::function<bool(const merge6Tile&)>& matches);
    void clearWithAnim(const Tiles& taken);
    void removeTileByTypeWithAnim(int tileType);
    void countForGoal(int tileType);
    void setOnlyOneContainerOver(bool on);
    void checkIfOneSlotOverWarning();

    // --- Features ---
    void exchangeCountDownShelfStatus();
    void countDown();
    void onClickContainerButton(TarnixLoader* loader, int tag);
    void openLid(std::string_view timeline);

    int _containerId = 0, _containerType = 0, _tilsCountIn = 0;
    int _tilsPoolID = 0;
    int _countDownTime = 0, _glassCount = 0, _containerFeature = 0;
    bool _isDrag = false;
    bool _isClosed = false;              // by its clock, glass or lock
    bool _featureRemoved = false;        // clock, glass or lock are gone
    bool _signToRemoveFeature = false;   // a key is on its way
    bool _fullTilesRemove = false, _needRefresh = true;

    // Who holds the goods: the shelf itself, or a conveyor's five small ones from left to right.
    std::vector<merge6Container*> _shelves;
    Tiles _tiles;         // one for each slot, null when free
    Tiles _shadowTiles;   // null where nothing stands behind
    std::vector<engine::RefPtr<engine::Sprite>> _shadowBlanks;
    std::vector<engine::Vec2> _spentKeys;   // their places
    engine::RefPtr<TarnixLoader> _containerFeatureLid;
    engine::RefPtr<engine::Sprite> _warningLine;   // on a single slot that stays empty from now on
};

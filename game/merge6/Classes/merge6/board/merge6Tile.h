#pragma once

#include "engine/base/RefPtr.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"
#include "engine/sprites/Sprite.h"
#include "game/merge6/Classes/merge6/config/Constants.h"

#include <map>
#include <string>
#include <string_view>

// One piece of goods: a bottle, a toy, a cake. It stands on a shelf, or as a shadow behind the front row.
//
// Three of one type clear. Goods are dealt in groups of three, and several groups may look alike.
// A piece may be grey (unknown), chained to its place (locked), or carry the key of a locked shelf.
class merge6Tile : public engine::Node {
public:
    static merge6Tile* create();

    // Once, right after `create`. Features: merge6::merge6TileFeature.
    void initType(int tileId, int groupId, int tileType, int feature);
    void initTypeShadow(int tileId, int groupId, int tileType, int feature);

    int getTileId() const { return _tileId; }
    int getGroupId() const { return _groupId; }
    int getTileType() const { return _tileType; }
    int getFeatureType() const { return _feature; }
    bool getIsContainerKey() const { return _isContainerKey; }   // false once the key is spent
    bool getIsLocked() const { return _isLocked; }
    bool getIsDrag() const { return _isDrag; }

    // Whether the touch picks this piece: `extra` widens its picture, `origin` moves it. Never for locked goods.
    bool isPosInThisTile(const engine::Touch* touch, engine::Vec2 origin, engine::Size extra) const;
    // With a touch, the piece jumps above the finger.
    void setIsDrag(bool isDrag, const engine::Touch* touch = nullptr);
    // The middle of what is painted, which is lower than that of the picture for flat goods.
    engine::Vec2 getCenterPointByType() const;

    void gotoFrontAndLightup();      // a shadow whose layer comes forward: lifts, fades and leaves
    void showTileAnim(bool fade);    // fades in, or stays hidden for a moment
    void playRemoveSelfAnim();       // cleared: bursts and leaves
    void playRemoveSelfAnimItem();   // struck by the hammer: leaves
    void playExchangeTypeAnimItem(int newType);

    void refreshTypeInfo(int tileType);
    void removeContainerKey();
    void removeWorkfeature();   // plain goods from now on

private:
    void initTileRes();
    engine::Sprite* addMark(const std::string& picture);
    // The burst that takes this piece off the shelf; it plays in the level, above everything.
    using Pictures = std::map<std::string, std::string>;   // sprite in the file → what it shows
    void leaveWith(std::string_view file, std::string_view timeline, const Pictures& pictures = {});

    int _tileId = 0, _groupId = 0, _tileType = 0, _feature = 0;
    bool _isDrag = false, _isShadow = false, _isLocked = false, _isContainerKey = false;
    std::string _pictureName;
    engine::RefPtr<engine::Sprite> _mainSprite, _shadowSprite;
};

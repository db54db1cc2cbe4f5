#pragma once

#include "engine/math/Vec.h"

#include <string>
#include <vector>

namespace zyrutils {

// What stands on the home map's floor: furniture, plants, characters. All areas are lists of cells and must stay the
// same as long as the item is on the grid.
class RhombusableItem {
public:
    virtual int getCurZOrder() = 0;
    virtual engine::Vec2 getCenterPosition() = 0;
    virtual const std::vector<engine::Vec2>& getVisibleArea() = 0;    // what its picture covers
    virtual const std::vector<engine::Vec2>& getPedestalArea() = 0;   // what it stands on
    virtual const std::vector<engine::Vec2>& getWalkableArea() = 0;
    // Whether those who find no other way may walk through it.
    virtual bool isCrossable() = 0;
    virtual std::string getRhombusableItemName() = 0;

protected:
    ~RhombusableItem() = default;   // the grid never owns its items
};

}   // namespace zyrutils

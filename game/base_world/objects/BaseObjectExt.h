#pragma once

#include <vector>

namespace bworld {

class BaseObject;
class Block;

// An object's share in the atlases of its area.
class BaseObjectExt {
public:
    explicit BaseObjectExt(BaseObject* owner) : _bsObject(owner) {}

    BaseObject* getBSObject() const { return _bsObject; }
    std::vector<Block*> idleStateBlocks() const;   // those of its saved state

private:
    BaseObject* _bsObject;
};

}   // namespace bworld

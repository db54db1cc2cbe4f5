#include "game/base_world/objects/BaseObjectExt.h"

#include "game/base_world/objects/BaseObject.h"

namespace bworld {

std::vector<Block*> BaseObjectExt::idleStateBlocks() const {
    return _bsObject->_getBlocks(_bsObject->_getArchiveState());
}

}   // namespace bworld

#include "game/building/saves/UserData.h"

namespace building {

void UserData::setMapOffset(const engine::Vec2& offset) {
    biuserdataproto::Vec2* saved = _data.edit().mutable_map_offset();
    saved->set_x(offset.x);
    saved->set_y(offset.y);
}

}   // namespace building

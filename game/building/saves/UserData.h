#pragma once

#include "engine/base/Single.h"
#include "engine/math/Vec.h"
#include "game/proto/BuildingUserData.pb.h"
#include "game/zyr_utils/tools/SaveFiles.h"

namespace building {

// Remembers which part of the home the player looked at last.
class UserData : public engine::Singleton<UserData> {
public:
    engine::Vec2 getMapOffset() const { return {_data->map_offset().x(), _data->map_offset().y()}; }   // at first 0, 0
    void setMapOffset(const engine::Vec2& offset);

    // A count of the module's own. The stars that pay for tasks are the app's.
    int getStar() const { return _data->star(); }
    void setStar(int star) { _data.edit().set_star(star); }
    void alterStarNum(int delta) { setStar(getStar() + delta); }

private:
    zyrutils::SaveFile<biuserdataproto::UserData> _data{"building_sys_userdata.dat"};
};

}   // namespace building

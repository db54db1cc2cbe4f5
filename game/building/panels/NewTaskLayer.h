#pragma once

#include "engine/base/Single.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <string>
#include <vector>

namespace building {

struct NewTaskTipData {
    std::string desc;   // as the player reads it
    std::string iconName, iconPlist;
};

// Tells the player of one or two new tasks.
class NewTaskLayer : public engine::Singleton<NewTaskLayer> {
public:
    // The first two tips; nothing for none. A panel that is still there is used again, where it is.
    void show(engine::Node* parent, const std::vector<NewTaskTipData>& tips);

private:
    engine::WeakPtr<zyrutils::ZUVorbelLayer> _newTaskPanel;
};

}   // namespace building

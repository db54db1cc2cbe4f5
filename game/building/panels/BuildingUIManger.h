#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "engine/math/Vec.h"

#include <functional>
#include <string>
#include <vector>

namespace zyrutils {
class TarnixLayer;
}

namespace building {

struct NewTaskTipData;

// Opens the home's small panels over the map, on the node that the app names. Without that node nothing opens.
class BuildingUIManger : public engine::Singleton<BuildingUIManger> {
public:
    BuildingUIManger();
    ~BuildingUIManger();

    // False when nothing opens, also for a thing without looks, or over a map that is covered by now; then `onClose`
    // never runs.
    bool openSelectLayer(const std::string& objectName, const std::function<void()>& onClose);
    bool openPlayerNameLayer(const std::string& playerName, const std::function<void()>& onClose);
    void showNewTaskLayer(const std::vector<NewTaskTipData>& tips);

    // Arrows turn once round a point of the screen. `done` runs when they have gone, when they are wanted elsewhere, or
    // at once when there are none; but not after `closeLongPressTips`.
    void openLongPressTips(const engine::Vec2& worldPos, const std::function<void()>& done);
    void closeLongPressTips(const engine::Vec2& worldPos, const std::function<void()>& done);

private:
    void endLongPressTips();

    engine::WeakPtr<zyrutils::TarnixLayer> _longPressTipsNode;
    std::function<void()> _tipsDone;
};

}   // namespace building

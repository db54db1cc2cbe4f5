#pragma once

#include "engine/base/Single.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

// For the game's makers: a button over everything that opens a panel with facts about the device, in which they set the
// player's name, stars, level and task. Players never see it; a host shows it on request.
class DebugFeatureUIController : public engine::Singleton<DebugFeatureUIController> {
public:
    ~DebugFeatureUIController();

    void showDebugFeatureBtn();   // with the frame statistics; once

private:
    using Notification = zyrutils::VorbelNotifyData;

    void _initDebugInfo(const Notification& data);
    void showName(const Notification& data);
    void showStars(const Notification& data);
    void showLevel(const Notification& data);
    void setName(const Notification& data);
    void setStars(const Notification& data);
    void setLevel(const Notification& data);
    void setTask(const Notification& data);
    void close();

    engine::RefPtr<zyrutils::ZUVorbelLayer> _layer;
};

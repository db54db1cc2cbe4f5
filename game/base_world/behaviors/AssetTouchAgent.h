#pragma once

#include "game/base_world/behaviors/TouchValues.h"
#include "game/zyr_utils/agents/ZUBehaviacTree.h"

#include <string>

namespace bworld {

// What a gesture's tree can see and do: it watches the fingers, and when they have made its gesture, it tells the block
// under them. `AssetTouchMgr` answers the questions.
class AssetTouchAgent : public zyrutils::ZUBehaviacTree {
public:
    TouchDetectStatus getDetectStatus() const;
    void setDetectStatus(TouchDetectStatus status);   // INVALID makes the detector idle; FAILURE changes nothing
    bool isHasSuccessDetect() const;

    float getDuration() const;
    int getTouchesNum() const;
    void setBeganTouchLocation();

    // 0 when a place is missing.
    static float getDistance(const Location* a, const Location* b);
    static float getDistanceX(const Location* a, const Location* b);
    static float getDistanceY(const Location* a, const Location* b);

    bool isHasDetectReceiver() const;
    // The block hears it under the name of this kind of gesture, whatever `name` is.
    void sendTouchEvent(const std::string& name, kAssetTouchEvent event, const Location* location) const;

    const behaviac::ClassLayer& GetHierarchyInfo() const override;

    std::string actionType;   // "TouchBegan", "TouchMove" or "TouchEnd"; empty while the detector is idle
    int detectType = 0;
    Location* beganTouchLocation_ = &_began;
    Location* touchLocation = nullptr;   // the detector's

private:
    Location _began;
};

}   // namespace bworld

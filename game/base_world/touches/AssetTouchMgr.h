#pragma once

#include "engine/base/Single.h"
#include "game/base_world/map/MapInterfaces.h"
#include "game/base_world/touches/AssetTouchDetect.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace bworld {

// Turns fingers on the map into taps and long presses on things.
//
// A gesture lasts from the first finger down until every detector is idle again. What counts as which gesture is told
// by the detectors' trees; this class feeds them, answers their questions, and hands their verdict to a block.
class AssetTouchMgr : public BlockLayerTouchDelegate, public engine::Singleton<AssetTouchMgr> {
public:
    ~AssetTouchMgr() override;

    // The first detector of a type stays. Nothing is added when the tree can't be read.
    void addAssetTouchDetect(const std::string& treeName, int type);
    void setDelegate(AssetTouchMgrDelegate* delegate) { _delegate = delegate; }   // not ours
    AssetTouchMgrDelegate* getDelegate() const { return _delegate; }
    void forgetReceiver(const AssetTouchReceiver* receiver);   // before it ends

    void onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchMove(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchEnd(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchesLost() override;   // the gesture under way reaches nobody

    // --- For the detectors' trees ---
    float getDuration() const { return _duration; }   // seconds since the first finger came down
    int getTouchesNum() const { return int(_fingers.size()); }
    // Whether a block at that place accepts the gesture. It becomes the receiver; without one the last stays.
    bool isHasDetectReceiver(int type, engine::Vec2 position);
    bool isHasSuccessDetect(int type) const;   // whether one of another type has won
    void handleTouchEvent(int type, engine::Vec2 position, kAssetTouchEvent event);   // to the receiver
    AssetTouchDetect* getAssetTouchDetect(int type) const;                            // null when unknown
    void setAssetTouchDetectStatus(int type, AssetTouchDetect::kDetectStatus status);

private:
    static std::string _getEventName(int type);
    void _update(float seconds);
    void _resetVar();

    std::map<int, std::unique_ptr<AssetTouchDetect>> _detectors;
    std::vector<int> _fingers;   // ids of those that are down
    AssetTouchMgrDelegate* _delegate = nullptr;
    AssetTouchReceiver* _receiver = nullptr;
    float _duration = 0;
    bool _isLost = false;
};

}   // namespace bworld

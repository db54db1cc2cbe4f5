#include "game/base_world/touches/AssetTouchDetect.h"

#include "engine/events/Touch.h"
#include "game/base_world/behaviors/AssetTouchAgent.h"

namespace bworld {

std::unique_ptr<AssetTouchDetect> AssetTouchDetect::create(const std::string& treeName, kDetectType type) {
    auto detector = std::make_unique<AssetTouchDetect>();
    return detector->init(treeName, type) ? std::move(detector) : nullptr;
}

AssetTouchDetect::AssetTouchDetect() : _agent(behaviac::Agent::Create<AssetTouchAgent>()) {}
AssetTouchDetect::~AssetTouchDetect() = default;

bool AssetTouchDetect::init(const std::string& treeName, kDetectType type) {
    _type = type;
    _agent->detectType = type;
    return _agent->loadBt(treeName);
}

void AssetTouchDetect::setDetectStatus(kDetectStatus status) {
    _status = status;
    if (status == kDetectIdle) _agent->actionType.clear();
}

void AssetTouchDetect::runDetect() {
    _agent->runBehaviacTree();
}

void AssetTouchDetect::_setAgentData(const char* actionType, const engine::Touch* touch) {
    _touchLocation = {touch->getLocation().x, touch->getLocation().y};
    _agent->actionType = actionType;
    _agent->touchLocation = &_touchLocation;
}

}   // namespace bworld

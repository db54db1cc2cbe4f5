/*
 * Describes the home world's two agents and the values they use to the tree kit, so that tree
 * files can reach them by name. addMetaToZyrLader itself only hands three functions to the loader:
 * one describes members and methods, one registers the types, and one takes them out again. The
 * type names are shared by the three, so that what is registered is also what is removed.
 */
#include "game/base_world/behaviors/BaseWorldBtLoader.h"

#include "game/base_world/behaviors/AssetAgent.h"
#include "game/base_world/behaviors/AssetTouchAgent.h"
#include "game/zyream/script/ZyrBehaviorLoader.h"
#include "kits/behaviac/AgentMeta.h"

namespace behaviac {

using namespace bworld;

namespace {

// The kit knows the types by these texts, namespace included; the compiler doesn't check them
// against the C++ names.
constexpr const char* kLocationType = "bworld::Location";
constexpr const char* kBlockAgentType = "bworld::AssetAgent";
constexpr const char* kGestureAgentType = "bworld::AssetTouchAgent";
constexpr const char* kStatusType = "bworld::TouchDetectStatus";
constexpr const char* kEventType = "bworld::kAssetTouchEvent";

}   // namespace

void BaseWorldBtLoader::addMetaToZyrLader() {
    ZyrBehaviorLoader::getInstance()->addAgentMeta(createMeta, registerMeta, unRegisterMeta);
}

void BaseWorldBtLoader::createMeta() {
    // Text and member pointer are paired by hand, so renaming a C++ member alone leaves the name
    // that trees use as it was.
    AgentMeta::describe<Location>(kLocationType, 3389867941u)
        .RegisterMemberProperty("x", &Location::x)
        .RegisterMemberProperty("y", &Location::y);

    // setBlock isn't offered, so a tree can't turn its agent to another block by name. touchPos
    // goes in as a pointer, and a tree that reads it sees the block's own place, not a copy.
    AgentMeta::describe<AssetAgent>(kBlockAgentType, 884816708u)
        .RegisterMemberProperty("actionType", &AssetAgent::actionType)
        .RegisterMemberProperty("assetTouchEvent", &AssetAgent::assetTouchEvent)
        .RegisterMemberProperty("touchPos", &AssetAgent::touchPos)
        .RegisterMethod("event_interrupt", &AssetAgent::event_interrupt)
        .RegisterMethod("forwardToObject", &AssetAgent::forwardToObject)
        .RegisterMethod("setAcceptTouchType", &AssetAgent::setAcceptTouchType);

    // beganTouchLocation_ is a pointer that a tree may set, which is why setBeganTouchLocation
    // first points it back at the agent's own place.
    AgentMeta::describe<AssetTouchAgent>(kGestureAgentType, 473373085u)
        .RegisterMemberProperty("actionType", &AssetTouchAgent::actionType)
        .RegisterMemberProperty("beganTouchLocation_", &AssetTouchAgent::beganTouchLocation_)
        .RegisterMemberProperty("detectType", &AssetTouchAgent::detectType)
        .RegisterMemberProperty("touchLocation", &AssetTouchAgent::touchLocation)
        .RegisterMethod("getDetectStatus", &AssetTouchAgent::getDetectStatus)
        .RegisterMethod("getDistance", &AssetTouchAgent::getDistance)
        .RegisterMethod("getDistanceX", &AssetTouchAgent::getDistanceX)
        .RegisterMethod("getDistanceY", &AssetTouchAgent::getDistanceY)
        .RegisterMethod("getDuration", &AssetTouchAgent::getDuration)
        .RegisterMethod("getTouchesNum", &AssetTouchAgent::getTouchesNum)
        .RegisterMethod("isHasDetectReceiver", &AssetTouchAgent::isHasDetectReceiver)
        .RegisterMethod("isHasSuccessDetect", &AssetTouchAgent::isHasSuccessDetect)
        .RegisterMethod("sendTouchEvent", &AssetTouchAgent::sendTouchEvent)
        .RegisterMethod("setBeganTouchLocation", &AssetTouchAgent::setBeganTouchLocation)
        .RegisterMethod("setDetectStatus", &AssetTouchAgent::setDetectStatus);
}

void BaseWorldBtLoader::registerMeta() {
    AgentMeta::Register<AssetAgent>(kBlockAgentType);
    AgentMeta::Register<AssetTouchAgent>(kGestureAgentType);
    // Enums are registered with a name for each value, so that RUNNING stands for 1. A new
    // enumerator has to be added here too before it is known by name.
    AgentMeta::Register<TouchDetectStatus>(kStatusType, {{"INVALID", TouchDetectStatus::INVALID},
                                                         {"RUNNING", TouchDetectStatus::RUNNING},
                                                         {"SUCCESS", TouchDetectStatus::SUCCESS},
                                                         {"FAILURE", TouchDetectStatus::FAILURE}});
    AgentMeta::Register<kAssetTouchEvent>(kEventType, {{"AssetTouchEvent_INVALID", AssetTouchEvent_INVALID},
                                                       {"AssetTouchEvent_SUCCESS", AssetTouchEvent_SUCCESS},
                                                       {"AssetTouchEvent_BREAK", AssetTouchEvent_BREAK},
                                                       {"AssetTouchEvent_END", AssetTouchEvent_END}});
    AgentMeta::Register<Location>(kLocationType);
}

void BaseWorldBtLoader::unRegisterMeta() {
    // Strings rather than char pointers, since the names are joined with + below. Each type goes
    // under two names, bworld::Location for one also as a vector of it, so the five make ten
    // removals.
    for (const std::string type : {kBlockAgentType, kGestureAgentType, kStatusType, kEventType, kLocationType}) {
        AgentMeta::RemoveTypeCreator(type);
        AgentMeta::RemoveTypeCreator("vector<" + type + ">");
    }
}

}   // namespace behaviac

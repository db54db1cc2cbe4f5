/*
 * Makes BuildingAgent and its helper types known to behaviac, so that behavior trees can reach
 * members by name. addMetaToZyrLader hands three callbacks to the behavior loader: createMeta
 * describes properties and methods, registerMeta registers the types, and unRegisterMeta removes
 * the building types again. The callbacks share no state but the type names below.
 */
#include "game/building/BuildingBtLoader.h"

#include "game/building/BuildingNames.h"
#include "game/building/objects/BuildingAgent.h"
#include "game/zyream/script/ZyrBehaviorLoader.h"
#include "kits/behaviac/AgentMeta.h"

using building::BuildingAgent;
using building::Location;

namespace behaviac {

namespace {

// Shared by the callbacks, so that a type is removed under the very name it was registered with.
constexpr const char* kAgent = "building::BuildingAgent";
constexpr const char* kTouchEvent = "building::kAssetTouchEvent";
constexpr const char* kLocation = "building::Location";

// Stands for what has only a name and a parameter.
void ignore(const std::string&) {}

}   // namespace

void BuildingBtLoader::addMetaToZyrLader() {
    // All three callbacks have the same signature, so the compiler wouldn't notice if two were
    // swapped.
    ZyrBehaviorLoader::getInstance()->addAgentMeta(createMeta, registerMeta, unRegisterMeta);
}

// The quoted names are what trees use. A C++ member can be renamed freely as long as its text
// stays; a changed text breaks the trees that mention it.
void BuildingBtLoader::createMeta() {
    AgentMeta::describe<Location>(kLocation, 125668787)
        .RegisterMemberProperty("x", &Location::x)
        .RegisterMemberProperty("y", &Location::y);

    // The interrupt event and "interruptAct" are bound to the empty function: trees can refer to
    // them and pass a string, but calling them does nothing. The event's name comes from
    // BuildingNames.h, so it stays the same as for other users of that constant.
    AgentMeta::describe<BuildingAgent>(kAgent, 1384365973)
        .RegisterMemberProperty("actionType", &BuildingAgent::actionType)
        .RegisterMemberProperty("assetTouchEvent", &BuildingAgent::assetTouchEvent)
        .RegisterMemberProperty("isWaitingSignal", &BuildingAgent::isWaitingSignal)
        .RegisterMemberProperty("param", &BuildingAgent::param)
        .RegisterMemberProperty("subtreeName", &BuildingAgent::subtreeName)
        .RegisterMemberProperty("taskEventName", &BuildingAgent::taskEventName)
        .RegisterMemberProperty("touchLocation", &BuildingAgent::touchLocation)
        .RegisterMethod("canResponseFsmEvent", &BuildingAgent::canResponseFsmEvent)
        .RegisterMethod("changeStyleArrowAct", &BuildingAgent::changeStyleArrowAct)
        .RegisterMethod(building::interrupt::kEvent, &ignore)
        .RegisterMethod("interruptAct", &ignore)
        .RegisterMethod("openCustomSubtree", &BuildingAgent::openCustomSubtree)
        .RegisterMethod("popSelectLayerAct", &BuildingAgent::popSelectLayerAct)
        .RegisterMethod("rollbackObjectData", &BuildingAgent::rollbackObjectData)
        .RegisterMethod("saveObjectData", &BuildingAgent::saveObjectData)
        .RegisterMethod("sendEventToFsm", &BuildingAgent::sendEventToFsm)
        .RegisterMethod("sendEventToFsmQuick", &BuildingAgent::sendEventToFsmQuick);
}

void BuildingBtLoader::registerMeta() {
    AgentMeta::Register<Agent>("behaviac::Agent");
    AgentMeta::Register<BuildingAgent>(kAgent);
    // An enum needs its values listed by name, since C++ can't supply these texts itself. A new
    // value of kAssetTouchEvent has to be added here before trees can name it.
    AgentMeta::Register<building::kAssetTouchEvent>(kTouchEvent,
                                                    {{"AssetTouchEvent_INVALID", building::AssetTouchEvent_INVALID},
                                                     {"AssetTouchEvent_SUCCESS", building::AssetTouchEvent_SUCCESS},
                                                     {"AssetTouchEvent_BREAK", building::AssetTouchEvent_BREAK},
                                                     {"AssetTouchEvent_END", building::AssetTouchEvent_END}});
    AgentMeta::Register<Location>(kLocation);
}

void BuildingBtLoader::unRegisterMeta() {
    // The loop variable is a std::string because the concatenation below wouldn't compile with
    // plain character pointers. Each type goes under two names, for example "building::Location"
    // and "vector<building::Location>".
    for (const std::string type : {kAgent, kTouchEvent, kLocation}) {
        AgentMeta::RemoveTypeCreator(type);
        AgentMeta::RemoveTypeCreator("vector<" + type + ">");
    }
}

}   // namespace behaviac

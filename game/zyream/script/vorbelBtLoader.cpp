/*
 * Publishes the fields and methods of ZyrBehaviacTree to the tree kit under their C++ names.
 * addMetaToZyrLader() only hands three functions to ZyrBehaviorLoader, which decides when they
 * run: createMeta() describes the class, registerMeta() then makes it a type of values, and
 * unRegisterMeta() takes the types away again. The type names are plain strings that have to agree
 * between these functions.
 */
#include "game/zyream/script/vorbelBtLoader.h"

#include "game/zyream/script/ZyrBehaviacTree.h"
#include "game/zyream/script/ZyrBehaviorLoader.h"
#include "kits/behaviac/AgentMeta.h"

namespace behaviac {

// May be called repeatedly, because the loader skips a `create` function that it already has. If
// the loader has loaded before the first call, createMeta() and registerMeta() run within that
// call.
void vorbelBtLoader::addMetaToZyrLader() {
    ZyrBehaviorLoader::getInstance()->addAgentMeta(createMeta, registerMeta, unRegisterMeta);
}

// Trees know fields and methods by their names in the class.
void vorbelBtLoader::createMeta() {
    using zyr::ZyrBehaviacTree;
    // Held by reference, so that the entries below land in the description that describe()
    // returned and not in a copy.
    AgentMeta& meta = AgentMeta::describe<ZyrBehaviacTree>("zyr::ZyrBehaviacTree", 0);
// The text and the member pointer come from the same word, so they can't drift apart: a misspelt
// member doesn't compile. Renaming a member also changes the name that trees have to use.
#define PROPERTY(name) meta.RegisterMemberProperty(#name, &ZyrBehaviacTree::name)
// METHOD(showNode), for example, becomes meta.RegisterMethod("showNode",
// &ZyrBehaviacTree::showNode).
#define METHOD(name) meta.RegisterMethod(#name, &ZyrBehaviacTree::name)

    // Fields are registered by pointer to the member, not by value, so no tree object has to exist
    // yet.
    PROPERTY(temporaryVariablesBool);
    PROPERTY(temporaryVariablesFloat);
    PROPERTY(temporaryVariablesInt);
    PROPERTY(temporaryVariablesString);
    PROPERTY(videoIsSuccess);

    METHOD(getTreeState);
    METHOD(getTimeLineState);
    METHOD(getSubzyrTimeLineState);
    METHOD(getNodeAnimState);
    METHOD(getNotifyDevelopmentState);
    METHOD(getInterstitialAdsState);
    METHOD(getRewardVideoAdsState);
    METHOD(getLoopState);
    METHOD(getSubZyrTreeState);

    METHOD(storageTemporaryVariables);
    METHOD(storageTemporaryVariablesString);
    METHOD(getLocalTreeFloat);
    METHOD(getLocalTreeString);
    METHOD(getFunBoolVar);
    METHOD(getFunStringVar);
    METHOD(addFunLocalBoolToMap);
    METHOD(addFunLocalStringToMap);
    METHOD(clearFunLocalMap);

    METHOD(getCoderFloat);
    METHOD(getCoderString);
    METHOD(setCoderDataVar);
    METHOD(getCustomFloat);
    METHOD(getCustomString);
    METHOD(setCustomDataVar);
    METHOD(addCustomDataVar);
    METHOD(getGlobalFloat);
    METHOD(getGlobalString);
    METHOD(setGlobalDataVar);

    METHOD(globalListVarAdd);
    METHOD(globalListVarCount);
    METHOD(globalListVarDeleteAll);
    METHOD(globalListVarDeleteOne);
    METHOD(globalListVarFindValueID);
    METHOD(globalListVarHasValue);
    METHOD(globalListVarIndexValue);
    METHOD(globalListVarInsertBefore);
    METHOD(globalListVarReplace);

    // Variants such as showNode and showZyrNode are methods of their own, each with its own entry.
    // A new variant needs its line here too, as nothing is derived from the entry of its sibling.
    METHOD(showNode);
    METHOD(hiddenNode);
    METHOD(showZyrNode);
    METHOD(hiddenZyrNode);
    METHOD(showSelf);
    METHOD(hiddenSelf);
    METHOD(isHiddenNode);
    METHOD(isHiddenZyrNode);
    METHOD(nodeGetPosX);
    METHOD(nodeGetPosY);
    METHOD(sceneNodeGetPosX);
    METHOD(sceneNodeGetPosY);
    METHOD(nodeGetGlobalPosX);
    METHOD(nodeGetGlobalPosY);
    METHOD(sceneNodeGetGlobalPosX);
    METHOD(sceneNodeGetGlobalPosY);
    METHOD(nodeSetPos);
    METHOD(sceneNodeSetPos);
    METHOD(setNodeScale);
    METHOD(setSubzyrNodeScale);
    METHOD(setNodeRotation);
    METHOD(setSubzyrNodeRotation);
    METHOD(setButtonEnable);
    METHOD(setSubzyrButtonEnable);
    METHOD(setLabelTitle);
    METHOD(setSceneLabelTitle);
    METHOD(zyrProgressBar);
    METHOD(sceneProgressBar);
    METHOD(setSpriteImage);
    METHOD(setSubzyrSpriteImage);
    METHOD(setSpritePlist);
    METHOD(setSubzyrSpritePlist);

    METHOD(playTimeLine);
    METHOD(playTimeLineWait);
    METHOD(playTimeLineWithCallBack);
    METHOD(playSubzyrTimeLine);
    METHOD(playSubzyrTimeLineWait);
    METHOD(playSubzyrTimeLineWithCallBack);
    METHOD(stopTimeLine);
    METHOD(stopSubzyrTimeLine);
    METHOD(nodeSetAnimAction);
    METHOD(nodeSetAnimActionWithCallBack);
    METHOD(nodeSetAnimWaitAction);

    METHOD(notifyDevelopment);
    METHOD(notifyDevelopmentWait);
    METHOD(notifyDevelopmentWithParam);
    METHOD(notifyDevelopmentWithParamWait);
    METHOD(notifyDevelopmentWithParamAndNode);
    METHOD(notifyDevelopmentWithParamAndNodeWait);
    METHOD(notifyDevelopmentWithParamAndSubzyrNode);
    METHOD(notifyDevelopmentWithParamAndSubzyrNodeWait);

    METHOD(customFunc);
    METHOD(zyrCustomFunc);
    METHOD(startLoop);
    METHOD(getLoopTimes);
    METHOD(onLoopEnd);
    METHOD(messageSend);
    METHOD(showInterstitialAds);
    METHOD(showRewardVideoAds);
    METHOD(rewardVideoIsLoad);
    METHOD(playWiseSound);

    METHOD(floatToString);
    METHOD(floatFormat);
    METHOD(stringToFloat);
    METHOD(numberOperator);
    METHOD(numModOperator);
    METHOD(numRandOperator);
    METHOD(randOperator);
    METHOD(stringEqual);
    METHOD(findSubString);
    METHOD(stringLen);
    METHOD(stringLink);
    METHOD(stringLinkMoreOperator);

#undef METHOD
#undef PROPERTY
}

// Runs after createMeta(), both from load() and when the kind is added late.
void vorbelBtLoader::registerMeta() {
    AgentMeta::Register<Agent>("behaviac::Agent");
    AgentMeta::Register<zyr::ZyrBehaviacTree>("zyr::ZyrBehaviacTree");
}

// Removal goes by name, and the vector forms are listed beside the plain ones, although
// registerMeta() passes only the plain names.
void vorbelBtLoader::unRegisterMeta() {
    for (const char* type :
         {"behaviac::Agent", "vector<behaviac::Agent>", "zyr::ZyrBehaviacTree", "vector<zyr::ZyrBehaviacTree>"})
        AgentMeta::RemoveTypeCreator(type);
}

}   // namespace behaviac

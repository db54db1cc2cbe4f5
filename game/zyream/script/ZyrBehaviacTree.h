#pragma once

#include "engine/base/RefPtr.h"
#include "engine/math/Vec.h"
#include "game/zyream/script/VorbelErrorInfo.h"
#include "game/zyream/script/waiters/WaitableStateBase.h"
#include "kits/behaviac/Agent.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class Node;
}

namespace zyream {
class LoopWaiter;
class VorbelZyrManager;
struct Flight;
struct TreeStart;
}   // namespace zyream

// Follows scripts step by step; nothing but a debugger needs it.
class VorbelTreeDebugDelegate {
public:
    virtual ~VorbelTreeDebugDelegate() = default;
    virtual void onTreeRunStart(const std::string& tree) = 0;
    virtual void onTreeRunEnd(const std::string& tree, int status, const std::map<std::string, std::string>& data) = 0;
    virtual void onTreeStep(const std::string& tree, const std::string& blockId) = 0;
    virtual void onTreeError(const std::string& json) = 0;   // "treeName", "blockId", "errorType", "errorDes"
};

namespace zyr {

class ZyrBehaviacTreeDelegate;

// One run of a script, from the trigger to its last step, and everything that its steps can do.
//
// A step never fails for want of a node, a variable or a sound: it does less, tells the debugger and the run goes on.
// Waiting is a pair: a step that starts the wait and a query that asks for it until it has ended. There is one wait at
// a time; a new one takes the place of the old.
//
// The steps are called by tree files. What their parameters mean:
//   block           the step's id in the editor, for the debugger
//   key             a node of the tree's own scene file, by its node key
//   path            a scene file embedded in it; a key or timeline beside it belongs to that file
//   ...Var          the name of a local number or text, whose value is meant
//   tree, callback  a tree file
class ZyrBehaviacTree : public behaviac::Agent {
public:
    using Text = const std::string&;
    using Status = behaviac::EBTStatus;

    ~ZyrBehaviacTree() override;
    const behaviac::ClassLayer& GetHierarchyInfo() const override;

    // Scratch space for trees.
    bool temporaryVariablesBool = false;
    float temporaryVariablesFloat = 0;
    int temporaryVariablesInt = 0;
    std::string temporaryVariablesString;
    // Whether the last rewarded video was watched.
    bool videoIsSuccess = false;

    // --- For its manager ---
    void prepare(zyream::VorbelZyrManager* manager, Text name, const std::map<std::string, bool>& bools,
                 const std::map<std::string, std::string>& texts, VorbelTreeDebugDelegate* debugDelegate);
    void runBehaviacTree();   // does the first steps
    void update();
    void end();   // destroys it
    // Trees start each other inside their steps; some do so without end, by mistake. Asked before each start.
    static bool isNestedWithoutEnd();

    // --- For waits ---
    zyream::VorbelZyrManager* getManager() const { return _manager; }
    Text getTreeName() const { return _treeName; }
    void updateBySubTree();   // goes on at once if the tree has asked for its wait
    void setLoopWaiter(zyream::LoopWaiter* loop);
    // Told when the run ends, in the order added; not kept.
    void addZyrBehaviacTreeDelegate(ZyrBehaviacTreeDelegate* delegate);
    void removeZyrBehaviacTreeDelegate(ZyrBehaviacTreeDelegate* delegate);
    void removeAllZyrBehaviacTreeDelegate() { _delegates.clear(); }

    // --- What the tree waits for: all of these ask the one wait there is. Without any it is over ---
    Status getTreeState();
    Status getTimeLineState(Text);
    Status getSubzyrTimeLineState(Text, Text) { return getWaitableState(); }
    Status getNodeAnimState(Text, Text) { return getWaitableState(); }
    Status getNotifyDevelopmentState(Text) { return getWaitableState(); }
    Status getInterstitialAdsState(Text) { return getWaitableState(); }
    Status getRewardVideoAdsState(Text);
    Status getLoopState(Text) { return getWaitableState(); }
    Status getSubZyrTreeState(Text) { return getWaitableState(); }

    // --- Variables of this run, and the parameters that it was started with ---
    void storageTemporaryVariables(Text name, float value) { _localFloats[name] = value; }
    void storageTemporaryVariablesString(Text name, Text value) { _localTexts[name] = value; }
    float getLocalTreeFloat(Text name);
    std::string getLocalTreeString(Text name);
    bool getFunBoolVar(Text name);
    std::string getFunStringVar(Text name);

    // Parameters for the trees and loops that it starts from now on.
    void addFunLocalBoolToMap(Text name, bool value) { _nextBools[name] = value; }
    void addFunLocalStringToMap(Text name, Text value) { _nextTexts[name] = value; }
    void clearFunLocalMap();

    // --- Variables of game code, of the scene file and of the whole game ---
    float getCoderFloat(Text name);
    std::string getCoderString(Text name);
    void setCoderDataVar(Text block, Text name, Text value);
    float getCustomFloat(Text name);
    std::string getCustomString(Text name);
    void setCustomDataVar(Text block, Text name, Text value);
    void addCustomDataVar(Text block, Text name, float amount);   // keeps six decimals
    float getGlobalFloat(Text name);
    std::string getGlobalString(Text name);
    void setGlobalDataVar(Text block, Text name, Text value);

    // --- Lists of the scene file ---
    void globalListVarAdd(Text block, Text list, Text value);
    float globalListVarCount(Text list);
    void globalListVarDeleteAll(Text block, Text list);
    void globalListVarDeleteOne(Text block, Text list, int index);
    float globalListVarFindValueID(Text list, Text value);
    bool globalListVarHasValue(Text list, Text value);
    std::string globalListVarIndexValue(Text list, int index);
    void globalListVarInsertBefore(Text block, Text list, int index, Text value);
    void globalListVarReplace(Text block, Text list, int index, Text value);

    // --- Nodes ---
    void showNode(Text block, Text key);
    void hiddenNode(Text block, Text key);
    void showZyrNode(Text block, Text path, Text key);
    void hiddenZyrNode(Text block, Text path, Text key);
    void showSelf(Text block);
    void hiddenSelf(Text block);
    bool isHiddenNode(Text key);
    bool isHiddenZyrNode(Text path, Text key);

    float nodeGetPosX(Text key);
    float nodeGetPosY(Text key);
    float sceneNodeGetPosX(Text path, Text key);
    float sceneNodeGetPosY(Text path, Text key);
    float nodeGetGlobalPosX(Text key);
    float nodeGetGlobalPosY(Text key);
    float sceneNodeGetGlobalPosX(Text path, Text key);
    float sceneNodeGetGlobalPosY(Text path, Text key);

    void nodeSetPos(Text block, Text key, Text xVar, Text yVar);
    void sceneNodeSetPos(Text block, Text path, Text key, Text xVar, Text yVar);
    void setNodeScale(Text block, Text key, Text xVar, Text yVar);
    void setSubzyrNodeScale(Text block, Text path, Text key, Text xVar, Text yVar);
    void setNodeRotation(Text block, Text key, float degrees);
    void setSubzyrNodeRotation(Text block, Text path, Text key, float degrees);

    void setButtonEnable(Text block, Text key, bool enabled);
    void setSubzyrButtonEnable(Text block, Text path, Text key, bool enabled);
    void setLabelTitle(Text block, Text key, Text text);
    void setSceneLabelTitle(Text block, Text path, Text key, Text text);
    void zyrProgressBar(Text block, Text key, float percentage);
    void sceneProgressBar(Text block, Text path, Text key, float percentage);
    void setSpriteImage(Text block, Text key, Text imageVar);
    void setSubzyrSpriteImage(Text block, Text path, Text key, Text imageVar);
    void setSpritePlist(Text block, Text key, Text sheetVar, Text frameVar);
    void setSubzyrSpritePlist(Text block, Text path, Text key, Text sheetVar, Text frameVar);

    // --- Timelines, by their id in decimal, and flights of nodes between two places on the screen ---
    void playTimeLine(Text block, Text id);
    void playTimeLineWait(Text block, Text id);
    void playTimeLineWithCallBack(Text block, Text id, Text callback);
    void playSubzyrTimeLine(Text block, Text path, Text id);
    void playSubzyrTimeLineWait(Text block, Text path, Text id);
    void playSubzyrTimeLineWithCallBack(Text block, Text path, Text id, Text callback);
    void stopTimeLine(Text block);
    void stopSubzyrTimeLine(Text block, Text path);
    void nodeSetAnimAction(Text block, Text key, Text file, Text x1Var, Text y1Var, Text x2Var, Text y2Var);
    void nodeSetAnimActionWithCallBack(Text block, Text key, Text file, Text callback, Text x1Var, Text y1Var,
                                       Text x2Var, Text y2Var);
    void nodeSetAnimWaitAction(Text block, Text key, Text file, Text x1Var, Text y1Var, Text x2Var, Text y2Var);

    // --- Notifications to game code ---
    void notifyDevelopment(Text block, Text nameVar);
    void notifyDevelopmentWait(Text block, Text nameVar);
    void notifyDevelopmentWithParam(Text block, Text nameVar, Text paramVar);
    void notifyDevelopmentWithParamWait(Text block, Text nameVar, Text paramVar);
    void notifyDevelopmentWithParamAndNode(Text block, Text nameVar, Text paramVar, Text key);
    void notifyDevelopmentWithParamAndNodeWait(Text block, Text nameVar, Text paramVar, Text key);
    void notifyDevelopmentWithParamAndSubzyrNode(Text block, Text nameVar, Text paramVar, Text path, Text key);
    void notifyDevelopmentWithParamAndSubzyrNodeWait(Text block, Text nameVar, Text paramVar, Text path, Text key);

    // --- Other trees, messages, ads and sounds ---
    void customFunc(Text block, Text tree);
    void zyrCustomFunc(Text block, Text path, Text tree);
    void startLoop(Text tree);
    float getLoopTimes();   // in a loop's body: which pass this is, from 1
    void onLoopEnd();
    void messageSend(Text block, Text key, Text valueVar);
    void showInterstitialAds(Text block, Text page);
    void showRewardVideoAds(Text block, Text page);
    bool rewardVideoIsLoad(Text page);
    void playWiseSound(Text block, Text bankVar, Text eventVar);

    // --- Numbers and texts ---
    std::string floatToString(float value);   // six decimals
    std::string floatFormat(float value, int decimals);
    float stringToFloat(Text text);
    float numberOperator(Text numberVar, int function);
    float numModOperator(Text dividendVar, Text divisorVar);
    std::string numRandOperator(Text numberVar);   // rounds
    float randOperator(Text firstVar, Text secondVar);
    bool stringEqual(Text firstVar, Text secondVar);
    bool findSubString(Text textVar, Text partVar);
    float stringLen(Text textVar);
    std::string stringLink(Text firstVar, Text secondVar);
    std::string stringLinkMoreOperator(Text aVar, Text bVar, Text cVar, Text dVar, Text eVar);

private:
    void onTreeStepStart(Text block);
    void processError(Text block, const VorbelErrorInfo& error);
    // One step that may have no effect; the debugger hears of both.
    template <class F> void step(Text block, F act) {
        onTreeStepStart(block);
        VorbelErrorInfo error;
        act(error);
        processError(block, error);
    }
    // What `ask` answers, with its error reported.
    template <class F> auto ask(F ask) {
        VorbelErrorInfo error;
        auto answer = ask(error);
        processError("", error);
        return answer;
    }

    Status getWaitableState();
    void setWaitableStateBase(engine::RefPtr<zyream::WaitableStateBase> waiter);
    // Holds the new wait, then starts it.
    void startWait(Text block, zyream::WaitableStateBase* waiter, VorbelErrorInfo error = {});

    // Null when missing. Without a path the node is one of the tree's own file.
    engine::Node* findNode(const std::string* path, Text key, VorbelErrorInfo& error);
    template <class F> void change(Text block, const std::string* path, Text key, F change);
    template <class F> auto look(const std::string* path, Text key, F look);
    engine::Vec2 pointOf(Text xVar, Text yVar);
    void place(Text block, const std::string* path, Text key, Text xVar, Text yVar);
    void scale(Text block, const std::string* path, Text key, Text xVar, Text yVar);
    void notify(Text block, bool isWait, Text nameVar, const std::string* paramVar = nullptr,
                const std::string* key = nullptr, const std::string* path = nullptr);
    zyream::Flight flight(Text file, Text x1Var, Text y1Var, Text x2Var, Text y2Var);
    zyream::TreeStart startOf(Text tree) const;

    engine::WeakPtr<zyream::VorbelZyrManager> _manager;   // alive during each step
    std::string _treeName;
    VorbelTreeDebugDelegate* _debugDelegate = nullptr;
    bool _isRunning = false;

    engine::RefPtr<zyream::WaitableStateBase> _waiter;
    bool _isWaitPolled = false;   // a query has seen the wait
    engine::WeakPtr<zyream::LoopWaiter> _loopWaiter;
    std::vector<engine::WeakPtr<ZyrBehaviacTreeDelegate>> _delegates;

    std::map<std::string, float> _localFloats;
    std::map<std::string, std::string> _localTexts;
    std::map<std::string, bool> _bools, _nextBools;
    std::map<std::string, std::string> _texts, _nextTexts;
};

}   // namespace zyr

#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Value.h"
#include "engine/events/Events.h"
#include "engine/nodes/Node.h"
#include "game/zyream/reader/WeakDelegate.h"
#include "game/zyream/script/NotifyDevelopmentDelegate.h"
#include "game/zyream/script/VorbelVariables.h"
#include "game/zyream/script/waiters/AsyncWaiter.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"
#include "kits/behaviac/Agent.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

class VorbelTreeDebugDelegate;

namespace engine {
class Control;
}

namespace zyr {
class ZyrBehaviacTree;
}

namespace zyream {

class LoopWaiter;

// The scripts of one scene file: which tree answers which trigger, and what the trees can reach.
//
// A tapped button, a message from any scene or a call by game code starts a new tree, whose first steps are done inside
// the call. Trees that wait go on while the file's root is on stage. Any step may close the scene: what is under way is
// then done up to the next wait, and no further.
class VorbelZyrManager : public engine::Ref, public AsyncWaiterContainer, public VorbelVariables {
public:
    using BoolParameters = std::map<std::string, bool>;
    using TextParameters = std::map<std::string, std::string>;

    VorbelZyrManager();
    ~VorbelZyrManager() override;

    // --- For game code ---
    // The name of the started run; "" when the file has no such function or its tree can't be read.
    std::string runBehaviacWhitFunName(const std::string& function, const BoolParameters& bools = {},
                                       const TextParameters& texts = {});
    // Hears the scripts' notifications. Not kept; one that is a Ref may end first.
    void setNotifyDelegate(NotifyDevelopmentDelegate* delegate) { _notifyDelegate = delegate; }
    NotifyDevelopmentDelegate* getNotifyDelegate() const { return _notifyDelegate.get(); }
    void setDebugDelegate(VorbelTreeDebugDelegate* delegate) { _debugDelegate = delegate; }

    // --- Filled by the reader, in this order ---
    void setZYRAnimationManager(ZYRAnimationManager* manager) { _animationManager = manager; }
    ZYRAnimationManager* getZYRAnimationManager() const { return _animationManager; }

    // "btn", "msg" or "func" → trigger → tree file.
    using TreeMap = std::map<std::string, std::map<std::string, std::string>>;
    void setTreeMap(TreeMap trees) { _treeMap = std::move(trees); }
    const TreeMap& getTreeMap() const { return _treeMap; }
    // Function → "boolKeys" or "stringKeys" → the parameters that its tree expects; for tools, calls may bring any.
    using FuncParamKeys = std::map<std::string, std::map<std::string, std::vector<std::string>>>;
    void setFuncParamKeys(FuncParamKeys keys) { _funcParamKeys = std::move(keys); }
    const FuncParamKeys& getFuncParamKeys() const { return _funcParamKeys; }

    // Those that react to this file's buttons too, each with the path under which it knows this file: the files that
    // embed it, and last itself under "".
    using Owners = std::vector<std::pair<std::string, engine::WeakPtr<VorbelZyrManager>>>;
    void setOwners(Owners owners) { _owners = std::move(owners); }
    const Owners& getOwners() const { return _owners; }

    // Not kept.
    void setRootNode(engine::Node* node) { _root = node; }
    engine::Node* getRootNode() const { return _root; }

    // A node with a script name; scripts know it by its key. Controls report their taps from now on.
    bool onAssignZYRVorbelZyrManagerVorbelName(engine::Ref* target, const std::string& name, const std::string& key,
                                               engine::Node* node);
    // The scripts of an embedded file, under a path of node keys: "outer::inner".
    bool onAssignZYRVorbelZyrManagerVorbelPath(engine::Ref* owner, const std::string& path, VorbelZyrManager* manager);
    // When the whole file is read; only for files that have scripts.
    void parseTreeMapAndStartUpdate();

    // --- What scripts and game code reach of the scene ---
    // Whatever is missing or gone gives null or 0, and the reason in the error; a node of another kind stays as it is.
    // The "Subzyr" forms ask the file that is embedded under the path.
    using Text = const std::string&;
    engine::Node* getNodeByKey(Text key, VorbelErrorInfo& error) const;
    engine::Node* getSubzyrNodeByKey(Text path, Text key, VorbelErrorInfo& error) const;
    engine::Control* getControlByKey(Text key, VorbelErrorInfo& error) const;
    engine::Control* getSubzyrControlByKey(Text path, Text key, VorbelErrorInfo& error) const;
    VorbelZyrManager* getVorbelZyrManagerByPath(Text path, VorbelErrorInfo& error) const;
    ZYRAnimationManager* getSubZYRAnimationManager(Text path) const;

    float getNodeGlobalPostionX(Text key, VorbelErrorInfo& error) const;   // in the world
    float getNodeGlobalPostionY(Text key, VorbelErrorInfo& error) const;
    float getSubzyrNodeGlobalPostionX(Text path, Text key, VorbelErrorInfo& error) const;
    float getSubzyrNodeGlobalPostionY(Text path, Text key, VorbelErrorInfo& error) const;

    void showNode(Text key, VorbelErrorInfo& error) const;
    void setLabelTitle(Text key, Text text, VorbelErrorInfo& error) const;
    void setSubzyrLabelTitle(Text path, Text key, Text text, VorbelErrorInfo& error) const;
    void zyrProgressBar(Text key, float percentage, VorbelErrorInfo& error) const;
    void subzyrProgressBar(Text path, Text key, float percentage, VorbelErrorInfo& error) const;
    void setSpriteImage(Text key, Text image, VorbelErrorInfo& error) const;
    void setSubzyrSpriteImage(Text path, Text key, Text image, VorbelErrorInfo& error) const;
    void setSpritePlist(Text key, Text sheet, Text frame, VorbelErrorInfo& error) const;
    void setSubzyrSpritePlist(Text path, Text key, Text sheet, Text frame, VorbelErrorInfo& error) const;

    void playTimeLine(int id);
    void playOneTimeLine(int id, int tag);   // whoever hears its end is told the tag
    void playSubzyrTimeLine(Text path, int id, VorbelErrorInfo& error) const;
    void stopTimeLine();
    void stopSubzyrTimeLine(Text path, VorbelErrorInfo& error) const;
    static std::string getAnimFileKey(Text first, Text second) { return first + second; }
    // Lets the node fly as the file draws it, from one place of the world to another.
    void nodeSetAnimAction(Text key, Text file, engine::Vec2 start, engine::Vec2 end, VorbelErrorInfo& error) const;

    bool rewardVideoIsLoad(Text page) const;
    void playWiseSound(Text bankFile, Text event, VorbelErrorInfo& error) const;

    // To the "msg" trees of all scenes on stage, this one included.
    void messageSend(const std::string& key, const std::string& value);

    // --- Triggers ---
    void onButtonClick(engine::Ref* sender, uint32_t event);
    void runBehaviacWithButtonClick(const std::string& key);
    void runBehaviacWithMsg(const engine::Dict& data);   // "messageKey", "messageValue"

    // --- Trees ---
    // Null when the file can't be read.
    zyr::ZyrBehaviacTree* createBehaviacTree(const std::string& file, const BoolParameters& bools,
                                             const TextParameters& texts);
    // The name of the run, "" when there is none.
    std::string runBehaviacTree(const std::string& file, const BoolParameters& bools = {},
                                const TextParameters& texts = {});
    // A new run under a name of its own. It goes on with the updates, and is destroyed with its end.
    void addBehaviacTree(zyr::ZyrBehaviacTree* tree, const std::string& name) { _newTrees[name] = tree; }
    void removeBehaviacTree(const std::string& name);
    void updateTreeWithName(const std::string& name);   // goes on at once if it has asked for its wait
    void onTreeRunEnd(const std::string& name) { _endedTrees.push_back(name); }
    void update(float seconds);
    // Each call gives the next number: of a run, of a timeline that is played.
    unsigned getTreeIndex() { return ++_treeIndex; }
    int getAnimIndex() { return ++_animIndex; }

    // Loops share a number of passes for each update, so that one without end can't stop the game.
    // False when none is left: the loop is then continued by the next update.
    bool takeLoopPass(LoopWaiter* loop);

private:
    std::string updateTimer() const;
    bool countStart();   // false when this scene has started too many trees in this frame
    void startUpdates();
    const std::string* findTree(const std::string& type, const std::string& trigger) const;

    engine::RefPtr<ZYRAnimationManager> _animationManager;
    engine::WeakPtr<engine::Node> _root;
    TreeMap _treeMap;
    FuncParamKeys _funcParamKeys;
    Owners _owners;
    std::map<std::string, engine::WeakPtr<engine::Node>> _namedNodes;   // also the roots of embedded files, by path
    std::map<uint32_t, std::string> _buttons;                           // the keys of controls, by their serials
    engine::RefMap<std::string, VorbelZyrManager> _subManagers;

    using Trees = std::map<std::string, zyr::ZyrBehaviacTree*>;   // by the names of their runs
    Trees _runningTrees;
    Trees _newTrees;                                    // started since the last update
    std::vector<zyr::ZyrBehaviacTree*> _updatedTrees;   // only its room is kept from one update to the next
    uint32_t _frameOfStarts = 0;
    int _starts = 0;
    std::vector<std::string> _endedTrees;
    engine::RefVector<LoopWaiter> _haltedLoops;
    int _loopPasses = 0;   // since the last update
    unsigned _treeIndex = 0;
    int _animIndex = 0;

    WeakDelegate<NotifyDevelopmentDelegate> _notifyDelegate;
    VorbelTreeDebugDelegate* _debugDelegate = nullptr;
    engine::RefPtr<engine::Listener> _msgListener;
};

}   // namespace zyream

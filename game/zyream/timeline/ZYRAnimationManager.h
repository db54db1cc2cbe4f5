#pragma once

#include "engine/actions/Composites.h"
#include "engine/math/Rect.h"
#include "engine/nodes/Node.h"
#include "engine/textures/SpriteFrames.h"
#include "game/zyream/reader/OwnerInterfaces.h"
#include "game/zyream/reader/Sequences.h"
#include "game/zyream/reader/WeakDelegate.h"

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace zyream {

struct PropertyPlace;

// How a sequence came to its end.
enum class AnimationCompleteType {
    chained,   // at its end; another sequence follows
    ended,     // at its end
    stopped,   // before it
};

// The timelines of one scene file: they make its nodes move, fade, change and sound.
//
// One sequence plays at a time. When it starts, every animated node jumps to its first picture; what the sequence
// doesn't animate goes back to how the file shows it at rest. So each run begins the same, whatever played before.
// Channels and the end follow real time, only the nodes' tracks follow the animation speed.
//
// Who asked for a run hears of its end once: first the callback, then the delegate (the file's root if it is one, else
// the one that was set), then the listener of this run. All of them may start another sequence, stop this one or
// close the screen; the newest wish wins.
//
// A sequence's actions are made at its first run and kept, so a loop begins anew without asking for memory.
//
// The manager rides on the file's root as its user object. It knows the nodes without keeping them.
class ZYRAnimationManager : public engine::Ref {
public:
    using Completed = std::function<void(engine::Node* root, AnimationCompleteType how)>;

    ~ZYRAnimationManager() override;

    // Null unless this node is the root of a scene file.
    static ZYRAnimationManager* fromNode(const engine::Node* node);

    // --- Playing ---
    // With a tween the nodes glide to the first picture for that many seconds; their tracks and the end come so much
    // later.
    // An unknown name does nothing. An unknown id leaves all nodes at rest and counts as stopped at once.
    // In a chain the callback hears every end, the listener only the first. A listener that is a Ref may end early.
    void runAnimationsForSequenceIdTweenDuration(int id, float tween, Completed completed,
                                                 ZYRAnimationManagerDelegate* listener);
    void runAnimationsForSequenceNamed(const std::string& name) { runAnimations(name); }
    void runAnimationsForSequenceNamedTweenDuration(const std::string& name, float tween, Completed completed);
    void runAnimations(const std::string& name, float tween = 0);
    void runAnimations(int id, float tween);
    // The delegate is told the tag; of a stop, the tag of the run before.
    void runAnimationsWithTag(int id, int tag);
    void runAnimationsWithListen(int id, ZYRAnimationManagerDelegate* listener);
    // Makes a sequence's actions now, for one whose first run comes in a frame that should ask for no memory.
    void prepareSequence(const std::string& name);

    // All that this file moves stands still where it is. Embedded files go on.
    void stopAllNodeAction();
    // Stops, and shows the first picture of a sequence; the loaded one for an unknown id.
    void refreshStatusOnFirstFream(int id, float tween);

    void setAnimationSpeed(float factor) { _animationSpeed = factor; }   // of tracks that start later
    float getAnimationSpeed() const { return _animationSpeed; }
    void updateSpeed(float factor);   // also of those that are running, embedded files included
    // Only of those that are running on this node and below it.
    static void updateSpeed(float factor, engine::Node* node);

    // All tracks of one node as one action, to be run on any node; null when it has none in that sequence.
    engine::FiniteAction* getNodeAniByName(const std::string& name, engine::Node* node, engine::Vec2 offset);

    // --- Asking ---
    int getSequenceId(const std::string& name) const;           // -1: unknown
    ZYRSequence* getSequence(int id) const;                     // null: unknown
    float getSequenceDuration(const std::string& name) const;   // 0: unknown
    std::string getRunningSequenceName() const;                 // "" when none runs
    const std::string& getLastCompletedSequenceName() const { return _lastCompletedName; }
    int getAutoPlaySequenceId() const { return _autoPlaySequenceId; }   // -1: none
    engine::Node* getRootNode() const { return _root; }
    const std::string& getZYRFileName() const { return _fileName; }
    engine::Size getRootContainerSize() const { return _rootContainerSize; }
    // Of the node; without one, of what the file was read into.
    engine::Size getContainerSize(const engine::Node* node) const;

    // Kept when it is a Ref: a screen that holds this file and passes itself would never end.
    void setDelegate(ZYRAnimationManagerDelegate* delegate);
    ZYRAnimationManagerDelegate* getDelegate() const { return _delegate; }

    // --- Filled by the reader ---
    engine::RefVector<ZYRSequence>& getSequences() { return _sequences; }
    const engine::RefVector<ZYRSequence>& getSequences() const { return _sequences; }
    void setAutoPlaySequenceId(int id) { _autoPlaySequenceId = id; }
    void setRootNode(engine::Node* node);
    void setRootContainerSize(engine::Size size) { _rootContainerSize = size; }
    // Finds the functions that the callback channel names for it.
    void setOwner(engine::Ref* owner);
    void setZYRFileName(const std::string& name) { _fileName = name; }
    void addNode(engine::Node* node, NodeSequences sequences);
    // How a property stands in the file: its value or, for a picture, its object.
    void setBaseValue(engine::Value value, engine::Node* node, const std::string& property);
    const engine::Value& getBaseValue(const engine::Node* node, std::string_view property) const;
    void setObject(engine::Ref* object, engine::Node* node, const std::string& property);
    engine::Ref* getObject(const engine::Node* node, const std::string& property) const;
    // The nodes that have tracks, in the order of their making, and what they do in each sequence.
    std::vector<engine::Node*> getAnimatedNodes() const;
    const NodeSequences& getNodeSequences(const engine::Node* node) const;
    // When the root of an embedded file takes its placeholder's place. What was noted for the root itself stays, too.
    void moveAnimationsFromNode(engine::Node* from, engine::Node* to);

    // --- Pictures that merged atlases bring anew ---
    void setZYRRootPath(const std::string& path) { _rootPath = path; }
    void setReaderPlist(const engine::SpriteFrames::Sheets& plists, const engine::SpriteFrames::Sheets& merged);
    void addDisplayFrameKeykframe(ZYRKeyframe* keyframe) { _frameKeyframes.push(keyframe); }
    void addSpriteFrameForNode(engine::Node* node, const std::string& property, const std::string& frame,
                               const std::string& sheet);
    // From the merged atlases once there are any; a missing one is null, or the placeholder if wanted.
    engine::SpriteFrame* getSpriteFrameByName(const std::string& frame, const std::string& sheet,
                                              bool useDefault) const;
    // Looks all of them up again. Nodes show them the next time that the timeline sets them.
    void resetSpriteFrameOfAllChildrenAnimation();

private:
    struct FrameName {
        std::string frame, sheet;
    };
    // A track as an action, and what it was made for.
    struct TrackAction {
        engine::RefPtr<engine::SpeedAction> action;
        float tween = 0;
        engine::Size container;
    };
    // What the root does during a run: the three channels, null when they are empty, and the end.
    struct RootActions {
        std::array<engine::RefPtr<engine::Action>, 4> all;
        float tween = 0;
    };
    // What the file says of one node.
    struct Animated {
        engine::WeakPtr<engine::Node> node;
        NodeSequences sequences;
        engine::Dict rest;
        engine::RefMap<std::string, engine::Ref> objects;
        std::map<std::string, FrameName> frames;
        std::map<const ZYRSequenceProperty*, TrackAction> actions;   // of the tracks that have played
    };
    using Listener = WeakDelegate<ZYRAnimationManagerDelegate>;
    struct Run {
        engine::RefPtr<ZYRSequence> sequence;   // null: nothing runs
        Completed completed;
        Listener listener;
    };

    Animated& entryOf(engine::Node* node);                  // to be changed: it forgets its actions
    const Animated& find(const engine::Node* node) const;   // an empty one when it isn't animated
    PropertyPlace placeOf(const Animated& entry, engine::Node* node, std::string_view property) const;

    void refuse(int id, float tween, const Completed& completed, Listener listener);
    void startRootActions(const ZYRSequence& sequence, float tween);
    const RootActions& rootActionsFor(const ZYRSequence& sequence, float tween);
    void haltRootActions();
    void complete();
    void tellStopped(const Run& run);
    template <class Tell> void tellDelegate(Tell tell);

    void resetAllChildrenAnimation(int id, float tween, bool runTracks);
    void resetNode(Animated& entry, engine::Node* node, int id, float tween, bool runTracks);
    // Null when the first picture is all that the track has.
    engine::SpeedAction* actionFor(Animated& entry, const ZYRSequenceProperty& track, const PropertyPlace& place,
                                   float tween);
    void setAnimatedProperty(const std::string& property, const PropertyPlace& place, const engine::Value& value,
                             engine::Ref* object, float tween);

    engine::WeakPtr<engine::Node> _root;
    engine::WeakPtr<engine::Ref> _owner;
    engine::Size _rootContainerSize;
    std::string _fileName, _rootPath;
    engine::SpriteFrames::Sheets _plists, _mergedPlists;

    engine::RefVector<ZYRSequence> _sequences;
    int _autoPlaySequenceId = 0;
    std::map<uint32_t, Animated> _nodes;   // by the nodes' serials: in the order of their making
    engine::RefVector<ZYRKeyframe> _frameKeyframes;

    Run _run;
    uint32_t _runNumber = 0;                       // rises with every start, stop and end
    RootActions _rootActions;                      // of the last run
    std::map<int, RootActions> _rootActionsById;   // of the sequences that have played
    std::string _lastCompletedName;
    float _animationSpeed = 1;
    int _previousTag = 0, _currentTag = 0;

    ZYRAnimationManagerDelegate* _delegate = nullptr;
    engine::RefPtr<engine::Ref> _delegateHold;
};

}   // namespace zyream

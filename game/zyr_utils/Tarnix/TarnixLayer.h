#pragma once

#include "engine/actions/Action.h"
#include "engine/events/Events.h"
#include "engine/nodes/Layer.h"
#include "game/zyr_utils/Tarnix/ExitReport.h"
#include "game/zyream/loaders/LayerLoaders.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

namespace engine {
class Label;
class QuadEmitter;
class Sprite;
}   // namespace engine

class QPLCCParticleSystemQuad;

namespace zyrutils {

class TarnixBtn;

// Hears for a layer how its timelines end.
class TarnixLayerDelegate : public engine::Ref, public zyream::ZYRAnimationManagerDelegate {
public:
    using Completed = std::function<void(const std::string& sequence)>;

    void completedAnimationSequenceNamed(const std::string& name, int sequenceId, int tag) override;
    virtual void registerCompletedAniCallBack(Completed f);

private:
    std::shared_ptr<const Completed> _completedCallback;   // shared with a call under way, which may set another one
};

// What a designer drew, as an object that game code can hold: a screen, a panel, an effect or a thing on the map.
//
// The layer knows the nodes that its file names as members, plays the file's timelines by name, and calls back when a
// timeline reaches a named keyframe or its end.
//
// A screen of the game derives from it, takes its members in `onAssignZYRMemberVariable` (the base first), sets itself
// up in `onNodeLoaded`, and is read by `readScreen`, see ReadScreen.h.
class TarnixLayer : public engine::Layer,
                    public zyream::ZYRSelectorResolver,
                    public zyream::ZYRMemberVariableAssigner,
                    public zyream::NodeLoaderListener,
                    public ExitReport<TarnixLayer> {
public:
    // Autoreleased. Null when the file can't be read or its root is something else.
    static TarnixLayer* Layer(const std::string& fileName, bool batch = false);
    // From merged atlases: frames are looked for in these sheets first.
    static TarnixLayer* LayerBatchReader(const std::string& fileName, const zyream::SheetNames& plists);
    static TarnixLayer* LayerBatchReader(const std::string& fileName, const zyream::SheetNames& plists,
                                         const zyream::SheetNames& textures);

    TarnixLayer();
    ~TarnixLayer() override;

    // --- Members: null when the file names no such node, or one of another kind ---
    engine::Node* getByName(const std::string& name) const;
    bool hasChileByName(const std::string& name) const { return _memberNodes.contains(name); }
    template <class T> T* getMember(const std::string& name) const { return dynamic_cast<T*>(getByName(name)); }
    engine::Sprite* getSprite(const std::string& name) const;
    engine::Label* getLabel(const std::string& name) const;
    engine::QuadEmitter* getParticle(const std::string& name) const;
    TarnixLayer* getCoreLayer(const std::string& name) const { return getMember<TarnixLayer>(name); }
    TarnixBtn* getCoreBtn(const std::string& name) const;
    // For those who know the class, which is built on top of this library.
    template <class T = QPLCCParticleSystemQuad> T* getQPLCCParticle(const std::string& name) const {
        return getMember<T>(name);
    }

    // None when the file sets no such property.
    engine::Value getCustomeProperty(const char* name) const;
    // A frame of that name, else an image file. False when there is neither, or no such sprite.
    bool setCBSpriteName(const std::string& memberName, const std::string& frameName);

    void setCcbiName(const std::string& name) { _ccbiName = name; }

    // --- Timelines ---
    // Without timelines, as with an unknown name, nothing plays and everything lasts 0 seconds.
    using Late = std::function<void(float seconds)>;
    // The callback runs once, when the timeline's time is over; `key` names its timer.
    virtual void playAnim(const std::string& name, const Late& cb = {}, const std::string& key = {});
    // Takes the place of the completion callback. Without such a timeline the layer leaves in the next frame.
    virtual void playAnimAndRemoveSelf(const std::string& name);
    void prepareAnim(const std::string& name);   // so that even its first run asks for no memory
    virtual bool isValidAnim(const std::string& name) const;
    virtual float getAnimTime(const std::string& name) const;
    virtual void setAnimationSpeed(float speed);
    // One callback for the ends of all timelines; a new one replaces it.
    virtual void registerCompletedAniCallBack(TarnixLayerDelegate::Completed f);
    // Runs when a timeline reaches the keyframe of that name. All layers on stage that know the name hear it, whichever
    // of them played.
    void setTimelineCallback(const std::string& name, std::function<void()> f) {
        _timelineCallbacks[name] = std::move(f);
    }
    // A member's part in a sequence, to be run on any node.
    engine::FiniteAction* getNodeAniByName(const std::string& sequence, const std::string& member, engine::Vec2 offset);

    // Takes this layer's timelines out of those of a read file, and hands the rest on to member layers.
    virtual void setAnimManager(const std::shared_ptr<zyream::AnimationManagers>& managers);

    // --- While the file is read ---
    engine::MenuMember onResolveZYRQxMenuItemSelector(engine::Ref*, const std::string&) override { return nullptr; }
    engine::ControlMember onResolveZYRQxControlSelector(engine::Ref*, const std::string&) override { return nullptr; }
    engine::CallMember onResolveZYRQxCallFuncSelector(engine::Ref* target, const std::string& name) override;
    bool onAssignZYRMemberVariable(engine::Ref* target, const std::string& name, engine::Node* node) override;
    bool onAssignZYRCustomProperty(engine::Ref* target, const std::string& name, const engine::Value& value) override;
    void onNodeLoaded(engine::Node*, zyream::NodeLoader*) override {}

    void onExit() override;

protected:
    zyream::ZYRAnimationManager* getAnimationManager() const { return _animationManager; }

private:
    void onTimeLineCallback(engine::Node*) {}   // the event before it has told all

    std::map<std::string, std::function<void()>> _timelineCallbacks;
    std::map<std::string, engine::RefPtr<engine::Listener>> _callFuncListeners;
    engine::RefPtr<zyream::ZYRAnimationManager> _animationManager;
    std::unordered_map<std::string, engine::WeakPtr<engine::Node>> _memberNodes;   // somewhere below this layer
    std::map<std::string, engine::Value> _customProperties;
    engine::RefPtr<TarnixLayerDelegate> _layerDelegate;
    std::string _ccbiName;
    unsigned _playCount = 0;
};

using TarnixLayerLoader = zyream::LoaderFor<TarnixLayer, zyream::LayerLoader>;

// For screens that exist in several shapes: NAME, NAME_720x1540 for tall windows, NAME_680x1200 if nothing else is
// there.
engine::Node* readNodeWithAdapt(zyream::ZYRReader* reader, const std::string& fileName, bool preferTall);
TarnixLayer* readLayer(const std::string& fileName, bool preferTall);

}   // namespace zyrutils

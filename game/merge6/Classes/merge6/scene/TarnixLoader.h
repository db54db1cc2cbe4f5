#pragma once

#include "engine/events/Touch.h"
#include "engine/nodes/Layer.h"
#include "game/zyream/loaders/LayerLoaders.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace engine {
class Label;
class QuadEmitter;
class Sprite;
}   // namespace engine

// A small scene file that lies over shelves and goods: a lid with its button, the burst of a clear, the pointing hand.
//
// It plays timelines by name, knows the file's named nodes, and tells its owner of a tap on its button. After a tap the
// button is deaf until the owner calls `ResetButton`.
class TarnixLoader : public engine::Layer,
                     public zyream::ZYRSelectorResolver,
                     public zyream::ZYRMemberVariableAssigner,
                     public zyream::NodeLoaderListener,
                     public zyream::ZYRAnimationManagerDelegate {
public:
    static TarnixLoader* create();
    // The file's root, a TarnixLoader if the file says so. Null when it can't be read.
    static engine::Node* Layer(const std::string& fileName);
    static engine::Node* LayerWithLib(const std::string& fileName, zyream::NodeLoaderLibrary* library);
    // The root's own timelines are all that it needs.
    void setAnimManager(const std::shared_ptr<zyream::AnimationManagers>&) {}

    // --- Set by the owner ---
    std::function<void(TarnixLoader* loader, int tag)> clickCallback;   // the control's tag; -1 from clScheduOnce
    std::function<void(engine::Node* node)> timelineCallback;           // the file's "onCCBTimeLineCallBacks"

    void clScheduOnce(float delay);   // calls the owner later, as if clicked
    void ResetButton() { _clickEnabled = true; }

    // --- Timelines; unknown ones last 0 seconds ---
    float playAnim(const std::string& name);
    float getAnimaTime(const std::string& name) const;
    void stopAnima();

    // --- Named nodes; null when the file names no such node, or one of another kind ---
    engine::Node* getByName(const std::string& name) const;
    engine::Sprite* getSprite(const std::string& name) const;
    engine::Label* getLabel(const std::string& name) const;
    engine::QuadEmitter* getParticle(const std::string& name) const;
    TarnixLoader* getCoreLoader(const std::string& name) const;
    void resetParticle(const std::string& name);   // begins anew

    // --- While the file is read ---
    engine::MenuMember onResolveZYRQxMenuItemSelector(engine::Ref*, const std::string&) override { return nullptr; }
    engine::ControlMember onResolveZYRQxControlSelector(engine::Ref* target, const std::string& name) override;
    engine::CallMember onResolveZYRQxCallFuncSelector(engine::Ref* target, const std::string& name) override;
    bool onAssignZYRMemberVariable(engine::Ref* target, const std::string& name, engine::Node* node) override;
    void onNodeLoaded(engine::Node*, zyream::NodeLoader*) override { _clickEnabled = true; }
    void completedAnimationSequenceNamed(const std::string&, int, int) override {}

private:
    void OnClickCCBButton(engine::Ref* sender, uint32_t event);
    void clickBtnSechel(float seconds);
    void click(int tag);
    void onCCBTimeLineCallBacks(engine::Node* node);

    int _clickTag = 0;
    bool _clickEnabled = false;
    std::map<std::string, engine::WeakPtr<engine::Node>> _namedNodes;   // the first of a name wins
};

using TarnixLoaderLoader = zyream::LoaderFor<TarnixLoader, zyream::LayerLoader>;

// Touches of plain nodes; edges count as inside.
bool isTouchedInNode_TarnixLoader(engine::Node* node, engine::Touch* touch, bool useSize, engine::Size size);
void addSingleTouchListener_TarnixLoader(engine::Node* node,
                                         const std::function<bool(engine::Touch*, engine::TouchEvent*)>& onBegan,
                                         const std::function<void(engine::Touch*, engine::TouchEvent*)>& onMoved,
                                         const std::function<void(engine::Touch*, engine::TouchEvent*)>& onEnded,
                                         const std::function<void(engine::Touch*, engine::TouchEvent*)>& onCancelled,
                                         bool swallow);
// Off: the node keeps every touch that begins in it from everything behind and below it.
void setNodeUserEnable_TarnixLoader(engine::Node* node, bool enable);
void addSwallowTouchToNode_TarnixLoader(engine::Node* node,
                                        const std::function<bool(engine::Touch*, engine::TouchEvent*)>& onBegan,
                                        const std::function<void(engine::Touch*, engine::TouchEvent*)>& onEnded,
                                        bool onlyInside,
                                        const std::function<void(engine::Touch*, engine::TouchEvent*)>& onCancelled);

#pragma once

#include "engine/base/Containers.h"
#include "engine/math/Math.h"
#include "engine/schedule/Scheduler.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Action;
class ActionLoop;
class ProgramState;
class Renderer;
class Touch;

// What `visit` and `draw` are told besides the transform.
enum VisitFlags : uint32_t { kTransformChanged = 1, kSizeChanged = 2 };

// A place on the stage: everything that a player sees is a tree of these.
//
// A node has a place, a size and a look, and hands them on to its children. It draws nothing itself; subclasses do.
// Its actions, timers and listeners live while it is on stage and sleep while it is not.
// A node that is taken out lives at least until the end of the frame, so a callback may remove its own node and go on.
class Node : public Ref {
public:
    static Node* create();
    Node();
    ~Node() override;
    virtual bool init();

    // --- Place, in the parent's points; degrees clockwise ---
    virtual void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2(x, y)); }
    Vec2 getPosition() const { return _position; }
    void setPositionX(float x) { setPosition(Vec2(x, _position.y)); }
    void setPositionY(float y) { setPosition(Vec2(_position.x, y)); }
    float getPositionX() const { return _position.x; }
    float getPositionY() const { return _position.y; }
    virtual void setPositionZ(float z);
    float getPositionZ() const { return _positionZ; }

    virtual void setScale(float scale);
    virtual void setScale(float x, float y);
    virtual void setScaleX(float x);
    virtual void setScaleY(float y);
    virtual void setScaleZ(float z);
    float getScale() const { return _scale.x; }
    float getScaleX() const { return _scale.x; }
    float getScaleY() const { return _scale.y; }
    float getScaleZ() const { return _scale.z; }

    virtual void setRotation(float degrees);
    float getRotation() const { return _rotationX; }
    // Turning the two axes by different angles skews; setRotation sets both.
    virtual void setRotationSkewX(float degrees);
    virtual void setRotationSkewY(float degrees);
    float getRotationSkewX() const { return _rotationX; }
    float getRotationSkewY() const { return _rotationY; }
    // Turns about x, then y, then z; z is the rotation. (-90, 0, 0) turns what points at the viewer upwards.
    virtual void setRotation3D(Vec3 degrees);
    Vec3 getRotation3D() const;
    virtual void setRotationQuat(const Quat& turn);
    Quat getRotationQuat() const;

    virtual void setSkewX(float degrees);
    virtual void setSkewY(float degrees);
    float getSkewX() const { return _skew.x; }
    float getSkewY() const { return _skew.y; }

    // The point of the content that lies at the position: (0,0) lower left, (1,1) upper right. Scaling and turning go
    // round it. "Ignore anchor for position" keeps them there but places the lower left corner.
    virtual void setAnchorPoint(Vec2 anchor);
    Vec2 getAnchorPoint() const { return _anchor; }
    Vec2 getAnchorPointInPoints() const { return {_anchor.x * _contentSize.width, _anchor.y * _contentSize.height}; }
    virtual void setIgnoreAnchorPointForPosition(bool ignore);
    bool isIgnoreAnchorPointForPosition() const { return _ignoreAnchor; }

    virtual void setContentSize(Size size);
    Size getContentSize() const { return _contentSize; }

    // --- Names ---
    void setTag(int tag) { _tag = tag; }
    int getTag() const { return _tag; }
    void setName(std::string name) { _name = std::move(name); }
    const std::string& getName() const { return _name; }
    virtual std::string getDescription() const;

    // --- Look ---
    virtual void setVisible(bool visible);
    bool isVisible() const { return _visible; }
    bool isShown() const;   // visible with all ancestors

    virtual void setOpacity(uint8_t opacity);
    uint8_t getOpacity() const { return _opacity; }
    uint8_t getDisplayedOpacity() const { return _displayedOpacity; }
    virtual void setColor(Color3 color);
    Color3 getColor() const { return _color; }
    Color3 getDisplayedColor() const { return _displayedColor; }
    // Displayed = own × the parent's displayed / 255, when the parent cascades.
    virtual void setCascadeOpacityEnabled(bool enabled);
    bool isCascadeOpacityEnabled() const { return _cascadeOpacity; }
    virtual void setCascadeColorEnabled(bool enabled);
    bool isCascadeColorEnabled() const { return _cascadeColor; }
    virtual void updateDisplayedOpacity(uint8_t parentOpacity);
    virtual void updateDisplayedColor(Color3 parentColor);
    virtual void setOpacityModifyRGB(bool modify);
    virtual bool isOpacityModifyRGB() const;

    void setProgramState(ProgramState* state);   // null: the kind's own
    ProgramState* getProgramState() const { return _programState; }

    // --- The tree ---
    // Children with z below 0 are drawn behind this node, the others in front; equal z in the order of adding.
    virtual void setLocalZ(int z);
    int getLocalZ() const { return _localZ; }
    // Not 0: drawn before (below 0) or after everything else on the stage.
    void setGlobalZ(float z) { _globalZ = z; }
    float getGlobalZ() const { return _globalZ; }

    // The child keeps what isn't named: its own z, tag and name. One that still has a parent is taken from it first,
    // without clean-up. Null, itself and ancestors are refused.
    void add(Node* child);
    void add(Node* child, int z);
    void add(Node* child, int z, int tag);
    void add(Node* child, int z, std::string name);

    void leave();    // out of the parent, with clean-up: the whole subtree loses its actions and timers
    void detach();   // out of the parent; actions and timers go on when it is back on stage
    void clear();    // all children leave

    Node* getParent() const { return _parent; }
    const RefVector<Node>& getChildren() const;   // in drawing order
    Node* childTagged(int tag) const;
    Node* childNamed(std::string_view name) const;
    bool isOnStage() const { return _onStage; }
    bool isAncestorOf(const Node* node) const;

    // Overrides call the base. The base marks the node, wakes or stills its timers, and goes on to the children.
    virtual void onEnter();
    virtual void onExit();
    // Ends all actions and timers of the subtree.
    virtual void cleanUp();

    // --- Transforms, right at any time ---
    const Mat4& nodeToParent() const {
        if (_placeDirty) place();
        return _toParent;
    }
    Mat4 parentToNode() const;
    Mat4 nodeToWorld() const;
    Mat4 worldToNode() const;
    Rect boxInParent() const;   // of the content
    Rect boxInWorld() const;
    Rect boxInWorld(const Rect& local) const;
    Quat worldRotation() const;
    // Measured from the node's lower left corner.
    Vec2 toWorld(Vec2 local) const;
    Vec2 toLocal(Vec2 world) const;
    Vec2 toLocal(const Touch* touch) const;
    Vec2 anchorInWorld() const;

    // --- Drawing ---
    virtual void visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags);
    virtual void draw(Renderer& renderer, const Mat4& transform, uint32_t flags);

    // --- Actions ---
    // They step in the order they were run, sleep while the node is off stage and end with clean-up.
    Action* run(Action* action);   // answers the action
    void halt(Action* action);
    void haltTagged(int tag);
    void haltAll();
    Action* actionTagged(int tag) const;
    std::vector<Action*> actionsTagged(int tag) const;
    int countActions() const;
    static int countLive();   // all nodes there are

    // --- Timers of this node, see Scheduler ---
    virtual void update(float seconds);
    void updateEachFrame(int priority = 0) { scheduler().updateEachFrame(this, priority); }
    void stopUpdates() { scheduler().stopUpdates(this); }
    bool every(std::string_view key, float interval, Scheduler::Function f, TimerOptions options = {}) {
        return scheduler().every(this, key, interval, std::move(f), options);
    }
    bool once(std::string_view key, float delay, Scheduler::Function f) {
        return scheduler().once(this, key, delay, std::move(f));
    }
    void cancel(std::string_view key) { scheduler().cancel(this, key); }
    void cancelAll() { scheduler().cancelAll(this); }
    bool isSet(std::string_view key) const { return scheduler().isSet(this, key); }

    // --- Slots for others ---
    void setUserObject(Ref* object) { _userObject = object; }
    Ref* getUserObject() const { return _userObject; }
    // The first object stays, later ones are ignored.
    void setBatchNode(Ref* object) {
        if (!_batchNode) _batchNode = object;
    }
    Ref* getBatchNode() const { return _batchNode; }

protected:
    // The one door into the tree: a scroll view passes the child on to its container.
    virtual void insert(Node* child);
    // The one door out.
    virtual void takeOut(Node* child, bool cleanUp);

    // Children that are drawn and moved with the node but aren't in `getChildren`. Null for most nodes.
    virtual const RefVector<Node>* protectedChildren() const { return nullptr; }
    // For nodes with protected children: makes `child` one of theirs in all but the list. Who keeps the list disowns
    // them in its destructor.
    void adopt(Node* child);
    void disown(Node* child, bool cleanUp);

    void markTransformDirty() { _placeDirty = _moved = true; }
    // Called after opacity, colour or a cascade switch changed what is displayed.
    virtual void onLookChanged() {}

private:
    friend class ActionLoop;
    friend class Canvas;
    friend class Events;
    friend class Scheduler;
    friend class Stage;
    friend bool isDrawnBefore(const Node* a, const Node* b);

    // A turn in space; most nodes have none.
    struct Tilt {
        float x = 0, y = 0;   // degrees
        Quat turn;
    };
    struct RunningActions;

    // Every way on and off the stage goes through these: a callback on the way may take the node out.
    void enterStage();
    void exitStage();
    void link(Node* child);
    void sortChildren() const;
    void place() const;   // renews _toParent
    void updateLook();    // displayed colour and opacity, from the parent's
    void setTurn(Vec3 degrees);
    template <class F> void eachChild(F f) const;   // protected ones first; for what doesn't change the lists

    enum class Passage : uint8_t { none, entering, abandoned, exiting };

    // What drawing reads comes first, so that it lies close together.
    bool _visible = true;
    mutable bool _placeDirty = true;   // _toParent is stale
    bool _moved = true;                // since the last drawing
    bool _resized = true;
    mutable bool _unsorted = false;
    bool _hasProtected = false, _isProtected = false;
    bool _onStage = false;
    mutable Mat4 _toParent;
    mutable RefVector<Node> _children;
    Vec2 _position;
    float _positionZ = 0;
    Vec3 _scale{1, 1, 1};
    float _rotationX = 0, _rotationY = 0;   // degrees; they differ only when skewed by rotation
    Vec2 _skew;
    Vec2 _anchor;
    Size _contentSize;
    std::unique_ptr<Tilt> _tilt;
    int _localZ = 0;
    uint32_t _arrival = 0;   // orders children of equal z
    float _globalZ = 0;

    uint8_t _opacity = 255, _displayedOpacity = 255;
    Color3 _color, _displayedColor;
    bool _ignoreAnchor = false;
    bool _cascadeOpacity = false, _cascadeColor = false, _opacityModifyRGB = false;
    Passage _passage = Passage::none;
    bool _hasTimers = false, _hasListeners = false;   // ever had: others enter, exit and end cheaply
    int _tag = -1;
    Node* _parent = nullptr;
    RunningActions* _actions = nullptr;   // the action loop's
    std::string _name;
    RefPtr<Ref> _userObject, _batchNode;
    RefPtr<ProgramState> _programState;
};

// Of two nodes of one tree: whether `a` is covered by `b` where both draw, leaving global z aside.
bool isDrawnBefore(const Node* a, const Node* b);

}   // namespace engine

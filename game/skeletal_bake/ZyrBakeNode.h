#pragma once

#include "engine/nodes/Node.h"
#include "engine/textures/Holders.h"
#include "game/skeletal_bake/ZyrAnimationBakeModel.h"
#include "game/zyream/timeline/BakedNode.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// What a baked figure tells its listener, with the name of its animation.
enum ZBN_STATE {
    ZBN_FINISH = 1,       // it came to its end; one that loops never does
    ZBN_STOP = 2,         // it was stopped before, also by the next one
    ZBN_PAUSE = 3,        //
    ZBN_RESUME = 4,       //
    ZBN_MIX_FINISH = 5,   // the way to the next one is over, which plays now; without a name
};

// A figure that plays baked animations: no bones to move, only pictures to look up.
//
// Its clock counts frames from 1.0; between two frames the parts are on their way. It runs by itself, stands where
// `setBakeFrame` put it, or is carried by another figure, which then moves and draws it just before one of its own
// slots. It may also follow a bone of another figure. None of the figures keeps the other; one that ends is forgotten.
//
// All parts are drawn with the figure's texture. Without one it is invisible.
class ZyrBakeNode : public engine::Node, public engine::TextureHolder, public zyream::BakedNode {
public:
    static ZyrBakeNode* create();
    static ZyrBakeNode* create(const std::string& fileName);   // one that ZyrSpineBakeManage has loaded
    ~ZyrBakeNode() override;
    bool init() override { return Node::init(); }
    bool init(const std::string& fileName);
    static void addToSceneFiles();   // scene files may have baked figures from now on

    // --- File and animation ---
    void setBakeDataFile(const std::string& path) override;   // an ".rb" file; "" for none
    const std::string& getBakeDataFile() const { return _bakeDataFile; }
    std::vector<std::string> getAnimations() const;
    float getAnimDuration(const std::string& name) const;   // 0 for an unknown one

    // False only without a file. An unknown animation leaves the figure invisible.
    bool playAnimation(std::string name, bool loop) override;
    bool switchAnimation(const std::string& name, bool loop);   // false for an unknown one
    // Goes over softly. Where that is impossible, it plays the animation at once. False while it is mixing already.
    bool playMixAnimation(const std::string& name, bool loop, float mixTime, engine::Vec2 offset = {});
    void setBakeFrame(ZyrBakeNodeFrame frame) override;
    const ZyrBakeNodeFrame& getBakeFrame() const { return _bakeFrameRecord; }
    void updateRealCurrentBakeFrame(float clock);
    float getRealCurrentBakeFrame() const { return _realCurrentBakeFrame; }
    void updateLoop(bool loop) { _isLoop = loop; }

    // False when the animation had finished.
    bool stopCurrentAnimation();
    bool pauseCurrentAnimation();
    bool resumeCurrentAnimation();
    bool IscurrentAnimationFinished() const { return _currentAnimationFinished; }
    bool currentAnimationIsPaused() const { return _currentAnimationPaused; }

    using Listener = std::function<void(const std::string& animationName, ZBN_STATE state)>;
    void setZBNListener(const Listener& listener) { _zbnListener = listener; }
    using EventCallBack = std::function<void(const std::string& eventName)>;
    void setEventCallBack(EventCallBack callback) { _eventCallBack = std::move(callback); }
    // Tells the callback of the animation's events, counted from now; whoever heard of events before hears no more.
    // An animation that begins to play does it for the event callback.
    void handleEvent(const EventCallBack& callback);

    // --- Look ---
    engine::Texture* getTexture() const override { return _texture; }
    void setTexture(engine::Texture* texture) override { _texture = texture; }
    engine::BlendFunc getBlendFunc() const override { return {}; }
    void setBlendFunc(engine::BlendFunc) override {}   // each slot has its own
    void setFlipX(bool flip) { _flipX = flip; }
    bool isFlipX() const { return _flipX; }
    bool animationIsInscreen();
    // The middle of the slot for speech bubbles, seen or not; while an animation lacks it, where it was last.
    engine::Vec2 getSpeechPos() const;
    void setBakeSpineID(std::string id) { _bakeSpineID = std::move(id); }

    void startAutoDraw();
    void stopAutoDraw();   // it still draws, but its clock stands
    void _startSelfDraw() { _selfDraw = true; }
    void _stopSelfDraw() { _selfDraw = false; }
    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override;
    void update(float seconds) override;

    // --- Figures that belong together ---
    // A slot that has a figure keeps it.
    void addAttachNodeBeforeSlot(const std::string& slotName, ZyrBakeNode* node);
    void removeAttachNode(const std::string& slotName);
    void removeAllAttachNode();
    void addFatherNodeBindMove(const std::string& boneName, ZyrBakeNode* father);
    void removeFatherNode();
    void setDisPos(engine::Vec2 offset) { _disPos = offset; }   // from the father's bone
    int getFatherBoneOffsetIndex(const std::string& boneName) const;
    // Where this figure's bone is now.
    engine::Vec2 getFatherBoneOffset(const std::string& boneName) const;
    engine::Vec2 getFatherBoneOffsetByIndex(int index) const;

    // Moves the vertices `a` as far towards `b` as the clock is towards its next frame, and by the offset.
    void mergeTwoVert(engine::Vertex* a, const engine::Vertex* b, int count, engine::Vec2 offset) const;

private:
    void report(ZBN_STATE state, const std::string& animationName);
    void handleEventsOfNextRound();
    void setModel(ZyrAnimationBakeModel* model);
    void resetPlayInfo();
    void _reloadVertMap();
    void markAttachSlots();
    std::map<int, BKAE_FRAME_PLAY> currentPose() const;

    void setClock(float clock);
    int shownFrame() const;
    template <class Point> engine::Vec2 bonePointNow(Point pointAt) const;
    void updateSelfFunc(float seconds, bool jump);
    void updateAttachNodes(float seconds, bool jump);
    void finishMix();
    void doFirstUpdates();

    void drawSelfFunc(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags);
    void drawBake(engine::Renderer& renderer, const engine::Mat4& plain, const engine::Mat4& transform, uint32_t flags);
    void drawMixBake(engine::Renderer& renderer, const engine::Mat4& plain, const engine::Mat4& transform,
                     uint32_t flags);
    void drawAttachNode(const std::string& slotName, engine::Renderer& renderer, const engine::Mat4& transform,
                        uint32_t flags);
    void submit(engine::Renderer& renderer, const std::string& slotName, engine::Texture* texture,
                engine::BlendFunc blend, const engine::Triangles& triangles, const engine::Mat4& transform,
                uint32_t flags);
    engine::Color4 faded(engine::Color4 color, engine::BlendFunc blend) const;
    void noteSpeechPos(const engine::Triangles& triangles) const;
    engine::Vec2 fatherOffset() const;
    bool carries(const ZyrBakeNode* node) const;

    // What plays
    std::string _fileName, _bakeDataFile, _bakeSpineID;
    ZyrBakeNodeFrame _bakeFrameRecord;
    engine::RefPtr<ZyrAnimationBakeModel> _model;
    uint32_t _modelNumber = 0;                  // rises with each change of the model
    std::vector<BKAE_FRAME_PLAY> _framePlays;   // by slot index
    std::vector<engine::Vertex> _vertMap;       // one slot's after the other's
    int _drawOrderCursor = 0;

    // The clock. The picture is the share `_bakeFrameFraction` of the way from the frame before to the current one.
    int _totalBakeFrame = -1, _currentBakeFrame = -1;
    float _realCurrentBakeFrame = -1, _bakeFrameFraction = 0;
    bool _isLoop = false, _firstUpdatePending = true;
    bool _currentAnimationFinished = true, _currentAnimationPaused = false;
    bool _ownsUpdate = false;   // the timer "update" is this node's, not that of whoever made it

    Listener _zbnListener;
    EventCallBack _eventCallBack;
    EventCallBack _eventListener;    // of what plays now
    std::vector<int> _eventFrames;   // whose timers this node has set

    // What is seen
    engine::RefPtr<engine::Texture> _texture;
    bool _selfDraw = false, _flipX = false, _inScreen = true;
    mutable engine::Vec2 _speechPos;

    // Other figures
    std::map<std::string, engine::WeakPtr<ZyrBakeNode>> _attachNodes;   // by slot name
    bool _attachNodesChanged = false;
    engine::WeakPtr<ZyrBakeNode> _fatherNode;
    std::string _fatherBoneName;
    mutable int _fatherBoneIndex = -1;   // in that model of the father's:
    mutable uint32_t _fatherModelNumber = 0;
    engine::Vec2 _disPos;
};

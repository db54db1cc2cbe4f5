#pragma once

#include "game/skeletal_bake/ZyrSlotBakeModel.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Node;
}

// From this frame on, slots are drawn in that one of the draw orders.
struct DrawOrderMD {
    int frame = 0, orderIndex = 0;
};

struct EventMD {
    int frame = 0;
    std::vector<std::string> eventNames;
};

// One movement of a figure, worked out frame by frame: the slots with their pictures, their draw orders, events, and
// the ways of a few bones that others hold on to.
//
// It is recorded from a skeleton or read from a file, and then shared by all figures that play it; whoever plays it
// keeps it. Frames count from 1. Questions about frames, slots or bones that it lacks are harmless.
class ZyrAnimationBakeModel : public engine::Ref {
public:
    using SlotMap = std::map<int, engine::RefPtr<ZyrSlotBakeModel>>;
    using BoneMap = std::map<std::string, std::vector<engine::Vec2>>;

    static constexpr int kMostSlots = 1 << 14;   // a slot with a higher index is left out

    ZyrAnimationBakeModel() = default;
    ZyrAnimationBakeModel(std::string fileName, std::string animationName) :
        _fileName(std::move(fileName)), _animationName(std::move(animationName)) {}

    const std::string& getFileName() const { return _fileName; }
    void setFileName(std::string name) { _fileName = std::move(name); }
    const std::string& getAimationName() const { return _animationName; }
    void setAimationName(std::string name) { _animationName = std::move(name); }

    int getTotalBakeFrame() const { return _totalBakeFrame; }
    void setTotalBakeFrame(int frames) { _totalBakeFrame = frames; }
    int getCurrentFrameRate() const { return _currentFrameRate; }   // never below 1
    void setCurrentFrameRate(int rate) { _currentFrameRate = rate > 0 ? rate : kFrameRate; }
    // How long the last frame still shows, in frames.
    float getLastDrawOverTime() const { return _lastDrawOverTime; }
    void setLastDrawOverTime(float frames);

    // The box of all that is drawn, always with the origin, and its corners as the files have them: those of the "sub
    // size" are the upper right one and the lower left one.
    int getMaxXPos() const { return _maxXPos; }
    int getMaxYPos() const { return _maxYPos; }
    int getMinXPos() const { return _minXPos; }
    int getMinYPos() const { return _minYPos; }
    void setMaxXPos(int x) { _maxXPos = x; }
    void setMaxYPos(int y) { _maxYPos = y; }
    void setMinXPos(int x) { _minXPos = x; }
    void setMinYPos(int y) { _minYPos = y; }
    engine::Vec2 getLeftBottom() const { return _leftBottom; }
    engine::Vec2 getRightTopPos() const { return _rightTopPos; }
    engine::Vec2 getLeftBottomSubSizePos() const { return _leftBottomSubSizePos; }
    engine::Vec2 getRightTopSubSizePos() const { return _rightTopSubSizePos; }
    void setLeftBottom(engine::Vec2 corner) { _leftBottom = corner; }
    void setRightTopPos(engine::Vec2 corner) { _rightTopPos = corner; }
    void setLeftBottomSubSizePos(engine::Vec2 corner) { _leftBottomSubSizePos = corner; }
    void setRightTopSubSizePos(engine::Vec2 corner) { _rightTopSubSizePos = corner; }

    // --- Slots ---
    const SlotMap& getSlotArr() const { return _slotArr; }
    void setSlotArr(SlotMap slots);
    virtual int getSlotCount() const { return _slotCount; }
    ZyrSlotBakeModel* getSlotFromKey(int key) const;   // null when absent
    int countSlotIndices() const { return int(_slotByIndex.size()); }

    const std::vector<std::vector<int>>& getDrawOrderArr() const { return _drawOrderArr; }
    void setDrawOrderArr(std::vector<std::vector<int>> orders) { _drawOrderArr = std::move(orders); }
    const std::vector<DrawOrderMD>& getDrawOrderArrIndex() const { return _drawOrderArrIndex; }
    void setDrawOrderArrIndex(std::vector<DrawOrderMD> marks) { _drawOrderArrIndex = std::move(marks); }
    std::vector<int> getAllSlotKey() const;   // in the first draw order
    // The slot that is drawn at this place of the frame's order. The caller keeps the cursor from call to call, so that
    // the order is found at once.
    ZyrSlotBakeModel* getSlotByDrawOrder(int position, int frame, int& cursor) const;

    // --- Bones: a point for each frame, counted from 0, measured from the bone's first place ---
    const BoneMap& getBoneAttachs() const { return _boneAttachs; }
    void setBoneAttachs(BoneMap bones);
    std::vector<std::string> getAllgetBoneAttachs() const;
    int getBoneAttachsSearchIndex(const std::string& boneName) const;   // -1 when absent
    virtual engine::Vec2 getABakeModePoint(const std::string& boneName, int frame) const;
    engine::Vec2 getABakeModePoint(int boneIndex, int frame) const;

    // --- Events ---
    const std::vector<EventMD>& getEventArr() const { return _eventArr; }
    void setEventArr(std::vector<EventMD> events) { _eventArr = std::move(events); }
    // Tells the callback each event in its time, counted from now. The node keeps the timers, under `eventKey`.
    void handleEventByFrame(engine::Node* node, const std::function<void(const std::string&)>& callback) const;
    static std::string eventKey(int frame);

    virtual bool isMixAnimation() const { return false; }

    // --- Recording ---
    // For each frame: `drawOneFrame`, the slots' own recording, `updateDrawOrder`, events and points.
    void addSlotByName(ZyrSlotBakeModel* slot);
    void drawOneFrame();
    void updateDrawOrder(const std::vector<int>& slots);   // their indices, those behind first
    void addEventData(const std::string& eventName);
    void addboneAttachNames(const std::string& boneName);
    const std::vector<std::string>& getAllboneAttachNames() const { return _allboneAttachNames; }
    void bakeAModePointBeginPos(const std::string& boneName, engine::Vec2 position);
    void bakeAModePoint(const std::string& boneName, engine::Vec2 position);
    // Drops slots that never showed anything and hands the model to ZyrSpineBakeManage, unless that knows the animation
    // already. From now on it can be played.
    void setBakeFinish(float lastDrawOverTime);
    bool isBakeFinish() const { return _bakeFinish; }
    void setBeginLastDraw(bool begun) { _beginLastDraw = begun; }
    bool isBeginLastDraw() const { return _beginLastDraw; }

private:
    static constexpr int kFrameRate = 30;

    void listBones();

    std::string _fileName, _animationName;
    SlotMap _slotArr;
    std::vector<ZyrSlotBakeModel*> _slotByIndex;   // null where there is none
    int _slotCount = 0;
    std::vector<std::vector<int>> _drawOrderArr;
    std::vector<DrawOrderMD> _drawOrderArrIndex;   // by rising frame
    BoneMap _boneAttachs;
    std::vector<const std::vector<engine::Vec2>*> _boneAttachFrames;   // the same, by place in the map
    std::vector<EventMD> _eventArr;
    int _totalBakeFrame = 0, _currentFrameRate = kFrameRate;
    float _lastDrawOverTime = 0;
    int _maxXPos = 0, _maxYPos = 0, _minXPos = 0, _minYPos = 0;
    engine::Vec2 _leftBottom, _rightTopPos, _leftBottomSubSizePos, _rightTopSubSizePos;

    bool _bakeFinish = false, _beginLastDraw = false;
    std::vector<std::string> _allboneAttachNames;
    std::map<std::string, engine::Vec2> _modePointBeginPos;
};

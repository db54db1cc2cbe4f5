#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Value.h"
#include "engine/math/Vec.h"

#include <array>
#include <map>
#include <string>
#include <vector>

// The timelines of a scene file as the reader hands them to the animation manager.
namespace zyream {

// A value at a moment of a sequence, and the way from there to the next.
class ZYRKeyframe : public engine::Ref {
public:
    // How `value` looks depends on the track:
    //   position, scale, skew and other pairs   list [x, y]
    //   displayFrame                            list [sheet, frame]; the object is the frame itself
    //   color                                   dictionary r, g, b
    //   frame (of a skeleton)                   dictionary animation, progress, loop
    //   bakeAnimation                           list [animation, progress, loop]
    //   callback channel                        list [name, kind: 1 the file's root, 2 the owner, 3 an event]
    //   sound channel                           list [file, three numbers]
    //   Wwise channel                           list [bank file, event, force, list of [parameter, number]]
    const engine::Value& getValue() const { return _value; }
    void setValue(engine::Value value) { _value = std::move(value); }
    engine::Ref* getObject() const { return _object; }
    void setObject(engine::Ref* object) { _object = object; }
    float getTime() const { return _time; }
    void setTime(float seconds) { _time = seconds; }

    int getEasingType() const { return _easingType; }
    void setEasingType(int type) { _easingType = type; }
    const std::array<float, 4>& getEasingOpt() const { return _easingOpt; }
    void setEasingOpt(const std::array<float, 4>& options) { _easingOpt = options; }

    // Of a "position" track: they cut the path to the next keyframe into pieces of equal length.
    const std::vector<engine::Vec2>& getEqualPoints() const { return _equalPoints; }
    void setEqualPoints(std::vector<engine::Vec2> points) { _equalPoints = std::move(points); }

private:
    engine::Value _value;
    engine::RefPtr<engine::Ref> _object;
    float _time = 0;
    int _easingType = 0;
    std::array<float, 4> _easingOpt{};
    std::vector<engine::Vec2> _equalPoints;
};

// A track: the keyframes of one property of one node, or of a channel of the whole sequence.
class ZYRSequenceProperty : public engine::Ref {
public:
    const std::string& getName() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }
    int getType() const { return _type; }   // a PropertyKind; 0 for channels
    void setType(int type) { _type = type; }
    engine::RefVector<ZYRKeyframe>& getKeyframes() { return _keyframes; }
    const engine::RefVector<ZYRKeyframe>& getKeyframes() const { return _keyframes; }

private:
    std::string _name;
    int _type = 0;
    engine::RefVector<ZYRKeyframe> _keyframes;
};

// A named piece of animation of one file. Channels without keyframes are null.
class ZYRSequence : public engine::Ref {
public:
    float getDuration() const { return _duration; }
    void setDuration(float seconds) { _duration = seconds; }
    const std::string& getName() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }
    int getSequenceId() const { return _sequenceId; }
    void setSequenceId(int id) { _sequenceId = id; }
    int getChainedSequenceId() const { return _chainedSequenceId; }   // -1 for none
    void setChainedSequenceId(int id) { _chainedSequenceId = id; }

    ZYRSequenceProperty* getCallbackChannel() const { return _callbackChannel; }
    void setCallbackChannel(ZYRSequenceProperty* channel) { _callbackChannel = channel; }
    ZYRSequenceProperty* getSoundChannel() const { return _soundChannel; }
    void setSoundChannel(ZYRSequenceProperty* channel) { _soundChannel = channel; }
    ZYRSequenceProperty* getWiseChannel() const { return _wiseChannel; }
    void setWiseChannel(ZYRSequenceProperty* channel) { _wiseChannel = channel; }

private:
    float _duration = 0;
    std::string _name;
    int _sequenceId = 0, _chainedSequenceId = 0;
    engine::RefPtr<ZYRSequenceProperty> _callbackChannel, _soundChannel, _wiseChannel;
};

// What one node does in one sequence, by property name.
using NodeTracks = engine::RefMap<std::string, ZYRSequenceProperty>;
// The same for all sequences of the file, by their ids.
using NodeSequences = std::map<int, NodeTracks>;

}   // namespace zyream

#pragma once

#include "engine/base/RefPtr.h"
#include "engine/skeleton/SkeletonData.h"

#include <functional>
#include <string>

namespace engine {

// One animation that a skeleton plays. Several tracks play at once; where they move the same part, the higher number
// wins.
class Track : public Ref {
public:
    int getNumber() const { return _number; }
    const std::string& getAnimationName() const { return _animation->name; }
    float getDuration() const { return _animation->seconds; }
    bool isLoop() const { return _loop; }

    // Seconds into the animation.
    float getTime() const { return _time; }
    void setTime(float seconds) {
        _time = seconds;
        _ended = false;
    }

    // Called each time the animation ends, also when it starts over; played backwards, when it reaches its start.
    // A new function replaces the old one.
    void setCompleted(std::function<void(Track* track)> f) { _completed = std::move(f); }

private:
    friend class SkeletonNode;

    RefPtr<SkeletonData> _data;   // keeps the animation
    const SkeletonData::Animation* _animation = nullptr;
    int _number = 0;
    bool _loop = false;
    bool _fresh = true;   // the first frame it takes part in is its time 0
    bool _ended = false;
    float _time = 0;
    std::function<void(Track* track)> _completed;
};

}   // namespace engine

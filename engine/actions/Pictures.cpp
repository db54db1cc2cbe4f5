// The actions that change what a sprite or a progress node shows.

#include "engine/actions/act.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"

#include <cmath>

namespace engine {

namespace {

class Animate : public IntervalAction {
public:
    static Animate* create(FrameAnimation* animation) { return createRef<Animate>(animation); }
    bool init(FrameAnimation* animation) {
        if (!animation) return false;
        _animation = animation;
        _pictures = double(animation->getFrames().size()) * animation->getLoops();
        return initWithDuration(float(_pictures * animation->getSecondsPerFrame()));
    }

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        _shown = -1;
    }
    void update(float progress) override {
        auto* sprite = dynamic_cast<Sprite*>(_target);
        if (!sprite || _pictures == 0) return;
        constexpr double kEarly = 1e-4;   // of a picture: steps don't add up exactly
        const double picture = std::fmin(std::floor(progress * _pictures + kEarly), _pictures - 1);
        const int index = int(std::fmod(std::fmax(picture, 0), double(_animation->getFrames().size())));
        if (std::exchange(_shown, index) != index) sprite->setSpriteFrame(_animation->getFrames()[index]);
    }
    Animate* clone() const override {
        Animate* copy = create(_animation);
        copy->setDuration(getDuration());   // it may have been stretched
        return copy;
    }

private:
    RefPtr<FrameAnimation> _animation;
    double _pictures = 0;   // all loops together
    int _shown = -1;
};

class ProgressTo : public IntervalAction {
public:
    static ProgressTo* create(float seconds, float percent) { return createRef<ProgressTo>(seconds, percent); }
    bool init(float seconds, float percent) {
        _end = percent;
        return initWithDuration(seconds);
    }

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        if (const auto* node = dynamic_cast<ProgressNode*>(target)) _start = node->getPercentage();
    }
    void update(float progress) override {
        if (auto* node = dynamic_cast<ProgressNode*>(_target)) node->setPercentage(std::lerp(_start, _end, progress));
    }
    ProgressTo* clone() const override { return create(getDuration(), _end); }

private:
    float _start = 0, _end = 0;
};

}   // namespace

FiniteAction* act::animate(FrameAnimation* animation) {
    return Animate::create(animation);
}

FiniteAction* act::progressTo(float seconds, float percent) {
    return ProgressTo::create(seconds, percent);
}

}   // namespace engine

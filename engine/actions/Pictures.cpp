// The actions that change which picture a sprite shows.

#include "engine/actions/act.h"
#include "engine/sprites/Sprite.h"

#include <cmath>

namespace engine {

namespace {

// Shows the frames of an animation one after another, loop after loop, by turning progress into a
// picture number.
class Animate : public IntervalAction {
public:
    static Animate* create(FrameAnimation* animation) { return createRef<Animate>(animation); }
    bool init(FrameAnimation* animation) {
        if (!animation) return false;
        _animation = animation;
        // 8 frames in 3 loops make 24 pictures; at 0.1 seconds each they last 2.4 seconds.
        _pictures = double(animation->getFrames().size()) * animation->getLoops();
        return initWithDuration(float(_pictures * animation->getSecondsPerFrame()));
    }

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        // No frame has index -1, so the first update of each run sets its picture.
        _shown = -1;
    }
    void update(float progress) override {
        auto* sprite = dynamic_cast<Sprite*>(_target);
        if (!sprite || _pictures == 0) return;
        constexpr double kEarly = 1e-4;   // of a picture: steps don't add up exactly
        // With 4 frames in 2 loops, progress 0.5 gives picture 4, which is frame 0 again. Progress
        // 1 would give 8 and is held at 7, the last frame.
        const double picture = std::fmin(std::floor(progress * _pictures + kEarly), _pictures - 1);
        // Eased progress can be negative, hence the lower bound.
        const int index = int(std::fmod(std::fmax(picture, 0), double(_animation->getFrames().size())));
        // The sprite is touched only when the index changes.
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

}   // namespace

FiniteAction* act::animate(FrameAnimation* animation) {
    return Animate::create(animation);
}

}   // namespace engine

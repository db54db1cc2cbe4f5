#pragma once

#include "engine/math/Vec.h"
#include "game/skeletal_bake/ZyrBakeNode.h"

#include <functional>
#include <string>

namespace bworld {

enum class RCharacterAni_Part { lower = 0, upper = 1, upperAndLower = 2, whole = 3 };

// What a figure plays. A half without an animation stays as it is.
struct RCharAniConfig {
    std::string name;   // for the listener
    std::string lowerAnim;
    bool lowerLoop = false;
    std::string upperAnim;   // or that of the whole body
    bool upperLoop = false;
    bool syncFrame = false;   // the upper body starts where the legs are
    std::string bone, slot;
    engine::Vec2 offset;   // of the upper body, from the bone
    bool flipX = false;
};

// What the animation player needs of a person's picture.
class Figure {
public:
    using Listener = std::function<void(const std::string& name, ZBN_STATE state, RCharacterAni_Part part)>;
    virtual void setListener(Listener listener) = 0;

    // One that it lacks never reports an end.
    virtual bool hasAnimation(const std::string& name) const = 0;
    // An animation that a part is playing already goes on.
    virtual void PlayAnimation(const RCharAniConfig& config, bool wholeBody) = 0;
    // Reports ZBN_STOP once, also when nothing played. True when each stopped part had played.
    virtual bool stopCurrentAnimation(RCharacterAni_Part part) = 0;

protected:
    ~Figure() = default;
};

}   // namespace bworld

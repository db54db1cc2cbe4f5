#pragma once

#include "engine/math/Vec.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <string>
#include <string_view>
#include <vector>

// How the board shakes, and a few times of effects, as the animators set them. They may change between levels.
class WexoConfig : public zyrutils::TarnixLayer {
public:
    struct ShakeStep {
        int frames;
        engine::Vec2 offset;
    };
    using Shake = std::vector<ShakeStep>;

    static WexoConfig* Layer();

    // For each shake its name and its steps, "[frames]|(x,y)|".
    static std::string _shake;
    static std::vector<Shake> parseShakes(std::string_view text);   // by SHAKE_TYPE

    static inline float _rainbowBeat = 0.2f, _rainbowShot = 0.2f, _iceTime = 0.2f, _wexoSoundTime = 2.39f;
};

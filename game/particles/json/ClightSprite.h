#pragma once

#include "engine/sprites/Sprite.h"

// The lamp that shines on particles with a relief. It isn't on the stage itself.
class ClightSprite : public engine::Sprite {
public:
    static ClightSprite* create() { return engine::createRef<ClightSprite>(); }

    engine::ColorF diffuse, ambient;
    float height = 0;   // above the picture
};

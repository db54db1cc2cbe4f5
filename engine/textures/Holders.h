#pragma once

#include "engine/math/Color.h"

namespace engine {

class Texture;

// Interfaces beside the node, found by a cast: whatever has a blend function, shows a texture, or plays.
class BlendHolder {
public:
    virtual ~BlendHolder() = default;
    virtual BlendFunc getBlendFunc() const = 0;
    virtual void setBlendFunc(BlendFunc blend) = 0;
};

class TextureHolder : public BlendHolder {
public:
    virtual Texture* getTexture() const = 0;
    virtual void setTexture(Texture* texture) = 0;
};

class Playable {
public:
    virtual ~Playable() = default;
    virtual void start() = 0;
    virtual void stop() = 0;
};

}   // namespace engine

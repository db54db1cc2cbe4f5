#pragma once

#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"

#include <string>

namespace zyream {

// A sprite that shows one of several numbered frames: "coin_" and 3 show "coin_3.png". Timelines change the number.
class ZGFrameActionSprite : public engine::Sprite {
public:
    void setFrameNamePrefix(const std::string& prefix) { _prefix = prefix; }   // counts from the next number on
    const std::string& getFrameNamePrefix() const { return _prefix; }
    // A frame that isn't loaded changes nothing.
    void setFrameIndex(int index) {
        _index = index;
        _frameName.assign(_prefix).append(std::to_string(index)).append(".png");
        setSpriteFrame(engine::spriteFrames().find(_frameName));
    }
    int getFrameIndex() const { return _index; }

private:
    std::string _prefix;
    int _index = 0;
    std::string _frameName;   // kept for its room: a loop asks for no memory
};

}   // namespace zyream

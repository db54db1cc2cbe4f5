#pragma once

#include <string>

// A moment of a baked animation, as scene files name it.
struct ZyrBakeNodeFrame {
    std::string animationName;
    float time = 0;   // seconds into it
    bool loop = true;
};

namespace zyream {

// What scene files ask of a node that shows baked animations. ZyrBakeNode is one.
class BakedNode {
public:
    virtual ~BakedNode() = default;
    virtual void setBakeDataFile(const std::string& file) = 0;
    virtual bool playAnimation(std::string name, bool loop) = 0;
    virtual void setBakeFrame(ZyrBakeNodeFrame frame) = 0;   // stands still there
};

}   // namespace zyream

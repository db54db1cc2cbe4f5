#pragma once

#include "engine/controls/Members.h"
#include "engine/math/Color.h"

#include <map>
#include <string>

// What properties of scene files become on their way to the nodes, where no plain type says it.
namespace zyream {

// Something that varies at random: the middle, and how far it strays to either side.
struct FloatVar {
    float value = 0;
    float variance = 0;
};

struct ColorVar {
    engine::ColorF color{0, 0, 0, 0};
    engine::ColorF variance{0, 0, 0, 0};
};

struct Flip {
    bool x = false;
    bool y = false;
};

// Functions that were found for a name. The targets are the file's root or owner.
struct BlockData {
    engine::MenuMember function = nullptr;
    engine::Ref* target = nullptr;
};

struct BlockControlData {
    engine::ControlMember function = nullptr;
    engine::Ref* target = nullptr;
    int controlEvents = 0;
};

// Not looked up yet: the widget that binds it knows which kind of function it needs.
struct CallbacksData {
    std::string name;
    engine::Ref* target = nullptr;
};

struct FramePath {
    std::string path;
    bool isFrame = false;   // else an image file
};

struct MaterialBall {
    std::string path;
    std::map<std::string, float> parameters;
};

// A pose of a skeletal animation.
struct SkeletonFrame {
    std::string animation;
    float progress = 0;
    bool loop = false;
};

}   // namespace zyream

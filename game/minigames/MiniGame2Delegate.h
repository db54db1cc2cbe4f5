#pragma once

#include <cstdint>
#include <string>

namespace ministory2 {

// A level that a story wants played.
struct StoryCfg {
    static constexpr int32_t kRound1 = 1;   // on a picture of the story
    static constexpr int32_t kRound2 = 2;   // on its own, for a star

    int32_t kind = 0;
    int32_t levelId = 0;   // in round 1
    std::string iconPlist, iconName;
    std::string backdropFrameName;   // in round 1
};

// What the entry stories want of the game around them.
class MiniGame2Delegate {
public:
    virtual void miniStoryLevelStart(const StoryCfg& cfg) = 0;
    virtual void miniStoryAllFinished() = 0;
    virtual int getStarNum() = 0;
    virtual void changeStarNum(int delta) = 0;
    virtual ~MiniGame2Delegate() = default;
};

}   // namespace ministory2

#include "game/merge6/Classes/merge6/config/GoodsTables.h"

#include "game/merge6/Classes/merge6/state/Round1.h"

#include <algorithm>

namespace merge6 {

namespace {

struct GoalType {
    int level, type;
};
constexpr GoalType kMiniGameGoals[] = {{1001, 1001}, {1002, 1002}, {1003, 1003}, {2001, 1004}, {2002, 1005},
                                       {2003, 1006}, {2004, 1007}, {3001, 1004}, {3002, 1008}, {3003, 1009},
                                       {4001, 1010}, {4002, 1005}, {4003, 1011}, {4004, 1012}, {5001, 1010},
                                       {5002, 1005}, {5003, 1011}, {5004, 1012}, {6001, 1013}, {6002, 1014},
                                       {6003, 1015}, {6004, 1016}, {7001, 1010}, {7002, 1005}, {7003, 1004}};
constexpr int kStoryTypes = 2000;   // plus the story's step

constexpr int kOrdinaryTypes = 93;
constexpr int kCentreAtHalf[] = {2,  5,  6,  7,  10, 14, 15, 17, 18, 21, 23, 24, 27, 32, 45, 46, 47,
                                 49, 50, 51, 55, 56, 57, 60, 61, 63, 64, 65, 68, 70, 75, 77, 79, 80};
constexpr int kCentreLow[] = {11, 12, 19, 25, 29, 33, 43, 58, 74, 76};

}   // namespace

float goodsCentreY(int type) {
    if (type < 1 || type > kOrdinaryTypes || std::ranges::binary_search(kCentreAtHalf, type)) return 0.5f;
    return std::ranges::binary_search(kCentreLow, type) ? 0.31f : 0.39f;
}

std::vector<int> goalTypesOf(int level) {
    if (level >= 1 && level <= round1::kLastLevel)
        return std::vector<int>(level <= round1::kLastSingleLevel ? 1 : 2, kStoryTypes + round1::getSceneStep(level));
    const auto* goal = std::ranges::find(kMiniGameGoals, level, &GoalType::level);
    return goal == std::end(kMiniGameGoals) ? std::vector<int>() : std::vector{goal->type};
}

}   // namespace merge6

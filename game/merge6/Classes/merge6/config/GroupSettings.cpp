#include "game/merge6/Classes/merge6/config/GroupSettings.h"

#include "engine/files/Settings.h"
#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/merge6/Classes/merge6/config/merge6Config.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace {

constexpr int kNewPlayers = 11;
constexpr int kLastEasyLevel = 5;
constexpr int kDeepLevels = 24;   // layers

// How hard the levels from 6 on are, 1 to 4, again and again.
constexpr int kLevelKinds[] = {1, 1, 2, 1, 1, 3, 1, 1, 2, 1, 1, 3, 1, 1, 2, 1, 1, 3, 1, 1, 2, 1, 1, 4};

// How a level is dealt for players who have needed up to `until` seconds for the first levels, by kind of level.
struct Tuning {
    int until, kind;
    float sameGoodsRatio;   // 0: no goods share a picture
    bool goodsIncreaseOn, goodsIncreaseFixed;
    float goodsCountFactor;
    int goodsIncreaseMin;
    float levelTimeFactor;
    int exchangePairsPerStack;   // 0: as it is
};

constexpr int kAnyTime = std::numeric_limits<int>::max();

// clang-format off
constexpr Tuning kGroup11[] = {
    {230, 1, 0.25f, true, false, 1.4f, 10, 0.9f, 0},
    {230, 2, 0.1f, true, false, 1.5f, 12, 0.9f, 0},
    {230, 3, 0, true, false, 1.4f, 10, 1.1f, 0},
    {230, 4, 0, true, false, 1.5f, 16, 1.1f, 0},
    {270, 1, 0.25f, true, false, 1.3f, 10, 1.1f, 0},
    {270, 2, 0.15f, true, false, 1.4f, 12, 0.9f, 0},
    {270, 3, 0, true, false, 1.3f, 7, 1.1f, 0},
    {270, 4, 0, true, false, 1.4f, 14, 1.1f, 0},
    {380, 1, 0.3f, true, false, 1.3f, 7, 1.2f, 0},
    {380, 2, 0.2f, true, false, 1.3f, 9, 1.1f, 0},
    {380, 3, 0, true, false, 1.2f, 5, 1.1f, 0},
    {380, 4, 0, true, false, 1.3f, 10, 1.2f, 0},
    {490, 1, 0.35f, true, false, 1.3f, 7, 1.2f, 2},
    {490, 2, 0.25f, true, false, 1.3f, 9, 1.1f, 2},
    {490, 3, 0, true, true, 1, 5, 1.1f, 2},
    {490, 4, 0, true, true, 1, 10, 1.2f, 2},
    {620, 1, 0.35f, true, false, 1.2f, 5, 1.3f, 3},
    {620, 2, 0.25f, true, false, 1.2f, 7, 1.2f, 3},
    {620, 3, 0, true, true, 1, 5, 1.2f, 3},
    {620, 4, 0, true, true, 1, 10, 1.3f, 3},
    {kAnyTime, 1, 0.4f, true, false, 1.2f, 5, 1.3f, 3},
    {kAnyTime, 2, 0.3f, true, false, 1.2f, 7, 1.2f, 3},
    {kAnyTime, 3, 0, true, true, 1, 4, 1.3f, 3},
    {kAnyTime, 4, 0, true, true, 1, 7, 1.4f, 3},
};
constexpr Tuning kGroup12[] = {
    {190, 1, 0.25f, true, false, 1.4f, 9, 0.9f, 0},
    {190, 2, 0.1f, true, false, 1.4f, 12, 0.9f, 0},
    {190, 3, 0, true, false, 1.4f, 9, 1.1f, 0},
    {190, 4, 0, true, false, 1.5f, 14, 1.2f, 0},
    {230, 1, 0.25f, true, false, 1.4f, 8, 1, 0},
    {230, 2, 0.15f, true, false, 1.4f, 10, 1, 0},
    {230, 3, 0, true, false, 1.4f, 8, 1.2f, 0},
    {230, 4, 0, true, false, 1.5f, 10, 1.3f, 0},
    {250, 1, 0.25f, true, false, 1.3f, 7, 1, 0},
    {250, 2, 0.15f, true, false, 1.4f, 9, 0.9f, 0},
    {250, 3, 0, true, false, 1.3f, 5, 1.3f, 0},
    {250, 4, 0, true, false, 1.4f, 10, 1.2f, 0},
    {270, 1, 0.25f, true, false, 1.3f, 7, 1.2f, 0},
    {270, 2, 0.15f, true, false, 1.4f, 9, 1, 0},
    {270, 3, 0, true, false, 1.3f, 5, 1.3f, 0},
    {270, 4, 0, true, false, 1.4f, 10, 1.3f, 0},
    {320, 1, 0.3f, true, false, 1.3f, 7, 1.2f, 0},
    {320, 2, 0.2f, true, false, 1.3f, 9, 1.1f, 0},
    {320, 3, 0, true, false, 1.2f, 5, 1.2f, 0},
    {320, 4, 0, true, false, 1.3f, 10, 1.3f, 0},
    {380, 1, 0.3f, true, false, 1.3f, 7, 1.2f, 0},
    {380, 2, 0.2f, true, false, 1.3f, 7, 1.2f, 0},
    {380, 3, 0, false, false, 1.2f, 5, 1.2f, 0},
    {380, 4, 0, true, false, 1.3f, 5, 1.2f, 0},
    {430, 1, 0.35f, true, false, 1.3f, 7, 1.2f, 2},
    {430, 2, 0.25f, true, false, 1.3f, 7, 1.1f, 2},
    {430, 3, 0, true, true, 1, 4, 1.2f, 2},
    {430, 4, 0, true, true, 1, 8, 1.2f, 2},
    {490, 1, 0.35f, true, false, 1.3f, 7, 1.3f, 2},
    {490, 2, 0.25f, true, false, 1.3f, 7, 1.2f, 2},
    {490, 3, 0, false, false, 1, 1, 1.2f, 2},
    {490, 4, 0, true, true, 1, 6, 1.2f, 2},
    {620, 1, 0.35f, true, true, 1, 5, 1.1f, 3},
    {620, 2, 0.25f, true, true, 1, 6, 1.1f, 3},
    {620, 3, 0, true, true, 1, 5, 1.1f, 3},
    {620, 4, 0, true, true, 1, 9, 1.3f, 3},
    {kAnyTime, 1, 0.4f, true, true, 1, 5, 1.2f, 3},
    {kAnyTime, 2, 0.3f, true, true, 1, 5, 1.2f, 3},
    {kAnyTime, 3, 0, true, true, 1, 4, 1.2f, 3},
    {kAnyTime, 4, 0, true, true, 1, 6, 1.3f, 3},
};
// clang-format on

template <size_t N> void apply(const Tuning (&table)[N], int kind, int time) {
    const auto* row =
        std::ranges::find_if(table, [=](const Tuning& tuning) { return time <= tuning.until && kind == tuning.kind; });
    merge6Config& config = *merge6Config::getInstance();
    config.sameGoodsPassOn = row->sameGoodsRatio > 0;
    if (config.sameGoodsPassOn) config.sameGoodsRatio = row->sameGoodsRatio;
    config.goodsIncreaseOn = row->goodsIncreaseOn;
    config.goodsIncreaseFixed = row->goodsIncreaseFixed;
    config.goodsCountFactor = row->goodsCountFactor;
    config.goodsIncreaseMin = row->goodsIncreaseMin;
    config.timeIncreaseOn = false;
    config.levelTimeFactor = row->levelTimeFactor;
    if (row->exchangePairsPerStack) config.exchangePairsPerStack = row->exchangePairsPerStack;
}

void setDeepStack(int low, int high) {
    merge6Config::getInstance()->deepStackLow = low;
    merge6Config::getInstance()->deepStackHigh = high;
}

void setPairs(int perStack, int first) {
    merge6Config::getInstance()->exchangePairsPerStack = perStack;
    merge6Config::getInstance()->exchangePairsFirst = first;
}

void useFirstLevels() {
    merge6Config& config = *merge6Config::getInstance();
    setPairs(3, 99);
    config.lastStacksExchangeLimit = 6;
    config.lockKeyMode = 2;
    config.firstLevelFilesOn = config.threeStacksOn = true;
}

void useLaterLevels() {
    merge6Config& config = *merge6Config::getInstance();
    setPairs(1, 3);
    config.lastStacksExchangeLimit = 6;
    config.lastStacksExchangeOn = true;
    config.lockKeyMode = 3;
    config.lockKeyParam = 6;
    setDeepStack(4, 4);
    config.firstLevelFilesOn = config.threeStacksOn = false;
}

void tuneGroups8And9(int time) {
    merge6Config& config = *merge6Config::getInstance();
    if (time <= 230) {
        config.goodsCountFactor = 1.4f;
    } else if (time <= 270) {
        config.goodsCountFactor = 1.3f;
    } else if (time > 490) {
        config.levelTimeFactor = 1.3f;
        setPairs(4, 6);
    } else if (time > 380) {
        config.levelTimeFactor = 1.15f;
        setPairs(2, 5);
    }
}

void tuneGroup10(int time) {
    merge6Config& config = *merge6Config::getInstance();
    if (time <= 270) {
        config.goodsCountFactor = time <= 230 ? 1.4f : 1.3f;
        return;
    }
    config.sameGoodsPassOn = config.goodsIncreaseOn = config.timeIncreaseOn = true;
    config.sameGoodsRatio = 0.3f;
    if (time <= 380) {
        config.goodsCountFactor = config.levelTimeFactor = 1.4f;
        config.goodsIncreaseMin = 15;
        config.timeIncreaseMin = 120;
        return;
    }
    const bool slow = time > 490;
    config.typeOrderOn = true;
    config.goodsCountFactor = slow ? 1.3f : 1.4f;
    config.goodsIncreaseMin = slow ? 10 : 12;
    config.levelTimeFactor = slow ? 1.4f : 1.3f;
    config.timeIncreaseMin = slow ? 140 : 120;
    config.exchangePairsPerStack = slow ? 3 : 2;
    setDeepStack(6, 6);
}

void tuneGroup11(int kind, int time) {
    merge6Config::getInstance()->typeOrderOn = time > 270;
    if (time > 380) setDeepStack(6, 6);
    apply(kGroup11, kind, time);
}

void tuneGroup12(int kind, int time) {
    merge6Config& config = *merge6Config::getInstance();
    const bool slow = time > 490;
    config.typeOrderOn = true;
    config.levelSourceFlag = slow;
    config.blankCountMax = slow ? 4 : 5;
    if (time > 380) setDeepStack(slow ? 5 : 6, slow ? 5 : 6);
    apply(kGroup12, kind, time);
}

}   // namespace

int ABTest::initABTest() {
    candidates = {kNewPlayers};
    return group = groupCopy = getSaveInt(candidates);
}

int ABTest::getSaveInt(const std::vector<int>& candidates) {
    const int saved = engine::settings().getInt(saveKey);
    if (saved >= 1) return saved;
    std::vector<int> groups;
    std::ranges::copy_if(candidates, std::back_inserter(groups), [](int group) { return group > 0; });
    if (groups.empty()) return 0;
    const int drawn = groups[engine::random().uniform(0, int(groups.size()) - 1)];
    engine::settings().setInt(saveKey, drawn);
    return drawn;
}

void merge6::initUserGroupConfig(int group) {
    merge6Config& config = *merge6Config::getInstance();
    config.userGroup = group;
    if (group >= 7 && group <= 12) return;
    if (group < 1 || group > 12) {
        config.exchangePairsPerStack = 10;
        return;
    }
    config.lastStacksExchangeLimit = 6;
    config.lockKeyMode = 2;
    switch (group) {
    case 1: return setPairs(3, 99);
    case 2: return setPairs(10, 99);
    case 3:
        setPairs(2, 5);
        config.lastStacksExchangeOn = true;
        config.lockKeyMode = config.lockKeyParam = 3;
        return setDeepStack(6, 10);
    case 4: config.altLevelFilesOn = true; return setPairs(3, 99);
    case 5:
        setPairs(1, 3);
        config.lastStacksExchangeOn = true;
        config.lockKeyMode = 3;
        config.lockKeyParam = 6;
        return setDeepStack(4, 4);
    default: return useFirstLevels();
    }
}

void merge6::setConfigByUserGroupWithLevel(int group, int level, int gameType) {
    if (group < 7 || group > 13) return;
    // No rule writes every value, and nothing may be left of the level before.
    *merge6Config::getInstance() = merge6Config{.userGroup = group};
    if (level <= kLastEasyLevel) return useFirstLevels();
    useLaterLevels();
    if (group == 7) return;

    merge6Config& config = *merge6Config::getInstance();
    config.stackLimit = kDeepLevels;
    const int time = merge6::playRecords().getAllLevelTimeCount();
    const int kind = kLevelKinds[size_t(level - kLastEasyLevel - 1) % std::size(kLevelKinds)];
    switch (group) {
    case 9: config.sameGoodsPassOn = true; [[fallthrough]];
    case 8: return tuneGroups8And9(time);
    case 10: return tuneGroup10(time);
    case 12: return tuneGroup12(kind, time);
    default: return tuneGroup11(gameType == kMiniGameLevel ? 1 : kind, time);
    }
}

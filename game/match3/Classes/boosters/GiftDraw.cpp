#include "game/match3/Classes/boosters/GiftDraw.h"

#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/tables/PieceLists.h"
#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>

using zyrutils::randomInt;

std::vector<s_boost_mes> drawGift(std::vector<CANDY_COLOR> colors) {
    const int count = randomInt(1, 100) < 40 ? 1 : 2;
    const int likelyX = count == 2 ? randomInt(0, 1) : -1;
    std::vector<s_boost_mes> gift;
    for (int i = 0; i < count; ++i) {
        BOOST_TYPE kind = BOOST_CANDY_BOX_ARRAY[randomInt(0, int(BOOST_CANDY_BOX_ARRAY.size()) - 1)];
        if (i == likelyX && randomInt(1, 100) >= 35) kind = kBoostX;
        gift.push_back(
            {kind, colors.empty() ? CANDY_COLOR(randomInt(kColorRed, kColorOrange)) : cells::takeAny(colors)});
    }
    return gift;
}

std::string giftTimeline(const std::vector<s_boost_mes>& gift) {
    std::vector<s_boost_mes> ordered = gift;
    std::ranges::sort(ordered, {}, &s_boost_mes::kind);
    std::string timeline;
    for (const s_boost_mes& boost : ordered) {
        if (!timeline.empty()) timeline += '_';
        timeline += boost.kind == kBoostBomb ? "zha" : boost.kind == kBoostX ? "fei" : "heng";
    }
    return timeline;
}

#include "game/match3/Classes/boosters/IG_BoostGiftEgg.h"

#include "engine/base/Log.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/boosters/GiftDraw.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"
#include "game/zyr_utils/Tarnix/TarnixBtn.h"

namespace {

constexpr char kAdPage[] = "LuckOut";

// Those that the level begins with.
std::vector<CANDY_COLOR> levelColors() {
    const auto& rules = CtlLevelData::getInstance()->getAllRules();
    const auto first = rules.find("Initialization");
    if (first == rules.end()) return {};
    std::vector<CANDY_COLOR> colors;
    for (const s_drop_candy_mes& piece : first->second)
        if (piece.color >= kColorRed && piece.color <= kColorOrange) colors.push_back(piece.color);
    return colors;
}

}   // namespace

void IG_BoostGiftEgg::onNodeLoaded(engine::Node*, zyream::NodeLoader*) {
    for (const char* member : {"btnOpenGift", "boost_gift", "nd_xiangzi"})
        if (!getByName(member)) engine::logMember(__FILE__, __func__, __LINE__, member);
    if (zyrutils::TarnixBtn* button = getCoreBtn("btnOpenGift")) {
        button->ingroPlayEffect();
        button->_cbClick = [this](zyrutils::TarnixBtn*, int) { openGift(); };
    }
}

void IG_BoostGiftEgg::playCCBAni() {
    const int level = PlayerData::getInstance()->getMaxLevel();
    playAnim(level == kFirstGiftLevel ? "waitopenfirst1" : "waitopen");
    if (level > kFirstGiftLevel)
        once("play_sound_BoostGiftEgg_2", 0.4f, [](float) { shows::sound("Play_sound_BoostGiftEgg_2"); });
}

void IG_BoostGiftEgg::openGift() {
    M3Sdk* sdk = M3Sdk::getInstance();
    const bool adReady = sdk->isInterstitialReady(kAdPage);
    sdk->showInterstitial(kAdPage, [self = engine::WeakPtr(this), adReady] {
        if (self) self->unwrap(adReady);
    });
}

void IG_BoostGiftEgg::unwrap(bool adReady) {
    if (std::exchange(_drawn, true)) return;
    const std::vector<s_boost_mes> gift = drawGift(levelColors());
    std::vector<BOOST_TYPE> kinds;
    for (const s_boost_mes& boost : gift) {
        M3GVar::_boostCandyFreeArray.push_back(boost);
        kinds.push_back(boost.kind);
    }
    M3LevelTreasureBoxEventStatisticalManager::getInstance()->openTreasureBox(adReady, kinds);

    shows::memberScene(this, "boost_gift")->playAnim(giftTimeline(gift));
    playAnim("open");
    once("IG_BoostGiftBox_openGift", 0.2f, [this](float) {
        if (_opened) _opened();
    });
}

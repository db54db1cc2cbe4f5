#include "game/match3/Classes/UI/panels/EggPanel.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/game/AppLoading.h"
#include "game/match3/Classes/boosters/IG_BoostGiftEgg.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"

using namespace engine;

namespace {

constexpr int kFirstGiftLevel = IG_BoostGiftEgg::kFirstGiftLevel;

int highestLevel() {
    return PlayerData::getInstance()->getMaxLevel();
}

}   // namespace

void EggPanel::showShouZhi() {
    if (highestLevel() == kFirstGiftLevel) {
        m3::member::setVisible(*this, "nd_play", true);
        m3::member::play(*this, "btnPlay", "in");
    }
    Node* hand = getByName("nd_shouzhi");
    if (!hand) return;
    hand->setVisible(true);
    hand->setScale(0);
    const auto point = [this] { m3::member::play(*this, "shouzi", "Default Timeline"); };
    hand->run(act::sequence(act::delay(0.3f), act::call(point), act::scaleTo(0.4f, 1)));
}

void EggPanel::onNodeLoaded(Node*, zyream::NodeLoader*) {
    M3GVar::_boostCandyFreeArray.clear();
    m3::member::onClick(*this, "btnX", [this] {
        M3LevelBoardEventStatisticalManager::getInstance()->m3LevelBoardClose(kM3BoardClosed);
        CtlAudioMgr::getInstance()->playEffect("Play_sound_game_buttonclick");
        onCloseClick();
    });
    m3::member::onClick(*this, "btnPlay", [this] {
        M3LevelBoardEventStatisticalManager::getInstance()->m3LevelBoardClose(kM3BoardPlayed);
        if (AppLoading::isOpen()) return;
        CtlAudioMgr::getInstance()->playEffect("Play_sound_window_play");
        onPlayClick();
    });
}

void EggPanel::playIntro(bool atOnce) {
    auto* egg = getMember<IG_BoostGiftEgg>("egg");
    const bool hasGift = egg && highestLevel() >= kFirstGiftLevel;
    m3::member::showNumber(*this, "lbLevel", M3GVar::_lvId);
    playAnim(std::string(hasGift ? "in_egg" : "in_goal") + (atOnce ? "xing" : ""));
    CtlAudioMgr::getInstance()->playEffect("Play_sound_game_buttonclick");
    if (!hasGift) return;

    m3::member::setVisible(*this, "nd_shouzhi", false);
    m3::member::setVisible(*this, "nd_play", highestLevel() != kFirstGiftLevel);
    egg->playCCBAni();
    egg->setCallBack([this] { showShouZhi(); });
}

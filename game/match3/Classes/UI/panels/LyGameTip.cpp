#include "game/match3/Classes/UI/panels/LyGameTip.h"

#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/CellGoal.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

using namespace engine;

LyGameTip* LyGameTip::Layer() {
    const int highest = PlayerData::getInstance()->getMaxLevel();
    const bool forBeginners = highest < 7 && (M3GVar::_lvId == 1 || M3GVar::_lvId < highest);
    return zyrutils::readScreen<LyGameTip>(forBeginners ? "lyGameTip1.zyream" : "lyGameTip.zyream",
                                           {zyrutils::screenClass<LyGameTip>("LyGameTip")});
}

void LyGameTip::onNodeLoaded(Node*, zyream::NodeLoader*) {
    m3::member::onClick(*this, "lyTouch1", [this] { playAndClose(_intro + " out", "gametip_playout1"); });
    const auto begin = [this] {
        CtlAudioMgr::getInstance()->playEffect("Play_sound_game_targetTip_start");
        playAndClose(_intro, "LyGameTip_onEnter");
    };
    events().listen(m3::event::kEnterGame, begin, this);
}

void LyGameTip::onEnter() {
    TarnixLayer::onEnter();
    const std::vector<s_win_condition>& goals = CtlLevelData::getInstance()->getWinCondition();
    if (goals.size() > 1) _intro = "in2";
    for (size_t i = 0; i < goals.size(); ++i) {
        if (goals[i].type == kGoalFilbert) M3GVar::_lyGame->waterInit();
        Node* slot = getByName("ndGoal" + std::to_string(i + 1));
        CellGoal* cell = slot ? CellGoal::Layer(goals[i].type) : nullptr;
        if (!cell) continue;
        slot->clear();
        cell->initLevelGoalInfo(goals[i].count);
        slot->add(cell, 0, int(i));
        cell->playAnim("tip");
    }
}

void LyGameTip::playAndClose(const std::string& timeline, const std::string& key) {
    const auto close = [this](float) {
        leave();
        M3GVar::_IG_TileMap->lyGameTipFinish();
    };
    playAnim(timeline, close, key);
}

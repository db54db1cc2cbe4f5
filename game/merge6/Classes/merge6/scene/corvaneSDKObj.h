#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"

#include <functional>
#include <map>
#include <string>

// The goods-sorting game's only door to ads, statistics, the store page and feedback.
//
// `group` is the player's, `level` the level as reports name it (merge6Main::getStatisticsLevel), `record` the text of
// the OperationRecord.
class corvaneSDKObj : public engine::Singleton<corvaneSDKObj> {
public:
    // --- Full-screen ads: one kind for the first levels of a session, one for later ones ---
    bool isHaveAd();
    void showADBefore(const std::function<void()>& onDone);
    void showADAfter(const std::function<void()>& onDone);
    void showAD(std::string page, const std::function<void()>& onDone);

    // --- Rewarded videos: one of the two functions runs, none while another video shows ---
    bool isHaveVideo(std::string placement);
    void showVideo(std::string placement, const std::function<void()>& onReward, const std::function<void()>& onFail);

    // --- Reports ---
    void levelStart(int group, int level);
    void levelFail(int group, int level, int a, int b, std::string record);
    void levelQuit(int group, int level, int a, int b, std::string record);
    void levelReplay(int group, int level, int a, int b, std::string record);
    void levelFinish(int group, int level, int moves, int a, int b, int c, int d, std::string record);
    void uploadScreenInfo(int group, int level, REPLAY_STATE state, std::string record, int moves, int seconds, int e1,
                          int e2, int e3, int e4, int e5, int e6);
    // An item's count changed by so many.
    void insertPropItemInfo(int kind, int prop, int count, int level, std::map<int, int> subProps, int x, int y);

    void showMyAppMarket();
    void sendFeedbackEmail();   // to the address in app.txt: [addresses] feedback_mail=…
};

#pragma once

#include "engine/base/Single.h"
#include "engine/nodes/Node.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/merge6/Classes/merge6/config/GroupSettings.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameDelegate.h"
#include "game/merge6/Classes/merge6/entry/ProController.h"

#include <functional>
#include <optional>
#include <string>

class merge6Main;

namespace merge6 {

// The door to the goods-sorting game. The host sets its delegate once, then opens levels: those of the home map in a
// scene of their own, the others under a node of the host.
//
// One level at a time: while one is open, every further call to open one does nothing and answers false. So does
// one whose scene file can't be read.
class Merge6GameSystem : public engine::Singleton<Merge6GameSystem> {
public:
    Merge6GameSystem();

    void initData();   // draws on the player's group anew

    // What all levels need. Each entry waits for it, so a host that asks long before spares the player that moment.
    void preloadInBackground();
    void preloadRes();

    // Not kept; it outlives every level.
    void setMerge6GameDelegate(Merge6GameDelegate* delegate) { _delegate = delegate; }
    Merge6GameDelegate* getMerge6GameDelegate() const { return _delegate; }

    // Once in a launch, before anybody asks how far the player is: the delegate hears of a win that the last run of the
    // game didn't book.
    void bookWinOfLastRun();

    // --- Levels ---
    bool startMerge6Game();   // the home map's next one
    bool createAdMerge6Game(engine::Node* parent, const int& level, const std::function<void()>& won);
    // The saved level of story round 1, on a backdrop: the frame of that name, or the last one for "". A story that
    // leaves steps out goes on with the first level of the step it asks for.
    bool createMerge6GameForIntro1(engine::Node* parent, const int& step, std::string frameName);
    bool createMerge6GameForIntro2(engine::Node* parent);   // the saved level of story round 2
    // Shows a recorded game in a home level, for those who look into reports. Without a file of that name it is
    // "merge6PlayScreenData.json" among the saved files.
    bool playRecordedGame(const std::string& path);
    // The host closes a mini-game level.
    void onAdMerge6GameQuit();

    std::optional<GameType> getRunningType() const;   // until the level is left, or its win is booked
    bool isReplayShown() const;
    bool isBusy() const;   // … but no longer than until its end begins
    void setBusy(bool busy) { _busy = busy; }

    int getUserGroup() const { return _abTest.group; }

    int levelEndAdCount = 0;   // full-screen ads that were asked for at the ends of levels, since the launch

private:
    // The new level, which the caller puts on stage. Null while another is open, or when it can't be read.
    merge6Main* startGame(GameType type, int level, const std::function<void()>& won = {});

    bool _busy = false;
    Merge6GameDelegate* _delegate = nullptr;
    ProController _proController;
    ABTest _abTest;
    std::string _introFrameName;
};

}   // namespace merge6

// For hosts that pass on how the app leaves and comes back.
void pro_applicationDidEnterBackground();
void pro_applicationWillEnterForeground();

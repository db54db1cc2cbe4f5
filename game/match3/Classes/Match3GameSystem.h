#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/Match3GameDelegate.h"

#include <functional>

namespace engine {
class Node;
}

// Why the pop-up before a level opens. From outside a level, the new one gets a scene of its own.
enum kLyPopupLevelTriggerType { kPopupUnset = -1, kPopupFromMap, kPopupFromTask, kPopupRestart };

namespace match3 {

inline constexpr char kStarProp[] = "星星";

// The door to the match-3 game: swap two pieces, and three of a colour vanish.
//
// A main level begins with its pop-up and ends on the way back to the map, which the delegate is told. The level of a
// mini-game runs inside a node of the caller. For a level that can't be loaded nothing opens.
class Match3GameSystem : public engine::Singleton<Match3GameSystem> {
public:
    ~Match3GameSystem();

    static void preloadRes();   // pictures, in the background
    void loadM3GameRes();       // lessons and sounds; the first level does it by itself
    void setMatch3GameDelegate(Match3GameDelegate* delegate) { _delegate = delegate; }   // not ours
    Match3GameDelegate* getMatch3GameDelegate() const { return _delegate; }

    // For the player's highest level. Nothing happens while one is open, nor from outside while a level runs. `onPlay`
    // is called when the player starts it.
    void popLevelBoard(engine::Node* parent, kLyPopupLevelTriggerType trigger, std::function<void()> onPlay);
    void removeLevelBoard();
    bool isLevelBoardOpen() const;
    void createMainM3Game(engine::Node* parent);   // the level of the pop-up, behind the loading screen

    void createAdM3Game(engine::Node* parent, int level, std::function<void()> onWin);

private:
    Match3GameDelegate* _delegate = nullptr;
    engine::WeakPtr<engine::Node> _popup;
    bool _resLoaded = false;
};

}   // namespace match3

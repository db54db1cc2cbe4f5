#pragma once

#include "engine/base/Life.h"
#include "engine/base/RefPtr.h"
#include "engine/nodes/Node.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"

#include <map>
#include <string>

// The five helpers that a player can use in a level: an extra shelf, a minute, a hammer, a new deal, a magic wand.
//
// It knows how many are left, tells the level's scene what its buttons show, and answers their taps. A tap starts the
// item's animation; the item works when that has ended, and only then is it spent. One item at a time: taps meanwhile
// do nothing. Watched videos add one, also when the level has gone meanwhile.
class merge6Items {
public:
    enum Item : int { kAll = 0, kShelf = 1, kTime = 2, kHammer = 3, kRefresh = 4, kWand = 5 };

    explicit merge6Items(merge6LevelRoot& level) : _level(level) {}

    // What one button shows, or all; all also loads the stocks. Any other number does nothing.
    void resetItemButton(int item);
    // False when the notification is none of the items'. `node`: where an extra shelf goes, may be null.
    bool onNotification(const std::string& name, engine::Node* node);
    int getStock(int item) const;

private:
    void onTapped(int item);
    void onVideoTapped(int item);
    void onAnimationEnded(engine::Node* node);
    static bool canUse(const merge6Board& board, int item);
    static bool use(merge6Board& board, int item, engine::Node* node);   // false: nothing happened
    void loadStocks();                                                   // a new player gets some of each
    void showButton(int item);
    void setStock(int item, int stock, int change);

    merge6LevelRoot& _level;
    std::map<int, int> _stock;
    int _playing = 0;                          // the item whose animation runs …
    engine::WeakPtr<merge6Board> _playingOn;   // … and the board that it is for
    engine::Life _life;
};

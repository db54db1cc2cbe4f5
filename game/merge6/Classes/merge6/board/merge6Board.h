#pragma once

#include "engine/base/RefPtr.h"
#include "engine/events/Events.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"
#include "game/merge6/Classes/merge6/board/merge6Container.h"
#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"
#include "game/merge6/Classes/merge6/config/Constants.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

class TarnixLoader;

// The play field of one level: shelves full of goods, and the player's finger.
//
// A finger takes one piece and drops it on a free slot. Three of a kind clear, the layers behind come forward, and when
// nothing is left the level is won. It is lost when no slot is free, or when the time runs out; then the level may
// offer a way back, and the play goes on.
//
// A level ends once: from then on no touch, timer or item changes how it ended, until a relive opens it again.
// While a recorded game is shown, the board plays its steps and takes no touches.
class merge6Board : public engine::Node {
public:
    using IntList = std::vector<int>;
    enum EndReason { kWon = 0, kShelvesFull = 1, kTimeOut = 2 };
    // Points of a layout unit: its origin, then three rows from the top, each from the left.
    enum merge6BoardUnitDir {
        kUnitOrigin,
        kUnitTopLeft,
        kUnitTop,
        kUnitTopRight,
        kUnitLeft,
        kUnitCentre,
        kUnitRight,
        kUnitBottomLeft,
        kUnitBottom,
        kUnitBottomRight
    };

    // The root outlives the board. Without a file name the level's number chooses the layout.
    static merge6Board* create(merge6LevelRoot* root, int level, const std::string& levelFile);
    bool init(merge6LevelRoot* root, int level, const std::string& levelFile);
    ~merge6Board() override;
    void onExit() override;   // the finger is gone without a word: its piece goes back

    // --- For the level around it ---
    void setGamePause(bool paused);   // stops the clock, and takes the guide's hand out of the way
    bool getGamePause() const { return _paused; }
    int getLevelMoveCount() const { return _moveCount; }
    int getLevelIngameTime() const { return _ingameTime; }   // seconds played
    int getRemainingTime() const { return _remainingTime; }
    bool isLevelOver() const { return _levelOver; }
    void gameOverStopAnim();   // clock and conveyors stand still
    void saveMBoardData() {}   // a level that is left begins anew

    void reliveGameStart(merge6::Relive kind);   // after a lost level

    const std::vector<engine::RefPtr<merge6Container>>& getContainers() const { return _containers; }
    std::vector<merge6::ShelfView> getAllContainerPoolIDAndTiles() const;
    engine::Vec2 getUnitPosition(int x, int y, merge6BoardUnitDir dir) const;   // of a place in a level file
    // The shelf with this id, also one on a conveyor. Null when there is none.
    merge6Container* findContainer(int containerId) const;

    // --- Touches ---
    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event);
    void onTouchMoved(engine::Touch* touch, engine::TouchEvent* event);
    void onTouchEnded(engine::Touch* touch, engine::TouchEvent* event);
    void onTouchCancelled(engine::Touch* touch, engine::TouchEvent* event);

    // --- Items ---
    // Each answers whether it did anything; the …BOOL forms tell whether it would, the …CORE forms don't ask.
    bool useItemAddTempContainerBOOL() const;
    bool useItemAddTempContainer(engine::Vec2 worldPoint);   // a shelf with two free slots, once a level
    void useItemAddTempContainerCORE(engine::Vec2 worldPoint);
    bool useItemAddLevelOverTimeBOOL() const;
    bool useItemAddLevelOverTime();   // a minute
    void useItemAddLevelOverTimeCORE();
    int useItemDelOneGroupTilesBOOL() const;   // the group, 0 for none
    bool useItemDelOneGroupTiles();
    void useItemDelOneGroupTilesCORE(int groupId);
    bool useItemRefreshLevelDataBOOL() const;
    bool useItemRefreshLevelData();   // deals all goods that are left again
    void useItemRefreshLevelDataCORE();
    // {{1}, {the group whose type they take}, {groups}}, or {{0}, {0}, {0}}.
    std::vector<IntList> useItemExchangeTileTypeBOOL() const;
    bool useItemExchangeTileType();
    void useItemExchangeTileTypeCORE(int targetGroup, const IntList& groups);
    // The first type with just so many groups, 0 if there is none.
    static int useItemExchangeTileTypeScan(const std::map<int, IntList>& groupsByType, int count);

    // --- Steps of a recorded game ---
    // Each goes on to the next one when it is done; a step that makes no sense ends the show.
    void runPlayScreenStepDrag(const IntList& ints);
    void runPlayScreenStepDragBack(const IntList& ints);
    void runPlayScreenStepAdButton(const IntList& ints);
    void runPlayScreenStepUseItem(int type, const IntList& ints);

private:
    using Status = merge6Container::Status;

    void listenToTouches();
    void listenToShelves();
    void createContainers();
    merge6Container* addContainer(int type, engine::Vec2 position);
    void countTime();
    void addTime(int seconds);   // and shows it

    // --- Dragging ---
    bool isAskedByGuide(const merge6Container* source, const merge6Tile* tile) const;
    void take(merge6Container* source, merge6Tile* tile, const engine::Touch* touch);
    merge6Container* dealPutTile(merge6Tile* tile);
    merge6Container* tryPut(merge6Container* shelf, merge6Tile* tile, bool useGivenPoint, engine::Vec2 point);
    void dropBack();
    void setCurrentDragTileBack();
    void setCurrentDragTileClean();
    void raiseDragged(int z);
    void recordDrag(int type, int endA, int endB);   // shelf and slot, or the place where it was let go

    // --- After a change ---
    void checkRemoveTile(merge6Container* shelf);
    void checkRefreshTiles();   // brings layers forward on all shelves with an empty row
    void checkContainerFeatureWork(merge6Container* shelf);
    void hitGlass(merge6Container* clearedShelf);
    void lastStackRemoveCountDown();
    void endCountDownShelves();
    void checkGameOver();
    bool areGoalsReached();
    bool areAllShelves(int mode) const;   // merge6Container::isGameOver
    void endLevel(EndReason reason, bool boardCleared);

    // --- Effects ---
    void playRemoveContainerGlassAnim(engine::Vec2 glassCentre, engine::Vec2 clearedCentre);
    void playRemoveContainerLockedAnim(engine::Vec2 keyPoint);
    void onCombo();
    void onKeyDisarmed();
    void onGoalProgress();
    void startGuide();
    void gotoNextGuideStep();
    void showGuide();
    void endGuide();

    // --- Ways back, items ---
    void returnStepRecord();
    void reliveRefreshData();
    void boardRefreshLevelDataCORE();
    void removeGroup(int groupId);
    void exchangeTypes(const IntList& changedGroups);
    bool isFreeForItem() const;
    void beginItem();
    void record(int type, IntList ints);   // nothing while a recorded game is shown

    // --- Recorded games ---
    struct RecordedDrag;
    bool readDrag(const IntList& ints, RecordedDrag& drag) const;
    void moveRecorded(const RecordedDrag& drag, std::function<void()> arrived);
    void playAfterPause(const char* step, int milliseconds, std::function<void()> f);

    merge6LevelRoot* _root = nullptr;
    int _level = 1;
    int _remainingTime = 0, _ingameTime = 0;   // seconds
    int _fullShelvesRelives = 0, _moveCount = 0, _refreshCount = 0;
    bool _paused = false, _countDownShelvesOff = false;
    bool _levelOver = false;
    bool _isOverForGood = false;   // told so to the level: no way back
    int _locks = 0;                // animations that must end before the next touch or item

    std::vector<engine::RefPtr<merge6Container>> _containers;   // every scan goes in this order
    engine::RefPtr<merge6Container> _tempContainer;
    std::deque<std::pair<Status, Status>> _stepRecords;   // source and target before each of the last moves

    // The piece under the finger; null when there is none.
    engine::RefPtr<merge6Tile> _dragTile;
    engine::RefPtr<merge6Container> _dragSource;
    engine::Vec2 _dragStart;       // its place on its shelf
    float _dragDistance = 0;       // since the last point of the path
    bool _hasMoved = false;        // more than a finger shakes in a tap
    bool _isWithoutTwin = false;   // no other goods of its group on its shelf
    Status _sourceStatus;
    IntList _operation, _dragPath;

    int _guideStep = 0;   // 0: no guide
    engine::RefPtr<TarnixLoader> _guideLayer;
    std::vector<engine::RefPtr<engine::Listener>> _listeners;
};

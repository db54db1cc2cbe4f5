#pragma once

#include "engine/nodes/Node.h"
#include "engine/text/Label.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/merge6/Classes/merge6/board/merge6Items.h"
#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/zyr_utils/Tarnix/SceneSounds.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyream/nodes/ZYRNodeButton.h"

#include <functional>
#include <string>
#include <vector>

class merge6Board;

// One level of the goods-sorting game, from its opening to the way home.
//
// Its scene file draws everything around the shelves and says by notifications what the player wants: start, pause,
// begin anew, leave, go on after a loss. The level answers, keeps the board, reports how each attempt went, and saves
// how far the player has come.
//
// An attempt ends in one way only. From its last clear on a won level can't be lost, begun anew or left but through the
// win panel, so nobody loses a star by leaving a moment too early. While a video plays, the level waits for it.
class merge6Main : public engine::Node, public merge6LevelRoot {
public:
    static merge6Main* create();
    merge6Main();
    ~merge6Main() override;

    // Once, right after `create`. Home levels and story round 2 go on where the player stands, whatever the level
    // given. False when the level's scene file can't be read.
    bool startVorbelLayer(GameType type, int level);
    GameType getType() const { return _type; }
    void setMiniGameWinCallback(std::function<void()> won) { _won = std::move(won); }
    void miniGameWin();

    // --- The level's life ---
    void startGameNode(engine::Node* parent);   // null: the board lies in this node
    void restartGameNode();
    void setLevelIDStartForDebugLayer(int level);
    void onLevelBegin();
    void onLevelRestart();
    void onLevelFinish();
    void onLevelFail();
    void onLevelQuit();
    void onMiniLevelQuit();

    // --- Progress ---
    void loadResAndCfg();
    void saveSystemCfg();
    void saveMBoardData();

    // --- The end ---
    void gameOver(bool win, int reason, bool boardCleared) override;
    void gameRelive(bool win, int reason) override;
    void openOverKernal(bool win, int reason, bool boardCleared);
    void openOverAdCall();
    bool isShowAd() const;            // the first story levels have no ads
    void sceneGameWin();              // the story goes on
    static void bookWinOfLastRun();   // if it was cut off before it was booked

    // --- What the scene files tell ---
    virtual void onNotifyDevelopment(const zyrutils::VorbelNotifyData& notification);

    // --- Things around the board ---
    void popupRatedStarLayer();
    void setPrivacyPolicyButton(engine::Node* button);
    void changePrivacyPolicyButtonVisible();
    void clickPrivacyPolicyButton();
    void setLevelTimeLabel(engine::Node* label);
    void setLevelTimeLabelString(std::string text) override;

    engine::Node* getLevelNode() override { return this; }
    engine::Node* getRootOutNode() override { return _boardParent; }
    int getLevelID() const override { return _level; }
    // As reports name it: home levels above 0, mini-game and round-1 levels below, round 2 below -100.
    int getStatisticsLevel() const;
    merge6Board* getM6Board() const override { return _board; }
    void runLevelScript(const std::string& function, const Texts& texts = {}) override;
    bool runItemScript(const std::string& function, const BoolTexts& bools = {}, const Texts& texts = {}) override;

    // --- Recorded games, see OperationRecord ---
    void playStartOperationRecord(std::string path);   // in two seconds
    void startOperationRecordCore(std::string path);
    void runPlayScreenStepDrag(std::vector<int> ints);
    void runPlayScreenStepDragBack(std::vector<int> ints);
    void runPlayScreenStepAdButton(std::vector<int> ints);
    void runPlayScreenStepRelive(merge6::Relive kind);
    void runPlayScreenStepUseItem(int type, std::vector<int> ints);
    void playOperationRecordOver();

private:
    using Manager = zyream::VorbelZyrManager;
    using Notification = zyrutils::VorbelNotifyData;
    enum class Attempt { playing, won, lost };
    static constexpr int kStarsPerWin = 1;
    static constexpr char kLastAnimationTimer[] = "merge6Main::gameOver-forlastanim";
    static constexpr char kRatedKey[] = "merge6_haveShowRatedStarLayer_savekey";

    // A scene file that tells this level what its scripts want. Null when it can't be read, or has none.
    zyrutils::ZUVorbelLayer* readScene(std::string_view file);
    void runEntryScript();
    Texts goalTexts(int collected) const;
    void createBoard();
    void removeBoard();
    std::string levelFileName() const;
    void reportAttempt(REPLAY_STATE state);
    void payStar();
    void bookWin(bool boardCleared);
    void tellHost(int level) const;   // that the level is won
    void forgetMainLayer();
    void leaveScene();
    bool canLeave() const;   // not while a video plays, and a won level only by its panel

    void offerToItems(const Notification& notification);
    void onLoadGame(const Notification& notification);
    void onRestart();
    void onPause(const Notification& notification);
    void onResume();
    void onMayLeave(const Notification& notification);
    void onQuit();
    void onFail();
    void onCollectStar();
    void onRelive(const Notification& notification);
    void onTimeAdded();
    void onShowLevelNumber(const Notification& notification);
    void onTimeLabel(const Notification& notification);
    void onPrivacyButton(const Notification& notification);
    void onPrivacyDetails();
    void onFeedbackTapped();
    void onSubmitTapped();
    void showWinPanel();
    void closeRatingPanel();
    void setBoardPaused(bool paused);

    GameType _type = kHomeLevel;
    int _level = 1;
    Attempt _attempt = Attempt::playing;
    bool _hasLeft = false, _isStarCollected = false, _isReplay = false;
    bool _isReported = false;     // how this attempt ended
    std::function<void()> _won;   // of a mini game

    engine::RefPtr<merge6Board> _board;
    engine::WeakPtr<engine::Node> _boardParent;
    engine::WeakPtr<engine::Label> _timeLabel;
    engine::WeakPtr<zyream::ZYRNodeButton> _privacyButton;
    engine::WeakPtr<zyrutils::ZUVorbelLayer> _levelScene, _ratingPanel;
    engine::RefPtr<Manager> _itemScripts;
    zyrutils::SceneSounds _sounds;
    merge6Items _items;
};

#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyr_utils/popups/PopupMgr.h"

#include <functional>
#include <string>

// The buttons and counters over the home map. The scene file draws them and tells what was tapped.
//
// They hide while a window is open or a story wants the screen: each `hideMapUI` needs its `showMapUI`, and only the
// outermost pair is seen; one showing too many counts for nothing. All that lies over the map has its place on the top
// node.
class MapUIController : public zyrutils::PopupDelegate, public engine::Singleton<MapUIController> {
public:
    MapUIController();
    ~MapUIController() override;

    zyrutils::ZUVorbelLayer* createMapUI(engine::Node* parent);

    // Null before the scene file has named them.
    engine::Node* getTopNode() const { return _topNode; }
    engine::Node* getTopCenterNode() const { return _topCenterNode; }
    engine::Node* getMiniGameNode() const { return _miniGameNode; }

    void showMapUI();
    void hideMapUI();
    bool isMapUIShown() const { return _hideCount == 0; }
    // Whether nothing lies over the map: no window, board or level, and no story. Who asks while hiding the buttons for
    // itself says how often.
    bool isMapFree(int ownHidings = 0) const;
    void onStartPopup(const std::string&) override { hideMapUI(); }
    void onEndPopup(const std::string&) override { showMapUI(); }

    // What scripts know of the player, all of it; and the counters that show it.
    void updateVorbelGlobalDataVars();
    void refreshStarUI();
    void refreshLevelUI();

    // `onDone` runs once: when a name is stored, or at once when the window can't open.
    void popupPlayerNameBoard(const std::function<void()>& onDone);

    // --- MapUIController+Home.cpp ---
    void popTaskBoard();    // while a board of the mini-games is open, when that has closed
    void goOnWithTasks();   // the same, unless the next one plays by itself
    void popupNoPropertyLayer4StartTask(const std::string& taskId);
    void popupDownloadingPage(const std::string& area);   // nothing for an area that has none
    // A star flies from the counter to a point of the screen; `onEnd` runs once.
    void playCostPropertyAnim4StartTask(const engine::Vec2& target, const std::string& type, const std::string& amount,
                                        const std::function<void()>& onEnd);

    // --- MapUIController+MiniGames.cpp ---
    void popSingleSceneMiniGameBoard();
    void onMiniGameBoardClosed();

private:
    using Notification = zyrutils::VorbelNotifyData;

    zyrutils::Notified answers();
    void setMiniGameNode(const Notification& data) { _miniGameNode = data.node; }
    void setTopNode(const Notification& data) { _topNode = data.node; }
    void setTopCenterNode(const Notification& data) { _topCenterNode = data.node; }
    void setStarPosition(const Notification& data);
    void askForRating();
    void explainStars();
    void startLevel();
    void askToExit();
    void switchMusic();
    void switchSound();
    void openPrivacySettings();
    void showMiniGameIcon();
    bool isMiniGameBoardOpen() const;
    void setClickable(bool clickable);
    void runScript(const std::string& function);

    engine::RefPtr<zyrutils::ZUVorbelLayer> _layer;
    engine::WeakPtr<engine::Node> _miniGameNode, _topNode, _topCenterNode;
    int _hideCount = 0;
    bool _isTaskBoardPutOff = false;
    engine::Vec2 _starPosition;   // on the screen
};

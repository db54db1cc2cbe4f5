#pragma once

#include "engine/nodes/Node.h"
#include "engine/text/Label.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"

#include <map>
#include <string>

namespace ministory2 {

// What lies over the room story: the player's stars, shown as pieces, and the button that leads to a level for more.
//
// A tapped task sends pieces flying and is paid when they arrive, once. Touches are blocked from the tap until the next
// task is shown. A step that the scene file lacks is passed over, so that they never stay blocked.
class HelpGirlR1Layer : public engine::Node {
public:
    static HelpGirlR1Layer* Layer();
    bool init() override;
    void close();   // the story is over: its windows close, and it hears nothing more

    // Places are on the screen.
    void doCurTask(int task, int cost, engine::Vec2 place);
    void onCurTaskFinish(engine::Vec2 place);
    // A level has brought stars. They count at once, and fly to the counter when the room is back on stage.
    void onBlockGameOver(int count);

private:
    using Notification = zyrutils::VorbelNotifyData;

    // --- What the scene file names ---
    zyrutils::Notified answers();
    void setTopRootNode(const Notification& data) { _topRootNode = data.node; }
    void setPieceLabel(const Notification& data) { _pieceLabel = dynamic_cast<engine::Label*>(data.node); }
    void setCoinsStart(const Notification& data) { _flyPieceStartNode = data.node; }
    void setCoinsEnd(const Notification& data) { _flyPieceEndNode = data.node; }
    void hideNode(const Notification& data);

    // --- Tasks ---
    void playStarFlyAnim(const Notification& data);
    void onStarsArrived();
    void doCurTaskKernal();
    void showNextTask();
    void refreshCurTaskInfo();

    // --- More stars ---
    void miniStoryLevelStart();
    void collectPieces(int count);
    void onCoinLanded(int value);

    // --- Windows ---
    void popPieceInfoLayer();
    void popOverLayer();
    void finishSoon();
    bool popupLayer(const char* windowName, const char* fileName, zyrutils::Notified notified);   // false: no such file

    void updatePieceAndCoin(int count);
    void setUserInteractEnabled(bool enabled);
    bool runBehaviacFun(const std::string& name, const std::map<std::string, std::string>& texts = {});
    engine::Node* getTopRootNode() { return _topRootNode ? _topRootNode.get() : this; }

    zyrutils::ZUVorbelLayer* _vorbelLayer = nullptr;   // a child
    engine::WeakPtr<engine::Node> _topRootNode, _flyPieceStartNode, _flyPieceEndNode;
    engine::WeakPtr<engine::Label> _pieceLabel;
    engine::WeakPtr<zyrutils::VorbelPopupLayer> _popup;
    int _pieceShowNum = 0;   // on the counter, while coins fly
    int _curTaskId = 0, _curTaskCost = 0;
    bool _isPaymentDue = false;
};

}   // namespace ministory2

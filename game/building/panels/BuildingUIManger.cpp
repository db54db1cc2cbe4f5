/*
 * Puts popups, task tips and the arrows of a long press on the app's top node. Popups are made
 * anew each time, while the arrows are one node that is hidden and used again. Only one showing of
 * the arrows can be under way, with one callback waiting, and each way it can end passes through
 * endLongPressTips.
 */
#include "game/building/panels/BuildingUIManger.h"

#include "game/building/BuildingNames.h"
#include "game/building/BuildingSys.h"
#include "game/building/panels/NewTaskLayer.h"
#include "game/building/panels/PlayerNameLayer.h"
#include "game/building/panels/PopSelectLayer.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <utility>

using namespace engine;

namespace building {

namespace {

constexpr std::string_view kPopArrowActEvent = "pop_arrow_act_event";

Node* _getTopRootNode() {
    BuildingDelegate* app = BuildingSys::getInstance()->getBuildingDelegate();
    return app ? app->getTopRootNode() : nullptr;
}

bool open(zyrutils::BasePopup* popup) {
    Node* root = _getTopRootNode();
    if (!root) return false;
    root->add(popup);
    popup->popup();
    return true;
}

}   // namespace

BuildingUIManger::BuildingUIManger() = default;

BuildingUIManger::~BuildingUIManger() {
    // The timer's callback holds this object's address, so it mustn't fire after the object has
    // gone.
    scheduler().cancelAll(this);
}

bool BuildingUIManger::openSelectLayer(const std::string& objectName, const std::function<void()>& onClose) {
    BuildingDelegate* app = BuildingSys::getInstance()->getBuildingDelegate();
    if (!app || !app->canOfferLooks()) return false;
    const PopSelectData data = BuildingSys::getInstance()->getPopSelectData(objectName);
    // The popup is made only when there is something to choose from.
    return !data.cellDatas.empty() && open(PopSelectLayer::create(looks::kWindow, data, onClose));
}

bool BuildingUIManger::openPlayerNameLayer(const std::string& playerName, const std::function<void()>& onClose) {
    return open(PlayerNameLayer::create(naming::kWindow, playerName, onClose));
}

void BuildingUIManger::showNewTaskLayer(const std::vector<NewTaskTipData>& tips) {
    if (Node* root = _getTopRootNode()) NewTaskLayer::getInstance()->show(root, tips);
}

void BuildingUIManger::openLongPressTips(const Vec2& worldPos, const std::function<void()>& done) {
    // Ends an earlier showing first, so that its callback still runs before the next line replaces
    // it.
    endLongPressTips();
    _tipsDone = done;
    Node* root = _getTopRootNode();
    // The pointer is weak: when the old node has gone, another is made.
    if (root && !_longPressTipsNode) _longPressTipsNode = zyrutils::TarnixLayer::Layer(arrows::kFile);
    // The callback is already stored, so it runs here and its owner isn't left waiting.
    if (!root || !_longPressTipsNode) return endLongPressTips();

    // The node needs its parent before the next line, which converts the point into the parent's
    // coordinates.
    if (!_longPressTipsNode->getParent()) root->add(_longPressTipsNode);
    _longPressTipsNode->setPosition(_longPressTipsNode->getParent()->toLocal(worldPos));
    _longPressTipsNode->setVisible(true);
    _longPressTipsNode->playAnim(arrows::kTimeline);
    scheduler().once(this, kPopArrowActEvent, _longPressTipsNode->getAnimTime(arrows::kTimeline),
                     [this](float) { endLongPressTips(); });
}

void BuildingUIManger::closeLongPressTips(const Vec2&, const std::function<void()>& done) {
    // Replaces the callback of the showing, which is dropped without being run.
    _tipsDone = done;
    endLongPressTips();
}

void BuildingUIManger::endLongPressTips() {
    scheduler().cancel(this, kPopArrowActEvent);
    if (_longPressTipsNode) {
        _longPressTipsNode->haltAll();
        _longPressTipsNode->setVisible(false);
    }
    // The member is emptied before the call. A callback that opens the arrows again stores a new
    // one, which then stays, and the old one can't run twice.
    if (const auto done = std::exchange(_tipsDone, {})) done();
}

}   // namespace building

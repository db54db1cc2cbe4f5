#include "game/base_world/characters/Ctl4ChaAnimation.h"

#include "engine/files/Settings.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/CharacterCfgParser.h"
#include "game/base_world/characters/Movement.h"
#include "game/base_world/characters/figure/CAnimationPlayer.h"
#include "game/base_world/characters/plots/CharacterHelper.h"

#include <utility>

using engine::Vec2;

namespace bworld {

namespace {

constexpr const char* kVisibleKey = "ch.visible";
constexpr const char* kPoseKey = "ch.pose";
constexpr const char* kActionKey = "ch.action.name";
constexpr const char* kLoopKey = "ch.action.loop";
constexpr const char* kXKey = "ch.position.x";
constexpr const char* kYKey = "ch.position.y";
constexpr const char* kOrientationKey = "ch.orientation";
constexpr const char* kSkinKey = "ch.skin";   // only of who has changed clothes

constexpr const char* kFirstOrientation = "右下";

constexpr std::string_view kRecoverTimer = "SCH_Recover";
constexpr float kRecoverDelay = 0.01f;

}   // namespace

Ctl4ChaAnimation::Ctl4ChaAnimation(Character& character, CAnimationPlayer& player) :
    _character(character), _player(player),
    _rhom(character.getID(), character.getParser()->getPedestalArea(), character.getParser()->getVisibleArea()) {
    recoverFromLastState();
}

// --- The figure ---

int Ctl4ChaAnimation::playAction(const std::string& action, const std::string& orientation, bool loop,
                                 bool afterCurrent, bool withTransitions, const AnimCallback& onBegin,
                                 const AnimCallback& onEnd) {
    _action = action;
    _actionLoop = loop;
    if (!orientation.empty() && !_character.getMoveMgr()->isMoving()) _orientation = orientation;
    saveState();
    const SwitchMode mode = afterCurrent      ? SwitchMode::afterCurrent
                            : withTransitions ? SwitchMode::withTransitions
                                              : SwitchMode::cut;
    return _player.play({_pose, _action, _orientation, mode, loop}, CareAboutWhat::body, onBegin, onEnd);
}

void Ctl4ChaAnimation::changePoseAndOrientation(const std::string& pose, const std::string& orientation, bool cut,
                                                bool turnOut, const AnimCallback& onBegin, const AnimCallback& onEnd) {
    if (!pose.empty()) _pose = pose;
    if (!orientation.empty()) _orientation = orientation;
    const SwitchMode mode = cut ? SwitchMode::cut : SwitchMode::withTransitions;
    _player.play({_pose, _action, _orientation, mode, true, turnOut}, CareAboutWhat::legs, onBegin, onEnd);
    saveState();
}

void Ctl4ChaAnimation::resetAction() {
    _action = action::kIdle;
}

void Ctl4ChaAnimation::makeVisible(bool visible) {
    if (visible == _visible) return;
    _visible = visible;
    _character.cancel(kRecoverTimer);
    const zyrutils::MapRhombusGrid* floor = _character.getMapRhombusGrid();
    if (visible && floor && floor->isValid(getGridPos())) updateGridPosition(getGridPos(), false);
    saveState();
}

void Ctl4ChaAnimation::reset() {
    _evtParams4Pose.clear();
    _evtParams4Action.clear();
    _character.cancel(kRecoverTimer);
    _maySave = true;
    const std::optional<Place> place = std::exchange(_savedPlace, {});
    if (!place) return;
    jumpTo(place->cell);
    changePoseAndOrientation(place->pose, place->orientation);
}

void Ctl4ChaAnimation::changeSkin(const std::string& texture) {
    if (texture.empty()) return;
    _player.changeSkin(texture);
    engine::settings().setText(key(kSkinKey), texture);
}

// --- The floor ---

void Ctl4ChaAnimation::jumpTo(Vec2 cell) {
    const zyrutils::MapRhombusGrid* floor = _character.getMapRhombusGrid();
    if (!floor || !floor->isValid(cell)) return;
    if (_orientation.empty()) _orientation = kFirstOrientation;   // from no side nobody can be seen
    updateGridPosition(cell, false);
    _character.setPosition(floor->getGridCenter(cell));
}

void Ctl4ChaAnimation::updateGridPosition(Vec2 cell, bool isFlying) {
    zyrutils::MapRhombusGrid* floor = _character.getMapRhombusGrid();
    if (!floor) return;
    // Who was hidden on the way mustn't block a cell unseen.
    if (!_visible && !_rhom.getFloor()) return _rhom.setGridPos(cell);
    _rhom.standOn(floor, cell, isFlying);
    peoplesorder::arrangePeople();
    saveState();
}

void Ctl4ChaAnimation::updateGridPosition() {
    if (_rhom.getFloor()) updateGridPosition(getGridPos(), false);
}

void Ctl4ChaAnimation::removeGridPosition() {
    _rhom.leaveFloor();
}

void Ctl4ChaAnimation::setLocalZOrder(int z) {
    _rhom.setDepth({z, _rhom.getDepth().isBehindThing});
    _character.setLocalZ(z);
}

void Ctl4ChaAnimation::beginStepTo(Vec2 cell, bool isFlying) {
    if (!_rhom.getFloor()) return;
    const peoplesorder::Depth there = peoplesorder::amongFurniture(*_rhom.getFloor(), cell, isFlying);
    if (there.z >= _rhom.getCurZOrder()) return;
    _rhom.setDepth(there);
    peoplesorder::arrangePeople();
}

// --- From one start to the next ---

std::string Ctl4ChaAnimation::key(const char* suffix) const {
    return _character.getID() + suffix;
}

void Ctl4ChaAnimation::saveState() {
    engine::Settings& settings = engine::settings();
    settings.setBool(key(kVisibleKey), _visible);
    if (!_maySave) return;
    settings.setText(key(kPoseKey), _pose);
    settings.setText(key(kActionKey), _action);
    settings.setBool(key(kLoopKey), _actionLoop);
    settings.setFloat(key(kXKey), getGridPos().x);
    settings.setFloat(key(kYKey), getGridPos().y);
    settings.setText(key(kOrientationKey), _orientation);
}

void Ctl4ChaAnimation::recoverFromLastState() {
    const engine::Settings& settings = engine::settings();
    const std::string savedPose = settings.getText(key(kPoseKey)), orientation = settings.getText(key(kOrientationKey));
    const Vec2 cell(settings.getFloat(key(kXKey)), settings.getFloat(key(kYKey)));
    const bool sits = savedPose == pose::kSitting;
    const bool isUp = savedPose == pose::kStanding || MoveConfig::isMovePose(savedPose);
    _player.changeSkin(settings.getText(key(kSkinKey)));
    _visible = settings.getBool(key(kVisibleKey), true);
    if (!(cell.x > 0 && cell.y > 0) || orientation.empty() || !(sits || isUp)) return;
    _savedPlace = {cell, sits ? pose::kSitting : pose::kStanding, orientation};
    if (!_visible) return;

    std::vector<stPotInfo> steps{
        {step::kFlash, {{param::kOrientation, orientation}, {param::kCell, cellToText(cell)}}}};
    if (sits) steps.push_back({step::kSit});
    steps.push_back({settings.getBool(key(kLoopKey)) ? step::kActInLoop : step::kActOnce,
                     {{param::kAction, settings.getText(key(kActionKey))}}});
    _character.once(kRecoverTimer, kRecoverDelay, [this, steps](float) {
        _savedPlace.reset();
        CharacterHelper::create(&_character)->doPlots(steps, {});
    });
}

}   // namespace bworld

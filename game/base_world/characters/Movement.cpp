#include "game/base_world/characters/Movement.h"

#include "engine/actions/act.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/CharacterCfgParser.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"

#include <utility>

using engine::Vec2;
using zyrutils::MapRhombusGrid;

namespace bworld {

namespace act = engine::act;

namespace {

constexpr float kUsualSpeed = 120;   // points a second
constexpr int kWayTag = 0x3a7;

}   // namespace

template <class Search> int Movement::findWay(bool supportOblique, Search search) {
    MapRhombusGrid* floor = _character.getMapRhombusGrid();
    if (!floor) return zyrutils::kPathNone;
    const bool usual = floor->isAllowCornerStep();
    floor->setAllowCornerStep(supportOblique);
    const int result = search(*floor, _character.getCtl4Animation()->getGridPos());
    floor->setAllowCornerStep(usual);
    return result;
}

bool Movement::moveTo(Vec2 target, MoveConfig::MOVE_TYPE type, OnArrived onArrived, bool ignoreCharacter,
                      bool supportOblique, bool flashToEnd) {
    Path path;
    const int result = findWay(supportOblique, [&](const MapRhombusGrid& floor, Vec2 from) {
        const int found = floor.findAPath(from, target, path, ignoreCharacter, flashToEnd);
        // Who stands nowhere yet can't walk, and is there at once.
        return found == zyrutils::kPathNone && !floor.isValid(from) ? zyrutils::kPathTargetBlockedMarked : found;
    });
    if (result == zyrutils::kPathTargetBlockedMarked) {
        Ctl4ChaAnimation* figure = _character.getCtl4Animation();
        figure->resetAction();
        figure->jumpTo(target);
        figure->changePoseAndOrientation(pose::kStanding, paramOf(figure->getEvtParams4Pose(), param::kOrientation),
                                         true);
    }
    if (result != zyrutils::kPathFound) return false;
    pushRequest({REQ_TYPE::move, type, std::move(path), std::move(onArrived)});
    return true;
}

bool Movement::flyTo(Vec2 target, MoveConfig::MOVE_TYPE type, OnArrived onArrived, bool supportOblique) {
    Path path;
    const int result = findWay(
        supportOblique, [&](const MapRhombusGrid& floor, Vec2 from) { return floor.findFlyAPath(from, target, path); });
    if (result != zyrutils::kPathFound) return false;
    pushRequest({REQ_TYPE::move, type, std::move(path), std::move(onArrived)});
    return true;
}

void Movement::stopMoving(OnStopped onStopped) {
    pushRequest({.type = REQ_TYPE::stop, .onStopped = std::move(onStopped)});
}

void Movement::pushRequest(_request request) {
    engine::scheduler().updateEachFrame(this);
    _requests.push_back(std::move(request));
}

void Movement::update(float) {
    if (_requests.empty()) return;
    const engine::RefPtr<Character> held = &_character;
    std::vector<_request> requests = std::exchange(_requests, {});
    _character.haltTagged(kWayTag);
    _current.reset();
    ++_moveNumber;
    if (requests.back().type == REQ_TYPE::move) startMove(requests.back());
    for (const _request& request : requests) {
        if (request.onStopped) request.onStopped();
    }
}

std::string Movement::getOrientation(Vec2 from, Vec2 to) {
    const auto found = std::ranges::find(kOrientations, to - from, &Orientation::step);
    return found == std::end(kOrientations) ? "" : found->name;
}

// The steps begin when the figure has got up and turned.
void Movement::startMove(_request request) {
    _current = std::move(request);
    const Path& path = _current->path;
    const std::string first = path.size() > 1 ? getOrientation(path[0].pos, path[1].pos) : "";
    if (!first.empty()) _orientation = first;
    const auto setOut = [movement = engine::WeakPtr<Movement>(this), number = _moveNumber](int) {
        if (movement && movement->_moveNumber == number) movement->doNextMoves();
    };
    _character.getCtl4Animation()->changePoseAndOrientation(MoveConfig::GetPosFromMoveType(_current->moveType), first,
                                                            false, false, setOut);
}

// One action for the whole way: with one for each cell the person would stand still for a frame at every cell.
void Movement::doNextMoves() {
    const MapRhombusGrid* floor = _character.getMapRhombusGrid();
    const Path& path = _current->path;
    if (!floor || path.size() < 2) return arrive();

    std::vector<engine::FiniteAction*> way;
    Vec2 place = _character.getPosition();
    for (size_t i = 1; i < path.size(); ++i) {
        const Vec2 cell = path[i].pos, centre = floor->getGridCenter(cell);
        const std::string orientation = getOrientation(path[i - 1].pos, cell);
        const float seconds = (centre - std::exchange(place, centre)).length() / speedTowards(orientation);
        way.push_back(act::call([this, cell, orientation] { beginStep(cell, orientation); }));
        way.push_back(act::moveTo(seconds, centre));
        way.push_back(act::call([this, cell] { _character.getCtl4Animation()->updateGridPosition(cell, isFlying()); }));
    }
    way.push_back(act::call([this] { arrive(); }));
    _character.run(act::sequence(way))->setTag(kWayTag);
}

void Movement::beginStep(Vec2 cell, const std::string& orientation) {
    Ctl4ChaAnimation* figure = _character.getCtl4Animation();
    figure->beginStepTo(cell, isFlying());
    if (std::exchange(_orientation, orientation) != orientation) figure->changePoseAndOrientation("", orientation);
}

void Movement::arrive() {
    const OnArrived onArrived = std::move(_current->onArrived);
    _current.reset();
    if (onArrived) onArrived(std::string(_orientation));
}

float Movement::speedTowards(const std::string& orientation) const {
    std::vector<int> speeds;
    _character.getParser()->getMoveDistancesAtOri(orientation, speeds, _current->moveType);
    return !speeds.empty() && speeds.front() > 0 ? float(speeds.front()) : kUsualSpeed;
}

}   // namespace bworld

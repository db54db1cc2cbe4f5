// How pieces get into empty cells: from a spawn point, from above, through a portal or aslant.

#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/rules/CtlSpawnRate.h"
#include "game/zyr_utils/tools/Neighbours.h"

#include <algorithm>
#include <span>

using engine::Vec2;

namespace {

// In points and seconds.
constexpr float kStartSpeed = 490, kAcceleration = 1780, kTopSpeed = 1500;
constexpr float kLongestStep = 0.05f;   // a piece is handed on by one cell a frame, and mustn't fall further than that
constexpr float kLendDistance = 13.5f;
constexpr float kPortalDepth = 45;

// How high a piece is in each frame of its bounce.
std::span<const float> bounceAfter(int cellsPassed) {
    static constexpr float kLow[] = {1, 1.5f, 0.5f, 0, 0.5f, 0};
    static constexpr float kMiddle[] = {1, 2, 1.5f, 0.5f, 0, 0.5f, 0};
    static constexpr float kHigh[] = {1, 2, 2.5f, 2, 1.5f, 0.5f, 0, 0.5f, 0};
    if (cellsPassed < 2) return kLow;
    if (cellsPassed < 4) return kMiddle;
    return kHigh;
}

float fallDistance(GameCandy& candy, float seconds) {
    if (candy.getInitSpeed() == 0) candy.setInitSpeed(kStartSpeed);
    const float speed = candy.getInitSpeed() + kAcceleration * candy.getDropTotalTime();
    candy.addDropTotalTime(seconds);
    return speed < kTopSpeed ? (speed + kAcceleration / 2 * seconds) * seconds : kTopSpeed * seconds;
}

// 0 deep in a portal, 1 outside.
void showEmerged(GameCandy& candy, float part) {
    part = std::clamp(part, 0.f, 1.f);
    candy.setCascadeOpacityEnabled(true);
    candy.setOpacity(uint8_t(part * 235 + 20));
    candy.setScale(part * 0.8f + 0.2f);
}

// Only a change counts: an empty corner mustn't keep the board from ever being quiet.
void become(CtlGrid& cell, GRID_STATE state) {
    if (cell.getState() != state) cell.setState(state);
}

void releaseLender(CtlGrid& cell) {
    CtlGrid* lender = cell.getLendGrid();
    cell.setLendGrid(nullptr);
    if (lender && lender->getState() == kGridLent) lender->setState(kGridEmpty);
}

}   // namespace

void CtlGridMap::checkJumpMove(CtlGrid& cell) {
    if (!cell.needJumpMove()) return;
    GameCandy* candy = cell.getCandy();
    if (!candy) return cell.setState(kGridEmpty);

    const std::span<const float> heights = bounceAfter(candy->getDropCount());
    const auto frame = size_t(candy->getJumpCount());
    if (frame >= heights.size()) {
        candy->resetDropCount();
        return cell.setState(kGridIdle);
    }
    candy->setPosition(getGridPosition(cell.getLogicPos()) + Vec2(0, heights[frame] * 10 * float(frame + 1) / 9));
    candy->addJumpCount();
}

void CtlGridMap::checkNeedFill(CtlGrid& cell) {
    if (!cell.needCheckFill()) return;
    const LogicPos at = cell.getLogicPos();
    if (isContainAttr(at, m3::kSpawnPoint)) return spawnInto(cell);

    if (CtlGrid* above = giverOf(cell); above && above->canVerDrop() && !waitsForItself(cell)) {
        const s_portal* portal = isPortalEnd(at);
        if (portal && portal->animated && above->canDrop()) cell.setDropingUp(false);
        return takeOrWait(cell, *above);
    }
    if (CtlGrid* left = getCtlGrid(zyrutils::upLeft(at)); left && left->canSlopeDrop()) return takeOrWait(cell, *left);
    if (CtlGrid* right = getCtlGrid(zyrutils::upRight(at)); right && right->canSlopeDrop()) {
        // The cell below that one hasn't had its turn yet, and has the first claim.
        const CtlGrid* beside = getCtlGrid(zyrutils::right(at));
        if (beside && beside->needCheckFill() && giverOf(*beside) == right) return become(cell, kGridWaiting);
        return takeOrWait(cell, *right);
    }
    become(cell, kGridEmpty);
}

void CtlGridMap::checkDropPosition(CtlGrid& cell, float seconds) {
    if (!cell.needChangeDopPosition()) return;
    GameCandy* candy = cell.getCandy();
    if (!candy) {
        releaseLender(cell);
        return cell.setState(kGridEmpty);
    }

    const Vec2 target = getGridPosition(cell.getLogicPos());
    const float distance = fallDistance(*candy, std::min(seconds, kLongestStep));
    Vec2 point = candy->getPosition();
    point += {std::clamp(target.x - point.x, -distance, distance), -distance};
    const bool comesAslant = point.x != target.x && cell.getDropingUp();   // and not out of the portal
    if (const s_portal* portal = isPortalEnd(cell.getLogicPos()); portal && portal->animated && !comesAslant)
        point = passPortal(cell, *portal, point);
    candy->setPosition(point);

    const bool arrived = point.y <= target.y && cell.getDropingUp();
    if (const CtlGrid* lender = cell.getLendGrid())
        if (arrived || std::abs(point.y - getGridPosition(lender->getLogicPos()).y) > kLendDistance)
            releaseLender(cell);
    if (!arrived) return;
    if (!fallsOn(cell)) return land(cell);
    candy->addDropCount();
    cell.setState(kGridPassing);
}

CtlGrid* CtlGridMap::giverOf(const CtlGrid& cell) {
    const LogicPos at = cell.getLogicPos();
    if (isContainAttr(at, m3::kSpawnPoint)) return nullptr;
    const s_portal* portal = isPortalEnd(at);
    if (portal && cell.hasGapGoneRound()) return nullptr;
    return getCtlGrid(portal ? m3::entranceOf(*portal) : zyrutils::up(at));
}

// In a circle through portals that has lost all its pieces.
bool CtlGridMap::waitsForItself(const CtlGrid& cell) {
    const CtlGrid* next = &cell;
    for (int i = 0; i < m3::kCells && next && next->needCheckFill(); ++i)
        if ((next = giverOf(*next)) == &cell) return true;
    return false;
}

void CtlGridMap::spawnInto(CtlGrid& cell) {
    GameCandy* candy = CtlSpawnRate::getInstance()->spawnDropCandy(cell.getLogicPos());
    if (!candy) {
        _attributes[m3::indexOf(cell.getLogicPos())] &= ~m3::kSpawnPoint;   // its rules name nothing that exists
        return;
    }
    candy->setPosition(getGridPosition(zyrutils::up(cell.getLogicPos())));
    candy->spawnDropAni();
    cell.setState(kGridReceiving);
}

void CtlGridMap::takeOrWait(CtlGrid& cell, CtlGrid& giver) {
    if (!giver.canDrop()) return become(cell, kGridWaiting);
    GameCandy* candy = giver.getCandy();
    candy->haltTagged(kNudgeTag);
    candy->setCurPos({});
    candy->resetJumpCount();
    giver.setCandy(nullptr);
    giver.takeGapOf(cell);
    giver.setState(kGridLent);
    cell.setCandy(candy);
    cell.setState(kGridReceiving);
    cell.setLendGrid(&giver);
}

// The piece shrinks into the entrance and grows out of the exit. Answers where it is now.
Vec2 CtlGridMap::passPortal(CtlGrid& cell, const s_portal& portal, Vec2 point) {
    GameCandy& candy = *cell.getCandy();
    const Vec2 entrance = getGridPosition(m3::entranceOf(portal)), exit = getGridPosition(m3::exitOf(portal));
    if (cell.getDropingUp()) {
        showEmerged(candy, 1 - (point.y - exit.y) / kPortalDepth);
        return point;
    }
    const float aboveBottom = point.y - (entrance.y - kPortalDepth);
    showEmerged(candy, aboveBottom / kPortalDepth);
    if (aboveBottom > 0) return {entrance.x, point.y};
    cell.setDropingUp(true);
    return exit + Vec2(0, kPortalDepth);
}

bool CtlGridMap::fallsOn(const CtlGrid& cell) {
    const s_portal* portal = isPortalBegin(cell.getLogicPos());
    const CtlGrid* next = getCtlGrid(portal ? m3::exitOf(*portal) : zyrutils::down(cell.getLogicPos()));
    return next && next->needCheckFill() && giverOf(*next) == &cell;
}

void CtlGridMap::land(CtlGrid& cell) {
    GameCandy& candy = *cell.getCandy();
    candy.resetDropMes();
    candy.resetJumpCount();
    cell.setState(kGridLanded);
}

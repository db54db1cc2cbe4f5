#pragma once

#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/flights/ColEfx.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "tests/match3/DrawnBoard.h"

#include <set>
#include <typeinfo>

// Looks at a level that has just been built, and again whenever it rests. Each answer is what is wrong; "" is well.
class BoardAudit {
public:
    BoardAudit() : _moves(CtlMoveLimit::getInstance()->getMoveLimit()) {
        for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition())
            _balances[goal.type] = goal.count - stockOf(goal.type).value_or(0);
    }

    std::string atRest() const {
        std::string wrong;
        cells::board().eachCell([&](const CtlGrid& cell) {
            const LogicPos at = cell.getLogicPos();
            if (const std::string fault = faultOf(cell); !fault.empty())
                wrong += shows::named("(", at.x, ", ", at.y, ") ", fault, "\n");
        });
        const CtlMoveLimit& moves = *CtlMoveLimit::getInstance();
        if (moves.getMoveLimit() < 0 || moves.getMoveLimit() + moves.getUseMoveLimit() != _moves)
            wrong += "the moves don't add up\n";
        for (const auto& [goal, balance] : _balances) {
            const int needed = CtlWinCondition::getInstance()->getNeedCollectNum(goal);
            const std::optional<int> stock = stockOf(goal);
            if (stock && needed > 0 && needed - *stock != balance)
                wrong += shows::named("goal ", goal, " doesn't add up\n");
        }
        return wrong;
    }

    // When nothing has happened for some seconds.
    static std::string afterPause() {
        std::string wrong;
        for (const engine::Node* node : shows::layer(shows::Layer::candy)->getChildren()) {
            const auto* piece = dynamic_cast<const GameCandy*>(node);
            if (piece && cells::board().getCandy(piece->getLogicPos()) != piece)
                wrong += shows::named("a piece of type ", piece->getType(), " is in no cell\n");
        }
        cells::board().eachCell([&](const CtlGrid& cell) {
            const GameCandy* piece = cell.getCandy();
            if (!piece) return;
            const bool isInPlace = piece->getPosition().distance(cells::pointOf(cell.getLogicPos())) < 0.1f &&
                                   piece->getScale() == 1 && piece->getLocalZ() <= piece->kind().z;
            const bool isSeen = piece->getOpacity() == 255 && (piece->isVisible() || cell.isTileLock());
            if (!isInPlace || !isSeen)
                wrong += shows::named("(", cell.getLogicPos().x, ", ", cell.getLogicPos().y, ") is ",
                                      isSeen ? "astray\n" : "unseen\n");
        });
        using enum shows::Layer;
        for (const shows::Layer layer : {efxDown, efxDownOne, efx, efxUpOne, flights})
            for (const engine::Node* node : shows::layer(layer)->getChildren())
                wrong += shows::named(typeid(*node).name(), " is left in layer ", layer, "\n");
        if (ColEfx::getEfxCount() > 0) wrong += "a flight never lands\n";
        return wrong;
    }

private:
    static std::string faultOf(const CtlGrid& cell) {
        const GameCandy* piece = cell.getCandy();
        if (cell.getTile()->isHeld()) return "is held";
        if (cell.getState() != (piece ? kGridIdle : kGridEmpty)) return shows::named("is in state ", cell.getState());
        if (!piece)
            return cell.needCheckFill() && cells::board().isContainAttr(cell.getLogicPos(), m3::kSpawnPoint)
                       ? "stays empty"
                       : "";
        if (piece->getLogicPos() != cell.getLogicPos()) return "shares its piece with another cell";
        if (piece->getParent() != shows::layer(shows::Layer::candy)) return "has a piece that has left";
        return beginsMatch(cell) ? "begins a match" : "";
    }

    static bool beginsMatch(const CtlGrid& cell) {
        const auto alike = [&](float x, float y) {
            const CtlGrid* other = cells::board().getCtlGrid(cell.getLogicPos() + LogicPos(x, y));
            return other && other->canMerge() && other->getCandy()->getColor() == cell.getCandy()->getColor();
        };
        return cell.canMerge() && ((alike(1, 0) && alike(2, 0)) || (alike(0, 1) && alike(0, 2)) ||
                                   (alike(1, 0) && alike(0, 1) && alike(1, 1)));
    }

    // How many units of a goal the level still has to give. None where there is no end to them.
    static std::optional<int> stockOf(WIN_CANDY goal) {
        const LevelMemory& level = LevelMemory::get();
        const auto total = [](const Allowance& allowance) { return allowance.onBoard + allowance.leftToCreate; };
        if (goal == kGoalDoughnut) return total(level.doughnuts);
        if (goal == kGoalClam) return total(level.clams);
        if (goal == kGoalIce) return total(level.gems);
        if (goal == kGoalFilbert) return std::nullopt;   // one that dives is counted, and still there
        if (!std::set{kGoalPaper, kGoalHoney, kGoalFire, kGoalChest, kGoalMuncher, kGoalTurkey, kGoalBird}.contains(
                goal))
            return {};
        int stock = 0;
        cells::board().eachCell([&](const CtlGrid& cell) { stock += stockIn(cell, goal); });
        return stock;
    }

    static int stockIn(const CtlGrid& cell, WIN_CANDY goal) {
        if (goal == kGoalHoney) return !cell.getTile()->hasHoney();
        if (goal == kGoalPaper) {
            for (const TileObj* object : cell.getTile()->getBeatTileObjArr())
                if (object->getObjType() == TileObj::kPaper) return object->getTileObjData();
            return 0;
        }
        const GameCandy* piece = cell.getCandy();
        if (!piece || !piece->helps(goal)) return 0;
        if (goal == kGoalFire) return piece->getData() > 0;
        if (goal == kGoalMuncher) return piece->getData() & 1;
        if (goal != kGoalBird) return 1;
        const bool isAnchor = piece->getXBeatPos() == cells::pointOf(cell.getLogicPos()) + engine::Vec2(45, 45);
        return isAnchor ? piece->getData() : 0;
    }

    int _moves;
    std::map<WIN_CANDY, int> _balances;   // what a goal asks for beyond what there is
};

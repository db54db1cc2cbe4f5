// Two specials that are swapped, or a rainbow and any coloured piece, go off together instead of matching.

#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/effects/EfxCandyDie.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/rules/CtlCandyMerge.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/match3/Classes/tutorial/CtlTutorial.h"

#include <algorithm>

using cells::board;

namespace {

struct Pair {
    CANDY_TYPE a, b;   // in either order
    EFX_TYPE efx;
};

constexpr Pair kPairs[] = {
    {kCandyHor, kCandyHor, kEfxSmallCross},
    {kCandyHor, kCandyVer, kEfxSmallCross},
    {kCandyVer, kCandyVer, kEfxSmallCross},
    {kCandyBomb, kCandyHor, kEfxBigCrossHor},
    {kCandyBomb, kCandyVer, kEfxBigCrossVer},
    {kCandyBomb, kCandyBomb, kEfxBigBomb},
    {kCandyX, kCandyHor, kEfxXHor},
    {kCandyX, kCandyVer, kEfxXVer},
    {kCandyX, kCandyBomb, kEfxXBomb},
    {kCandyX, kCandyX, kEfxXX},
    {kCandyRainbow, kCandyNormal, kEfxRainbow},
    {kCandyRainbow, kCandyHorseshoe, kEfxRainbow},
    {kCandyRainbow, kCandyHor, kEfxRainbowStriped},
    {kCandyRainbow, kCandyVer, kEfxRainbowStriped},
    {kCandyRainbow, kCandyX, kEfxRainbowX},
    {kCandyRainbow, kCandyBomb, kEfxRainbowBomb},
    {kCandyRainbow, kCandyRainbow, kEfxKillAll},
};

// A pair that is not in the table has no joint effect, and processSpeMerge then declines the swap.
EFX_TYPE effectOf(CANDY_TYPE a, CANDY_TYPE b) {
    for (const Pair& pair : kPairs)
        if ((pair.a == a && pair.b == b) || (pair.a == b && pair.b == a)) return pair.efx;
    return kNoEfx;
}

// Relies on the order of EFX_TYPE: those with a rainbow must stand at kEfxRainbow or after it.
bool hasRainbow(EFX_TYPE efx) {
    return efx >= kEfxRainbow;
}

// `lead` is the rainbow where there is one.
kFbBeatType beatTypeOf(EFX_TYPE efx, const GameCandy& lead, const GameCandy& partner) {
    // The partner is an ordinary piece here, so only the origin of the rainbow counts.
    if (efx == kEfxRainbow) return lead.isOpCreate() ? kBeatByOwnSpecial : kBeatByFreeSpecial;
    // Gives 0, 1 or 2 as an index into the tables below: one of the two made by the player is 1, a
    // mixed pair.
    const int own = lead.isOpCreate() + partner.isOpCreate();
    constexpr kFbBeatType kPlain[] = {kBeatByFreePair, kBeatByMixedPair, kBeatByOwnPair};
    constexpr kFbBeatType kRainbow[] = {kBeatByFreeRainbowPair, kBeatByMixedRainbowPair, kBeatByOwnRainbowPair};
    return hasRainbow(efx) ? kRainbow[own] : kPlain[own];
}

void reportPair(EFX_TYPE efx, const GameCandy& a, const GameCandy& b) {
    M3LevelSpeciaCandyEventStatisticalManager& statistics = m3::specialStatistics();
    for (const GameCandy* candy : {&a, &b}) {
        // An ordinary partner is not reported. A rainbow with such a partner is no combination of
        // specials, so it goes to reportUse alone.
        if (!m3::isSpecial(candy->getType())) continue;
        if (!hasRainbow(efx))
            statistics.appendNormalComboInfo(candy->getType());
        else if (efx != kEfxRainbow)
            statistics.appendRainbowComboInfo(candy->getType());
        CtlCandyMerge::reportUse(*candy);
    }
}

// The two have changed places.
struct Combination {
    EFX_TYPE efx;
    kFbBeatType beatType;
    LogicPos first, second;
    // Descriptions instead of pointers, so that the effect can start from them after the cells
    // have been beaten.
    s_candy_mes lead, partner;

    void goOff() const {
        // Asked before either cell is beaten. If one of them can spread honey, both do.
        const bool spreadsHoney = board().canInfectHoney(first) || board().canInfectHoney(second);
        for (const LogicPos cell : {first, second}) {
            if (spreadsHoney) board().honeyEffect(cell, beatType);
            board().getTile(cell)->letGo();
        }

        // A rainbow with anything but another rainbow is beaten alone. The partner stays in its
        // cell for the effect to reach, so the mark that processSpeMerge set on it has to come off
        // again.
        if (hasRainbow(efx) && efx != kEfxKillAll) {
            board().beat(lead.pos, beatType, true);
            if (GameCandy* staying = board().getCandy(partner.pos))
                staying->setSpe(false);   // the beams will come to it
        } else {
            board().beat(first, beatType, true);
            board().beat(second, beatType, true);
        }
        EfxCandyDieFactory::create(efx, beatType)->start(lead, partner);
        if (CtlTutorial::getInstance()->getCurrentTutorial()) engine::events().send(m3::event::kTutorialNextStep);
    }
};

}   // namespace

// False means that nothing has been changed, be it that a piece is missing or that the two have no
// joint effect. Otherwise the board holds the new order at once, and the pieces go off when the
// exchange has been shown. The hold on both tiles lasts until goOff lets go of them.
bool CtlCandyMerge::processSpeMerge(LogicPos first, LogicPos second) {
    GameCandy *a = board().getCandy(first), *b = board().getCandy(second);
    const EFX_TYPE efx = a && b ? effectOf(a->getType(), b->getType()) : kNoEfx;
    if (efx == kNoEfx) return false;

    reportPair(efx, *a, *b);
    for (const LogicPos cell : {first, second}) {
        board().getCandy(cell)->setSpe(true);
        board().getCtlGrid(cell)->setNeedBeatNaber();
        board().getTile(cell)->hold();
    }
    board().setCandy(first, b);
    board().setCandy(second, a);

    // The rainbow has to lead, wherever it stood, since goOff beats the lead and spares the
    // partner. Of two rainbows the second leads; without one, the first piece does.
    const bool secondLeads = b->getType() == kCandyRainbow;
    const GameCandy &lead = secondLeads ? *b : *a, &partner = secondLeads ? *a : *b;
    // Described after the change of places, as goOff looks up their positions on the board in its
    // new order.
    const Combination pair{efx, beatTypeOf(efx, lead, partner), first, second, lead.describe(), partner.describe()};
    // The callback takes a copy of the pair, which may have to outlive this call.
    M3GVar::_IG_TileMap->playExchange(a, first, b, second, [pair] { pair.goOff(); });
    return true;
}

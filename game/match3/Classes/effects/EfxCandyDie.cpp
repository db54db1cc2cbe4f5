#include "game/match3/Classes/effects/EfxCandyDie.h"

#include "engine/sprites/Sprite.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/effects/Effects.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Shows.h"

using namespace engine;
using cells::board;

void EfxCandyDie::onExit() {
    Node::onExit();
    letGo();
    _work.giveBack();
}

void EfxCandyDie::placeAt(LogicPos cell, CANDY_COLOR color) {
    _logicPos = cell;
    _candyColor = color;
    setPosition(cells::pointOf(cell));
    setVisible(!options.hidden);
}

void EfxCandyDie::takePair(const s_candy_mes& first, const s_candy_mes& second) {
    placeAt(first.pos, first.color);
    hold(first.pos);
    hold(second.pos);
}

void EfxCandyDie::showPair(const std::string& file, const s_candy_mes& first, const s_candy_mes& second) {
    constexpr const char* kTimelines[] = {"", "shu_shang", "shu_xia", "heng_zuo", "heng_you"};
    const ZYR_DIR swipe = m3::direction(second.pos, first.pos);
    const Vec2 between = (cells::pointOf(second.pos) - cells::pointOf(first.pos)) / 2;
    shows::Scene* scene = shows::put(shows::scene(file), this, between);
    const auto show = [scene](const char* member, const s_candy_mes& piece) {
        if (Sprite* sprite = scene->getSprite(member))
            sprite->setSpriteFrame(shows::named("efx_", piece.type, "_", piece.color, "_base.png"));
    };
    const bool isFirstUpperOrRight = swipe == kUp || swipe == kRight;
    show("sp1_1", isFirstUpperOrRight ? first : second);
    show("sp2_1", isFirstUpperOrRight ? second : first);
    scene->playAnim(kTimelines[swipe]);
}

void EfxCandyDie::spreadHoney(LogicPos from, LogicPos to) {
    board().honeyEffect(from, to, _fbBeatType);
}

void EfxCandyDie::beatObj(LogicPos cell, LogicPos from) {
    const CtlGrid* hit = board().getCtlGrid(cell);
    if (!hit || !hit->canBeat()) return;
    if (GameCandy* piece = hit->getCandy(); piece && !hit->isTileLock()) {
        piece->beatBySpe(_efxType, from);
        piece->setEfxLevel(options.level);
    }
    board().beat(cell, _fbBeatType, false);
}

void EfxCandyDie::nudge(LogicPos cell, Vec2 push, bool atOnce) {
    if (LyGame* screen = M3GVar::_lyGame) screen->candyMoveActionBySpe(cell, push, options.noNudges, atOnce);
}

void EfxCandyDie::reduceEfxCounter() {
    _walkDone = true;
    _work.spend();
    if (_aniDone) leave();
}

void EfxCandyDie::finishAni() {
    _aniDone = true;
    if (_walkDone) leave();
}

void EfxCandyDie::finishAniAfter(float seconds, std::function<void()> tidy) {
    once("finishAni", seconds, [this, tidy = std::move(tidy)](float) {
        if (tidy) tidy();
        finishAni();
    });
}

// --- The factory ---

namespace {

EfxCandyDie* makeEffect(EFX_TYPE type) {
    switch (type) {
    case kEfxHor:
    case kEfxVer: return make::lineEffect();
    case kEfxSmallCross: return make::smallCrossEffect();
    case kEfxBigCrossHor:
    case kEfxBigCrossVer: return make::bigCrossEffect();
    case kEfxBomb: return make::bombEffect();
    case kEfxBigBomb: return make::bigBombEffect();
    case kEfxX:
    case kEfxXHor:
    case kEfxXVer:
    case kEfxXBomb: return make::xEffect();
    case kEfxXX: return make::twoXEffect();
    case kEfxRainbow:
    case kEfxRainbowBomb:
    case kEfxRainbowX:
    case kEfxRainbowStriped: return make::rainbowEffect();
    case kEfxKillAll: return make::twoRainbowsEffect();
    default: return nullptr;
    }
}

}   // namespace

EfxCandyDie* EfxCandyDieFactory::create(EFX_TYPE type, kFbBeatType beat) {
    EfxCandyDie* effect = makeEffect(type);
    if (!effect) return nullptr;
    effect->setEfxType(type);
    effect->_fbBeatType = beat;
    LevelMemory::get().addWork(effect->_work);
    if (type == kEfxBomb) return shows::put(effect, shows::Layer::candy, {}, shows::kAbovePieces);
    return shows::put(effect, shows::Layer::efx, {}, type >= kEfxRainbow ? shows::kRainbows : shows::kKills);
}

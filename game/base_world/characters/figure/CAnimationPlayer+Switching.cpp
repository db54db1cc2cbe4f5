// How a figure gets from the request that plays to the one that waits.

#include "game/base_world/characters/CharacterNames.h"
#include "game/base_world/characters/figure/CAnimationPlayer.h"

#include <utility>

namespace bworld {

using Callbacks = HalfAnimHandler::Callbacks;

namespace {

bool looksLike(const _halfActionTLs* tls, const HalfAnimHandler& half) {
    return tls && tls->on && tls->on->tl == half.getAnimOnPlaying();
}

}   // namespace

// --- Stopping what plays ---

void CAnimationPlayer::stopAnim() {
    animRequest& next = *_anim2Play;
    if (!_parser.findBodyTLs(next.param)) {
        next.param.action = action::kIdle;
        next.loopBody = true;
        // What it was to replace is over for its requester, even if the figure has to go on with it.
        if (std::exchange(next.bodyCb, {})) _bodyHandler.updateAnimCb(&Callbacks::cbA, {});
        if (!_parser.findBodyTLs(next.param)) return _anim2Play.reset();
    }

    const Halves stops = whoMustStop();
    if (!stops.legs && !_isWholeBody && !_legHandler.isStopping()) legsPlayOn();
    if (!stops.body && !_bodyHandler.isStopping()) bodyPlaysOn();
    if (!stops.legs && !stops.body) {
        if (!_legHandler.isStopping() && !_bodyHandler.isStopping()) releaseAnim2Play();
        return;
    }

    // A half that has no change of its own to show goes on until the other has shown its exit.
    _playIn = whoEnters(stops);
    if (stops.legs) {
        const bool goesOn = !_playIn.legs && _playIn.body;
        _legHandler.stopAnim(_playIn.legs && !turnsOut() && !_legHandler.isMoveAnim(), goesOn);
        if (!goesOn) cut(_legHandler);
    }
    if (stops.body) {
        const bool goesOn = _playIn.legs && !_playIn.body;
        _bodyHandler.stopAnim(_playIn.body && !turnsOut(), goesOn);
        if (!goesOn) cut(_bodyHandler);
    }
}

CAnimationPlayer::Halves CAnimationPlayer::whoMustStop() const {
    const _animParam& next = _anim2Play->param;
    const _halfActionTLs *legs = _parser.findLegTLs(next), *body = _parser.findBodyTLs(next);
    // The whole body is another picture than the two halves.
    if (next.orientation != _animOnPlaying->orientation || _isWholeBody != !legs) return {!_isWholeBody, true};
    return {legs && !_legHandler.isPlaying(*legs) && !_legHandler.isStopping(),
            !_bodyHandler.isPlaying(*body) && !_bodyHandler.isStopping()};
}

// A half that only turns has neither exit nor entry.
CAnimationPlayer::Halves CAnimationPlayer::whoEnters(Halves mustStop) const {
    const _animParam &next = _anim2Play->param, &old = *_animOnPlaying;
    if (next.switchMode != SwitchMode::withTransitions) return {false, false};

    const _animParam unturned{next.pose, next.action, old.orientation};
    const bool bodyChanges = !looksLike(_parser.findBodyTLs(unturned), _bodyHandler);
    if (next.pose != old.pose) return {true, next.action != old.action || bodyChanges};
    if (next.orientation == old.orientation) return {mustStop.legs, true};
    return {!_isWholeBody && !looksLike(_parser.findLegTLs(unturned), _legHandler), bodyChanges};
}

void CAnimationPlayer::legsPlayOn() {
    animRequest& next = *_anim2Play;
    const _halfActionTLs& tls = *_parser.findLegTLs(next.param);
    const bool isNew = std::exchange(_legsPose, next.param.pose) != next.param.pose || next.legCb;
    _legHandler.playOnAs(tls, doLegsLoop(tls) || (!isNew && _legHandler.isLooping()));
    if (isNew) _legHandler.updateAnimCb(&Callbacks::cbA, std::exchange(next.legCb, {}));
}

void CAnimationPlayer::bodyPlaysOn() {
    animRequest& next = *_anim2Play;
    const bool isNew = std::exchange(_bodyAction, next.param.action) != next.param.action || next.bodyCb;
    _bodyHandler.playOnAs(*_parser.findBodyTLs(next.param), isNew ? next.loopBody : _bodyHandler.isLooping());
    if (isNew) _bodyHandler.updateAnimCb(&Callbacks::cbA, std::exchange(next.bodyCb, {}));
    if (_isWholeBody && (std::exchange(_legsPose, next.param.pose) != next.param.pose || next.legCb))
        _bodyHandler.updateAnimCb(&Callbacks::cbB, std::exchange(next.legCb, {}));
}

void CAnimationPlayer::cut(const HalfAnimHandler& half) {
    using enum RCharacterAni_Part;
    _figure->stopCurrentAnimation(&half == &_legHandler ? lower : _isWholeBody ? whole : upper);
}

// --- Beginning what waits ---

// Each half that is free takes its part; one that is busy plays on.
void CAnimationPlayer::switchAnim2Play() {
    if (!_anim2Play || _legHandler.isStopping() || _bodyHandler.isStopping()) return;
    const bool areLegsFree = !_legHandler.hasAnims2Play(), isBodyFree = !_bodyHandler.hasAnims2Play();
    if (!areLegsFree && !isBodyFree) return;

    const _halfActionTLs* body = _parser.findBodyTLs(_anim2Play->param);
    const _halfActionTLs* legs = _parser.findLegTLs(_anim2Play->param);
    if (!body) return _anim2Play.reset();
    if (!isBodyFree && (!legs || _isWholeBody)) return;
    if (!legs && !areLegsFree) {
        _legHandler.stopAnim(false, false);
        cut(_legHandler);
        _legHandler.checkAnimsDone();
    }

    _isWholeBody = !legs;
    if (legs && areLegsFree) queueLegs(legs);
    if (isBodyFree) queueBody(body);
    releaseAnim2Play();
}

bool CAnimationPlayer::addTls4Request(const _animParam& param, CareAboutWhat care, const AnimCallback& onBegin,
                                      const AnimCallback& onEnd) {
    const _halfActionTLs *legs = _parser.findLegTLs(param), *body = _parser.findBodyTLs(param);
    std::optional<animRequest> waiting = std::exchange(_anim2Play, newRequest(param, care, onBegin, onEnd));
    if (_figure && body) {
        if (!_legHandler.hasAnims2Play() && !_bodyHandler.hasAnims2Play()) _isWholeBody = !legs;
        if (legs) queueLegs(legs);
        queueBody(body);
        releaseAnim2Play();
    }
    _anim2Play = std::move(waiting);
    return legs || body;
}

void CAnimationPlayer::queueLegs(const _halfActionTLs* tls) {
    const Callbacks callbacks{_anim2Play->legCb};
    if (turnsOut()) _legHandler.addTLs(_parser.findLegTLs(oldToTheNewSide()), false, false, false, true, callbacks);
    _legHandler.addTLs(tls, doLegsLoop(*tls), std::exchange(_playIn.legs, true), true, true, callbacks);
    _legsPose = _anim2Play->param.pose;
}

void CAnimationPlayer::queueBody(const _halfActionTLs* tls) {
    const animRequest& next = *_anim2Play;
    const Callbacks callbacks{next.bodyCb, _isWholeBody ? next.legCb : cb4Anim()};
    if (turnsOut() && next.param.action == action::kIdle)
        _bodyHandler.addTLs(_parser.findBodyTLs(oldToTheNewSide()), false, false, false, true, callbacks);
    _bodyHandler.addTLs(tls, next.loopBody, std::exchange(_playIn.body, true), true, true, callbacks);
    _bodyAction = next.param.action;
    if (_isWholeBody) _legsPose = next.param.pose;
}

// Legs that take part in an action which is done once do it once, too.
bool CAnimationPlayer::doLegsLoop(const _halfActionTLs& tls) const {
    const animRequest& next = *_anim2Play;
    if (!next.loopLegs) return false;
    const _halfActionTLs* idle = _parser.findLegTLs({next.param.pose, action::kIdle, next.param.orientation});
    return next.loopBody || !idle || (idle->on && tls.on && idle->on->tl == tls.on->tl);
}

bool CAnimationPlayer::turnsOut() const {
    return _anim2Play->param.turnOut && _animOnPlaying && _animOnPlaying->orientation != _anim2Play->param.orientation;
}

_animParam CAnimationPlayer::oldToTheNewSide() const {
    return {_animOnPlaying->pose, _animOnPlaying->action, _anim2Play->param.orientation};
}

void CAnimationPlayer::releaseAnim2Play() {
    _animOnPlaying = std::move(_anim2Play->param);
    _anim2Play.reset();
}

}   // namespace bworld

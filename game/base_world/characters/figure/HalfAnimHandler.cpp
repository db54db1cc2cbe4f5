#include "game/base_world/characters/figure/HalfAnimHandler.h"

#include <algorithm>
#include <utility>

namespace bworld {

void HalfAnimHandler::addTLs(const _halfActionTLs* tls, bool loop, bool playIn, bool playOn, bool playOut,
                             const Callbacks& callbacks) {
    _needUpdate = true;
    if (!tls) return;
    if (playIn && tls->in) _anims.push_back({tls, AnimStep::in, false, callbacks});
    if (playOn && tls->on) _anims.push_back({tls, AnimStep::on, loop, callbacks});
    if (playOut && tls->out && !loop) _anims.push_back({tls, AnimStep::out, false, callbacks});
}

void HalfAnimHandler::reset() {
    *this = {};
    _needUpdate = true;
}

// --- A new request that looks like what plays ---

const HalfAnimHandler::halfAnim* HalfAnimHandler::openAction() const {
    const auto found =
        std::ranges::find_if(_anims, [](const halfAnim& anim) { return !anim.done && anim.step == AnimStep::on; });
    return found == _anims.end() ? nullptr : &*found;
}

bool HalfAnimHandler::isPlaying(const _halfActionTLs& tls) const {
    const halfAnim* action = openAction();
    return action && tls.on && action->tls->on->tl == tls.on->tl;
}

void HalfAnimHandler::playOnAs(const _halfActionTLs& tls, bool loop) {
    if (!isPlaying(tls)) return;
    while (_anims.back().step != AnimStep::on) _anims.pop_back();
    const Callbacks callbacks = _anims.back().callbacks;
    _anims.pop_back();
    addTLs(&tls, loop, false, true, true, callbacks);
}

bool HalfAnimHandler::isLooping() const {
    const halfAnim* action = openAction();
    return action && action->loop;
}

void HalfAnimHandler::updateAnimCb(cb4Anim Callbacks::*which, const cb4Anim& callbacks) {
    for (halfAnim& anim : _anims) anim.callbacks.*which = callbacks;
    callbacks.begin();
}

// --- Stopping ---

void HalfAnimHandler::stopAnim(bool playOut, bool direct) {
    _beStopped = _needUpdate = true;
    if (!hasAnims2Play()) return;
    if (direct) {
        _stopNow = true;
    } else if (_stopPhase != Phase::exiting) {
        _stopPhase = Phase::requested;
        _playOut = playOut;
    }
}

void HalfAnimHandler::stopped() {
    if (!isStopping()) return;
    checkAnimsDone();
    const bool playsExit = !std::exchange(_stopNow, false) && _stopPhase == Phase::requested && _playOut &&
                           !_anims.empty() && _anims.front().tls->out && _anims.front().step != AnimStep::out;
    for (halfAnim& anim : _anims) anim.done = true;
    _stopPhase = playsExit ? Phase::exiting : Phase::stopped;
    if (playsExit) _anims.push_back({_anims.front().tls, AnimStep::out, false, _anims.front().callbacks});
}

// --- Each frame ---

void HalfAnimHandler::stateChanged(ZBN_STATE state) {
    _needUpdate = true;
    if (state == ZBN_STOP) return stopped();
    if (state != ZBN_FINISH || _anims.empty() || _anims.front().loop) return;
    _anims.front().done = true;
    if (_stopPhase == Phase::exiting && _anims.front().step == AnimStep::out) _stopPhase = Phase::stopped;
}

void HalfAnimHandler::checkAnimsDone() {
    while (!_anims.empty() && _anims.front().done) _anims.pop_front();
}

const _halfActionTL* HalfAnimHandler::getTL2Play() const {
    if (_anims.empty()) return nullptr;
    const halfAnim& front = _anims.front();
    return &*(front.step == AnimStep::in ? front.tls->in : front.step == AnimStep::on ? front.tls->on : front.tls->out);
}

void HalfAnimHandler::checkAnimBegin() {
    _needUpdate = false;
    if (_anims.empty()) return;
    if (finishedStopping()) {
        _beStopped = false;
        _stopPhase = Phase::none;
    }
    _anims.front().callbacks.cbA.begin();
    _anims.front().callbacks.cbB.begin();
}

void HalfAnimHandler::skipFront() {
    if (!_anims.empty() && !_anims.front().loop) stateChanged(ZBN_FINISH);
}

bool HalfAnimHandler::hasAnims2Play() const {
    return !std::ranges::all_of(_anims, &halfAnim::done);
}

std::string HalfAnimHandler::getAnimOnPlaying() const {
    const auto first = std::ranges::find(_anims, false, &halfAnim::done);
    return first != _anims.end() && first->tls->on ? first->tls->on->tl : "";
}

bool HalfAnimHandler::isMoveAnim() const {
    if (_anims.empty() || !_anims.front().tls->out) return false;
    const std::string& exit = _anims.front().tls->out->tl;
    return exit.find("走") != exit.npos || exit.find("跑") != exit.npos;
}

}   // namespace bworld

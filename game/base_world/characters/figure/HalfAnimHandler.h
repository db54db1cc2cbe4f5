#pragma once

#include "game/base_world/characters/figure/CAniCfgParser.h"
#include "game/skeletal_bake/ZyrBakeNode.h"

#include <deque>

namespace bworld {

// What one half of a body has to play: a queue of entries, actions and exits, and how far it is with stopping.
//
// It only keeps the books. The player plays its front step on the figure, again and again while that one loops, and
// passes on what the figure reports.
class HalfAnimHandler {
public:
    enum class AnimStep { in = 1, on = 2, out = 3 };

    // Who hears of the steps: those who asked for this half, and for a figure without halves those who asked for its
    // legs.
    struct Callbacks {
        cb4Anim cbA, cbB;
    };

    // An action that loops has no exit until it is stopped.
    void addTLs(const _halfActionTLs* tls, bool loop, bool playIn, bool playOn, bool playOut,
                const Callbacks& callbacks);
    void reset();

    // --- A new request that looks like what plays ---
    bool isPlaying(const _halfActionTLs& tls) const;   // its action, or the entry before it
    void playOnAs(const _halfActionTLs& tls, bool loop);
    bool isLooping() const;
    void updateAnimCb(cb4Anim Callbacks::*which, const cb4Anim& callbacks);

    // --- Stopping: complete when the figure has reported its stop, and the exit has played ---
    // `direct`: it goes on for now, and has no exit when its stop comes.
    void stopAnim(bool playOut, bool direct);
    bool needBeStopped() const { return _beStopped; }
    bool finishedStopping() const { return !_stopNow && (_stopPhase == Phase::none || _stopPhase == Phase::stopped); }
    bool isStopping() const { return _beStopped && !finishedStopping(); }
    bool waitsForItsCut() const { return _stopNow; }

    // --- Each frame ---
    void stateChanged(ZBN_STATE state);
    bool needUpdateAnim() const { return _needUpdate; }
    void checkAnimsDone();                     // lets ended steps go
    const _halfActionTL* getTL2Play() const;   // null when the queue is empty
    void checkAnimBegin();                     // the front is being played
    void skipFront();   // the figure can't play it: it ends at once, unless it would begin again for ever

    bool hasAnims2Play() const;
    std::string getAnimOnPlaying() const;   // the action's animation, also during its entry and exit
    bool isMoveAnim() const;

private:
    struct halfAnim {
        const _halfActionTLs* tls;
        AnimStep step;
        bool loop;
        Callbacks callbacks;
        bool done = false;
    };
    enum class Phase { none, requested, exiting, stopped };

    const halfAnim* openAction() const;
    void stopped();

    std::deque<halfAnim> _anims;
    bool _needUpdate = false;
    Phase _stopPhase = Phase::none;
    bool _beStopped = false, _playOut = false, _stopNow = false;
};

}   // namespace bworld

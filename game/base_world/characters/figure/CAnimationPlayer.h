#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_world/characters/figure/HalfAnimHandler.h"
#include "game/base_world/characters/figure/RCharacterAni.h"

#include <optional>

namespace bworld {

// Turns wishes like "sit, facing left, and tidy your clothes" into the animations of a person's figure.
//
// All requests of a frame are merged into one. For each half of the body it then decides whether what plays goes on,
// ends with its exit, or is cut. An action that the figure doesn't know is shown as idleness. Each requester hears of
// the begin and the end of its request exactly once, from the player's update, whatever becomes of it.
class CAnimationPlayer : public engine::Ref {
public:
    // Without a readable configuration it has no figure, and every request ends in the next frame.
    static CAnimationPlayer* createWith(const std::string& configText, const std::string& texture);
    bool init(const std::string& configText, const std::string& texture);
    bool init(const std::string& configText, Figure* figure);   // on a figure that is no node, and outlives the player
    ~CAnimationPlayer() override;

    // Answers the request's id. The callbacks may be empty.
    int play(const _animParam& param, CareAboutWhat care, const AnimCallback& onBegin, const AnimCallback& onEnd);
    // Queues its animations at once, behind what plays now. They can't follow a loop, nor halves a whole body. Answers
    // whether there are any.
    bool addTls4Request(const _animParam& param, CareAboutWhat care, const AnimCallback& onBegin,
                        const AnimCallback& onEnd);
    // The figure stands still until the next request.
    void stopBodyAnim(const std::function<void()>& done);

    void update(float seconds);
    void handleAnimStateChanged(RCharacterAni_Part part, ZBN_STATE state);

    // --- The figure as a whole ---
    RCharacterAni* getAnimNode() const { return _aniNode; }   // may be null
    engine::Vec2 getSpeechPos() const;
    void changeSkin(const std::string& texture);   // unless that picture is missing
    void show();                                   // also out of a fade
    // `faded` is false when `show` has called the figure back.
    using FadeDone = std::function<void(bool faded)>;
    void hide(float seconds, FadeDone done);
    void disappear(FadeDone done);   // for good

private:
    struct animRequest {
        _animParam param;
        bool loopLegs = false, loopBody = false;
        cb4Anim bodyCb, legCb;
    };
    // Of each half: whether it must stop, or whether its entry plays.
    struct Halves {
        bool legs = false, body = false;
    };

    void attach(Figure* figure);
    animRequest newRequest(const _animParam& param, CareAboutWhat care, const AnimCallback& onBegin,
                           const AnimCallback& onEnd);
    void fadeEnded();
    void dropFigure();
    void mergeRequests();
    void checkAndPlayAnims();
    void cutWhoWaitsInVain(HalfAnimHandler& half, const HalfAnimHandler& other);
    void playAnim();
    void runDueCalls();

    // --- From one request to the next (CAnimationPlayer+Switching.cpp) ---
    void stopAnim();
    Halves whoMustStop() const;
    Halves whoEnters(Halves mustStop) const;
    void legsPlayOn();
    void bodyPlaysOn();
    void cut(const HalfAnimHandler& half);
    void switchAnim2Play();
    void queueLegs(const _halfActionTLs* tls);
    void queueBody(const _halfActionTLs* tls);
    bool doLegsLoop(const _halfActionTLs& tls) const;
    bool turnsOut() const;
    _animParam oldToTheNewSide() const;
    void releaseAnim2Play();

    DueCalls _due;   // the first, for all callbacks below end into it
    int _nextId = 1;
    CAniCfgParser _parser;
    Figure* _figure = nullptr;
    engine::RefPtr<RCharacterAni> _aniNode;

    std::vector<animRequest> _requests;      // since the last frame
    std::optional<animRequest> _anim2Play;   // merged; it waits for the halves to stop
    std::optional<_animParam> _animOnPlaying;
    bool _isWholeBody = false;   // that one has no legs of their own
    Halves _playIn{true, true};

    HalfAnimHandler _legHandler, _bodyHandler;
    std::string _legsPose, _bodyAction;                                 // what the halves' steps stand for
    const _halfActionTL *_shownLegs = nullptr, *_shownBody = nullptr;   // also after their end

    std::vector<FadeDone> _fading;
};

}   // namespace bworld

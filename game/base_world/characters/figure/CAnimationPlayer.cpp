#include "game/base_world/characters/figure/CAnimationPlayer.h"

#include "engine/actions/act.h"
#include "engine/textures/Textures.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"

#include <algorithm>
#include <utility>

namespace bworld {

namespace act = engine::act;

namespace {

constexpr int kAfterMovement = 1;   // the priority of the update
constexpr int kFadeTag = 1;
constexpr float kExitSeconds = 0.5f;
constexpr const char* kLabel = "yahaha";

bool isStride(const std::string& animation) {
    return animation.find("走路") != animation.npos || animation.find("跑步") != animation.npos;
}

}   // namespace

CAnimationPlayer* CAnimationPlayer::createWith(const std::string& configText, const std::string& texture) {
    return engine::createRef<CAnimationPlayer>(configText, texture);
}

bool CAnimationPlayer::init(const std::string& configText, const std::string& texture) {
    if (_parser.parse(configText)) {
        ZyrSpineBakeManage::getInstance()->loadAnimationFile(_parser.getName(), "", true);
        _aniNode = RCharacterAni::create(_parser.getName());
        changeSkin(texture);
    }
    attach(_aniNode.get());
    return true;
}

bool CAnimationPlayer::init(const std::string& configText, Figure* figure) {
    attach(_parser.parse(configText) ? figure : nullptr);
    return true;
}

void CAnimationPlayer::attach(Figure* figure) {
    engine::scheduler().updateEachFrame(this, kAfterMovement);
    _figure = figure;
    if (!figure) return;
    figure->setListener(
        [this](const std::string&, ZBN_STATE state, RCharacterAni_Part part) { handleAnimStateChanged(part, state); });
}

CAnimationPlayer::~CAnimationPlayer() {
    if (_figure) _figure->setListener({});
}

// --- Requests ---

CAnimationPlayer::animRequest CAnimationPlayer::newRequest(const _animParam& param, CareAboutWhat care,
                                                           const AnimCallback& onBegin, const AnimCallback& onEnd) {
    animRequest request{param, param.loop, param.loop};
    if (care != CareAboutWhat::legs) request.bodyCb = {_due, onBegin, onEnd, _nextId};
    if (care != CareAboutWhat::body) request.legCb = {_due, onBegin, onEnd, _nextId};
    ++_nextId;
    return request;
}

int CAnimationPlayer::play(const _animParam& param, CareAboutWhat care, const AnimCallback& onBegin,
                           const AnimCallback& onEnd) {
    _requests.push_back(newRequest(param, care, onBegin, onEnd));
    return _nextId - 1;
}

void CAnimationPlayer::stopBodyAnim(const std::function<void()>& done) {
    _requests.clear();
    _anim2Play.reset();
    if (_figure) {
        _bodyHandler.stopAnim(false, false);
        _legHandler.stopAnim(false, false);
        _figure->stopCurrentAnimation(RCharacterAni_Part::upperAndLower);
        _figure->stopCurrentAnimation(RCharacterAni_Part::whole);
    }
    if (done) done();
}

void CAnimationPlayer::update(float) {
    if (!_figure) {
        _requests.clear();
    } else if (!_requests.empty()) {
        mergeRequests();
        if (_animOnPlaying && _anim2Play->param.switchMode != SwitchMode::afterCurrent) stopAnim();
        checkAndPlayAnims();
    } else if (_legHandler.needUpdateAnim() || _bodyHandler.needUpdateAnim()) {
        checkAndPlayAnims();
    }
    runDueCalls();
}

void CAnimationPlayer::handleAnimStateChanged(RCharacterAni_Part part, ZBN_STATE state) {
    using enum RCharacterAni_Part;
    if (part == lower || part == upperAndLower) _legHandler.stateChanged(state);
    if (part != lower) _bodyHandler.stateChanged(state);
}

// The newest request says what is shown. For a half that it neither changes nor cares about, the one before still says
// whether it loops, and who hears of it.
void CAnimationPlayer::mergeRequests() {
    SwitchMode highest = SwitchMode::afterCurrent;
    for (animRequest& request : _requests) {
        highest = std::max(highest, request.param.switchMode);
        if (_anim2Play && !request.bodyCb && request.param.action == _anim2Play->param.action) {
            request.bodyCb = _anim2Play->bodyCb;
            request.loopBody = _anim2Play->loopBody;
        }
        if (_anim2Play && !request.legCb && request.param.pose == _anim2Play->param.pose) {
            request.legCb = _anim2Play->legCb;
            request.loopLegs = _anim2Play->loopLegs;
        }
        _anim2Play = std::move(request);
    }
    _requests.clear();
    _anim2Play->param.switchMode = highest;
}

void CAnimationPlayer::checkAndPlayAnims() {
    cutWhoWaitsInVain(_bodyHandler, _legHandler);
    cutWhoWaitsInVain(_legHandler, _bodyHandler);
    _legHandler.checkAnimsDone();
    _bodyHandler.checkAnimsDone();
    switchAnim2Play();
    playAnim();
}

// When both halves stop, the one that is done first ends the other.
void CAnimationPlayer::cutWhoWaitsInVain(HalfAnimHandler& half, const HalfAnimHandler& other) {
    if (!half.isStopping()) return;
    const bool isOtherDone = !_isWholeBody && other.needBeStopped() && other.finishedStopping();
    const bool isOtherLeaving = other.isStopping() && !other.waitsForItsCut();
    if (isOtherDone || (half.waitsForItsCut() && !isOtherLeaving)) cut(half);
}

// The figure itself never loops: a step that does is played anew after each end.
void CAnimationPlayer::playAnim() {
    const _halfActionTL *legs = _legHandler.getTL2Play(), *body = _bodyHandler.getTL2Play();
    if (legs) _shownLegs = legs;
    if (body) _shownBody = body;
    if (legs || body) {
        RCharAniConfig config{.name = kLabel, .lowerAnim = legs ? legs->tl : "", .upperAnim = body ? body->tl : ""};
        config.syncFrame = isStride(config.upperAnim);
        config.flipX = _shownBody && _shownBody->xflip;
        if (!_isWholeBody && _shownLegs && _shownBody) {
            config.bone = _shownLegs->bone;
            config.slot = _shownLegs->slot;
            config.offset = _shownLegs->pos - _shownBody->pos;
        }
        _figure->PlayAnimation(config, _isWholeBody);
    }
    _legHandler.checkAnimBegin();
    _bodyHandler.checkAnimBegin();
    if (legs && !_figure->hasAnimation(legs->tl)) _legHandler.skipFront();
    if (body && !_figure->hasAnimation(body->tl)) _bodyHandler.skipFront();
}

void CAnimationPlayer::runDueCalls() {
    if (_due.empty()) return;
    const engine::RefPtr<CAnimationPlayer> held = this;
    for (const auto& call : std::exchange(_due, {})) call();
}

// --- The figure as a whole ---

engine::Vec2 CAnimationPlayer::getSpeechPos() const {
    return _aniNode ? _aniNode->getSpeechPos() : engine::Vec2();
}

void CAnimationPlayer::changeSkin(const std::string& texture) {
    if (!_aniNode || texture.empty()) return;
    if (engine::Texture* picture = engine::textures().addImage(texture)) _aniNode->setTexture(picture);
}

void CAnimationPlayer::show() {
    if (!_aniNode) return;
    _aniNode->haltTagged(kFadeTag);
    _aniNode->setOpacity(255);
    _aniNode->setVisible(true);
    for (FadeDone& done : std::exchange(_fading, {})) _due.push_back([done = std::move(done)] { done(false); });
}

void CAnimationPlayer::hide(float seconds, FadeDone done) {
    if (done) _fading.push_back(std::move(done));
    if (!_aniNode) return fadeEnded();
    _aniNode->haltTagged(kFadeTag);
    const auto ended = [player = engine::WeakPtr<CAnimationPlayer>(this)] {
        if (const engine::RefPtr<CAnimationPlayer> held = player.get()) held->fadeEnded();
    };
    _aniNode->run(act::sequence(act::fadeOut(seconds), act::hide(), act::call(ended)))->setTag(kFadeTag);
}

void CAnimationPlayer::disappear(FadeDone done) {
    hide(kExitSeconds, [this, done = std::move(done)](bool faded) {
        if (faded) dropFigure();
        if (done) done(faded);
    });
}

void CAnimationPlayer::fadeEnded() {
    for (const FadeDone& done : std::exchange(_fading, {})) done(true);
}

void CAnimationPlayer::dropFigure() {
    if (!_aniNode) return;
    _aniNode->setListener({});
    _aniNode->leave();
    _aniNode = nullptr;
    _figure = nullptr;
    _anim2Play.reset();
    _legHandler.reset();
    _bodyHandler.reset();
}

}   // namespace bworld

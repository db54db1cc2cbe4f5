#include "game/base_world/characters/Character.h"

#include "engine/base/Single.h"
#include "engine/base/Value.h"
#include "game/base_world/characters/Cast.h"
#include "game/base_world/characters/CharacterCfgParser.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"
#include "game/base_world/characters/Movement.h"
#include "game/base_world/characters/figure/CAnimationPlayer.h"
#include "game/base_world/characters/plots/ChaAIController.h"
#include "game/base_world/characters/plots/PlotHandler.h"
#include "game/base_world/map/BlockZorderMgr.h"
#include "game/zyr_utils/machines/StateMachine.h"

using engine::RefPtr;
using engine::Single;
using zyrutils::StateMachine;

namespace bworld {

// --- The people ---

Character* Character::createWith(const std::string& id, const std::string& description) {
    if (Character* known = getCharacter(id)) return known;
    Character* character = engine::createRef<Character>(id, description);
    Single<Cast>::get()->characters[id] = character;
    return character;
}

Character* Character::getCharacter(const std::string& id) {
    const auto& characters = Single<Cast>::get()->characters;
    const auto found = characters.find(id);
    return found == characters.end() ? nullptr : found->second.get();
}

void Character::releaseCharacter(const std::string& id) {
    const auto released = Single<Cast>::get()->characters.extract(id);
    if (!released) return;
    // The call may come from one of its own callbacks.
    released.mapped()->retain();
    released.mapped()->autorelease();
}

void Character::releaseAllCharacters() {
    const auto& characters = Single<Cast>::get()->characters;
    while (!characters.empty()) releaseCharacter(std::string(characters.begin()->first));
}

// --- One of them ---

Character::Character() = default;

Character::~Character() {
    giveUpOpenSteps();
    if (BlockZorderMgr* order = Single<BlockZorderMgr>::peek()) order->removeObserver(this);
}

bool Character::init(const std::string& id, const std::string& description) {
    if (!init()) return false;
    _id = id;
    setName(id);
    _parser = std::make_unique<CharacterCfgParser>(description);
    _player = CAnimationPlayer::createWith(_parser->getAnimCfg(), _parser->getTexture());
    if (RCharacterAni* figure = _player->getAnimNode()) {
        figure->setScale(_parser->getScale());
        add(figure);
    }
    _animation = std::make_unique<Ctl4ChaAnimation>(*this, *_player);
    _movement = RefPtr<Movement>::adopt(new Movement(*this));
    _idleLife = std::make_unique<ChaAIController>(*this);
    _poseMachine = startMachine(_parser->createPoseFSM(this), "PoseFSM");
    _actionMachine = startMachine(_parser->createActionFSM(this), "ActionFSM");
    BlockZorderMgr::getInstance()->addObserver(this);
    return true;
}

RefPtr<StateMachine> Character::startMachine(StateMachine* machine, const char* name) {
    if (!machine) return nullptr;
    machine->setName(name);
    machine->setIndent4Dbg("");
    machine->runMachine({});
    return machine;
}

void Character::setMapRhombusGrid(zyrutils::MapRhombusGrid* grid) {
    _grid = grid;
    if (grid)
        _animation->updateGridPosition();
    else
        _animation->removeGridPosition();
}

zyrutils::MapRhombusGrid* Character::getMapRhombusGrid() const {
    return _grid;
}

engine::Vec2 Character::getHeight() const {
    return _player->getSpeechPos() + _parser->getBuubleOffset();
}

Movement* Character::getMoveMgr() const {
    return _movement;
}

void Character::onBlockZorderChanged() {
    _animation->updateGridPosition();
}

// With their actions and timers go the ends that open steps wait for.
void Character::cleanUp() {
    Node::cleanUp();
    stopAi();
    if (_movement->isMoving() || _movement->isAboutToMove()) _movement->stopMoving({});
    giveUpOpenSteps();
}

void Character::beginAi(AI_MODE mode) {
    _idleLife->start(mode);
}

void Character::stopAi() {
    _idleLife->detachFromAI();
}

// --- Steps ---

int Character::beginPlotSegment() {
    stopAi();
    _plotStep = 0;
    return _plotSegment = Single<Cast>::get()->nextSegment++;
}

void Character::endPlotSegment(int segment) {
    if (segment == _plotSegment) _plotSegment = _plotStep = 0;
}

int Character::doPlot(int, const stPotInfo& step, const PlotDone& done) {
    const int number = _plotStep++;
    doRealPlot(step, number, done);
    return number;
}

int Character::doPlot(const stPotInfo& step, const PlotDone& done) {
    if (_plotSegment == 0) return doPlot(0, step, done);
    if (done) done(0, 0);
    return 0;
}

void Character::doRealPlot(const stPotInfo& step, int number, const PlotDone& done) {
    const RefPtr<Character> held = this;
    const Finish finish = openStep([segment = _plotSegment, number, done] {
        if (done) done(segment, number);
    });
    if (step.name == step::kHide) {
        makeHide(std::max(engine::Value(paramOf(step.params, param::kTime)).toFloat(), 0.f), finish);
    } else if (step.name == step::kChangeSkin) {
        changeSkin(paramOf(step.params, param::kSkin), finish);
    } else if (step.name == step::kExit) {
        makeDisapper(finish);
    } else if (step.name == step::kStop) {
        makeStopAnim(finish);
    } else {
        tellMachines(step, finish);
    }
    if (!getParent()) finish();   // off the map no time passes for them
}

void Character::makeShow() {
    _player->show();
}

void Character::changeSkin(const std::string& skin, const std::function<void()>& done) {
    _animation->changeSkin(skin);
    if (done) done();
}

void Character::makeHide(float seconds, const Finish& finish) {
    _animation->makeVisible(false);
    _player->hide(seconds, [self = engine::WeakPtr<Character>(this), finish](bool faded) {
        if (self && faded) self->_animation->removeGridPosition();
        finish();
    });
}

void Character::makeDisapper(const Finish& finish) {
    _animation->makeVisible(false);
    _player->disappear([self = engine::WeakPtr<Character>(this), finish](bool faded) {
        if (self && faded) {
            self->_animation->removeGridPosition();
            if (getCharacter(self->_id) == self) releaseCharacter(self->_id);
        }
        finish();
        if (self && faded) self->leave();
    });
}

// Who is on the way stands, instead of gliding on like a statue.
void Character::makeStopAnim(const Finish& finish) {
    const bool isOnTheWay = _movement->isMoving() || _movement->isAboutToMove();
    if (isOnTheWay && _poseMachine) _poseMachine->handleEvent(step::kStand, {});
    _animation->resetAction();
    _player->stopBodyAnim(finish);
}

void Character::tellMachines(const stPotInfo& step, const Finish& finish) {
    makeShow();
    _animation->reset();
    _animation->makeVisible(true);
    PlotHandler(_poseMachine, _actionMachine).doPlot(step, finish);
}

// The answer reports the step at its first call, unless the step was given up before.
Character::Finish Character::openStep(std::function<void()> report) {
    _openSteps.emplace(++_stepsOpened, std::move(report));
    return [self = engine::WeakPtr<Character>(this), key = _stepsOpened] {
        if (!self) return;
        if (const auto open = self->_openSteps.extract(key)) open.mapped()();
    };
}

void Character::giveUpOpenSteps() {
    Cast* cast = Single<Cast>::peek();
    for (auto& [key, report] : std::exchange(_openSteps, {})) {
        if (cast) cast->reportLater(std::move(report));
    }
}

}   // namespace bworld

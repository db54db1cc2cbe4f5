#include "game/base_story/Classes/Module/dialogue/Dialogue.h"

#include "engine/base/Value.h"
#include "game/base_story/Classes/Module/data/StoryTexts.h"
#include "game/base_story/Classes/Module/dialogue/DialogueNames.h"
#include "game/base_story/Classes/Module/dialogue/DialogueUI.h"

#include <utility>

using namespace engine;

namespace base_story {

using namespace dialogue;

Dialogue* Dialogue::create(std::vector<DialogInfo> steps, Finished onFinish) {
    return createRef<Dialogue>(std::move(steps), std::move(onFinish));
}

bool Dialogue::init(std::vector<DialogInfo> steps, Finished onFinish) {
    if (!Node::init() || steps.empty()) return false;
    _ui = DialogueUI::create(answers());
    if (!_ui) return false;
    add(_ui);
    _portraits.emplace(*_ui);
    _steps = std::move(steps);
    _onFinish = std::move(onFinish);
    return true;
}

// --- From step to step ---

void Dialogue::open() {
    _portraits->updateCharacters({}, _steps.front());
    playIn(paramsToOpen(_steps.front()));
    playCG();
}

void Dialogue::switchStep() {
    _phase = Phase::switching;
    const DialogInfo &before = _steps[_step], &now = _steps[_step + 1];
    ++_step;
    _portraits->createEmotions(before, now);
    playOut(paramsToSwitchOut(before, now), [this, &before, &now] {
        _portraits->updateCharacters(before, now);
        playIn(paramsToSwitchIn(before, now));
    });
    playCG();
}

void Dialogue::close() {
    _phase = Phase::closing;
    playOut(paramsToClose(_steps.back()), [this] { finish(); });
}

void Dialogue::finish() {
    const Finished finished = std::exchange(_onFinish, {});
    stop();
    if (finished) finished();
}

void Dialogue::stop() {
    _onFinish = {};
    _ui->silence();
    leave();
}

void Dialogue::playIn(DialogueAnimParams params) {
    _params = std::move(params);
    _ui->playInAnim(_params.getCharacterAnimNum(), [this] { _phase = Phase::reading; });
}

void Dialogue::playOut(DialogueAnimParams params, Finished onFinish) {
    _params = std::move(params);
    _ui->playOutAnim(_params.getCharacterAnimNum(), std::move(onFinish));
}

void Dialogue::playCG() {
    const DialogInfo& step = _steps[_step];
    if (step.keepCurrentCG) return;
    _cgManager.stop();
    if (!step.cg.assetKey.empty() && !step.cg.animName.empty()) _cgManager.play(_ui->catchCGParentNode(), step.cg);
}

// --- What the scene tells and asks ---

zyrutils::Notified Dialogue::answers() {
    static constexpr zyrutils::Answer<Dialogue> kAnswers[] = {
        {notify::kNextTapped, &Dialogue::onNextTapped},
        {notify::kSkipTapped, &Dialogue::onSkipTapped},
        {notify::kFadeFinished, &Dialogue::onFadeFinished},
        {notify::kAsksName, &Dialogue::tellName},
        {notify::kAsksWords, &Dialogue::tellWords},
        {notify::kAsksDialogueUI, &Dialogue::tellDialogueUI},
        {notify::kAsksDialogueBox, &Dialogue::tellDialogueBox},
        {notify::kAsksCharacterUI, &Dialogue::tellCharacterUI},
        {notify::kAsksMoves, &Dialogue::tellMoves},
        {notify::kAsksScales, &Dialogue::tellScales},
        {notify::kAsksFades, &Dialogue::tellFades},
    };
    return zyrutils::answering(this, kAnswers);
}

void Dialogue::onNextTapped() {
    if (_phase != Phase::reading) return;
    if (_step + 1 < _steps.size())
        switchStep();
    else
        close();
}

void Dialogue::onSkipTapped() {
    if (_phase == Phase::reading || _phase == Phase::switching) finish();
}

void Dialogue::onFadeFinished(const Notification& notification) {
    _portraits->updateEmotion(size_t(Value(notification.notifyParam).toInt()));
}

void Dialogue::tellName(const Notification& question) {
    const std::string name = tables::getCharacterName(_steps[_step].talkerName);
    question.vorbelManager->setCoderDataVar(variable::kName, getContent(name));
}

void Dialogue::tellWords(const Notification& question) {
    question.vorbelManager->setCoderDataVar(variable::kWords, getContent(_steps[_step].words));
}

void Dialogue::tellDialogueUI(const Notification& question) {
    question.vorbelManager->setCoderDataVar(variable::kState, _params.dialogueUI);
}

void Dialogue::tellDialogueBox(const Notification& question) {
    question.vorbelManager->setCoderDataVar(variable::kOperation, _params.dialogueBox);
}

void Dialogue::tellCharacterUI(const Notification& question) {
    question.vorbelManager->setCoderDataVar(variable::kOperation, _params.characterUI);
}

void Dialogue::tellMoves(const Notification& question) {
    question.vorbelManager->setList(variable::kMoves, _params.moves);
}

void Dialogue::tellScales(const Notification& question) {
    question.vorbelManager->setList(variable::kScales, _params.scales);
}

void Dialogue::tellFades(const Notification& question) {
    question.vorbelManager->setList(variable::kFades, _params.fades);
}

}   // namespace base_story

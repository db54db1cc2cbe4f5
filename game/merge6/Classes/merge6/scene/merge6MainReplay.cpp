// Recorded games, played again on the level's board.

#include "engine/files/Files.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"

using namespace engine;

namespace {

constexpr char kRecordFile[] = "/merge6PlayScreenData.json";
constexpr float kUntilStart = 2;   // seconds; the level's scene has opened by then
constexpr int kOverZ = 9999;

}   // namespace

void merge6Main::playStartOperationRecord(std::string path) {
    _isReplay = true;
    removeBoard();
    OperationRecord::getInstance()->setStopped(true);
    once("merge6Main::startGameNode-isPlayOperationRecord", kUntilStart,
         [this, path](float) { startOperationRecordCore(path); });
}

void merge6Main::startOperationRecordCore(std::string path) {
    const std::string file = files().exists(path) ? path : files().getWritablePath() + kRecordFile;
    OperationRecord::getInstance()->initScreenPlayjsonData(files().text(file));
    removeBoard();
    createBoard();
    runLevelScript(
        std::string(merge6::function::kShowLevelNumber),
        {{std::string(merge6::variable::kLevelNumber), std::to_string(merge6TilesGen::getInstance()->getLevelID())}});
    OperationRecord::getInstance()->goToNextStep();
}

void merge6Main::runPlayScreenStepDrag(std::vector<int> ints) {
    if (_board) _board->runPlayScreenStepDrag(ints);
}
void merge6Main::runPlayScreenStepDragBack(std::vector<int> ints) {
    if (_board) _board->runPlayScreenStepDragBack(ints);
}
void merge6Main::runPlayScreenStepAdButton(std::vector<int> ints) {
    if (_board) _board->runPlayScreenStepAdButton(ints);
}
void merge6Main::runPlayScreenStepRelive(merge6::Relive kind) {
    if (_board) _board->reliveGameStart(kind);
}
void merge6Main::runPlayScreenStepUseItem(int type, std::vector<int> ints) {
    if (_board) _board->runPlayScreenStepUseItem(type, ints);
}

void merge6Main::playOperationRecordOver() {
    if (!_board) return;
    Label* label = Label::create("Operation Record Over", "", 64);
    label->setAnchorPoint({0, 0});
    label->setColor({255, 0, 0});
    _board->add(label, kOverZ);
}

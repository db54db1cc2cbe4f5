/*
 * Turns short texts into a playable board and gives tests a finger to play it with. start resets
 * the shared dealer and the operation record, fills the dealer from the drawing and opens a board
 * on it; grab, moveTo, drop and play then send touches, and rows reads the front layer back in the
 * same letters. NotingLevel stands around the board and writes down the calls it gets, so that a
 * test can compare them in order. The dealer, the config and the level state are shared by the
 * whole program, so draw has to come before open.
 */
#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/nodes/Scene.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/merge6Config.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

#include <algorithm>
#include <functional>
#include <gmock/gmock.h>
#include <sstream>
#include <string>
#include <vector>

// A shelf as a drawing: its layers from the front, parted by "/"; a letter for each type of goods, "." for a free slot.
// Marks behind a letter: "!" chained, "?" unknown, "*" a key. A conveyor has five such texts, parted by "|".
struct DrawnShelf {
    // For example "a.a/cde" has a free slot between two a in front and cde behind them. It needs
    // at least one character, and a mark needs a letter before it.
    std::string layers;
    int type = shelfType::kOrdinary;
    int feature = merge6::kContainerFeatureNone;
};

// The level around the board, which notes what it is told.
class NotingLevel : public engine::Node, public merge6LevelRoot {
public:
    engine::Node* getLevelNode() override { return this; }
    engine::Node* getRootOutNode() override { return this; }
    int getLevelID() const override { return level; }
    merge6Board* getM6Board() const override { return board; }
    void setLevelTimeLabelString(std::string text) override { clock = text; }
    void gameOver(bool win, int reason, bool) override {
        told.push_back((win ? "won " : "lost ") + std::to_string(reason));
        // Called after the note is written and while the board is still inside its call, so a test
        // can start a new level from here.
        if (ended) ended();
    }
    void gameRelive(bool, int reason) override {
        told.push_back("relive " + std::to_string(reason));
        if (ended) ended();
    }
    void runLevelScript(const std::string& function, const Texts&) override { told.push_back(function); }
    // Writes one line, the switches before the texts, such as "name on=1 count=2", and reports
    // that the script ran.
    bool runItemScript(const std::string& function, const BoolTexts& bools, const Texts& texts) override {
        std::string line = function;
        for (const auto& [name, on] : bools) line += " " + name + (on ? "=1" : "=0");
        for (const auto& [name, text] : texts) line += " " + name + "=" + text;
        told.push_back(line);
        return true;
    }
    bool isHaveVideo(const std::string&) override { return hasVideo; }
    void showVideo(const std::string&, const std::function<void()>& rewarded, const std::function<void()>&) override {
        ++videos;
        // Kept and not called, so that a test decides when the video pays, how often, and what is
        // gone by then.
        reward = rewarded;
    }

    int level = 25;
    merge6Board* board = nullptr;
    std::string clock;
    std::vector<std::string> told;
    std::function<void()> ended;
    bool hasVideo = true;
    int videos = 0;
    std::function<void()> reward;
};

// A level that is drawn, not dealt, and a finger that plays it. There are no pictures.
class DrawnLevelTest : public testing::Test {
protected:
    DrawnLevelTest() : runner({.graphics = false, .seed = 6}) {
        engine::setLogSink([](const std::string&) {});   // names each picture that isn't there
        engine::stage().run(engine::Scene::create());
        level = engine::createRef<NotingLevel>();
        runner.step();
        engine::stage().scene()->add(level);
        setMainLayerPointer(level);
        config().stackMode = 2;   // deep layers lie where they are drawn
    }
    ~DrawnLevelTest() override { engine::setLogSink({}); }

    static merge6Config& config() { return *merge6Config::getInstance(); }
    static merge6TilesGen& dealer() { return *merge6TilesGen::getInstance(); }

    // The replay flag is on only while the board opens; after that the level plays by the ordinary
    // rules. A test that wants the flag to stay on calls draw and open itself.
    void start(const std::vector<DrawnShelf>& shelves, int seconds = 300) {
        draw(shelves, seconds);
        merge6::levelState().isReplay = true;   // a recorded level is taken as it is
        open();
        merge6::levelState().isReplay = false;
        runner.step();
    }

    void open() {
        if (board) board->leave();
        board = merge6Board::create(level, level->level, "");
        // Set before the board is added, so getM6Board already answers with the new one when the
        // board enters the level.
        level->board = board;
        level->add(board);
    }

    void draw(const std::vector<DrawnShelf>& shelves, int seconds) {
        OperationRecord::getInstance()->startLevelInitData();
        dealer() = merge6TilesGen();
        std::map<char, int> dealt;
        int number = 0, x = 0, y = 20;
        for (int place = 0; place < int(shelves.size()); ++place) {
            const DrawnShelf& shelf = shelves[place];
            const int width = shelf.type == 2 || shelf.type == 3 ? 60 : shelf.type == 5 || shelf.type == 6 ? 40 : 20;
            // Rows of shelves are 60 wide. Four shelves of width 20 lie at x 0, 20 and 40, and the
            // fourth, as 60 + 20 is more than 60, at x 0 and 13 higher.
            if (x + width > 60) x = 0, y += 13;
            dealer().levelSlotPosType.push_back({x, y, shelf.type});
            x += width;

            std::vector<std::string> parts = split(shelf.layers, '|');
            if (shelfType::isConveyor(shelf.type)) {
                // A conveyor uses up six numbers, one for the belt and five for its rows. Drawn
                // first, it is number 1 with index 10000, its rows are 2 to 6 with 10001 to 10005,
                // and the next shelf is number 7 with index 2. Moves in tests use these numbers.
                dealer().levelStackContainerIndexMap[++number] = (place + 1) * 10000;
                for (int i = 0; i < 5; ++i) drawLayers(++number, (place + 1) * 10000 + i + 1, parts[i], dealt);
            } else {
                drawLayers(++number, place + 1, parts[0], dealt);
            }
            // Features go by the place in the drawing, not by the running number; behind a
            // conveyor the two differ.
            if (shelf.feature == merge6::kContainerFeatureCountDown)
                dealer().levelCountDownShelfContIDArr.push_back(place + 1);
            if (shelf.feature == merge6::kContainerFeatureGlass) dealer().levelGlassShelfContIDArr.push_back(place + 1);
            if (shelf.feature == merge6::kContainerFeatureLocked)
                dealer().levelLockedShelfContIDArr.push_back(place + 1);
        }
        dealer().levelid = level->level;
        dealer().levelOverTime = seconds;
        dealer().setsDataForPlayScreen(0);
    }

    static std::vector<std::string> split(const std::string& text, char at) {
        std::vector<std::string> parts;
        std::stringstream stream(text);
        // getline gives no empty part at the end, so "a|" is one part and an empty text none. A
        // conveyor therefore needs all five texts filled.
        for (std::string part; std::getline(stream, part, at);) parts.push_back(part);
        return parts;
    }

    void drawLayers(int number, int index, const std::string& layers, std::map<char, int>& dealt) {
        dealer().levelStackContainerIndexMap[number] = index;
        int layer = 0;
        for (const std::string& text : split(layers, '/')) {
            std::vector<int>& slots = dealer().levelStackTilesMap[++layer][index];
            for (const char letter : text) {
                // The slot drawn last, which is the one a mark belongs to. It is -1 before the
                // first letter, where no mark may stand.
                const int slot = int(slots.size()) - 1;
                if (letter == '!') dealer().levelLockedGoodsGroupIDArr.push_back({layer, index, slot, slots[slot]});
                if (letter == '?') dealer().levelUnknownGoodsGroupIDArr.push_back({layer, index, slot, slots[slot]});
                if (letter == '*') dealer().levelContainerKeyGroupIDArr.push_back({layer, index, slot});
                if (letter == '!' || letter == '?' || letter == '*') continue;
                const int type = letter == '.' ? 0 : letter - 'a' + 1;
                // The count runs over the whole drawing, layers behind included. The first three a
                // get group 1, the next three 1 + 26 = 27, and both groups have type 1; b gets 2
                // and then 28. Steps of 26 keep the letters a to z from sharing a group.
                const int group = type == 0 ? 0 : type + 26 * (dealt[letter]++ / 3);   // three pieces a group
                if (group) dealer().levelTilesGroupAndTypeMap[group] = type;
                slots.push_back(group);
            }
            dealer().levelMaxStack = std::max(dealer().levelMaxStack, layer);
        }
    }

    // The front rows, in the order of the shelves.
    std::string rows() const {
        std::string text;
        for (const auto& shelf : board->getContainers())
            for (const merge6Container* row : shelf->getShelves()) {
                if (!text.empty()) text += ' ';
                for (int i = 0; i < row->getTilesCountIn(); ++i) {
                    const merge6Tile* tile = row->getTilePointerByIndex(i);
                    text += tile ? char('a' + tile->getTileType() - 1) : '.';
                }
            }
        return text;
    }

    // --- The finger ---
    engine::Vec2 slot(int shelf, int place) const {   // the lower middle of it; a dragged piece hangs there
        const merge6Container* row = board->findContainer(shelf);
        return row->toWorld(row->getTilePosition(place - 1) + engine::Vec2(30, 0));
    }
    void grab(int shelf, int place) {
        // The touch goes 50 above the foot, onto the body of the piece. moveTo takes the foot's
        // point itself, because a dragged piece hangs there.
        finger = slot(shelf, place) + engine::Vec2(0, 50);
        runner.touchDown(0, finger);
        runner.step();
    }
    void moveTo(engine::Vec2 point) {
        finger = point;
        runner.touchMove(0, finger);
        runner.step();
    }
    void drop() {
        runner.touchUp(0, finger);
        runner.step();
    }
    // "1.2>3.1 …": from shelf and slot to shelf and slot.
    void play(const std::string& moves) {
        // Reads single digits at fixed places: in "1.2>3.1" they are characters 0, 2, 4 and 6.
        // Shelves or slots above 9 need grab and moveTo directly.
        for (const std::string& move : split(moves, ' ')) {
            grab(move[0] - '0', move[2] - '0');
            moveTo(slot(move[4] - '0', move[6] - '0'));
            drop();
        }
    }

    // Declared first, so it is built before the level and the board and destroyed after them;
    // nodes are released while the engine still runs.
    engine::Runner runner;
    engine::RefPtr<NotingLevel> level;
    engine::RefPtr<merge6Board> board;
    engine::Vec2 finger;
};

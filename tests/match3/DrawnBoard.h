#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/LevelPieces.h"
#include "game/match3/Classes/pools/ResCoreInit.h"
#include "game/match3/Classes/tiles/GameTile.h"
#include "game/start/Start.h"

#include <functional>
#include <map>
#include <sstream>
#include <string>
#include <vector>

// Match-3 on an empty stage, with a host and an SDK that note what they are told.
class Match3World : public match3::Match3GameDelegate {
public:
    enum class Art { none, samples };   // without art everything happens as well, only unseen and mostly at once

    explicit Match3World(Art art = Art::none) : Match3World(options(art)) {}
    explicit Match3World(const engine::StartOptions& options) :
        _oldSink(engine::setLogSink([this](const std::string& line) { logged.push_back(line); })), runner(options) {
        engine::stage().run(engine::Scene::create());
        engine::files().addSearchPath("Res_Sound");
        if (!options.assets.empty()) start::scenes();
        match3::Match3GameSystem::getInstance()->setMatch3GameDelegate(this);
        M3Sdk& sdk = *M3Sdk::getInstance();
        sdk.hasVideo = [this](const std::string&) { return hasVideo; };
        sdk.showVideo = [this](const std::string&, const M3Sdk::Done& rewarded, const M3Sdk::Done& closed) {
            rewardVideo = rewarded;
            closeVideo = closed;
        };
        sdk.isInterstitialReady = [](const std::string&) { return true; };
        sdk.showInterstitial = [this](const std::string& page, const M3Sdk::Done& closed) {
            ads.push_back(page);
            closed();
        };
        sdk.reportLevel = [this](M3Sdk::Report what) { reports.push_back(what); };
        sdk.sendEvent = [this](const std::string& name, const M3Sdk::Parameters& parameters) {
            events.emplace_back(name, parameters);
        };
    }
    ~Match3World() override { engine::setLogSink(_oldSink); }

    static engine::StartOptions options(Art art) {
        engine::StartOptions options;
        options.graphics = false;
        options.seed = 1;
        if (art == Art::samples) options.assets = ASSETS;
        return options;
    }

    // False when it hasn't come about within that time.
    bool runUntil(const std::function<bool()>& done, float seconds = 30) {
        for (int frames = int(seconds * 60); !done(); --frames) {
            if (frames == 0) return false;
            runner.step();
        }
        return true;
    }

    void m3GameOnStart() override { ++starts; }
    void m3GameOnResurge() override {}
    void m3GameOnEnd(const match3::kM3GameEndType&) override {}
    void m3GameOnExit() override { ++exits; }
    int getPropNum(const std::string&) override { return stars; }
    void addPropNum(const std::string&, const int& delta) override { stars += delta; }
    int getMaxLevel() override { return maxLevel; }
    void setMaxLevel(const int& level) override { maxLevel = level; }
    int getInitMoveLimitChangedCnt() override { return extraMoves; }

    int maxLevel = 1, stars = 0, extraMoves = 0, starts = 0, exits = 0;
    bool hasVideo = false;
    M3Sdk::Done rewardVideo, closeVideo;   // of the last one that was shown
    std::vector<std::string> ads, logged;
    std::vector<M3Sdk::Report> reports;
    std::vector<std::pair<std::string, engine::Json>> events;

private:
    engine::LogSink _oldSink;

public:
    engine::Runner runner;
};

// A level as a drawing, played on a level screen without bar and panels. Its first word is the cell (0, 0); rows are
// parted by "/" or a new line. The words:
//
//   R Y G B P O   a candy of colour 1 to 6; ? of any    R- R| R^ R*   one that clears its row, its column, flies,
//   bursts
//   @   the rainbow      #   a coconut, which stands fast      10   a piece of that type; 10:2 with data; R24 with a
//   colour .   an empty cell    _   no cell
//
// Marks at a word's end: v pieces drop in here, ! locked, = paper, ~ honey. All else is set by `change`.
//
// Input stays locked unless `openInput` is called, so that a board without a move isn't reshuffled.
class DrawnBoard : public Match3World {
public:
    using Change = std::function<void(s_level_cfg&)>;

    explicit DrawnBoard(Art art = Art::none) : Match3World(art) {}
    explicit DrawnBoard(const engine::StartOptions& options) : Match3World(options) {}
    explicit DrawnBoard(const std::string& drawing, const Change& change = {}, Art art = Art::none) : Match3World(art) {
        start(drawing, change);
    }

    // It has 50 moves, and a goal that nothing counts for.
    static s_level_cfg levelOf(const std::string& drawing) {
        s_level_cfg level;
        level.id = 1;
        level.moveLimit = 50;
        level.scoreTargets = {1000, 5000, 10000};
        level.goals = {{WIN_CANDY(9), 1}};
        for (int color = 1; color <= 5; ++color)
            level.rules[RULE_NAME[0]].push_back({kCandyNormal, CANDY_COLOR(color), 0, 1});
        LogicPos cell;
        for (const std::string& row : rowsOf(drawing)) {
            std::istringstream words(row);
            for (std::string word; words >> word; ++cell.x) draw(level, cell, word);
            cell = {0, cell.y + 1};
        }
        return level;
    }

    // The drawing as `picture` would write it.
    static std::string tidy(const std::string& drawing) {
        std::string text;
        for (const std::string& row : rowsOf(drawing)) {
            if (!text.empty()) text += " /";
            std::istringstream words(row);
            for (std::string word; words >> word;) text += (text.empty() ? "" : " ") + word;
        }
        return text;
    }

    // Each ends the level before. No frame has run on the new one.
    void start(const std::string& drawing, const Change& change = {}) {
        s_level_cfg level = levelOf(drawing);
        if (change) change(level);
        CtlLevelData::getInstance()->setLevelData(level);
        startLoaded();
    }
    void startLoaded() {
        end();
        if (!runner.options().assets.empty()) ResCoreInit::getInstance()->loadRes();
        M3GVar::_lvId = CtlLevelData::getInstance()->getLvId();
        engine::stage().scene()->add(LyGame::create());
        view().drawTileMap();
        view().startUpdate();
        CtlGameInput::getInstance()->enableInput(false, kLock);
    }
    void end() {
        if (M3GVar::_lyGame) M3GVar::_lyGame->leave();
    }
    void openInput() { CtlGameInput::getInstance()->enableInput(true, kLock); }

    static CtlGridMap& board() { return *CtlGridMap::getInstance(); }
    static IG_TileMap& view() { return *M3GVar::_IG_TileMap; }

    // Until nothing has moved for a few frames. False when that doesn't come.
    bool settle() {
        int resting = 0;
        return runUntil([&] {
            resting = board().getMapState() && !levelpieces::isBusy() ? resting + 1 : 0;
            return resting > 3;
        });
    }
    // Both then settle.
    bool swap(LogicPos from, LogicPos to) {
        view().playTouchMoveNormal(from, to, false);
        return settle();
    }
    bool hit(LogicPos cell) {
        board().beat(cell, kBeatByMatch, false);
        return settle();
    }

    // What stands where, without marks, up to the last column and row that have a cell.
    static std::string picture() {
        std::string text;
        for (int row = 0; row <= view().getMapMaxY(); ++row) {
            for (int column = 0; column <= view().getMapMaxX(); ++column)
                text += wordAt({float(column), float(row)}) + " ";
            text += "/";
        }
        return tidy(text);
    }
    static std::string wordAt(LogicPos cell) {
        const GameCandy* candy = board().getCandy(cell);
        if (!candy) return board().getCtlGrid(cell) ? "." : "_";
        const CANDY_TYPE type = candy->getType();
        if (type == kCandyRainbow) return "@";
        if (type == kCandyCoconut && candy->getData() == 1) return "#";
        std::string word = candy->getColor() ? std::string(kColors.substr(size_t(candy->getColor()) - 1, 1)) : "";
        if (m3::isSpecial(type)) return word + kSpecials[size_t(type - kCandyHor)];
        if (type != kCandyNormal) word += std::to_string(type);
        return candy->getData() ? word + ":" + std::to_string(candy->getData()) : word;
    }

private:
    static constexpr char kLock[] = "drawn board";
    static constexpr std::string_view kColors = "RYGBPO", kSpecials = "-|^*";

    static std::vector<std::string> rowsOf(std::string drawing) {
        std::ranges::replace(drawing, '/', '\n');
        std::vector<std::string> rows;
        std::istringstream lines(drawing);
        for (std::string line; std::getline(lines, line);)
            if (line.find_first_not_of(' ') != line.npos) rows.push_back(line);
        return rows;
    }

    static void draw(s_level_cfg& level, LogicPos cell, std::string word) {
        if (word == "_") return;
        static const std::map<char, uint32_t> kMarks{
            {'v', m3::kSpawnPoint}, {'!', m3::kLock}, {'=', m3::kPaper}, {'~', m3::kHoney}};
        uint32_t& ground = level.tileMap.at(size_t(m3::indexOf(cell))) = m3::kIsCell;
        for (; kMarks.contains(word.back()); word.pop_back()) ground |= kMarks.at(word.back());
        if (ground & m3::kSpawnPoint) level.spawnTiles.push_back({int(cell.y), int(cell.x), RULE_NAME[0]});
        if (word == ".") return;

        const auto color = CANDY_COLOR(kColors.find(word[0]) + 1);
        if (color || word[0] == '?') word.erase(0, 1);
        int type = word == "@" ? kCandyRainbow : word == "#" ? kCandyCoconut : kCandyNormal, data = 0;
        if (word.size() == 1 && kSpecials.find(word[0]) != word.npos) type = kCandyHor + int(kSpecials.find(word[0]));
        std::sscanf(word.c_str(), "%d:%d", &type, &data);
        level.tileCandy[size_t(m3::indexOf(cell))] = m3::candyWord(CANDY_TYPE(type), color, data);
    }
};

#include "engine/app/Device.h"
#include "engine/app/Stage.h"
#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "engine/schedule/Scheduler.h"
#include "game/app/levels/Levels.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/UserDataManager.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskPlayer.h"
#include "game/base_world/touches/AssetTouchMgr.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "host/roaming/Game.h"
#include "host/sorting/Sorter.h"

#include <algorithm>

using engine::settings;
using robot::Robot;
using sorting::boardOnScreen;

namespace roaming {
namespace {

constexpr Offer kOffers[] = {
    // Pages and stories
    {"startBtn"},
    {"skip"},
    {"next"},
    // Tasks, and the way to their stars
    {"bubble", 0.5f},
    {"collect"},
    {"doTask"},
    {"goBtn"},
    {"enterBtn"},
    // A level's panels
    {"btnContinue"},
    {"resumeBtn"},
    {"againBtn"},
    {"relive"},
    {"stepRelive"},
    {"giveUpBtn"},
    // The map
    {"taskBtn", 1},
    {"openBtn", 1},
    {"playBtn", 1},
    // Ways out, when there is nothing else to do
    {"okBtn", 3},
    {"closeBtn", 3},
    {"quitBtn", 10},
    {"miniQuitBtn", 10},
};
// Not the welcome page: it lies over the map, on which the task board may be open already.
constexpr std::string_view kWindows[] = {"closeBtn",  "okBtn",       "next",       "pausePanel",
                                         "lostPanel", "relivePanel", "btnContinue"};
constexpr std::string_view kLevels[] = {"timeLabel"};
constexpr int kMostScenes = 3;   // the map, a tale, its level
constexpr int kMostVainDrags = 12;

// What the samples ask for. Each level that is won gives one star.
constexpr const char* kTasks[] = {"t_sofa", "t_plant", "t_party"};
// A star each, but for the first.
constexpr const char* kStories[] = {"s_open", "s_sofa", "s_plant", "s_party"};
constexpr size_t kStoriesAfterFirstChapter = 1;
constexpr const char* kFurniture[] = {"sofa", "plant"};   // with several looks
constexpr int kRoomPrice = 2, kFirstRoomLevel = 2;
constexpr char kRoomPaidKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTesselroom_1";
constexpr char kMutedForAdKey[] = "K_MUTED_FOR_AD";
constexpr char kLastWonKey[] = "roaming_lastWonLevel";   // ours, and saved with what the game books in that frame

int countDoneTasks() {
    return int(
        std::ranges::count_if(kTasks, [](auto id) { return bworld::UserData::getInstance()->getTaskFinish(id); }));
}

// A task that was skipped told none, and cost nothing.
int countPaidStories() {
    return int(std::count_if(std::begin(kStories) + 1, std::end(kStories),
                             [](auto id) { return bworld::UserData::getInstance()->getStoryFinish(id); }));
}

int starsDue(int firstLevel) {
    const int wonAtHome = UserDataManager::getInstance()->getMaxLevel() - firstLevel;
    const int wonForRoom = settings().getInt(merge6::kRound2LevelKey, kFirstRoomLevel) - kFirstRoomLevel;
    return wonAtHome + wonForRoom - kRoomPrice * settings().getInt(kRoomPaidKey) - countPaidStories();
}

int countMoves() {
    return boardOnScreen() ? boardOnScreen()->getLevelMoveCount() : -1;
}

// No level comes again once its last goods are gone, however soon the program ends after that.
void watchWins() {
    const merge6Board* board = boardOnScreen();
    if (!board) return;
    const std::string level =
        std::to_string(int(Levels::getInstance()->running())) + ":" + std::to_string(getMainLevel()->getLevelID());
    if (sorting::isWon(*board))
        settings().setText(kLastWonKey, level);
    else if (!board->isLevelOver() && settings().getText(kLastWonKey) == level)
        throw Robot::Failure{"the level that was won last must be won again"};
}

// While nothing lies over the map.
void doubtMap(Doubts& doubts) {
    if (!MapUIController::getInstance()->isMapUIShown()) doubts.emplace_back("the map's buttons are deaf");
    if (!engine::device().isMultiTouch()) doubts.emplace_back("the map can't be pinched");
    if (Levels::getInstance()->isBusy()) doubts.emplace_back("a level runs that can't be seen");
    for (const std::string thing : kFurniture) {
        const auto saved = bworld::UserData::getInstance()->getObjectState(thing);
        if (!saved.empty() && saved != bworld::ObjectSys::getInstance()->getRunningStateNames(thing))
            doubts.push_back(thing + " doesn't look as it is saved");
    }
}

class WholeGame : public Game, private bworld::TaskPlayerDelegate {
public:
    WholeGame(int firstLevel, bool skipsFirstChapter) : _firstLevel(firstLevel) {
        if (skipsFirstChapter) _stories = _stories.last(kStoriesAfterFirstChapter);
    }
    ~WholeGame() override {
        if (auto* tasks = engine::Single<bworld::TaskPlayer>::peek()) tasks->unRegisterDelegate(this);
    }

    std::span<const Offer> offers() const override { return kOffers; }

    bool makeMove(Robot& robot, const Screen& screen) override {
        const int before = countMoves();
        if (!reachable(screen, "timeLabel") || !sorting::sortOnce(robot)) return false;
        _vainDrags = countMoves() == before ? _vainDrags + 1 : 0;
        if (_vainDrags > kMostVainDrags) throw Robot::Failure{"the goods can't be moved"};
        return true;
    }

    // In the long frames of a slow phone, until the clock shows its last second or stands.
    void dawdle(Robot& robot, const Screen&) override {
        for (std::string before;;) {
            const Screen screen = robot::look();
            const robot::Thing* clock = reachable(screen, "timeLabel");
            if (!clock || clock->text == "00:01" || std::exchange(before, clock->text) == clock->text) return;
            robot.pass(1, 0.1f);
        }
    }

    // The board says that nothing is left to do.
    bool isFinished(const Screen& screen) override {
        if (!reachable(screen, "closeBtn") || !shown(screen, "rest") || countDoneTasks() < int(std::size(kTasks)))
            return false;
        for (const std::string story : _stories)
            if (!bworld::UserData::getInstance()->getStoryFinish(story))
                throw Robot::Failure{story + " was never told"};
        if (bworld::AssetTouchMgr::getInstance()->getTouchesNum() > 0) throw Robot::Failure{"the map keeps a finger"};
        return true;
    }

    std::vector<std::string> toys() const override { return {std::begin(kFurniture), std::end(kFurniture)}; }

    bool isLevelWon() const override { return boardOnScreen() && sorting::isWon(*boardOnScreen()); }

    void audit() override {
        watchWins();
        auto* tasks = engine::Single<bworld::TaskPlayer>::peek();
        if (!tasks) return;   // the game is loading
        tasks->registerDelegate(this);
        if (!_toldTwice.empty()) throw Robot::Failure{_toldTwice + " is told a second time"};
        const int stars = UserDataManager::getInstance()->getStarNum(), due = starsDue(_firstLevel);
        if (stars != due)
            throw Robot::Failure{"the player has " + std::to_string(stars) + " stars, not " + std::to_string(due)};
    }

    Doubts doubts(const Screen& screen) override {
        Doubts doubts;
        doubtOverlaps(screen, kWindows, doubts);
        doubtOverlaps(screen, kLevels, doubts);
        doubtClock(screen, doubts);
        if (reachable(screen, "taskBtn")) doubtMap(doubts);
        if (engine::scheduler().getTimeScale() == 0) doubts.emplace_back("the game stands still");
        if (settings().getBool(kMutedForAdKey)) doubts.emplace_back("the sound stays off after an ad");
        if (engine::stage().countScenes() > kMostScenes) doubts.emplace_back("scenes pile up");
        return doubts;
    }

private:
    void doubtClock(const Screen& screen, Doubts& doubts) {
        const robot::Thing* clock = shown(screen, "timeLabel");
        const merge6Board* board = boardOnScreen();
        const bool runs = clock && board && !board->isLevelOver();
        if (runs && !clock->isCovered) doubts.push_back("the clock stands at " + clock->text);
        if (!runs || !clock->isCovered) return _coveredAt.clear();
        if (_coveredAt.empty()) _coveredAt = clock->text;
        if (_coveredAt != clock->text && !board->getGamePause()) doubts.emplace_back("the clock runs behind a window");
    }

    void onSubTaskStart(const bworld::TaskSubItem*) override {}
    void onSubTaskEnd(const bworld::TaskSubItem*, bool) override {}
    void onStoryStart(const std::string& story) override {
        if (bworld::UserData::getInstance()->getStoryFinish(story)) _toldTwice = story;
    }

    int _firstLevel;
    std::span<const char* const> _stories = kStories;   // to be told before the end
    std::string _toldTwice;
    std::string _coveredAt;   // what the clock showed when a window came over it
    int _vainDrags = 0;       // in a row
};

}   // namespace

std::unique_ptr<Game> wholeGame(int firstLevel, bool skipsFirstChapter) {
    return std::make_unique<WholeGame>(firstLevel, skipsFirstChapter);
}

}   // namespace roaming

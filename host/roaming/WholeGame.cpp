#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "game/app/player/UserDataManager.h"
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskPlayer.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "host/roaming/Game.h"
#include "host/sorting/Sorter.h"

#include <algorithm>

using engine::settings;
using robot::Robot;

namespace roaming {
namespace {

constexpr Offer kOffers[] = {
    {"startBtn"},        {"skip"},       {"next"},       {"bubble", 0.5f}, {"collect"},
    {"doTask"},          {"goBtn"},      {"okBtn"},      {"enterBtn"},     {"btnContinue"},
    {"resumeBtn"},       {"againBtn"},   {"relive"},     {"stepRelive"},   {"giveUpBtn"},
    {"taskBtn", 1},      {"openBtn", 1}, {"playBtn", 2}, {"closeBtn", 3},  {"quitBtn", 10},
    {"miniQuitBtn", 10},
};
constexpr std::string_view kWindows[] = {"startBtn",   "closeBtn",  "okBtn",       "next",
                                         "pausePanel", "lostPanel", "relivePanel", "btnContinue"};

// What the samples ask for. Each level that is won gives one star.
constexpr const char* kTasks[] = {"t_sofa", "t_plant", "t_party"};   // a star each
constexpr const char* kStories[] = {"s_open", "s_sofa", "s_plant", "s_party"};
constexpr int kRoomPrice = 2, kFirstRoomLevel = 2;
constexpr char kRoomPaidKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTesselroom_1";

int countDoneTasks() {
    return int(
        std::ranges::count_if(kTasks, [](auto id) { return bworld::UserData::getInstance()->getTaskFinish(id); }));
}

int starsDue() {
    const int wonAtHome = UserDataManager::getInstance()->getMaxLevel() - 1;
    const int wonForRoom = settings().getInt(merge6::kRound2LevelKey, kFirstRoomLevel) - kFirstRoomLevel;
    return wonAtHome + wonForRoom - kRoomPrice * settings().getInt(kRoomPaidKey) - countDoneTasks();
}

class WholeGame : public Game, private bworld::TaskPlayerDelegate {
public:
    ~WholeGame() override {
        if (auto* tasks = engine::Single<bworld::TaskPlayer>::peek()) tasks->unRegisterDelegate(this);
    }

    std::span<const Offer> offers() const override { return kOffers; }
    std::span<const std::string_view> windows() const override { return kWindows; }

    bool makeMove(Robot& robot, const Screen& screen) override {
        if (std::ranges::count_if(screen, [](const robot::Thing& t) { return t.hasKey("timeLabel"); }) > 1)
            throw Robot::Failure{"two levels are open"};
        return reachable(screen, "timeLabel") && sorting::sortOnce(robot);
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
        if (!reachable(screen, "closeBtn") || !std::ranges::any_of(screen, [](auto& t) { return t.hasKey("rest"); }) ||
            countDoneTasks() < int(std::size(kTasks)))
            return false;
        for (const std::string story : kStories)
            if (!bworld::UserData::getInstance()->getStoryFinish(story))
                throw Robot::Failure{story + " was never told"};
        return true;
    }

    void audit() override {
        auto* tasks = engine::Single<bworld::TaskPlayer>::peek();
        if (!tasks) return;   // the game is loading
        tasks->registerDelegate(this);
        if (!_toldTwice.empty()) throw Robot::Failure{_toldTwice + " is told a second time"};
        const int stars = UserDataManager::getInstance()->getStarNum();
        if (stars != starsDue())
            throw Robot::Failure{"the player has " + std::to_string(stars) + " stars, not " +
                                 std::to_string(starsDue())};
    }

private:
    void onSubTaskStart(const bworld::TaskSubItem*) override {}
    void onSubTaskEnd(const bworld::TaskSubItem*, bool) override {}
    void onStoryStart(const std::string& story) override {
        if (bworld::UserData::getInstance()->getStoryFinish(story)) _toldTwice = story;
    }

    std::string _toldTwice;
};

}   // namespace

std::unique_ptr<Game> wholeGame() {
    return std::make_unique<WholeGame>();
}

}   // namespace roaming

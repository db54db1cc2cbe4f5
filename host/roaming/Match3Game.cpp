#include "game/match3/Classes/Match3GameDelegate.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "host/match3/Swapper.h"
#include "host/roaming/Game.h"

#include <optional>

using robot::Robot;

namespace roaming {
namespace {

constexpr Offer kOffers[] = {
    {"btnPlay"}, {"btnContinue"}, {"btnRetry", 0.5f}, {"btnOpenGift"}, {"nextBtn", 1}, {"btnClose", 0.5f},
};
constexpr std::string_view kWindows[] = {"btnPlay", "btnContinue"};
constexpr int kLongestCascade = 120;   // looks at the screen
constexpr char kBoard[] = "IG_TileMap";

class Match3Game : public Game {
public:
    std::span<const Offer> offers() const override { return kOffers; }

    bool makeMove(Robot& robot, const Screen&) override { return match3host::swapOnce(robot); }

    void dawdle(Robot&, const Screen&) override { match3host::spendMoves(); }

    bool isFinished(const Screen& screen) override {
        _hasEnded = _hasEnded || (shown(screen, kBoard) && match3host::hasEnded());
        const bool isFinished = _hasEnded && reachable(screen, "btnPlay");
        if (isFinished) _hasEnded = false;
        return isFinished;
    }

    bool isLevelWon() const override { return match3host::isWon(); }

    // Each level that is won gives one star.
    void audit() override {
        match3::Match3GameDelegate* host = match3::Match3GameSystem::getInstance()->getMatch3GameDelegate();
        if (!host) return;
        const int lead = host->getMaxLevel() - host->getPropNum(match3::kStarProp);
        if (lead != _lead.value_or(lead)) throw Robot::Failure{"stars and levels have parted"};
        _lead = lead;
    }

    Doubts doubts(const Screen& screen) override {
        Doubts doubts;
        doubtOverlaps(screen, kWindows, doubts);
        const bool isBusy = reachable(screen, kBoard) && !match3host::isResting();
        _busyLooks = isBusy ? _busyLooks + 1 : 0;
        if (_busyLooks > kLongestCascade) doubts.emplace_back("the board doesn't come to rest");
        return doubts;
    }

private:
    bool _hasEnded = false;
    int _busyLooks = 0;   // in a row
    std::optional<int> _lead;
};

}   // namespace

std::unique_ptr<Game> match3Game() {
    return std::make_unique<Match3Game>();
}

}   // namespace roaming

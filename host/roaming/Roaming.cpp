#include "host/roaming/Roaming.h"

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "host/robot/Fidget.h"

#include <algorithm>
#include <map>
#include <optional>

using robot::Robot;

namespace roaming {
namespace {

// In seconds.
constexpr float kGlance = 0.25f;
constexpr float kLongestWait = 45;   // for anything to do
constexpr float kLongestGame = 1500;
constexpr float kLongestDoubt = 2.5f;

constexpr int kMostVainTaps = 30;
constexpr float kDawdling = 0.02f;   // how likely it is, at each glance
constexpr float kBooking = 1.2f;     // within that time a win is booked
constexpr char kEndsProgram[] = "leaveBtn";
constexpr char kAd[] = "adCard";   // the game stands still under it

// One step's way through the game.
class Tour {
public:
    Tour(Robot& robot, Game& game) : _robot(robot), _game(game) {
        _robot.afterEachFrame([this](float seconds) { afterFrame(seconds); });
    }
    ~Tour() { _robot.afterEachFrame({}); }
    Tour(const Tour&) = delete;
    Tour& operator=(const Tour&) = delete;

    void finish() {
        for (Screen screen = robot::look(); !_game.isFinished(screen); screen = robot::look()) {
            if (_now > kLongestGame) throw Robot::Failure{"the game goes round in circles"};
            goOn(screen);
        }
    }

    void fidget(float seconds, uint32_t seed, bool stopsAfterWin) {
        _fidget.emplace(_robot, seed, kEndsProgram, _game.toys());
        _end = seconds;
        _stopsAfterWin = stopsAfterWin;
        try {
            for (;;) {
                if (_fidget->chance(kDawdling)) dawdle();
                goOn(robot::look());
            }
        } catch (const TimeIsUp&) {
            engine::Runner::current()->touchCancel(0);   // the robot's own finger may be in the middle of a drag
        }
    }

private:
    struct TimeIsUp {};

    void goOn(const Screen& screen) {
        if (_now - _lastDeed > kLongestWait) throw Robot::Failure{"nothing leads on"};
        if (!shown(screen, kAd) && (takeOffer(screen) || _game.makeMove(_robot, screen)))
            _lastDeed = _now;
        else
            _robot.pass(kGlance);
    }

    bool takeOffer(const Screen& screen) {
        const Offer* best = nullptr;
        for (const Offer& offer : _game.offers()) {
            const bool isThere = reachable(screen, offer.key);
            if (!isThere) _lastMissed[offer.key] = _now;
            if (!isThere || _now - std::max(_lastDeed, _lastMissed[offer.key]) < offer.hesitation) continue;
            if (!best || _lastTaps[offer.key] < _lastTaps[best->key]) best = &offer;
        }
        if (!best) return false;
        engine::logDebug("%.2f: tap %s", _now, std::string(best->key).c_str());
        _vainTaps = _lastTaps[best->key] > _lastMissed[best->key] ? _vainTaps + 1 : 0;
        if (_vainTaps > kMostVainTaps) throw Robot::Failure{std::string(best->key) + " doesn't answer"};
        _lastTaps[best->key] = _now;
        _robot.press(reachable(screen, best->key)->middle(), Robot::kFrame);
        _robot.pass(kGlance);
        return true;
    }

    // The fingers rest meanwhile, and are all the busier when the level is lost.
    void dawdle() {
        _isDawdling = true;
        _game.dawdle(_robot, robot::look());
        _isDawdling = false;
        _fidget->haveFit();
    }

    void afterFrame(float seconds) {
        _game.audit();
        if (_isDawdling) return;
        _now += seconds;
        if (_now - _lastWeighing >= kGlance) weighDoubts();
        if (!_fidget) return;
        if (_stopsAfterWin && _game.isLevelWon()) {
            _stopsAfterWin = false;
            _end = std::min<double>(_end, _now + _fidget->between(0, kBooking));
        }
        if (_now >= _end) throw TimeIsUp{};
        _fidget->afterFrame();
    }

    void weighDoubts() {
        _lastWeighing = _now;
        const Screen screen = robot::look();
        std::map<std::string, double> lasting;
        if (!shown(screen, kAd)) {
            for (const std::string& doubt : _game.doubts(screen)) {
                const double since = lasting[doubt] = _doubts.try_emplace(doubt, _now).first->second;
                if (_now - since > kLongestDoubt) throw Robot::Failure{doubt};
            }
        }
        _doubts = std::move(lasting);
    }

    Robot& _robot;
    Game& _game;
    std::optional<robot::Fidget> _fidget;
    bool _isDawdling = false, _stopsAfterWin = false;
    int _vainTaps = 0;   // in a row, on buttons that have stayed
    // Seconds since the step began.
    double _now = 0, _end = 0;
    double _lastDeed = 0, _lastWeighing = 0;
    std::map<std::string, double> _doubts;                       // since when
    std::map<std::string_view, double> _lastTaps, _lastMissed;   // by the offers' keys
};

}   // namespace

void teach(Robot& robot, std::shared_ptr<Game> game) {
    robot.learn("finish", [game](Robot& player, const Robot::Words&) { Tour(player, *game).finish(); });
    robot.learn("fidget", [game](Robot& player, const Robot::Words& words) {
        const bool stopsAfterWin = words.size() == 3 && words[2] == "win";
        if (words.size() != 2 && !stopsAfterWin) throw Robot::Failure{"fidget needs seconds and a seed"};
        Tour(player, *game)
            .fidget(float(engine::leadingNumber(words[0])), uint32_t(engine::leadingNumber(words[1])), stopsAfterWin);
    });
}

}   // namespace roaming

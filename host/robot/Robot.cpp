#include "host/robot/Robot.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/threads/Tasks.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "host/robot/Sight.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <utility>

namespace robot {
namespace {

constexpr float kPatience = 10;   // seconds until a thing must have come or gone
constexpr float kTap = 0.1f;
constexpr float kHold = 1.5f;
constexpr int kFinger = 0;

bool isNumber(const std::string& word, float& number) {
    const char* end = word.data() + word.size();
    const auto [stop, error] = std::from_chars(word.data(), end, number);
    return error == std::errc{} && stop == end;
}

std::string joined(const Robot::Words& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : " ") + word;
    if (text.empty()) throw Robot::Failure{"something is missing after the step's name"};
    return text;
}

// Two numbers from word `at` on.
bool isPoint(const Robot::Words& words, size_t at, engine::Vec2& point) {
    return at + 1 < words.size() && isNumber(words[at], point.x) && isNumber(words[at + 1], point.y);
}

// Reads one of the two places of a drag, and goes on to the word behind it.
engine::Vec2 nextPlace(Robot& robot, const Robot::Words& words, size_t& at) {
    engine::Vec2 point;
    if (isPoint(words, at, point)) {
        at += 2;
        return point;
    }
    if (at == words.size()) throw Robot::Failure{"a place is missing"};
    return robot.find(words[at++]);
}

// "$key" stands for the text with that key, as far as the first name that is filled in, or from there on.
std::string inPlayersLanguage(const std::string& word) {
    if (!word.starts_with('$')) return word;
    engine::LocalizationModel model;
    model.key = word.substr(1);
    const std::string text = zyream::LocalizationMgr::getInstance()->getString(model);
    if (text == model.key) throw Robot::Failure{"no text has the key \"" + model.key + "\""};
    return engine::split(text, "@name@", engine::EmptyPieces::drop).at(0);
}

const Thing* seen(const std::vector<Thing>& things, const std::string& word) {
    const std::string meant = inPlayersLanguage(word);
    const auto thing = std::find_if(things.begin(), things.end(), [&](const Thing& t) { return means(meant, t); });
    return thing == things.end() ? nullptr : &*thing;
}

void press(Robot& robot, const Robot::Words& words, float seconds) {
    engine::Vec2 point;
    const bool given = words.size() == 2 && isPoint(words, 0, point);
    robot.press(given ? point : robot.find(joined(words)), seconds);
}

}   // namespace

Robot::Robot(engine::Runner& runner, std::string shots) : _runner(runner), _shots(std::move(shots)) {
    learnNames();
    learn("wait", [](Robot& robot, const Words& words) {
        float seconds = 0;
        if (words.size() != 1 || !isNumber(words[0], seconds)) throw Failure{"wait needs a number of seconds"};
        robot.pass(seconds);
    });
    learn("tap", [](Robot& robot, const Words& words) { robot::press(robot, words, kTap); });
    learn("dismiss", [](Robot& robot, const Words& words) {
        if (seen(look(), joined(words))) robot::press(robot, words, kTap);
    });
    learn("hold", [](Robot& robot, const Words& words) { robot::press(robot, words, kHold); });
    learn("drag", [](Robot& robot, const Words& words) {
        size_t at = 0;
        const engine::Vec2 from = nextPlace(robot, words, at), to = nextPlace(robot, words, at);
        if (at != words.size()) throw Failure{"too many words; a key with blanks wants quotes"};
        robot.drag(from, to);
    });
    learn("pinch", [](Robot& robot, const Words& words) {
        float factor = 0;
        if (words.size() != 1 || !isNumber(words[0], factor) || factor <= 0) throw Failure{"pinch needs a factor"};
        robot.pinch(factor);
    });
    learn("see", [](Robot& robot, const Words& words) { robot.waitFor(joined(words), true); });
    learn("gone", [](Robot& robot, const Words& words) { robot.waitFor(joined(words), false); });
    learn("type", [](Robot& robot, const Words& words) {
        robot._runner.type(joined(words));
        robot.pass(kTap);
    });
    learn("kill", [](Robot&, const Words&) { std::_Exit(EXIT_SUCCESS); });
    learn("shot", [](Robot& robot, const Words& words) {
        robot._inspect();
        robot.savePicture(joined(words));
    });
}

bool Robot::play(const Script& script) {
    for (const Line& line : script) {
        try {
            perform(line.words);
        } catch (const Failure& failure) {
            report(line, failure.reason);
            return false;
        }
    }
    return true;
}

void Robot::perform(const Words& line) {
    const auto step = _steps.find(line.front());
    if (step == _steps.end()) throw Failure{"there is no such step"};
    step->second(*this, Words(line.begin() + 1, line.end()));
}

void Robot::pass(float seconds, float frame) {
    for (int frames = std::max(1, int(seconds / frame + 0.5f)); frames > 0; --frames) {
        if (engine::stage().isEnding()) throw Failure{"the game has ended"};
        engine::handover::waitForWork();   // which a player's frames don't
        const auto begun = std::chrono::steady_clock::now();
        _runner.step(frame);
        _longestFrame = std::max<Seconds>(_longestFrame, std::chrono::steady_clock::now() - begun);
        if (_afterFrame) _afterFrame(frame);
    }
}

engine::Vec2 Robot::find(const std::string& key) {
    // What never stands still is touched where it is after a second.
    constexpr float kStill = 1;
    // What opens has not moved yet in its first frames.
    constexpr int kStillFrames = 3;
    engine::Vec2 last{-1, -1};
    float known = 0;
    int still = 0;
    bool isCovered = false;
    for (float waited = 0; waited < kPatience; waited += kFrame) {
        const auto things = look();
        const Thing* thing = seen(things, key);
        isCovered = thing && thing->isCovered;
        if (thing && !isCovered) {
            still = thing->middle() == last ? still + 1 : 0;
            if (still == kStillFrames || known > kStill) return thing->middle();
            last = thing->middle();
            known += kFrame;
        }
        pass(kFrame);
    }
    throw Failure{"\"" + key + (isCovered ? "\" lies behind a window" : "\" isn't on the screen")};
}

void Robot::press(engine::Vec2 point, float seconds) {
    _inspect();
    _runner.touchDown(kFinger, point);
    pass(seconds);
    _runner.touchUp(kFinger, point);
    pass(kFrame);
}

void Robot::drag(engine::Vec2 from, engine::Vec2 to) {
    constexpr int kSteps = 20;
    _runner.touchDown(kFinger, from);
    pass(kTap);
    for (int i = 1; i <= kSteps; ++i) {
        _runner.touchMove(kFinger, from.lerp(to, float(i) / kSteps));
        pass(kFrame);
    }
    pass(kTap);
    _runner.touchUp(kFinger, to);
    pass(kFrame);
}

void Robot::pinch(float factor) {
    constexpr int kSteps = 20, kThumb = 1;
    const engine::Vec2 middle = engine::stage().getVisibleRect().center(), reach(0, 100);
    _runner.touchDown(kFinger, middle + reach);
    _runner.touchDown(kThumb, middle - reach);
    pass(kTap);
    for (int i = 1; i <= kSteps; ++i) {
        const engine::Vec2 way = reach.lerp(reach * factor, float(i) / kSteps);
        _runner.touchMove(kFinger, middle + way);
        _runner.touchMove(kThumb, middle - way);
        pass(kFrame);
    }
    pass(kTap);
    _runner.touchUp(kFinger, middle + reach * factor);
    _runner.touchUp(kThumb, middle - reach * factor);
    pass(kFrame);
}

void Robot::savePicture(const std::string& name) {
    const std::string path = _shots + "/" + name + ".png";
    const engine::Image* picture = _runner.picture();
    if (!engine::files().createFolder(_shots) || !picture || !picture->savePng(path))
        throw Failure{path + " can't be written"};
    std::fprintf(stderr, "Picture: %s\n", path.c_str());
}

Robot::Seconds Robot::takeLongestFrame() {
    return std::exchange(_longestFrame, {});
}

void Robot::waitFor(const std::string& word, bool wanted) {
    for (float waited = 0; waited < kPatience; waited += kFrame) {
        const auto things = look();
        if ((seen(things, word) != nullptr) == wanted) return;
        pass(kFrame);
    }
    throw Failure{"\"" + word + (wanted ? "\" isn't on the screen" : "\" is still on the screen")};
}

void Robot::report(const Line& line, const std::string& reason) {
    std::fprintf(stderr, "%s:%d: %s\n  %s\nOn the screen, front-most first:\n", line.file.c_str(), line.number,
                 line.text.c_str(), reason.c_str());
    for (const Thing& thing : look()) {
        std::fprintf(stderr, "  %-6.0f%-6.0f", thing.middle().x, thing.middle().y);
        for (const std::string& key : thing.keys) std::fprintf(stderr, "%s  ", key.c_str());
        std::fprintf(stderr, thing.text.empty() ? "\n" : "\"%s\"\n", thing.text.c_str());
    }
    try {
        savePicture("failed");
    } catch (const Failure& failure) {
        std::fprintf(stderr, "%s\n", failure.reason.c_str());
    }
}

}   // namespace robot

/*
 * Sends random but repeatable touches and keys to the running game, with two fingers of its own.
 * afterFrame drives it and counts frames by its calls: it looks at the buttons from time to time,
 * may start a fit, lets a fit add a whim, and moves the fingers last. Whims that touch only queue
 * strokes in _fingers, which moveFingers plays out over the coming frames, while keys, leaving the
 * game and the network act at once. All chance comes from _chance, so one more draw, or another
 * order of draws, changes what follows for the same seed.
 */
#include "host/robot/Fidget.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/events/Events.h"
#include "host/robot/Robot.h"
#include "host/robot/Sight.h"

#include <algorithm>
#include <utility>

using engine::Vec2;

namespace robot {
namespace {

constexpr int kFirstFinger = 2;   // the script's are before it
constexpr int kFramesBetweenLooks = 4;
constexpr int kLongestFit = 90;         // frames
constexpr float kFitAtChange = 0.3f;    // how likely one is when buttons come or go …
constexpr float kFitAtRest = 0.002f;    // … and in any other frame
constexpr float kHoldAtChange = 0.2f;   // long presses in the first and last moments of a window
constexpr float kWhimInFit = 0.15f;     // for each frame
// The temper multiplies each share above but kFitAtRest. At 3, a change of the buttons brings a
// fit with 0.3 * 3 = 0.9, and a frame within a fit brings a whim with 0.15 * 3 = 0.45.
constexpr float kWorstTemper = 3;
constexpr int kLongPress = 32;   // frames until a thing feels held

engine::Runner& runner() {
    return *engine::Runner::current();
}

}   // namespace

// _temper is drawn while the members are set up, so _chance must stay declared before it.
Fidget::Fidget(Robot& robot, uint32_t seed, std::string taboo, std::vector<std::string> toys) :
    _robot(robot), _chance(seed), _taboo(std::move(taboo)), _toys(std::move(toys)), _temper(between(1, kWorstTemper)) {}

// Both fingers are cancelled, whether they are down or not, so a stroke that is cut short leaves
// none behind. The runner must still exist here.
Fidget::~Fidget() {
    for (int finger = 0; finger < int(_fingers.size()); ++finger) runner().touchCancel(kFirstFinger + finger);
}

void Fidget::afterFrame() {
    if (_frames++ % kFramesBetweenLooks == 0) watchButtons();
    if (chance(kFitAtRest)) haveFit();
    if (_fitFrames > 0) {
        --_fitFrames;
        if (chance(kWhimInFit * _temper)) followWhim();
    }
    // Last, so that a stroke without delay comes down in the frame in which it was queued.
    moveFingers();
}

// Lasts 1 to 90 frames. It replaces what is left of a running fit, which may so become shorter.
void Fidget::haveFit() {
    _fitFrames = 1 + below(kLongestFit);
}

bool Fidget::chance(float share) {
    return between(0, 1) < share;
}

float Fidget::between(float low, float high) {
    return std::uniform_real_distribution(low, high)(_chance);
}

void Fidget::watchButtons() {
    std::vector<Vec2> buttons;
    for (const Thing& thing : look())
        if (thing.isButton && !thing.isCovered) buttons.push_back(thing.middle());
    if (buttons.size() != _buttons.size()) {
        // An empty list isn't kept, so the last buttons seen can still be tapped after a screen
        // without any.
        if (!_buttons.empty()) _buttonsBefore = _buttons;
        if (chance(kFitAtChange * _temper)) haveFit();
        if (chance(kHoldAtChange * _temper)) touchInTurn();
    }
    _buttons = std::move(buttons);
}

void Fidget::followWhim() {
    static constexpr struct {
        void (Fidget::*follow)();
        int percent;
    } kWhims[] = {
        {&Fidget::tapButton, 20},    {&Fidget::tapButtonTwice, 13}, {&Fidget::tapTwoButtons, 16},
        {&Fidget::tapAnywhere, 10},  {&Fidget::holdThing, 5},       {&Fidget::touchInTurn, 9},
        {&Fidget::dragAnywhere, 10}, {&Fidget::pinch, 5},           {&Fidget::pressKey, 4},
        {&Fidget::leaveGame, 5},     {&Fidget::switchNetwork, 3},
    };
    if (!_fingers[0].empty() && !_fingers[1].empty()) return;
    // The percents add up to 100, so one whim is always found. A draw of 40 leaves 20 after
    // tapButton, 7 after tapButtonTwice and -9 after tapTwoButtons, which is chosen.
    int drawn = below(100);
    for (const auto& whim : kWhims)
        if ((drawn -= whim.percent) < 0) return (this->*whim.follow)();
}

// A stroke may begin in the frame in which the one before has ended, as when a frame takes long.
void Fidget::moveFingers() {
    for (int finger = 0; finger < int(_fingers.size()); ++finger) {
        std::vector<Stroke>& strokes = _fingers[finger];
        while (!strokes.empty() && advance(kFirstFinger + finger, strokes.front())) strokes.erase(strokes.begin());
    }
}

bool Fidget::advance(int id, Stroke& stroke) const {
    // Below zero while the stroke waits. With a delay of 2 and 3 frames the calls see -2, -1, 0,
    // 1, 2, 3: the finger comes down at 0 and goes up at 3.
    const int age = stroke.age++ - stroke.delay;
    // Only the start is checked, so a drag may still cross the taboo thing. A refused stroke uses
    // up its frames all the same.
    if (age == 0 && !isTaboo(stroke.from)) {
        engine::logDebug("finger %d comes down at %.0f %.0f for %d frames", id, stroke.from.x, stroke.from.y,
                         stroke.frames);
        runner().touchDown(id, stroke.from);
    }
    // A stroke of 0 frames ends at age 0, down and up in one frame, and so never gets to this
    // division.
    if (age > 0) runner().touchMove(id, stroke.from.lerp(stroke.to, float(age) / float(stroke.frames)));
    if (age == stroke.frames) runner().touchUp(id, stroke.to);
    return age == stroke.frames;
}

// --- Whims ---

// Some fingers stay on the button while the screen changes.
void Fidget::tapButton() {
    const Vec2 place = anyButton();
    freeFinger().push_back({place, place, below(chance(0.25f) ? 90 : 8)});
}

void Fidget::tapButtonTwice() {
    const Vec2 place = anyButton();
    std::vector<Stroke>& finger = freeFinger();
    // With 1, both draws below give 0, and moveFingers plays all the taps in a single frame.
    const int slowest = chance(0.3f) ? 1 : 6;
    for (int taps = 2 + below(2); taps > 0; --taps) finger.push_back({place, place, below(slowest), below(slowest)});
}

void Fidget::tapTwoButtons() {
    for (std::vector<Stroke>& finger : _fingers) {
        const Vec2 place = anyButton();
        // At least 3 frames, so that the two taps overlap if both fingers were free. A busy finger
        // taps when its strokes are done.
        finger.push_back({place, place, 3 + below(chance(0.3f) ? 40 : 2)});
    }
}

void Fidget::tapAnywhere() {
    const Vec2 place = anyPlace();
    freeFinger().push_back({place, place, below(8)});
}

void Fidget::holdThing() {
    const Vec2 place = anyThing();
    freeFinger().push_back({place, place, kLongPress + below(90)});
}

// The second touch comes while the answer to the first is still on its way.
void Fidget::touchInTurn() {
    const bool holdsNext = chance(0.7f);
    const Vec2 first = anyThing(), second = holdsNext ? anyThing() : anyButton();
    std::vector<Stroke>& finger = freeFinger();
    finger.push_back({first, first, kLongPress + below(6)});
    // On the same finger, 0 to 5 frames after the first touch is lifted.
    finger.push_back({second, second, holdsNext ? kLongPress + below(20) : below(8), below(6)});
}

void Fidget::dragAnywhere() {
    const Vec2 from = anyPlace();
    // Covers between a tenth and the whole of the way to another random place.
    freeFinger().push_back({from, from.lerp(anyPlace(), between(0.1f, 1)), 2 + below(40)});
}

void Fidget::pinch() {
    for (std::vector<Stroke>& finger : _fingers) finger.push_back({anyPlace(), anyPlace(), 10 + below(30)});
}

void Fidget::pressKey() {
    using engine::Key;
    static constexpr Key kKeys[] = {Key::back, Key::escape, Key::enter, Key::backspace};
    if (chance(0.3f)) runner().type("é");
    runner().press(kKeys[below(std::size(kKeys))]);
}

void Fidget::leaveGame() {
    // Half of the absences take 1 second, 45 in 100 take 100 seconds and 5 in 100 take 90000,
    // which is 25 hours and so always passes a midnight.
    const char* seconds = chance(0.5f) ? "1" : chance(0.9f) ? "100" : "90000";
    engine::logDebug("away for %s seconds", seconds);
    _robot.perform({"away", seconds});
}

void Fidget::switchNetwork() {
    _robot.perform({chance(0.3f) ? "offline" : "online"});
}

// When both are busy this is the second, and new strokes wait behind its old ones. followWhim
// rules that out, but watchButtons calls touchInTurn without asking.
std::vector<Fidget::Stroke>& Fidget::freeFinger() {
    return _fingers[_fingers[0].empty() ? 0 : 1];
}

bool Fidget::isTaboo(Vec2 place) const {
    return std::ranges::any_of(look(), [&](const Thing& t) { return t.hasKey(_taboo) && t.box.contains(place); });
}

Vec2 Fidget::anyPlace() {
    const engine::Rect screen = engine::stage().getVisibleRect();
    return {between(screen.left(), screen.right()), between(screen.bottom(), screen.top())};
}

Vec2 Fidget::anyButton() {
    // One time in four, and whenever no button is in sight, the choice falls on those from before
    // the last change.
    const std::vector<Vec2>& buttons = _buttons.empty() || chance(0.25f) ? _buttonsBefore : _buttons;
    return buttons.empty() ? anyPlace() : buttons[below(int(buttons.size()))];
}

Vec2 Fidget::anyThing() {
    // If a toy is wanted and none is in sight, the list ends up empty and the touch goes anywhere,
    // not to some other thing.
    const bool wantsToy = chance(0.7f);
    std::vector<Thing> things = look();
    std::erase_if(things, [&](const Thing& thing) {
        const auto isKey = [&](const std::string& key) { return thing.hasKey(key); };
        return thing.isCovered || thing.isButton || thing.keys.empty() ||
               (wantsToy && std::ranges::none_of(_toys, isKey));
    });
    return things.empty() ? anyPlace() : things[below(int(things.size()))].middle();
}

// Gives 0 to count - 1. The count must be above zero, since it divides.
int Fidget::below(int count) {
    return int(_chance() % uint32_t(count));
}

}   // namespace robot

/*
 * Builds the engine's services in dependency order, drives the frames, and takes everything apart
 * again. Frames come from `loop`, paced by the real clock, or one at a time from `step`, on which
 * `run`, `runUntil` and `tap` rest. The input methods only queue closures, and `takeInput` runs
 * them in the next frame, after the scene change and before the actions, updates and timers.
 * `start`, `frame` and `end` share one `State`, and the published `services()` pointer leads the
 * global accessors to the same objects.
 */
#include "engine/app/Runner.h"

#include "engine/actions/ActionLoop.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/app/EngineConfig.h"
#include "engine/app/Services.h"
#include "engine/app/Stage.h"
#include "engine/app/WindowInput.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/files/Saves.h"
#include "engine/files/Settings.h"
#include "engine/images/Image.h"
#include "engine/net/Http.h"
#include "engine/render/Program.h"
#include "engine/render/Renderer.h"
#include "engine/render/Surface.h"
#include "engine/schedule/Scheduler.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "engine/threads/Tasks.h"
#include "engine/time/Clock.h"
#include "engine/time/Random.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>
#include <utility>

namespace engine {

namespace {

constexpr float kLongestFrame = 0.1f;         // a hitch counts as no more
constexpr float kSecondsBetweenNews = 0.1f;   // from the window, while the game stands still
constexpr float kLongInterval = 1 / 50.f;     // fewer frames than players are used to

Runner* theRunner = nullptr;

using RealClock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<float>;

// The real time between frames, whatever the engine's clock says. 0 at the first call and after a reset.
class Stopwatch {
public:
    float lap() {
        const auto now = RealClock::now();
        const float seconds = _running ? Seconds(now - _last).count() : 0;
        _last = now;
        _running = true;
        return seconds;
    }
    void reset() { _running = false; }

private:
    RealClock::time_point _last;
    bool _running = false;
};

}   // namespace

struct Runner::State {
    StartOptions options;
    Services services;
    std::unique_ptr<Surface> surface;
    std::unique_ptr<Application> application;
    // Only `input` grows from outside. `arriving` holds something just while `takeInput` runs.
    std::vector<std::function<void()>> input, arriving;   // for the next frame; of this one
    Stopwatch watch;
    bool inBackground = false;
    bool isPainted = true;   // the surface shows the last frame

    // The pointer to the services is published before the first of them is made, so `stage()`
    // answers this engine's stage as soon as there is one. Renderer, programs and textures come
    // after the surface, and `end` lets them go before it.
    void start() {
        EngineConfig::reset();
        clock().setVirtual(options.virtualClock);
        if (options.seed)
            fixRandom(*options.seed);
        else
            freeRandom();
        handover::open();
        // `waitForWork` counts only together with the virtual clock; with the real one the
        // handover isn't told to wait.
        handover::setWaiting(options.virtualClock && options.waitForWork);
        engine::services() = &services;

        services.files = std::make_shared<Files>(options.assets, options.saves);
        // Without a folder for saves no path is put together, since it would be `/settings` at the
        // root of the disk.
        services.settings = std::make_shared<Settings>(options.saves.empty() ? "" : options.saves + "/settings");
        services.saves = std::make_shared<Saves>(*services.files, *services.settings);
        services.http = std::make_shared<Http>();
        services.audio = std::make_shared<Audio>(options.sound);
        services.device = std::make_shared<Device>();
        services.device->setLanguageCode(options.language);
        services.scheduler = std::make_shared<Scheduler>();
        services.actions = std::make_shared<ActionLoop>();
        services.events = std::make_shared<Events>();
        services.stage = std::make_shared<Stage>();
        if (options.graphics) openSurface();
        // An open surface tells its real size, which needn't be the one asked for. Without
        // graphics the asked size stands in, so layout works all the same. Only a real window
        // makes `hasView` true.
        services.stage->setWindow(surface ? Size(float(surface->getWidth()), float(surface->getHeight()))
                                          : Size(float(options.width), float(options.height)),
                                  surface && surface->getWindow());
        services.renderer = std::make_shared<Renderer>();
        services.programs = std::make_shared<Programs>();
        services.textures = std::make_shared<Textures>();
        services.spriteFrames = std::make_shared<SpriteFrames>();
    }

    void openSurface() {
        surface = options.window ? Surface::openWindow(options.title, options.width, options.height)
                                 : Surface::openHidden(options.width, options.height);
    }

    // The order matters. The application and the scenes go first, while the services they call
    // still exist. Dropped scenes are only autoreleased, so each `drain` frees what the steps
    // before it left on the list, before the next group of services goes. The surface outlives the
    // textures, programs and renderer, and the files go near the end, after the saves and
    // settings.
    void end() {
        application = nullptr;
        services.stage->clearScenes();
        releaseList::drain();
        handover::close();
        tasks().end();
        services.textures->endLoading();
        endSingles();
        services.http = nullptr;   // single objects may still speak to it, unheard
        input.clear();
        services.events = nullptr;
        services.actions = nullptr;
        services.scheduler = nullptr;
        releaseList::drain();

        services.audio = nullptr;
        services.spriteFrames = nullptr;
        services.textures = nullptr;
        services.programs = nullptr;
        services.renderer = nullptr;
        services.stage = nullptr;
        releaseList::drain();
        surface = nullptr;

        services.saves = nullptr;
        services.settings = nullptr;
        services.files = nullptr;
        services.device = nullptr;
        engine::services() = nullptr;
        // The clock belongs to no Runner and lives on, so it is put back to real time.
        clock().setVirtual(false);
    }

    bool isStill() const { return inBackground || services.stage->isPaused(); }

    // How soon one frame may follow another. A screen with a rhythm holds the game back in `present`, and the clock
    // stops only a driver that doesn't wait: if both did, some pictures would stay for twice as long as others. Only a
    // game that wants few frames gets them by the clock.
    float shortestFrame() const {
        // A game that stands still is looked at ten times a second. Otherwise, with the usual
        // interval of 1/60 on a 60 Hz screen, the clock asks for 0.95 / 60, about 15.8 ms, and is
        // ready just before the screen is. An interval of 1/30 is above `kLongInterval`, so the
        // screen's rhythm is left out and the clock alone gives 33 ms. A picture time of 0 falls
        // back to the interval.
        if (isStill()) return kSecondsBetweenNews;
        const float interval = services.stage->getFrameInterval();
        const float picture = surface && interval < kLongInterval ? surface->getPictureTime() : 0;
        return picture > 0 ? 0.95f * picture : interval;
    }

    // The stage and the sound get the real `delta`; actions, updates and timers get it times the
    // time scale, so at scale 0.5 a frame of 0.1 s moves them by 0.05 s. The scale is read once at
    // the beginning, so a change made during the frame counts from the next one.
    void frame(float delta) {
        handover::beginFrame();
        const float seconds = delta * services.scheduler->getTimeScale();
        services.scheduler->beginFrame();
        services.stage->beginFrame(delta);

        // Scenes change before the input arrives, so a touch meets the scene that this frame will
        // draw, not one that is about to leave.
        services.stage->changeScenes();
        takeInput();
        handover::run();
        services.audio->step(delta);

        services.actions->step(seconds);
        services.scheduler->runUpdates(seconds);
        services.scheduler->runTimers(seconds);

        // A window is painted each time. Without one, `paintWhenAsked` leaves the pixels out, and
        // `isPainted` then tells `picture` to draw once more.
        draw(options.window || !options.paintWhenAsked);

        // Comes after the drawing, as scenes dropped in `changeScenes` have to stay alive for the
        // whole frame.
        releaseList::drain();
        services.saves->write();
        Settings::writeAll();
    }

    void draw(bool painted) {
        services.renderer->beginFrame(painted);
        services.stage->draw(*services.renderer);
        services.events->send(kAfterDraw);
        if (surface) surface->present();
        isPainted = painted;
    }

    void takeInput() {
        services.events->cancelCoveredTouches();
        // A handler may queue new input. It lands in the other vector, so the loop below never
        // walks over one that grows.
        arriving.swap(input);   // what comes meanwhile is for the next frame
        for (const auto& arrive : arriving) arrive();
        arriving.clear();
    }
};

Runner::Runner(const StartOptions& options) : _state(std::make_unique<State>()) {
    if (theRunner) log("A second engine was started while one runs");
    // Set before `start`, so `current()` already answers while the services are being made.
    theRunner = this;
    _state->options = options;
    _state->start();
}

Runner::~Runner() {
    // Needs the services, so it comes before `end`. If the engine is in the background already,
    // this does nothing and the game isn't told twice.
    if (_state->application) enterBackground();   // a phone ends no app in another way, and that is when games save
    _state->end();
    theRunner = nullptr;
}

Runner* Runner::current() {
    return theRunner;
}

const StartOptions& Runner::options() const {
    return _state->options;
}

bool Runner::launch(std::unique_ptr<Application> application) {
    // The application is kept even when launching answers false, so the destructor still sends it
    // to the background and ends it.
    _state->application = std::move(application);
    _state->application->initGLContextAttrs();
    return _state->application->applicationDidFinishLaunching();
}

// --- Frames ---

void Runner::loop() {
    if (_state->options.window && !_state->surface) return;   // nobody could see or end it
    WindowInput window(*this, _state->surface.get());
    // The first frame gets a delta of 0, however long the launch took.
    _state->watch.reset();
    auto next = RealClock::now();
    while (!stage().isEnding()) {
        // The window is asked even while the game stands still, or the event that brings it back
        // from the background would never be taken.
        window.poll();
        if (_state->isStill()) {
            _state->watch.reset();
        } else {
            // After a hitch of 3 s the game moves on by 0.1 s only, so nothing jumps far in one
            // step.
            const float delta = std::min(_state->watch.lap(), kLongestFrame);
            clock().advance(delta);
            _state->frame(delta);
        }
        // Counts from the planned time, not from the end of the work: with 16 ms a frame, 5 ms of
        // work leave 11 ms of sleep. After 40 ms of work the plan lies in the past and is moved up
        // to now, so the next frame starts at once.
        next += std::chrono::duration_cast<RealClock::duration>(Seconds(_state->shortestFrame()));
        next = std::max(next, RealClock::now());   // a late frame isn't made up for
        std::this_thread::sleep_until(next);
    }
}

void Runner::step(float seconds) {
    // The clock moves on even when no frame runs. Unlike in `loop`, the time is taken as given,
    // without a limit.
    clock().advance(seconds);
    if (!_state->isStill()) _state->frame(seconds);
}

void Runner::run(float seconds) {
    // Rounds to whole frames: 0.5 s makes 30 steps, 0.01 s makes one, and 0.005 s makes none.
    for (long frames = std::lround(seconds * 60); frames > 0; --frames) step();
}

bool Runner::runUntil(const std::function<bool()>& f, float seconds) {
    Stopwatch watch;
    for (float passed = 0; passed <= seconds;) {
        if (f()) return true;
        const float delta = watch.lap();
        // The limit counts the full real time, while the game gets at most 0.1 s a step, so after
        // slow frames less game time has passed than `seconds`. `f` is asked once more at the end,
        // for what the last step brought about.
        passed += delta;
        step(std::min(delta, kLongestFrame));
        std::this_thread::sleep_for(std::chrono::milliseconds(4));
    }
    return f();
}

// --- Input ---

void Runner::touchDown(int id, Vec2 point) {
    // The values are copied, and `events()` is looked up only when the closure runs. All kinds of
    // input share one queue, which keeps their order.
    _state->input.push_back([id, point] { events().touchDown(id, point); });
}

void Runner::touchMove(int id, Vec2 point) {
    _state->input.push_back([id, point] { events().touchMove(id, point); });
}

void Runner::touchUp(int id, Vec2 point) {
    _state->input.push_back([id, point] { events().touchUp(id, point); });
}

void Runner::touchCancel(int id) {
    _state->input.push_back([id] { events().touchCancel(id); });
}

void Runner::tap(Vec2 point) {
    // Down and up need a frame each. While the game stands still, `step` runs none and both stay
    // queued.
    touchDown(0, point);
    step();
    touchUp(0, point);
    step();
}

void Runner::type(const std::string& text) {
    _state->input.push_back([text] { events().type(text); });
}

void Runner::press(Key key) {
    _state->input.push_back([key] { events().press(key); });
}

void Runner::enterBackground() {
    // Asking and setting in one go makes a second call do nothing. The application is told before
    // the saves are written, so what it stores in its callback still gets to the disk.
    if (std::exchange(_state->inBackground, true)) return;
    _state->input.clear();   // a finger that came down just before would never lift again
    events().cancelTouches();
    events().send(kAppEnterBackground);
    if (_state->application) _state->application->applicationDidEnterBackground();
    audio().pause();
    saves().write();
    saves().settle();
    Settings::flushAll();
}

void Runner::enterForeground() {
    if (!std::exchange(_state->inBackground, false)) return;
    _state->watch.reset();
    audio().resume();
    if (_state->application) _state->application->applicationWillEnterForeground();
}

// --- What can be seen ---

Image* Runner::picture() {
    if (!_state->surface) return nullptr;
    // Drawing again also sends `kAfterDraw` a second time for this frame, but moves no time,
    // actions or timers.
    if (!_state->isPainted) _state->draw(true);
    return _state->surface->picture();
}

Runner::Counts Runner::counts() const {
    return {Node::countLive(),         scheduler().countTimers(), actionLoop().count(),
            events().countListeners(), Texture::countLive(),      renderer().countDrawCalls()};
}

}   // namespace engine

/*
 * Keeps the stack of scenes, the window's measures in pixels and points, and the frame's time.
 * `run`, `push` and `pop` only change the stack and note what fell out of it; `changeScenes`, at
 * the beginning of a frame, compares the top with the scene on stage and does the leaving,
 * entering and cleaning up. Whatever changes the window's size or the design size goes through
 * `measureWindow`, so that visible size, overlay and camera fit together.
 */
#include "engine/app/Stage.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <vector>

namespace engine {

struct Stage::State {
    std::vector<RefPtr<Scene>> scenes;    // as asked for; the last is on top
    RefPtr<Scene> onStage;                // until the next change
    std::vector<RefPtr<Scene>> dropped;   // since the last change
    bool closed = false;                  // for good: no scene comes any more
    RefPtr<Node> overlay = RefPtr<Node>::adopt(new Node);

    Size pixels{680, 1200}, visible = pixels, design;
    Fit fit = Fit::width;
    bool hasView = false;
    Camera camera{visible};

    bool paused = false, ending = false;
    float delta = 0, interval = 1 / 60.f;
    uint64_t frame = 0;
    double measuredSince = -1;
    int measuredFrames = 0;
    float measuredRate = 0;

    // With 680 × 1200 pixels and a design of 340 × 500, `Fit::width` gives 2 pixels a point and
    // 340 × 600 points are visible; `Fit::height` gives 2.4 and about 283 × 500. Without a design
    // size a point is a pixel. Has to run after each change of `pixels`, `design` or `fit`.
    void measureWindow() {
        const float perPoint = design.width <= 0 || design.height <= 0 ? 1
                               : fit == Fit::width                     ? pixels.width / design.width
                                                                       : pixels.height / design.height;
        visible = pixels / perPoint;
        overlay->setContentSize(visible);
        camera = Camera(visible);
    }

    // Called once a frame. The first call only starts the measuring, as -1 means that there is no
    // beginning yet. Later the frames are counted until a second has passed, then divided by the
    // real length: 66 frames in 1.1 s give 60.
    void measureRate() {
        const double now = clock().steadySeconds();
        ++measuredFrames;
        if (measuredSince >= 0 && now - measuredSince < 1) return;
        if (measuredSince >= 0) measuredRate = float(measuredFrames / (now - measuredSince));
        measuredSince = now;
        measuredFrames = 0;
    }

    // A scene can be dropped and asked for again before the next change. It must not be cleaned up
    // then.
    bool isKept(const Scene* scene) const {
        return scene == onStage || std::find(scenes.begin(), scenes.end(), scene) != scenes.end();
    }
};

Stage::Stage() : _state(std::make_unique<State>()) {
    _state->overlay->enterStage();
    _state->measureWindow();
}

Stage::~Stage() = default;

// --- Scenes ---

void Stage::run(Scene* scene) {
    if (!scene || _state->closed) return;
    auto& scenes = _state->scenes;
    if (!scenes.empty()) {
        // The replaced scene may still be on stage, so its reference moves to `dropped` until the
        // next change.
        _state->dropped.push_back(std::move(scenes.back()));
        scenes.pop_back();
    }
    scenes.emplace_back(scene);
    if (!_state->onStage) changeScenes();
}

void Stage::push(Scene* scene) {
    if (scene && !_state->closed) _state->scenes.emplace_back(scene);
}

void Stage::pop() {
    auto& scenes = _state->scenes;
    if (scenes.size() <= 1) {
        log("The last scene stays on the stage");
        return;
    }
    _state->dropped.push_back(std::move(scenes.back()));
    scenes.pop_back();
}

void Stage::changeScenes() {
    // These references keep both scenes alive while their callbacks run, whatever those do to the
    // stack. Example: A is on stage, B and C are pushed and C is popped. Then A leaves, B enters,
    // and C is cleaned up without having been on stage.
    const RefPtr<Scene> old = _state->onStage;
    const RefPtr<Scene> next = _state->scenes.empty() ? nullptr : _state->scenes.back();
    // Taken out first, so what the callbacks below drop waits for the next change.
    auto dropped = std::exchange(_state->dropped, {});
    if (old != next) {
        if (old) old->exitStage();
        // Set before `enterStage`: a scene that calls `run` while entering would otherwise find
        // the stage empty and start a second change inside this one.
        _state->onStage = next;
        if (next) {
            next->enterStage();
            const auto entered = next->_entered;   // it may clear itself
            if (entered) entered();
        }
    }
    for (const auto& scene : dropped) {
        if (_state->isKept(scene)) continue;
        scene->cleanUp();
        // The list of releases takes over this reference, as the one in `dropped` ends with this
        // method.
        scene->retain();
        scene->autorelease();   // it lives until the end of the frame, like every node that is taken out
    }
}

Scene* Stage::scene() const {
    return _state->onStage;
}

int Stage::countScenes() const {
    return int(_state->scenes.size());
}

Node* Stage::overlay() const {
    return _state->overlay;
}

void Stage::clearScenes() {
    // Comes first, so no callback of a leaving scene can bring in another. With the stack empty,
    // `changeScenes` finds no next scene and takes the last one off the stage.
    _state->closed = true;
    for (; !_state->scenes.empty(); _state->scenes.pop_back())
        _state->dropped.push_back(std::move(_state->scenes.back()));
    changeScenes();
    _state->overlay->clear();
    _state->overlay->cleanUp();
}

// --- The window ---

void Stage::setWindow(Size pixels, bool open) {
    // At least one pixel each way, so the divisions in `getPixelsPerPoint` and `toPoints` never
    // meet a 0, even when the window has no area.
    _state->pixels = {std::max(pixels.width, 1.f), std::max(pixels.height, 1.f)};
    _state->hasView |= open;
    _state->measureWindow();
}

bool Stage::hasView() const {
    return _state->hasView;
}

void Stage::setDesignSize(Size size, Fit fit) {
    _state->design = size;
    _state->fit = fit;
    _state->measureWindow();
}

Size Stage::getVisibleSize() const {
    return _state->visible;
}

Vec2 Stage::getVisibleOrigin() const {
    return {};
}

Rect Stage::getVisibleRect() const {
    return {getVisibleOrigin(), _state->visible};
}

Rect Stage::getSafeArea() const {
    return getVisibleRect();
}

Size Stage::getSizeInPixels() const {
    return _state->pixels;
}

Vec2 Stage::getPixelsPerPoint() const {
    return {_state->pixels.width / _state->visible.width, _state->pixels.height / _state->visible.height};
}

Vec2 Stage::toPoints(Vec2 pixel) const {
    const Vec2 perPoint = getPixelsPerPoint();
    // Pixels count down from the top, points up from the bottom. With 680 × 1200 pixels and 340 ×
    // 600 points, pixel (340, 0) becomes (170, 600).
    return {pixel.x / perPoint.x, _state->visible.height - pixel.y / perPoint.y};
}

// --- Time ---

void Stage::pause() {
    _state->paused = true;
}

void Stage::resume() {
    _state->paused = false;
}

bool Stage::isPaused() const {
    return _state->paused;
}

void Stage::end() {
    _state->ending = true;
}

bool Stage::isEnding() const {
    return _state->ending;
}

void Stage::beginFrame(float delta) {
    _state->delta = delta;
    ++_state->frame;
    _state->measureRate();
}

float Stage::getDelta() const {
    return _state->delta;
}

void Stage::setFrameInterval(float seconds) {
    // An interval of 0 or less is ignored; `getFrameRate` divides by it.
    if (seconds > 0) _state->interval = seconds;
}

float Stage::getFrameInterval() const {
    return _state->interval;
}

float Stage::getFrameRate() const {
    return _state->measuredRate > 0 ? _state->measuredRate : 1 / _state->interval;
}

uint64_t Stage::getFrameNumber() const {
    return _state->frame;
}

// --- Camera ---

const Mat4& Stage::getProjection() const {
    return _state->camera.projection;
}

Vec3 Stage::getEye() const {
    return _state->camera.eye;
}

Stage& stage() {
    if (services() && services()->stage) return *services()->stage;
    // Made at the first need and never deleted, so objects that end as late as the process exit
    // can still call it.
    static auto* idle = new Stage;   // for what is made or ends while no engine runs
    return *idle;
}

}   // namespace engine

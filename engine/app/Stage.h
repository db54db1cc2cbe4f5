#pragma once

#include "engine/math/Mat4.h"
#include "engine/math/Rect.h"
#include "engine/nodes/Scene.h"

#include <memory>
#include <string_view>

namespace engine {

enum class Fit { width, height };

// What is on show: the window and its points, the scenes, and the frame's time.
//
// All pushes and pops since the last frame take effect together in the next one: the old top leaves, only the final top
// enters. A popped scene stays on stage and alive until then. A covered scene sleeps with all its timers, actions and
// scripts, and goes on where it was.
class Stage {
public:
    Stage();
    ~Stage();

    // --- Scenes ---
    void run(Scene* scene);   // the first one, or in place of the top; with nothing on stage it enters at once
    void push(Scene* scene);
    void pop();             // the last scene stays
    Scene* scene() const;   // now on stage; may be null
    int countScenes() const;

    // Always on stage, drawn after the scene whatever the global z, asked for touches before it.
    Node* overlay() const;

    // --- The window ---
    bool hasView() const;
    void createView(std::string_view title);
    // The named side fills the window, the other follows the screen.
    void setDesignSize(Size size, Fit fit);
    Size getVisibleSize() const;   // in points; before a design size is set, the window's in pixels
    Vec2 getVisibleOrigin() const;
    Rect getVisibleRect() const;
    Rect getSafeArea() const;
    Size getSizeInPixels() const;
    Vec2 getPixelsPerPoint() const;
    float getContentScaleFactor() const { return 1; }
    Vec2 toPoints(Vec2 pixel) const;   // from the window's top left corner to the world

    // --- Time ---
    void pause();   // no frame runs until resume
    void resume();
    bool isPaused() const;
    void end();   // leaves the main loop after this frame
    bool isEnding() const;
    float getDelta() const;   // the frame's, unscaled, also while drawing
    void setFrameInterval(float seconds);
    float getFrameInterval() const;
    float getFrameRate() const;   // measured; the configured one until a second has passed
    uint64_t getFrameNumber() const;
    void showStatistics(bool show);   // frame rate and draw calls, in the lower left corner

    // --- Camera ---
    const Mat4& getProjection() const;   // projection × camera: world points to the clip space
    Vec3 getEye() const;

    // For the Runner.
    void setWindow(Size pixels, bool open);
    void beginFrame(float delta);
    void changeScenes();
    void draw(Renderer& renderer);
    void clearScenes();   // for good

private:
    struct State;
    std::unique_ptr<State> _state;
};

Stage& stage();

}   // namespace engine

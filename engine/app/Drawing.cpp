// The stage's part of a frame that needs the graphics side.

#include "engine/app/Stage.h"
#include "engine/events/Events.h"
#include "engine/render/Renderer.h"
#include "engine/render/Surface.h"
#include "engine/text/Label.h"

#include <SDL.h>

#include <cstdio>
#include <limits>
#include <string>

namespace engine {

namespace {

// Also the key by which showStatistics finds the label again.
constexpr const char* kStatisticsName = "statistics";

// Counts what the frame before has cost.
class Statistics : public Label {
public:
    bool init() override {
        if (!Label::init()) return false;
        setName(kStatisticsName);
        setAnchorPoint({0, 0});
        // Puts it in front of its siblings in the overlay.
        setLocalZ(std::numeric_limits<int>::max());
        every("measure", 0.5f, [this](float) {
            char text[64];
            // Cut to fit the buffer if it is ever longer.
            std::snprintf(text, sizeof text, "%.1f / s, %d", stage().getFrameRate(), renderer().countDrawCalls());
            setString(text);
        });
        return true;
    }
};

}   // namespace

void Stage::showStatistics(bool show) {
    // The overlay itself is the record of whether the label is shown, so repeated calls with the
    // same value change nothing.
    Node* shown = overlay()->childNamed(kStatisticsName);
    if (shown && !show) shown->leave();
    if (!shown && show) overlay()->add(createRef<Statistics>());
}

void Stage::createView(std::string_view title) {
    // Comes first, so that the surface asked for below is the one in use afterwards.
    setWindow(getSizeInPixels(), true);
    const Surface* surface = Surface::current();
    // A string_view need not end in a zero, which SDL expects, hence the copy.
    if (surface && surface->getWindow()) SDL_SetWindowTitle(surface->getWindow(), std::string(title).c_str());
}

void Stage::draw(Renderer& renderer) {
    renderer.setProjection(getProjection());
    renderer.setVisibleRect(getVisibleRect());
    renderer.clear(ColorF(0, 0, 0, 1));
    // Without a scene the frame is black with the overlay on it.
    if (Scene* top = scene()) top->visit(renderer, Mat4(), 0);
    // The scene is rendered before the overlay is visited, so the two are never sorted together.
    renderer.render();
    overlay()->visit(renderer, Mat4(), 0);   // after the scene, whatever the global z there
    renderer.render();
}

}   // namespace engine

// The stage's part of a frame that needs the graphics side.

#include "engine/app/Stage.h"
#include "engine/events/Events.h"
#include "engine/render/Renderer.h"
#include "engine/render/Surface.h"

#include <SDL.h>

#include <string>

namespace engine {

void Stage::createView(std::string_view title) {
    setWindow(getSizeInPixels(), true);
    const Surface* surface = Surface::current();
    if (surface && surface->getWindow()) SDL_SetWindowTitle(surface->getWindow(), std::string(title).c_str());
}

void Stage::draw(Renderer& renderer) {
    renderer.setProjection(getProjection());
    renderer.setVisibleRect(getVisibleRect());
    renderer.clear(ColorF(0, 0, 0, 1));
    if (Scene* top = scene()) top->visit(renderer, Mat4(), 0);
    renderer.render();
    overlay()->visit(renderer, Mat4(), 0);   // after the scene, whatever the global z there
    renderer.render();
}

}   // namespace engine

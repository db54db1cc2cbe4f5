#pragma once

#include <cstdint>
#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

class Image;

// What the engine draws on: a window, or memory of the same size that nobody sees. Drawing code can't tell them apart.
// One at a time; while there is none, nothing touches the graphics side.
class Surface {
public:
    // Null, with a line in the log, when there are no such graphics here.
    static std::unique_ptr<Surface> openWindow(const std::string& title, int width, int height);
    static std::unique_ptr<Surface> openHidden(int width, int height);
    static Surface* current();
    virtual ~Surface();

    virtual void makeCurrent() = 0;   // for direct use of the graphics side; opening does it too
    virtual void present() = 0;       // shows what was drawn
    virtual void resize(int width, int height) = 0;
    virtual SDL_Window* getWindow() const { return nullptr; }   // null without a window

    // In pixels.
    int getWidth() const { return _width; }
    int getHeight() const { return _height; }
    uint32_t getFrameBuffer() const { return _frameBuffer; }

    // What has been drawn, opaque, top row first. Autoreleased.
    Image* picture() const;

protected:
    Surface(int width, int height);

    int _width, _height;
    uint32_t _frameBuffer = 0;
};

}   // namespace engine

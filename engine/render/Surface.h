#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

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
    virtual void hurry() {}           // from now on `present` doesn't wait for the screen's next picture
    // How long the screen shows each picture, in seconds; 0 when it has no rhythm, or none that is known.
    virtual float getPictureTime() const { return 0; }
    virtual void resize(int width, int height) = 0;
    virtual SDL_Window* getWindow() const { return nullptr; }   // null without a window

    // For workers, one at a time: runs `f` with a second context, which shares its textures with the one that draws.
    // False, and nothing runs, where there is none, and on the thread that draws.
    bool withSideContext(const std::function<void()>& f);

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

private:
    virtual bool enterSideContext() = 0;
    virtual void leaveSideContext() = 0;

    const std::thread::id _drawingThread = std::this_thread::get_id();
    std::mutex _sideMutex;
};

}   // namespace engine

/*
 * Opens what the engine draws on, an SDL window or an off-screen frame buffer on EGL, and lends
 * workers a second context. Opening leaves the main context current on the calling thread, which
 * from then on counts as the drawing thread, and the base constructor registers the surface for
 * `current`. Workers come in through `withSideContext`, which locks, enters the side context, runs
 * the job and leaves again; the two kinds of surface differ in how they enter and leave.
 */
#include "engine/render/Surface.h"

#include "engine/base/Log.h"
#include "engine/images/Image.h"
#include "engine/render/FrameBuffer.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <SDL.h>

#include <algorithm>
#include <cstdlib>

namespace engine {

namespace {

// Not an owner: the pointer that opening returns keeps the surface alive.
Surface* theSurface = nullptr;

class WindowSurface : public Surface {
public:
    // On failure it undoes what it had begun, down to the video subsystem, so a null result leaves
    // nothing to close.
    static std::unique_ptr<Surface> open(const std::string& title, int width, int height) {
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
            log("No window: %s", SDL_GetError());
            return nullptr;
        }
        // SDL reads these while it creates the window and the context, so they have to be set
        // first.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
            SDL_GL_SetAttribute(channel, 8);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        // Screens are laid out for the size that the window opens with, so the player can't pull it out of shape.
        SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                              std::max(width, 1), std::max(height, 1), SDL_WINDOW_OPENGL);
        SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
        if (!context) {
            log("No window: %s", SDL_GetError());
            if (window) SDL_DestroyWindow(window);
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            return nullptr;
        }
        return std::unique_ptr<Surface>(new WindowSurface(window, context));
    }

    ~WindowSurface() override {
        if (_sideContext) SDL_GL_DeleteContext(_sideContext);
        SDL_GL_DeleteContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void makeCurrent() override { SDL_GL_MakeCurrent(_window, _context); }
    void present() override { SDL_GL_SwapWindow(_window); }
    void hurry() override { SDL_GL_SetSwapInterval(0); }
    // A 60 Hz screen gives 1/60, about 0.0167. SDL reports a rate of 0 when it doesn't know it,
    // and the test keeps that from being divided by.
    float getPictureTime() const override {
        SDL_DisplayMode screen;
        const bool isKnown = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_window), &screen) == 0;
        return isKnown && screen.refresh_rate > 0 ? 1.f / float(screen.refresh_rate) : 0;
    }
    void resize(int width, int height) override {
        int wide = 0, high = 0;
        SDL_GetWindowSize(_window, &wide, &high);
        // The window system is asked only for a real change; `measure` then reads the drawable,
        // whose size need not be what was asked for.
        if (wide != width || high != height) SDL_SetWindowSize(_window, std::max(width, 1), std::max(height, 1));
        measure();
    }
    SDL_Window* getWindow() const override { return _window; }

private:
    WindowSurface(SDL_Window* window, SDL_GLContext context) : Surface(0, 0), _window(window), _context(context) {
        // Sharing goes by the context that is current, here the one `open` has just created. The
        // flag is put back so that later contexts don't share unasked.
        SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        _sideContext = SDL_GL_CreateContext(window);
        SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
        // Creating the side context made it current. The main one has to be back before the swap
        // interval is set, as that applies to the current context.
        makeCurrent();
        SDL_GL_SetSwapInterval(1);
        measure();
    }
    void measure() { SDL_GL_GetDrawableSize(_window, &_width, &_height); }

    // Some window systems take a context without a window, others let two threads have the same window.
    bool enterSideContext() override {
        return _sideContext &&
               (SDL_GL_MakeCurrent(nullptr, _sideContext) == 0 || SDL_GL_MakeCurrent(_window, _sideContext) == 0);
    }
    void leaveSideContext() override {
        SDL_GL_MakeCurrent(_window, nullptr);
        SDL_TLSCleanup();   // SDL does it only for threads of its own
    }

    SDL_Window* _window;
    SDL_GLContext _context, _sideContext = nullptr;
};

// Works without any EGL surface: drawing goes to a frame buffer object with its own buffers, which
// the first `resize` makes.
class HiddenSurface : public Surface {
public:
    static std::unique_ptr<Surface> open(int width, int height) {
        // The software renderer makes the same picture on every machine.
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        const auto platformDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        const EGLDisplay display = platformDisplay
                                       ? platformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)
                                       : EGL_NO_DISPLAY;
        if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) return fail("no display");
        eglBindAPI(EGL_OPENGL_ES_API);
        // Surface type 0 asks for none; left out, EGL would insist on formats that can draw to
        // windows.
        const EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT, EGL_NONE};
        EGLConfig config;
        EGLint found = 0;
        if (!eglChooseConfig(display, wanted, &config, 1, &found) || found == 0) return fail("no format");
        const EGLContext context = eglCreateContext(display, config, EGL_NO_CONTEXT, kVersion);
        if (context == EGL_NO_CONTEXT) return fail("no context");
        // From here on the object owns the context, so a failure below cleans up through the
        // destructor.
        auto surface = std::unique_ptr<HiddenSurface>(new HiddenSurface(display, config, context));
        surface->resize(width, height);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) return fail("no frame buffer");
        return surface;
    }

    ~HiddenSurface() override {
        // Has to come while a context is still current, since these are GL calls.
        freeBuffers();
        eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (_sideContext) eglDestroyContext(_display, _sideContext);
        eglDestroyContext(_display, _context);
        eglReleaseThread();
    }

    void makeCurrent() override { eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _context); }
    void present() override { glFlush(); }

    void resize(int width, int height) override {
        width = std::max(width, 1);
        height = std::max(height, 1);
        // The same size keeps the picture, a new one starts from cleared buffers. The first call
        // gets through because there is no frame buffer yet.
        if (_frameBuffer && width == _width && height == _height) return;
        _width = width;
        _height = height;
        freeBuffers();
        glGenFramebuffers(1, &_frameBuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
        glGenRenderbuffers(2, _buffers);
        glBindRenderbuffer(GL_RENDERBUFFER, _buffers[0]);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8_OES, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _buffers[0]);
        glBindRenderbuffer(GL_RENDERBUFFER, _buffers[1]);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, width, height);
        // OpenGL ES 2 has no joint attachment point for depth and stencil, so the one packed
        // buffer is attached to both.
        for (const GLenum part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, _buffers[1]);
        glViewport(0, 0, width, height);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }

private:
    static constexpr EGLint kVersion[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};

    HiddenSurface(EGLDisplay display, EGLConfig config, EGLContext context) :
        Surface(0, 0), _display(display), _config(config), _context(context) {
        makeCurrent();
    }

    bool enterSideContext() override {
        // Made on the first worker's call and kept for later ones; the lock in `withSideContext`
        // keeps two workers from making one each.
        if (!_sideContext) _sideContext = eglCreateContext(_display, _config, _context, kVersion);
        return _sideContext && eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _sideContext);
    }
    void leaveSideContext() override { eglReleaseThread(); }

    static std::unique_ptr<Surface> fail(const char* reason) {
        log("No graphics: %s (%x)", reason, eglGetError());
        return nullptr;
    }

    void freeBuffers() {
        // Frame buffer and renderbuffers are made together, so one name stands for all, and
        // zeroing it turns a second call into nothing.
        if (!_frameBuffer) return;
        glDeleteFramebuffers(1, &_frameBuffer);
        glDeleteRenderbuffers(2, _buffers);
        _frameBuffer = 0;
    }

    EGLDisplay _display;
    EGLConfig _config;
    EGLContext _context, _sideContext = EGL_NO_CONTEXT;
    GLuint _buffers[2] = {0, 0};   // colour; depth with stencil
};

}   // namespace

Surface::Surface(int width, int height) : _width(width), _height(height) {
    theSurface = this;
}

Surface::~Surface() {
    // A newer surface may have taken the place already, and keeps it.
    if (theSurface == this) theSurface = nullptr;
}

Surface* Surface::current() {
    return theSurface;
}

std::unique_ptr<Surface> Surface::openWindow(const std::string& title, int width, int height) {
    return WindowSurface::open(title, width, height);
}

std::unique_ptr<Surface> Surface::openHidden(int width, int height) {
    return HiddenSurface::open(width, height);
}

bool Surface::withSideContext(const std::function<void()>& f) {
    // Leaving the side context would leave the drawing thread with no context at all.
    if (std::this_thread::get_id() == _drawingThread) return false;
    // One side context serves all workers and can be current on one thread at a time, so they
    // queue here. `f` must not call `withSideContext` itself: a thread can't lock this mutex
    // twice.
    const std::lock_guard lock(_sideMutex);
    if (!enterSideContext()) return false;
    f();
    leaveSideContext();
    return true;
}

Image* Surface::picture() const {
    Bytes pixels = FrameBuffer::read(_frameBuffer, _width, _height);
    // Alpha is every fourth byte: a picture of 2 by 1 has 8 bytes, and those at 3 and 7 become
    // 255.
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;
    return Image::fromPixels(std::move(pixels), _width, _height);
}

}   // namespace engine

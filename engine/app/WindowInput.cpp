/*
 * Takes the window's SDL events once per turn of the main loop and passes them to the Runner as
 * touches, keys and text, with places turned into world points. The mouse is always touch 0, real
 * fingers count from 1, and the wheel goes to `WheelPinch`, which makes its own pair of touches.
 * Quitting, resizing and minimizing act at once on the stage, the surface or the Runner, while
 * input waits there for the next frame.
 */
#include "engine/app/WindowInput.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/render/Surface.h"

#include <SDL.h>

#include <algorithm>
#include <optional>

namespace engine {

namespace {

constexpr int64_t kNoFinger = -1;

std::optional<Key> keyOf(SDL_Keycode code) {
    switch (code) {
    case SDLK_AC_BACK: return Key::back;
    case SDLK_ESCAPE: return Key::escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::enter;
    case SDLK_BACKSPACE: return Key::backspace;
    case SDLK_LEFT: return Key::left;
    case SDLK_RIGHT: return Key::right;
    case SDLK_UP: return Key::up;
    case SDLK_DOWN: return Key::down;
    default: return {};
    }
}

}   // namespace

// A hidden surface has no window and counts as none, so `poll` returns at once.
WindowInput::WindowInput(Runner& runner, Surface* surface) :
    _runner(runner), _surface(surface && surface->getWindow() ? surface : nullptr), _wheel(runner) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // a finger is no second mouse
    // With both hints off, SDL makes no mouse events from touches and no touches from the mouse.
    // Otherwise one finger would arrive twice, as itself and as touch 0.
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // SDL may begin with text input on; this makes it agree with `_writing`, which starts as
    // false.
    if (_surface) SDL_StopTextInput();
}

void WindowInput::poll() {
    if (!_surface) return;
    // SDL is told only when the wish has changed, not at each poll.
    if (_writing != events().isKeyboardTaken()) {
        _writing = !_writing;
        if (_writing)
            SDL_StartTextInput();
        else
            SDL_StopTextInput();
    }
    SDL_Event event;
    while (SDL_PollEvent(&event)) take(event);
    // Runs after the events, so a wheel turn of this poll already counts. The delta is that of the
    // frame before, as the new one hasn't begun.
    _wheel.step(stage().getDelta());
}

void WindowInput::take(const SDL_Event& event) {
    // The mouse counts in the window's units, of which a fine screen has fewer than pixels.
    const auto place = [this](int x, int y) {
        int width = 1, height = 1;
        // In a window 800 units wide with 1600 pixels, x = 400 becomes pixel 800.
        SDL_GetWindowSize(_surface->getWindow(), &width, &height);
        const Size pixels = stage().getSizeInPixels();
        return stage().toPoints({float(x) * pixels.width / float(width), float(y) * pixels.height / float(height)});
    };
    const auto touched = [&event] {
        const Size pixels = stage().getSizeInPixels();
        // SDL gives fingers as fractions of the window, from 0 to 1: 0.5 of 680 pixels is 340.
        return stage().toPoints({event.tfinger.x * pixels.width, event.tfinger.y * pixels.height});
    };

    switch (event.type) {
    case SDL_QUIT: stage().end(); break;

    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button != SDL_BUTTON_LEFT) break;
        _mouseDown = true;
        // Ends a pinch that is still under way, so its two touches don't mix with the drag. For
        // the same reason the wheel is ignored while the button is down.
        _wheel.end();
        SDL_CaptureMouse(SDL_TRUE);   // a drag may end outside the window
        _runner.touchDown(0, place(event.button.x, event.button.y));
        break;
    case SDL_MOUSEMOTION:
        if (_mouseDown) _runner.touchMove(0, place(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT || !_mouseDown) break;
        _mouseDown = false;
        SDL_CaptureMouse(SDL_FALSE);
        _runner.touchUp(0, place(event.button.x, event.button.y));
        break;

    case SDL_MOUSEWHEEL:
        if (!_mouseDown) _wheel.turn(event.wheel.preciseY, place(event.wheel.mouseX, event.wheel.mouseY));
        break;

    case SDL_FINGERDOWN: _runner.touchDown(finger(event.tfinger.fingerId, true), touched()); break;
    case SDL_FINGERMOTION:
        // 0 means a finger whose coming down wasn't seen; its moves and its lifting are dropped.
        if (const int id = finger(event.tfinger.fingerId, false)) _runner.touchMove(id, touched());
        break;
    case SDL_FINGERUP:
        if (const int id = finger(event.tfinger.fingerId, false)) {
            // Frees the place for the next finger; `id` keeps the number for the last message.
            _fingers[id - 1] = kNoFinger;
            _runner.touchUp(id, touched());
        }
        break;

    case SDL_TEXTINPUT: _runner.type(event.text.text); break;
    case SDL_KEYDOWN:
        if (const auto key = keyOf(event.key.keysym.sym)) _runner.press(*key);
        break;

    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            _surface->resize(event.window.data1, event.window.data2);
            // The size is read back from the surface after `resize`, because the stage wants
            // pixels and the event tells window units.
            stage().setWindow({float(_surface->getWidth()), float(_surface->getHeight())}, true);
            break;
        case SDL_WINDOWEVENT_MINIMIZED: _runner.enterBackground(); break;
        case SDL_WINDOWEVENT_RESTORED: _runner.enterForeground(); break;
        }
        break;
    }
}

// Gives each finger the lowest free number and keeps it until the finger lifts. If fingers 1 and 2
// are down and 1 lifts, the next new one becomes 1 while the other stays 2. The list grows only
// when no place is free, and `insert` returns a new iterator because the old one may no longer
// hold.
int WindowInput::finger(int64_t id, bool isNew) {
    auto place = std::find(_fingers.begin(), _fingers.end(), id);
    if (place == _fingers.end()) {
        if (!isNew) return 0;
        place = std::find(_fingers.begin(), _fingers.end(), kNoFinger);
        if (place == _fingers.end()) place = _fingers.insert(place, kNoFinger);
        *place = id;
    }
    return int(place - _fingers.begin()) + 1;
}

}   // namespace engine

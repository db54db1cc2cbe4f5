/*
 * Checks what a Runner exchanges with the outside: SDL events on their way in and the finished
 * picture on its way out. The first test pushes made-up SDL events into the queue of a real window
 * and compares the log that a touch listener and a keyboard owner write. The second one runs
 * without a window and reads pixels of the picture after a single step.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/events/Touch.h"
#include "engine/images/Image.h"
#include "engine/nodes/Layer.h"
#include "engine/nodes/Scene.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>

using namespace engine;

namespace {

SDL_Event mouse(uint32_t type, int x, int y) {
    SDL_Event event{};
    event.type = type;
    // Motion and button events keep their position in different members of the SDL_Event union, so
    // the type decides which one is filled.
    if (type == SDL_MOUSEMOTION) {
        event.motion.x = x;
        event.motion.y = y;
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
    }
    return event;
}

// SDL gives finger positions as fractions of the window from 0 to 1, with y running downwards,
// unlike the mouse with its window coordinates.
SDL_Event finger(uint32_t type, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = 77;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

SDL_Event text(const char* text) {
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    // Text that is too long is cut to fit the fixed array, and the zero at its end is kept.
    std::snprintf(event.text.text, sizeof event.text.text, "%s", text);
    return event;
}

SDL_Event key(SDL_Keycode code) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = code;
    return event;
}

TEST(WindowTest, bringsItsEventsToTheStage) {
    { Runner hidden({.width = 1, .height = 1}); }   // keeps the driver loaded, else its own memory looks lost
    // SDL chooses its driver when video starts, so this has to be set before the runner opens its
    // window.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Runner runner({.window = true, .width = 170, .height = 300, .virtualClock = false});
    if (!stage().hasView()) GTEST_SKIP() << "no window without a screen here";
    stage().setDesignSize({680, 1200}, Fit::width);
    Scene* scene = Scene::create();
    stage().run(scene);

    std::string log;
    const auto say = [&log](const char* what) {
        return [&log, what](Touch* touch, TouchEvent*) {
            char line[80];
            std::snprintf(line, sizeof line, "%s %d at %.0f,%.0f\n", what, touch->getId(), touch->getLocation().x,
                          touch->getLocation().y);
            log += line;
            // For began, true claims the touch, so that its moves and its end are reported as
            // well.
            return true;
        };
    };
    auto* listener = TouchListener::create(scene, true);
    listener->began = say("down");
    listener->moved = say("move");
    listener->ended = say("up");
    const auto typed = [&log](const std::string& text) { log += text + "\n"; };
    const auto pressed = [&log](Key key) {
        log += key == Key::backspace ? "back\n" : key == Key::enter ? "enter\n" : "?\n";
    };
    // The address of the log serves as the owner's key, and the same one gives the keyboard back
    // at the end.
    events().takeKeyboard(&log, {typed, pressed});

    std::vector<SDL_Event> coming = {
        mouse(SDL_MOUSEMOTION, 5, 5),   // no button is down
        mouse(SDL_MOUSEBUTTONDOWN, 10, 20),
        finger(SDL_FINGERDOWN, 0.5f, 0.5f),
        mouse(SDL_MOUSEMOTION, 20, 20),
        finger(SDL_FINGERUP, 0.5f, 0.25f),
        mouse(SDL_MOUSEBUTTONUP, 20, 300),
        text("梅"),
        key(SDLK_BACKSPACE),
        key(SDLK_RETURN),
        key(SDLK_a),
        SDL_Event{.type = SDL_QUIT},
    };
    // The events are pushed from within the running loop. SDL_QUIT stands last, so what comes
    // before it is queued ahead of the end.
    scene->once("begin", 0, [&coming](float) {
        for (SDL_Event& event : coming) SDL_PushEvent(&event);
    });
    runner.loop();
    runner.step();   // what came with the end
    // The window is 170 wide and the design 680, so a window unit is 4 points, and y is turned
    // over: the mouse at 10,20 gives 40 and 1200 - 80 = 1120. The finger at 0.5,0.25 gives 340 and
    // 1200 × 0.75 = 900. The motion without a button and the key a leave no line.
    EXPECT_EQ(log, "down 0 at 40,1120\n"
                   "down 1 at 340,600\n"
                   "move 0 at 80,1120\n"
                   "up 1 at 340,900\n"
                   "up 0 at 80,0\n"
                   "梅\n"
                   "back\n"
                   "enter\n");
    // The callbacks refer to the local log, so they have to go before it does.
    events().releaseKeyboard(&log);
}

// The overlay covers the scene whatever the global z there.
TEST(WindowTest, drawsTheOverlayLast) {
    Runner runner({.width = 20, .height = 20});
    stage().run(Scene::create());
    ColorLayer* low = ColorLayer::create({255, 0, 0, 255});
    low->setGlobalZ(5);
    stage().scene()->add(low);
    stage().overlay()->add(ColorLayer::create({0, 255, 0, 255}, {10, 20}));
    runner.step();
    const Image* picture = runner.picture();
    ASSERT_NE(picture, nullptr);
    const auto pixel = [picture](int x) {
        // A pixel takes four bytes. The range ends before the fourth, so alpha is not compared.
        return std::vector<uint8_t>(&picture->getPixels()[x * 4], &picture->getPixels()[x * 4 + 3]);
    };
    // The overlay is 10 wide and the layer below fills the picture: x = 5 lies under the overlay,
    // x = 15 beside it.
    EXPECT_EQ(pixel(5), (std::vector<uint8_t>{0, 255, 0}));
    EXPECT_EQ(pixel(15), (std::vector<uint8_t>{255, 0, 0}));
}

}   // namespace

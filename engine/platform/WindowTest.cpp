/*
 * Checks that an on-screen window refuses to open where no display can be reached, and that focus
 * and wheel events pushed into SDL's queue reach the app through Poll. The second test draws
 * offscreen and so needs no display.
 */
#include "engine/platform/Window.h"

#include <cstdlib>
#include <stdexcept>

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/base/Frame.h"
#include "engine/platform/App.h"
#include "engine/platform/TestDevice.h"

// As after su, or with the name of a display that has gone.
TEST(Window, IsNotOpenedWhereNobodySeesIt) {
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY"}) setenv(display, ":9999", true);
    // SDL takes this variable for its driver hint, and the constructor looks for the silent
    // fallback only when that hint is not set.
    unsetenv("SDL_VIDEODRIVER");
    FrameLoop loop;
    TestDevice device;
    App app{device};
    EXPECT_THROW(Window(app, "", 720, 1280, Window::Show::OnScreen), std::runtime_error);
}

TEST(Window, TellsWhenThePlayerLooksAwayAndTurnsTheWheel) {
    FrameLoop loop;
    TestDevice device;
    App app{device};
    Window window(app, "", 360, 640, Window::Show::Offscreen);
    const auto happens = [&](const SDL_Event& event) {
        // SDL_PushEvent wants an event that it may write to.
        SDL_Event copy = event;
        SDL_PushEvent(&copy);
        window.Poll();
        loop.Frame(0.01);
    };
    for (const bool hasFocus : {false, true}) {
        const auto what = hasFocus ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
        happens({.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)}});
        EXPECT_EQ(app.HasFocus, hasFocus);
        EXPECT_FALSE(app.Paused()) << "the picture goes on";
    }

    Scope life;
    std::vector<WheelEvent> turns;
    app.Input.WhenWheel.Subscribe([&](const WheelEvent& event) { turns.push_back(event); }, life);
    happens({.wheel = {.type = SDL_MOUSEWHEEL, .x = 0, .y = -2, .mouseX = 90, .mouseY = 160}});
    ASSERT_EQ(turns.size(), 1u);
    // The mouse counts from the top and the app from the bottom: 640 - 160 = 480.
    EXPECT_EQ(turns[0].Position, Vec2(90, 480));
    EXPECT_EQ(turns[0].Notches, Vec2(0, -2));
}

#include "engine/platform/Window.h"

#include <cstdlib>
#include <stdexcept>

#include <gtest/gtest.h>

#include "engine/base/Frame.h"
#include "engine/platform/App.h"
#include "engine/platform/TestDevice.h"

// As after su, or with the name of a display that has gone.
TEST(Window, IsNotOpenedWhereNobodySeesIt) {
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY"}) setenv(display, ":9999", true);
    unsetenv("SDL_VIDEODRIVER");
    FrameLoop loop;
    TestDevice device;
    App app{device};
    EXPECT_THROW(Window(app, "", 720, 1280, Window::Show::OnScreen), std::runtime_error);
}

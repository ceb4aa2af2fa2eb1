/*
 * Sets up an offscreen window with a renderer and a painter, for tests that paint, call Show and
 * then check single pixels or save the picture. Drawing and reading share one scale, a unit to a
 * pixel.
 */
#pragma once

#include <string>

#include "engine/base/Frame.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Renderer.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Window.h"

// A hidden screen for tests that look at pixels.
struct TestScreen {
    explicit TestScreen(int width = 720, int height = 1280)
        : Size{0, 0, float(width), float(height)},
          Shown(Program, "", width, height, Window::Show::Offscreen) {
        Draws.Clear({1, 1, 1, 1}, Size);
    }

    // One unit a pixel, from the lower left corner.
    void Show() { Draws.Show(Painter, {Size.Center(), Size.Size() / 2, 0, Size}); }
    // From the lower left corner.
    Color At(int x, int y) {
        const Image pixel = Draws.Read({float(x), float(y), 1, 1});
        // From bytes to shares of 1: 51 becomes 0.2.
        return {float(pixel.Pixels[0]) / 255, float(pixel.Pixels[1]) / 255, float(pixel.Pixels[2]) / 255,
                float(pixel.Pixels[3]) / 255};
    }
    void Save(const std::string& path) { Draws.Read(Size).WritePng(path); }

    // Of the system.
    static std::shared_ptr<Font> FontOf(const std::string& file) {
        // A file that can't be read reaches Load as no bytes.
        const auto bytes = ReadFile("/usr/share/fonts/" + file).value_or("");
        return Font::Load({bytes.begin(), bytes.end()});
    }

    // Members are built in this order and destroyed in reverse: Program refers to Phone, and Shown
    // is given Program.
    FrameLoop Frames;
    Rect Size;
    std::unique_ptr<Device> Phone = Device::Make();
    App Program{*Phone};
    Window Shown;
    Renderer Draws;
    ::Painter Painter;
};

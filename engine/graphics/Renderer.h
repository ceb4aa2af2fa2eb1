#pragma once

#include <memory>

#include "engine/base/math/Math.h"
#include "engine/graphics/Image.h"

class Painter;

// What a camera sees: an upright or turned rectangle of the world, shown in a part of the target.
struct View {
    Vec2 Center;
    Vec2 HalfSize;       // in the world
    float Rotation = 0;  // degrees, counter-clockwise
    Rect Pixels;         // in the target, from its lower left corner

    Vec2 ToPixels(Vec2 world) const;
    Vec2 ToWorld(Vec2 pixels) const;
};

// Draws on the window, or on whatever else is the present target.
class Renderer {
public:
    Renderer();
    ~Renderer();

    void Clear(Color color, const Rect& pixels);
    // Shows what the painter has gathered and empties it.
    void Show(Painter& painter, const View& view);
    // Only a line round it, so many pixels wide.
    void Outline(Painter& painter, const View& view, Color color, float width);

    // These change what already stands in a part of the target.
    void Blur(const Rect& pixels, float strength = 1);
    void Distort(const Rect& pixels, float intensity);  // as a lens does; above 0 the middle bulges
    void Vignette(const Rect& pixels, float strength, Color color);

    Image Read(const Rect& pixels);

    int DrawCalls = 0;  // since somebody set it to 0

private:
    struct Chip;
    Chip& Ready();
    std::unique_ptr<Chip> _chip;
};

#pragma once

#include "engine/base/Reactive.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Renderer.h"

class App;

// Draws the stage at the end of each frame: what each camera sees, then the canvases above all of them.
class SceneView {
public:
    explicit SceneView(App& app);
    ~SceneView();
    static SceneView& Current();

    ReactiveCommand<> BeforeDrawing;  // the last moment to move things: pending layouts
    ReactiveCommand<> WhenLaidOut;    // the last moment to hold the last picture
    ReactiveCommand<> WhenShown;      // the player looks at a new picture

    // On a wider screen all stands in a frame in the middle, with a plain colour at its sides.
    float WidestShape = 1e9f;  // width by height
    Color Sides{0, 0, 0, 1};
    Rect Frame() const;  // pixels

    // The last picture stays in place of a gap, though not for ever: between one page and the next, or until what
    // a canvas shows has come (see Canvases). Without a view it does nothing.
    static Guard HoldPicture();
    bool HoldsPicture() const;
    // For this frame alone, however long it has stayed: what is about to be seen has its place cleared first.
    void KeepPicture() { _keeps = true; }
    bool IsCovered = false;  // by something that moves on: then nothing is held for what lies behind it

    Vec2 ScreenSize() const;                               // pixels
    int DrawCalls() const { return _renderer.DrawCalls; }  // of the last frame
    Image Picture() { return _renderer.Read({0, 0, ScreenSize().X, ScreenSize().Y}); }
    Image PictureOn(Color ground);  // of the stage as it is now, in place of the cameras' background
    void Pretend(std::optional<Vec2> screenSize) { _pretended = screenSize; }  // for checks; none: the true one
    bool FeedsDriver = true;          // off, frames are batched but not shown, and only PictureOn draws
    ReactiveCommand<> BeforePicture;  // the last moment to have a driver
    bool Paints = true;               // off, frames are only laid out: for tests that play whole lessons

private:
    void Draw(std::optional<Color> ground = {});
    void Clear(Color color, const Rect& pixels);
    void Show(const View& view);

    App& _app;
    Renderer _renderer;
    Painter _painter;
    std::optional<Vec2> _pretended;
    int _holders = 0;
    bool _keeps = false;
    double _lastFree = -1e9;  // when the last frame was shown that nobody held; real time
    Scope _life;
};

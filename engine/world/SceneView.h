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

    Vec2 ScreenSize() const;                               // pixels
    int DrawCalls() const { return _renderer.DrawCalls; }  // of the last frame
    Image Picture() { return _renderer.Read({0, 0, ScreenSize().X, ScreenSize().Y}); }

private:
    void Draw();

    App& _app;
    Renderer _renderer;
    Painter _painter;
    Scope _life;
};

#pragma once

#include <map>

#include "engine/base/Reactive.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Touch.h"

class App;
class Canvases;
struct PointerEvent;

// Turns what the fingers do into presses, taps and drags of what lies under them.
class Fingers {
public:
    Fingers(App& app, Canvases& canvases);

    static constexpr float DragStart = 10;  // units; less is still a tap

    // Where a finger came down that met nothing: play may use it.
    ReactiveCommand<Touch> WhenMissed;

private:
    struct Finger {
        Touch At;
        Ref<SceneObject> Met;
        Ref<IPressed> Pressed;
        Ref<IDragged> Dragged;
        bool Drags = false;
    };
    void Take(const PointerEvent& event);
    void Down(Finger& finger);
    void Move(Finger& finger);
    void Up(Finger& finger, bool lost);

    Canvases& _canvases;
    std::map<int, Finger> _fingers;
    Scope _life;
};

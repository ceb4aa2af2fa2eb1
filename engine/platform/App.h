#pragma once

#include "engine/platform/Device.h"
#include "engine/platform/Input.h"

// The program as its device treats it: shown, put aside, ended. A window or a test drives it.
class App {
public:
    explicit App(Device& device) : _device(device) {}

    ReactiveCommand<> WhenPaused;         // nothing may run after it: save now
    ReactiveCommand<double> WhenResumed;  // seconds that the pause took, sleep included
    ReactiveCommand<> WhenQuits;
    ReactiveCommand<> WhenGraphicsLost;  // pictures and buffers on the graphics chip are gone: make them again

    // Without it frames go on, but the player looks at another window.
    ReactiveProperty<bool> HasFocus{true};
    ReactiveProperty<Vec2> ScreenSize{Vec2{720, 1280}};  // pixels
    int FrameRate = 60;
    bool HasNewPicture = false;  // drawn, but not shown yet
    ::Input Input;

    // Each is told once, however often the device says it. No frames run between the two.
    void Pause();
    void Resume();
    bool Paused() const { return _paused; }

    // The present frame is the last one.
    void Quit();
    bool Quits() const { return _quits; }

private:
    Device& _device;
    double _pausedAt = 0;
    bool _paused = false, _quits = false;
};

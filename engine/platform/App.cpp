/*
 * Turns repeated pause, resume and quit calls into single announcements, and measures a pause by
 * the device's clock.
 */
#include "engine/platform/App.h"

void App::Pause() {
    if (_paused) return;
    _paused = true;
    _pausedAt = _device.Seconds();
    Input.CancelPointers();
    WhenPaused.Execute();
}

void App::Resume() {
    if (!_paused) return;
    _paused = false;
    WhenResumed.Execute(_device.Seconds() - _pausedAt);
}

void App::Quit() {
    if (_quits) return;
    _quits = true;
    WhenQuits.Execute();
}

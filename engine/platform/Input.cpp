/*
 * Collects what is fed between frames and passes it on in the input phase of the next one, by
 * type, to the matching command. Pointer events first go through a filter based on _down, which
 * holds the pointers told as down and their last positions.
 */
#include "engine/platform/Input.h"

#include <utility>

#include "engine/base/Frame.h"

Input::Input() {
    EachFrame(Phase::Input, [this] { Tell(); }, _life);
}

void Input::CancelPointers() {
    // Also those whose "down" has not been told yet.
    auto held = _down;
    for (const auto& event : _coming)
        if (const auto* pointer = std::get_if<PointerEvent>(&event)) held[pointer->Pointer] = pointer->Position;
    // Queued behind what is already waiting. A pointer whose "up" is still in the queue gets one
    // too, but Tell drops it.
    for (const auto& [pointer, position] : held) Feed(PointerEvent{ePointer::Cancelled, pointer, position});
}

void Input::Tell() {
    // The queue is emptied first, so whatever a listener feeds meanwhile waits for the next frame.
    for (const auto& event : std::exchange(_coming, {})) {
        if (const auto* pointer = std::get_if<PointerEvent>(&event))
            Tell(*pointer);
        else if (const auto* wheel = std::get_if<WheelEvent>(&event))
            WhenWheel.Execute(*wheel);
        else if (const auto* text = std::get_if<TextEvent>(&event))
            WhenText.Execute(*text);
        else
            WhenBack.Execute();
    }
}

// Whatever the device says: nobody goes down twice, moves without being down, or goes up twice.
void Input::Tell(const PointerEvent& event) {
    const bool down = _down.contains(event.Pointer);
    // Drops a "down" for a pointer that is down, and anything else for one that isn't.
    if (down == (event.What == ePointer::Down)) return;
    if (event.What == ePointer::Down || event.What == ePointer::Move)
        _down[event.Pointer] = event.Position;
    else
        _down.erase(event.Pointer);
    WhenPointer.Execute(event);
}

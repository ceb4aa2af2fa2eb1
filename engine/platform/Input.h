#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Reactive.h"
#include "engine/base/math/Math.h"

enum class ePointer { Down, Move, Up, Cancelled };

// A finger by its number, or a mouse button: 0 left, 1 right, 2 middle. Who went down ends with up or cancelled.
struct PointerEvent {
    ePointer What;
    int Pointer = 0;
    Vec2 Position;  // pixels from the lower left corner
};

// The mouse wheel, or what stands in for one. An upright one turns up when it turns away from the player.
struct WheelEvent {
    Vec2 Position;  // pixels from the lower left corner
    Vec2 Notches;   // to the right and up
};

enum class eTextEdit { Typed, Composing, Erase, EraseNext, Left, Right, Home, End, Confirmed };

struct TextEvent {
    eTextEdit What;
    std::string Text;  // what was typed or pasted, or the part that is still being composed
};

// Everything the player does. The window, tests and the scripted player feed it; it is told at the start of the
// next frame, in the order in which it came.
class Input {
public:
    Input();

    ReactiveCommand<PointerEvent> WhenPointer;
    ReactiveCommand<WheelEvent> WhenWheel;
    ReactiveCommand<> WhenBack;  // once per press of the back key, Escape on desktops
    ReactiveCommand<TextEvent> WhenText;

    // Arrow keys held, each axis -1 to 1.
    Vec2 Arrows;

    // Whoever edits a text sets this and clears it again; a phone shows its keyboard meanwhile.
    ReactiveProperty<bool> EditsText{false};

    void Feed(PointerEvent event) { _coming.emplace_back(event); }
    void Feed(WheelEvent event) { _coming.emplace_back(event); }
    void Feed(TextEvent event) { _coming.emplace_back(std::move(event)); }
    void PressBack() { _coming.emplace_back(Back()); }

    // The app loses the player's hands: no finger will be seen going up.
    void CancelPointers();

private:
    struct Back {};
    void Tell();
    void Tell(const PointerEvent& event);

    std::vector<std::variant<PointerEvent, WheelEvent, TextEvent, Back>> _coming;
    std::map<int, Vec2> _down;
    Scope _life;
};

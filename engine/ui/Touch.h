#pragma once

#include "engine/base/math/Math.h"

// One finger, or mouse button, from down to up. Places are pixels from the lower left of the screen.
struct Touch {
    int Pointer = 0;
    Vec2 Start, Position, Delta;  // the delta is that of the last move
};

// Who holds one of these gets what happens on it and on all that lies below it, unless something nearer to the
// finger wants it.

class IPressed {
public:
    virtual ~IPressed() = default;
    // Who is told of "down" is told of "up", wherever the finger is by then: also when it starts to drag something
    // or is lost because the app pauses.
    virtual void WhenDown(const Touch& touch) = 0;
    virtual void WhenUp(const Touch& touch) = 0;
    // The finger lifts. What has shrunk under it stands as before, so that a tap at its edge still ends on it.
    virtual void Rise() {}
    // Before "up", when the finger has stayed on it.
    virtual void WhenTapped(const Touch&) {}
    // It means the same whatever else is shown by now: it leaves what the player sees, or turns to another page.
    virtual bool LeadsAway() const { return false; }
    // Then it is let go as soon as something opens above it: what the player reads there must not change beneath.
    virtual bool ActsWhileHeld() const { return false; }
};

class IDragged {
public:
    virtual ~IDragged() = default;
    virtual void WhenDragBegins(const Touch& touch) = 0;
    virtual void WhenDragged(const Touch& touch) = 0;
    virtual void WhenDragEnds(const Touch& touch) = 0;
    // The nearest one that moves this way takes it.
    virtual bool MovesAlong(Vec2) const { return true; }
    // A finger came down on it. True when that has stopped a movement: then it is no tap.
    virtual bool Catch() { return false; }
};

// What the mouse wheel moves as well, no further than a finger could.
class IScrolled : public IDragged {
public:
    virtual void WhenWheelTurns(Vec2 notches) = 0;
};

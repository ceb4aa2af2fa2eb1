#pragma once

#include "engine/animation/Tween.h"
#include "engine/graphics/Sprite.h"

// One direction of something that a finger pushes: it follows the finger, glides on, swings back at the ends. The
// unit is the caller's own.
class Scroller {
public:
    double Position = 0;
    double High = 0;  // the end; it begins at 0
    double Room = 1;  // how far it can be pulled beyond an end; elastic ones only
    double Snap = 0;  // comes to rest at multiples of it; 0: anywhere
    bool Elastic = true;
    bool Endless = false;  // no ends at all

    void Grab();
    void Push(double by);
    void Release();
    bool Held() const { return _held; }
    bool Resting() const { return !_held && _speed == 0 && !_glides; }

    // At once, or on real time; a newer one or a finger takes its place.
    void Jump(double position);
    void Glide(double position, float seconds, eEase ease);
    // By the mouse wheel, with so many units to one of its own. Where it snaps, a notch is a step.
    void Turn(double notches, double units = 1);
    double Goal() const { return _glides ? _to : Position; }

    // True when it has moved.
    bool Step(double seconds);
    double Clamped(double position) const;
    // What lies beyond each edge of its view, with so many units to one of its own.
    Borders Hidden(bool horizontal, double units = 1) const;

private:
    double Resistance(double beyond) const;
    double RestNear(double position) const;
    bool _held = false, _glides = false;
    double _speed = 0, _pulled = 0;  // without the resistance beyond an end
    double _from = 0, _to = 0, _time = 0, _length = 0, _told = 0;
    eEase _ease = eEase::OutQuad;
};

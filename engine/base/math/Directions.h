#pragma once

#include "engine/base/math/Math.h"

// Angles are degrees, counter-clockwise from +x.

// From 0 up to 360, without it. A zero direction counts as +x.
float AngleOf(Vec2 direction);
// Of length 1.
Vec2 DirectionOf(float degrees);
// The other way to count, for rings of spawns: clockwise from up.
Vec2 ClockwiseFromUp(float degrees);
// A spoke of a fan: the direction, turned, of length 1.
Vec2 Turned(Vec2 direction, float degrees);
// The turn that lays an object's up axis onto the direction; none for a zero one.
Quat Facing(Vec2 direction);
// The Euler angles that lay its x axis there without turning it upside down: to the left it is mirrored.
Vec3 UprightEuler(Vec2 direction);

#pragma once

#include <box2d/b2_distance.h>
#include <box2d/box2d.h>

#include <functional>

#include "engine/physics/Collider.h"

// Box2D's shapes for an outline; none when it has no area. They last for the call.
void EachShape(const Outline& outline, const std::function<void(const b2Shape&)>& visit);

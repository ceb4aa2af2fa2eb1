#pragma once

#include "engine/animation/Motions.h"
#include "engine/scene/SceneObject.h"

// What tweens can move on the stage. They stop when the object goes.

// Any field of a component: FieldOf(*rect, &UIRect::At), FieldOf(*camera, &Camera::Size).
template <class T, class Owner, class M>
Tweened<M> FieldOf(T& component, M Owner::* field) {
    const Ref<T> it(component);
    return {[it, field] { return (*it).*field; }, [it, field](const M& value) { (*it).*field = value; },
            [it] { return bool(it); }};
}

template <class T>
Tweened<Color> ColorOf(T& component) {
    return FieldOf(component, &T::Tint);
}
// Of what has a colour, or of a group.
template <class T>
Tweened<float> AlphaOf(T& component) {
    if constexpr (requires { component.Alpha; })
        return FieldOf(component, &T::Alpha);
    else
        return Part(ColorOf(component), &Color::A);
}

Tweened<Vec3> PositionOf(SceneObject& object);  // in the world
Tweened<Vec3> LocalPositionOf(SceneObject& object);
Tweened<Vec3> ScaleOf(SceneObject& object);
Tweened<Quat> RotationOf(SceneObject& object);  // in the world
Tweened<Quat> LocalRotationOf(SceneObject& object);

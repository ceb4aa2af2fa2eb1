/*
 * Joins getter and setter pairs of SceneObject into Tweened values, so that one template serves
 * position, scale and rotation.
 */
#include "engine/animation/ObjectTweens.h"

namespace {

template <class T, T (SceneObject::*Get)() const, void (SceneObject::*Set)(T)>
Tweened<T> Of(SceneObject& object) {
    // All three functions share a Ref instead of the bare object. Alive turns false with it, and
    // TweenBody asks that in GoTo and Reset before it touches the value.
    const Ref<SceneObject> it(object);
    return {[it] { return ((*it).*Get)(); }, [it](const T& value) { ((*it).*Set)(value); },
            [it] { return bool(it); }};
}

}  // namespace

Tweened<Vec3> PositionOf(SceneObject& object) {
    return Of<Vec3, &SceneObject::Position, &SceneObject::SetPosition>(object);
}
Tweened<Vec3> LocalPositionOf(SceneObject& object) {
    return Of<Vec3, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition>(object);
}
Tweened<Vec3> ScaleOf(SceneObject& object) {
    return Of<Vec3, &SceneObject::LocalScale, &SceneObject::SetLocalScale>(object);
}
Tweened<Quat> RotationOf(SceneObject& object) {
    return Of<Quat, &SceneObject::Rotation, &SceneObject::SetRotation>(object);
}
Tweened<Quat> LocalRotationOf(SceneObject& object) {
    return Of<Quat, &SceneObject::LocalRotation, &SceneObject::SetLocalRotation>(object);
}

#pragma once

#include "engine/animation/Animation.h"
#include "engine/scene/SceneObject.h"

// A place that clips write to: the placement or mark of an object, or a field of one of its components.
class AnimationTarget {
public:
    // Finds it below an object; what isn't there stays untouched.
    AnimationTarget(SceneObject& root, const Animation::Property& property);

    // Why this value can't be set here; empty when it can.
    std::string_view Against(const Animation::Value& value) const;

    void Set(const Animation::Value& value);
    void Rest() { Set(_rest); }  // as it was when the target was found

private:
    enum eKind { Nothing, Position, Rotation, Angle, Scale, Active, Numbers, Whole, Mark, Picture };
    bool Find(std::string_view name);
    bool FindField(std::string_view component, std::string_view field);
    Animation::Value Get() const;

    Ref<SceneObject> _object;
    eKind _kind = Nothing;
    void* _field = nullptr;
    int _first = 0, _count = 0;  // of the field's numbers
    Animation::Value _rest;
};

/*
 * Resolves a property such as Position.Y to the place where it lives, then reads and writes it as
 * up to four floats or a sprite. The constructor finds the object, lets Find and FindField settle
 * the kind, the field and the range of numbers, and keeps the present value for Rest. Get and Set
 * both branch on that kind, so a new kind needs a case in each. After a failed search Set does
 * nothing, and Against tells why.
 */
#include "engine/animation/AnimationTarget.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/IImplying.h"

namespace {

// Gives the parts of a Vec3 an index, so that _first can pick one.
struct Three {
    float Numbers[3];
    explicit Three(Vec3 v) : Numbers{v.X, v.Y, v.Z} {}
    explicit operator Vec3() const { return {Numbers[0], Numbers[1], Numbers[2]}; }
};

}  // namespace

AnimationTarget::AnimationTarget(SceneObject& root, const Animation::Property& property) {
    _object = property.Object.empty() ? &root : root.Find(property.Object);
    if (!_object) return;
    // Comes before Find, so that what is added here can be found.
    if (auto* implying = _object->Get<IImplying>()) implying->AddImplied();
    // Find may have set a kind before it fails, as with Angle.Y, so failure has to put back
    // Nothing. The rest is the value of this moment: make the target before clips write to the
    // object.
    if (Find(property.Name))
        _rest = Get();
    else
        _kind = Nothing;
}

std::string_view AnimationTarget::Against(const Animation::Value& value) const {
    if (!_object) return "there is no such object";
    if (_kind == Nothing) return "the object has no such field, or none that clips can set";
    // Fewer numbers than the field has will do, more won't: [1, 2] fits Position, a colour with
    // its four doesn't.
    const bool fits = _kind == Picture ? value.Count == 0 : value.Count > 0 && value.Count <= _count;
    return fits ? "" : "the field takes another kind of value";
}

bool AnimationTarget::Find(std::string_view name) {
    // Position.Y, Tint.A: one number of several.
    int part = -1;
    if (name.size() > 2 && name[name.size() - 2] == '.') {
        // The space fills place 3, so that both groups begin at a multiple of 4: Y is at 1, and A
        // at 7, which gives 3.
        constexpr std::string_view Parts = "XYZ RGBA";
        const size_t place = Parts.find(name.back());
        if (place == Parts.npos) return false;
        part = int(place % 4);
        name.remove_suffix(2);
    }
    constexpr std::pair<std::string_view, eKind> OfObject[] = {
        {"Position", Position}, {"Rotation", Rotation}, {"Angle", Angle}, {"Scale", Scale}, {"Active", Active}};
    // The object's own names win over fields of components. Image.Scale isn't in the table and
    // goes on to the components.
    const auto own = std::ranges::find(OfObject, name, &std::pair<std::string_view, eKind>::first);
    if (own != std::end(OfObject)) {
        _kind = own->second;
        _count = _kind == Angle || _kind == Active ? 1 : 3;
    } else {
        const size_t dot = name.find('.');
        const auto component = dot == name.npos ? "" : name.substr(0, dot);
        const auto field = dot == name.npos ? name : name.substr(dot + 1);
        if (!FindField(component, field)) {
            // Nothing fades by itself but what has a colour.
            if (field != "Alpha" || !FindField(component, "Tint")) return false;
            part = 3;
        }
    }
    // Refuses Angle.Y, where part 1 meets a count of 1, and parts of a sprite, whose count is 0.
    // Without a part, -1 passes.
    if (part >= _count) return false;
    if (part >= 0) {
        _first = part;
        _count = 1;
    }
    return true;
}

bool AnimationTarget::FindField(std::string_view component, std::string_view name) {
    const std::pair<const FieldType*, std::pair<eKind, int>> types[] = {
        {&TypeOfField<float>::Get(), {Numbers, 1}},    {&TypeOfField<Vec2>::Get(), {Numbers, 2}},
        {&TypeOfField<Vec3>::Get(), {Numbers, 3}},     {&TypeOfField<Color>::Get(), {Numbers, 4}},
        {&TypeOfField<int32_t>::Get(), {Whole, 1}},    {&TypeOfField<bool>::Get(), {Mark, 1}},
        {&TypeOfField<SpriteRef>::Get(), {Picture, 0}}};
    _object->EachComponent([&](Component& it) {
        // The first component with a fitting field wins. A field of a type outside the table
        // leaves _field null, so the search goes on.
        if (_field || (!component.empty() && it.Kind().Name != component)) return;
        const FieldInfo* field = it.Kind().Class().Find(name);
        if (!field) return;
        for (const auto& [type, how] : types)
            if (field->Type == type) {
                // The cast to void* gives the start of the whole object, wherever its Component
                // part lies.
                _field = field->In(dynamic_cast<void*>(&it));
                _kind = how.first;
                _count = how.second;
            }
    });
    return _field;
}

// Packs the chosen numbers to the front, where Set expects them: for Tint.A the fourth float lands
// in Numbers[0].
Animation::Value AnimationTarget::Get() const {
    Animation::Value value;
    value.Count = _count;
    const auto take = [&](const float* from) { std::copy_n(from + _first, _count, value.Numbers.begin()); };
    switch (_kind) {
    case Position: take(Three(_object->LocalPosition()).Numbers); break;
    case Rotation: take(Three(_object->LocalEuler()).Numbers); break;
    case Angle: value.Numbers[0] = _object->LocalEuler().Z; break;
    case Scale: take(Three(_object->LocalScale()).Numbers); break;
    case Active: value.Numbers[0] = _object->ActiveSelf(); break;
    case Numbers: take(static_cast<const float*>(_field)); break;
    case Whole: value.Numbers[0] = float(*static_cast<const int32_t*>(_field)); break;
    case Mark: value.Numbers[0] = *static_cast<const bool*>(_field); break;
    case Picture: value.Sprite = *static_cast<const SpriteRef*>(_field); break;
    case Nothing: break;
    }
    return value;
}

void AnimationTarget::Set(const Animation::Value& value) {
    if (!_object) return;
    const float number = value.Numbers[0];
    const auto put = [&](float* to) {
        std::copy_n(value.Numbers.begin(), std::min(value.Count, _count), to + _first);
    };
    // The object takes whole vectors only, so the present one is read and the chosen parts
    // replaced: Position.Y with 5 turns (1, 2, 3) into (1, 5, 3).
    const auto changed = [&](Vec3 now) {
        Three three(now);
        put(three.Numbers);
        return Vec3(three);
    };
    switch (_kind) {
    case Position: _object->SetLocalPosition(changed(_object->LocalPosition())); break;
    case Rotation: _object->SetLocalEuler(changed(_object->LocalEuler())); break;
    // Replaces the whole rotation, while Rotation.Z keeps the other two Euler angles.
    case Angle: _object->SetLocalRotation(Quat::About({0, 0, 1}, number)); break;
    case Scale: _object->SetLocalScale(changed(_object->LocalScale())); break;
    case Active: _object->SetActive(number > 0.5f); break;
    case Numbers: put(static_cast<float*>(_field)); break;
    // Mixing leaves fractions between keys: 2.4 is written as 2, 2.5 as 3.
    case Whole: *static_cast<int32_t*>(_field) = int32_t(std::lround(number)); break;
    case Mark: *static_cast<bool*>(_field) = number > 0.5f; break;
    case Picture: *static_cast<SpriteRef*>(_field) = value.Sprite; break;
    case Nothing: break;
    }
}

#pragma once

#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "engine/scene/Node.h"

ENUM(eSequenceAddType, int32_t, Append, Insert, Join, Prepend)

// One step of a tween graph (TweenMono.h). A step whose target is missing is left out.
struct TweenNode : Node<TweenNode> {
    static NameTable<TweenNode>& Kinds();  // later folders add theirs beside their components

    virtual void AddTo(Sequence& sequence) = 0;
    virtual void WhenRewound() {}
};

// A step that takes time.
struct TweenTimedNode : TweenNode {
    eSequenceAddType AddType = eSequenceAddType::Append;
    float InsertValue = 0;  // seconds from the beginning
    float Duration = 0;
    eEase TweenEase = eEase::Linear;
    FIELDS_OF(TweenNode, AddType, InsertValue, Duration, TweenEase)

    void AddTo(Sequence& sequence) final;
    virtual Tween Create() const = 0;  // may be none
};

// Moves the value that Of finds on its target.
template <class Subject, class T, Tweened<T> (*Of)(Subject&)>
struct TweenValueNode final : TweenTimedNode {
    Ref<Subject> Target;
    bool IsSetStartValue = false;  // else from what the target had when its turn first came
    T From{}, To{};
    bool Snapping = false;  // to whole units
    FIELDS_OF(TweenTimedNode, Target, IsSetStartValue, From, To, Snapping)

    Tween Create() const override {
        if (!Target) return {};
        auto tween = TweenTo(Of(*Target), To, Duration);
        if (IsSetStartValue) tween.From(From);
        if (Snapping) tween.WholeUnits();
        return tween.Ease(TweenEase);
    }
};

template <class Subject, class T, Tweened<T> (*Of)(Subject&)>
MadeByName<TweenNode> ValueNodeEntry(std::string_view name) {
    return Entry<TweenValueNode<Subject, T, Of>, TweenNode>(name);
}

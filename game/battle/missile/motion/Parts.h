#pragma once

#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/missile/motion/MissileCheck.h"

// What this folder has is written once, and becomes a part of either kind of missile here: its fields stand beside
// those of the step, trigger, reactor or reaction.

template <class Base, class Part>
struct WithFieldsOf : Base, Part {
    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        Base::VisitFields(visitor);
        Part::VisitFields(visitor);
    }
    void Check(MissileCheck& check) const override {
        if constexpr (requires(const Part& part) { part.Check(check); }) Part::Check(check);
    }
};

template <class Base, class Motion>
struct WithMotion : WithFieldsOf<Base, Motion> {
    Task<> RunAsync(MissileBase& missile, Scope& step) override { return Motion::RunAsync(missile, step); }
};

template <class Base, class Answer>
struct WithAnswer : WithFieldsOf<Base, Answer> {
    void Listen(MissileBase& missile) override { Answer::Listen(missile); }
};

// For a part that only the missile's end ends.
inline Task<> Forever(Scope& step) {
    Signal<Nothing> never;
    co_await never.Wait(step);
}

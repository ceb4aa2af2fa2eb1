#pragma once

#include "engine/animation/Tween.h"

// Several tweens and calls as one:
//
//     Sequence().Append(appear).Join(fade).Interval(0.5f).Call([=] { badge->Show(); }).Play(Clock::Real, life);
//
// A part starts from the value that its target has when its turn comes first.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(const Tween& part);            // behind everything
    Sequence& Join(const Tween& part);              // together with the part added last
    Sequence& Insert(float at, const Tween& part);  // seconds from the beginning, whatever else is there
    Sequence& Prepend(const Tween& part);           // before everything, which moves back by its length
    Sequence& Interval(float seconds);
    Sequence& Call(std::function<void()> call);  // at the present end

private:
    class Body;
    Body& It();
};

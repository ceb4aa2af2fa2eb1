/*
 * Runs a missile as a tree of triggers. Placing it prepares the whole tree, lets the reactions
 * listen and starts the top triggers side by side; a trigger that is through starts its children
 * in turn. _running counts the triggers begun and not yet over, and the missile is released when
 * it falls to 0, or sooner when a trigger fails or is set to end it.
 */
#include "game/battle/missile/nodes/MissileExpressV2.h"

namespace {

void PrepareAll(std::span<const std::unique_ptr<MissileTrigger>> triggers) {
    for (const auto& trigger : triggers) {
        trigger->Prepare();
        PrepareAll(trigger->Childs);
    }
}

void CheckAll(std::span<const std::unique_ptr<MissileTrigger>> triggers, MissileCheck& check) {
    for (const auto& trigger : triggers) {
        if (!trigger->StartEvent.empty()) check.Hears(trigger->StartEvent);
        trigger->Check(check);
        CheckAll(trigger->Childs, check);
    }
}

}  // namespace

std::vector<std::string> MissileExpressV2::Faults() const {
    MissileCheck check;
    CheckAll(Triggers, check);
    for (const auto& reaction : Reactions) reaction->Check(check);
    return check.Faults();
}

void MissileExpressV2::WhenPlaced() {
    PrepareAll(Triggers);
    for (const auto& reaction : Reactions) reaction->Listen(*this);
    if (Triggers.empty()) Release();
    StartAll(Triggers);
}

// Nobody awaits them, so that the end of a missile has few tasks to cancel.
void MissileExpressV2::StartAll(std::span<const std::unique_ptr<MissileTrigger>> triggers) {
    // The whole batch counts before its first trigger starts, so that one which ends at once can't
    // bring the count to 0 ahead of its siblings.
    _running += triggers.size();
    for (const auto& trigger : triggers)
        if (!Life().Ended()) Life().Start(PlayAsync(*trigger));
}

Task<> MissileExpressV2::PlayAsync(MissileTrigger& trigger) {
    bool goesOn = false;  // not after an error
    // Runs after the children are counted below: a lone trigger with two children goes from 1 to 3
    // and then to 2, so the missile lives on.
    const Guard over([this, &goesOn] {
        if (--_running == 0 || !goesOn) Release();
    });
    if (!trigger.StartEvent.empty()) co_await NextEventAsync(trigger.StartEvent, Life());
    if (trigger.StartDelay > 0) co_await Delay(trigger.StartDelay, Clock::Game, Life());
    {
        Scope step(Life());
        co_await trigger.RunAsync(*this, step);
    }
    goesOn = !trigger.IsEndMissileRelease;
    if (goesOn) StartAll(trigger.Childs);
}

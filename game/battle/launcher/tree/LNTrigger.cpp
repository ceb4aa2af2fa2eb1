/*
 * Asks triggers in order and keeps the place between frames. LNTrigger::Ask gets a count from its
 * own Process and lets its children refine it. TriggerWalk does the same for a list and starts
 * afresh once it has answered.
 */
#include "game/battle/launcher/tree/LNTrigger.h"

#include "game/battle/launcher/tree/LauncherExpress.h"

TriggerCount TriggerWalk::Ask(const TriggerList& triggers, LauncherExpress& tree, int32_t least) {
    if (_next == 0) _count = least;
    for (; _next < triggers.size() && _count > 0; _next++) {
        LNTrigger& trigger = *triggers[_next];
        const TriggerCount answer = trigger.Ask(tree);
        if (!answer) return {};
        // 3 and then 5 give 5, but 3 and then a forced 1 give 1.
        _count = *answer <= 0 || trigger.ForcesItsCount() ? *answer : std::max(_count, *answer);
    }
    _next = 0;
    return std::max(_count, 0);
}

NameTable<LNTrigger>& LNTrigger::Kinds() {
    static NameTable<LNTrigger> kinds = [] {
        NameTable<LNTrigger> all;
        AddEventTriggers(all);
        AddConditionTriggers(all);
        return all;
    }();
    return kinds;
}

void LNTrigger::SetupAll(const TriggerList& triggers, LauncherExpress& tree) {
    for (const auto& trigger : triggers) {
        trigger->Setup(tree);
        SetupAll(trigger->Childs, tree);
    }
}

TriggerCount LNTrigger::Ask(LauncherExpress& tree) {
    if (!_isWaiting && tree.IsStopLauncher()) return 0;
    // Kept until the children have answered: Process has given up its events by then, and a second
    // call would find none.
    if (!_own) _own = Process(tree);
    const TriggerCount answer = _own ? _walk.Ask(Childs, tree, *_own) : _own;
    _isWaiting = !answer;
    if (answer) _own.reset();
    return answer;
}

/*
 * Runs a missile made of step components. When it is placed the reactors listen first, then each
 * step with a StartState waits for its time or event, and last the missile tells "Setup" to set
 * them going. A finished step may release the missile, start the steps named after it or do
 * neither; one that fails releases it.
 */
#include "game/battle/missile/steps/MissileExpress.h"

std::vector<std::string> MissileExpress::Faults() const {
    MissileCheck check;
    // The missile tells this one itself when it is placed, so a part that waits for it is no
    // fault.
    check.Tells("Setup");
    check.Tells({});  // by the steps that have nothing to tell
    Check(check);
    for (const MissileEventReactor* reactor : Object().GetAllBelow<MissileEventReactor>()) reactor->Check(check);
    for (const MissileExpression* step : Object().GetAllBelow<MissileExpression>()) {
        if (step->StartState == eMissileStartExpress::MissileEvent) check.Hears(step->StartEventName);
        step->Check(check);
    }
    return check.Faults();
}

void MissileExpress::WhenPlaced() {
    for (MissileEventReactor* reactor : Object().GetAllBelow<MissileEventReactor>()) reactor->Listen(*this);
    bool isAnyWaiting = false;
    for (MissileExpression* step : Object().GetAllBelow<MissileExpression>()) {
        // Such a step runs only when another names it as its next.
        if (step->StartState == eMissileStartExpress::None) continue;
        isAnyWaiting = true;
        // The waits have to be in place before "Setup" is told below, or the steps that start with
        // it would miss it.
        Life().Start(WaitAndPlayAsync(*step));
    }
    if (isAnyWaiting || IsAllowZeroExecute)
        ProcessEvent("Setup");
    else
        Release();
}

Task<> MissileExpress::WaitAndPlayAsync(MissileExpression& step) {
    if (step.StartState == eMissileStartExpress::DelayTime)
        co_await Delay(step.StartDelayTime, Clock::Game, Life());
    else
        co_await NextEventAsync(step.StartState == eMissileStartExpress::Setup ? "Setup" : step.StartEventName,
                                Life());
    co_await PlayAsync(step);
}

Task<> MissileExpress::PlayAsync(MissileExpression& step) {
    bool goesOn = false;  // not after an error
    const Guard over([this, &goesOn] {
        if (!goesOn) Release();
    });
    {
        // Closed before the next steps start, so that nothing bound to this step runs on into
        // them.
        Scope running(Life());
        co_await step.RunAsync(*this, running);
    }
    goesOn = step.EndState != eMissileEndExpress::ReleaseMissile;
    if (step.EndState != eMissileEndExpress::NextExpression) co_return;
    // A step named twice here starts twice, side by side.
    for (const Ref<MissileExpression>& next : step.NextExpressions)
        if (next && !Life().Ended()) Life().Start(PlayAsync(*next));
}

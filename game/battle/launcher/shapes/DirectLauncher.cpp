/*
 * Selects targets and applies the skill's effects to them at once, within a launch that lasts as
 * long as the call. Renew first removes what the skill left on them.
 */
#include "game/battle/launcher/shapes/DirectLauncher.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/fire/RemoveEffects.h"

void DirectLauncher::Fire() {
    const Guard launch = BeginLaunch();
    FireUnit.ManualFire(Context, SelectTargetUnit.GetTargets(Context));
}

void DirectLauncher::Renew() {
    const Guard launch = BeginLaunch();
    // Selected once, so that those who lose the old effects are exactly those who get the new.
    const TargetList targets = SelectTargetUnit.GetTargets(Context);
    RemoveUpkeepEffects(Context, targets);
    FireUnit.ManualFire(Context, targets);
}

void DirectLauncher::ReleaseFire() { Context.Owner->RemoveUpkeepEffectsOfGroup(Context.Skill->Group); }

void DirectLauncher::RenewWhenSomebodyJoins() {
    const auto joined = [this](const BattleUnitInfo*) {
        if (Context.Battle->HeroInfo.Value() == Context.Owner) Renew();
    };
    Context.Battle->HeroInfos.WhenAdded().Subscribe(joined, Life());
}

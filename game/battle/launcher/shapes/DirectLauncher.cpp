#include "game/battle/launcher/shapes/DirectLauncher.h"

#include "game/battle/core/CommonBattleController.h"

void DirectLauncher::Fire() {
    const Guard launch = BeginLaunch();
    FireUnit.ManualFire(Context, SelectTargetUnit.GetTargets(Context));
}

void DirectLauncher::ReleaseFire() { Context.Owner->RemoveUpkeepEffectsOfGroup(Context.Skill->Group); }

/*
 * Plays an ultimate as one clip whose events drive it: FireAsync borrows the camera, awaits the
 * cut-in and then the clip, and Hear turns each event into a shake, a strike or whatever
 * CutInLauncher makes of it. A strike unfreezes the battle before it fires, since until then game
 * time stands still.
 */
#include "game/battle/launcher/shapes/UltimateLauncher.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/fire/RemoveEffects.h"

void UltimateLauncher::WhenCreated() {
    CutInLauncher::WhenCreated();
    // PlayAfterEffect activates the object and starts the particles itself.
    if (ParticleAfterEffect) ParticleAfterEffect->PlaysWhenEnabled = false;
}

Task<> UltimateLauncher::FireAsync(SkillContext it, Scope& firing) {
    Scope show(firing);
    // Tied to a scope within the firing, so the camera comes back even when the firing is cut
    // short at one of the awaits.
    show.WhenEnds([this] { ReturnCamera(); });
    BorrowCamera(it);  // so that it comes to rest behind the cut-in, and the show stands in the middle
    co_await CutInAsync(it, show);
    it.Battle->ReleaseAllDamageUI();
    co_await PlayAsync(it, show);
}

Task<> UltimateLauncher::PlayAsync(SkillContext, Scope& firing) {
    if (!MainAnimator) co_return;
    const auto hear = [this](const std::string& event) { Hear(Context, event); };
    co_await MainAnimator->PlayAsync({.Clip = "Play", .Layer = "Base Layer", .Hear = hear}, firing);
}

void UltimateLauncher::Hear(const SkillContext& it, const std::string& event) {
    if (event == "SHAKE") return it.Battle->ShakeCamera(0.3f, 15, 21);
    if (event == "ATTACK") return Strike(it);
    CutInLauncher::Hear(it, event);
}

void UltimateLauncher::Strike(const SkillContext& it) {
    Unfreeze();
    PlayAfterEffect();
    FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
}

void UltimateLauncher::PlayAfterEffect() {
    if (!ParticleAfterEffect) return;
    ParticleAfterEffect->Clear();
    ParticleAfterEffect->Object().SetActive(true);
    ParticleAfterEffect->Play();
}

void UltimateLauncher::RemoveUpkeepEffectsOfTargets(const SkillContext& it) const {
    if (it.Battle->Life.Ended()) return;
    RemoveUpkeepEffects(it, SelectTargetUnit.GetTargets(it));
}

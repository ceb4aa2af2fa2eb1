#pragma once

#include "engine/animation/Animator.h"
#include "engine/world/ParticlePlayer.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/FiringLauncher.h"
#include "game/battle/launcher/triggers/Triggers.h"

// A hero's ultimate: the battle stands still behind the cut-in, then the clip "Play" runs over it on real time.
// However a firing ends, time, controls and camera come back. All heroes' clips may tell:
//
//     SFX:<address>      a sound
//     SHAKE              shakes the camera
//     Orthosize:<size>   zooms to that whole number; BaseOrthosize zooms back
//     ATTACK             the strike: from here on the battle runs again, and the clip with it
class UltimateLauncher : public FiringLauncher {
public:
    Ref<Animator> MainAnimator;               // left out: the first below it
    Ref<ParticlePlayer> ParticleAfterEffect;  // plays with the strike; may be left out
    SkillLauncherTriggerSpecial TriggerSpecial;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(FiringLauncher, MainAnimator, ParticleAfterEffect, TriggerSpecial, MissileUnit, SelectTargetUnit,
              FireUnit)

    bool IsUsableSpecialSkill() const final { return TriggerSpecial.IsUsableSpecialSkill(Context); }

protected:
    // --- What a hero may replace ---
    virtual Task<> PlayAsync(SkillContext it, Scope& firing);  // all between the cut-in and the controls' return
    virtual void Hear(const SkillContext& it, const std::string& event);
    virtual void Strike(const SkillContext& it);  // lets the battle run, and fires at those selected now

    void Unfreeze();
    void MoveToCamera(const SkillContext& it);
    void RemoveUpkeepEffectsOfTargets(const SkillContext& it) const;  // of this skill, from those selected now

    void WhenCreated() override;
    void StartLauncher(const SkillContext& it) override;
    Task<> FireAsync(SkillContext it, Scope& firing) override;

private:
    void Zoom(const SkillContext& it, std::string_view size);
    void RunOnRealTime(bool isReal);

    Guard _frozen, _camera;  // of the firing that runs
};

#pragma once

#include "engine/world/ParticlePlayer.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/CutInLauncher.h"

// An ultimate that is one clip: behind the cut-in, "Play" runs over the stopped battle on real time. However a
// firing ends, time, controls and camera come back. Besides sounds and zooms, all heroes' clips may tell:
//
//     SHAKE    shakes the camera
//     ATTACK   the strike: from here on the battle runs again, and the clip with it
class UltimateLauncher : public CutInLauncher {
public:
    Ref<ParticlePlayer> ParticleAfterEffect;  // plays with the strike; may be left out
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(CutInLauncher, ParticleAfterEffect, MissileUnit, SelectTargetUnit, FireUnit)

protected:
    // --- What a hero may replace ---
    virtual Task<> PlayAsync(SkillContext it, Scope& firing);  // all between the cut-in and the controls' return
    void Hear(const SkillContext& it, const std::string& event) override;
    virtual void Strike(const SkillContext& it);  // lets the battle run, and fires at those selected now

    void PlayAfterEffect();                                           // from its beginning
    void RemoveUpkeepEffectsOfTargets(const SkillContext& it) const;  // of this skill, from those selected now

    void WhenCreated() override;
    Task<> FireAsync(SkillContext it, Scope& firing) override;
};

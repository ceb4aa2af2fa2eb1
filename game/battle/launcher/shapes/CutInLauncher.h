#pragma once

#include "engine/animation/Animator.h"
#include "game/battle/launcher/shapes/FiringLauncher.h"
#include "game/battle/launcher/triggers/Triggers.h"

// What all ultimates share: the player pays for one with the hero's mana, and the battle stands still behind its
// cut-in. Most go on as an UltimateLauncher. Their clips may tell:
//
//     SFX:<address>      a sound
//     Orthosize:<size>   zooms to that whole number; BaseOrthosize zooms back
class CutInLauncher : public FiringLauncher {
public:
    Ref<Animator> MainAnimator;  // left out: the first below it
    SkillLauncherTriggerSpecial TriggerSpecial;
    FIELDS_OF(FiringLauncher, MainAnimator, TriggerSpecial)

    bool IsUsableSpecialSkill() const override { return TriggerSpecial.IsUsableSpecialSkill(Context); }

protected:
    // Stops the battle, and hides its warnings and the controls, until `stop` ends. Behind the cut-in, all below
    // this launcher runs on real time for as long as the battle stands.
    Task<> CutInAsync(SkillContext it, Scope& stop);
    void Unfreeze();  // ahead of the controls, and with the warnings

    virtual void Hear(const SkillContext& it, const std::string& event);
    static bool IsCue(std::string_view event);  // a sound or a zoom

    virtual void WhenAskedAgain() {}            // while it fires, where the trigger allows a second shot
    void BorrowCamera(const SkillContext& it);  // as a zoom does; give it back when the firing ends
    void ReturnCamera() { _camera.Drop(); }
    void MoveToCamera(const SkillContext& it);

    void WhenCreated() override;
    void StartLauncher(const SkillContext& it) override;

private:
    void Zoom(const SkillContext& it, std::string_view size);
    void RunOnRealTime(bool isReal);

    Guard _frozen, _warnings, _camera;  // of the firing that runs
};

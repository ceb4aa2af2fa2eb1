#include "engine/world/RenderHelpers.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/SelectingLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"
#include "game/data/EffectTable.h"
#include "game/data/EffectTypes.h"

// Beleth's parry and what answers it, her ultimate, her entrances and the skill of her sword.
namespace {

// --- The parry, which is an effect on her ---

// Puts that effect on her, spaces its parries, and shows each. None counts as a launch.
class BelethPassiveSkillLauncer final : public WithCooldown<EventLauncher> {
public:
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;  // on who was hit: by a plain parry, by a hyper parry
    SkillLauncherFireUnit_Actor FireUnit, FireUnit2;
    SkillLauncherMissileUnit MissileUnit3;  // on the attacker, by a hyper parry
    SkillLauncherFireUnit_Position FireUnit3;
    FIELDS_OF(WithCooldown, MissileUnit, FireUnit, MissileUnit2, FireUnit2, MissileUnit3, FireUnit3)

    bool IsUsable() const override { return CoolTimeUnit.IsValidTime(); }

private:
    void Setup(const SkillContext& it) override {
        RemoveUpkeepEffectsAtEnd();
        it.Battle->ApplySkillEffects(it, it.Owner);
    }

    void OnTrigger(const SkillContext& it, const BattleEvent& parry) override {
        if (!parry.Target) return;
        CoolTimeUnit.Restart(it);
        if (parry.IsHyper) {
            FireUnit2.ManualFire(it, MissileUnit2, {parry.Target});
            FireUnit3.ManualFire(it, MissileUnit3, {.At = parry.Owner, .From = parry.AttackerPosition});
        } else {
            FireUnit.ManualFire(it, MissileUnit, {parry.Target});
        }
    }
};

// The skills of her grades: their effects go onto whoever a parry has saved.
class BelethGradeScriptLauncher final : public EventLauncher {
    void Setup(const SkillContext&) override {
        TriggerBattleEventUnit.BattleEvent = eBattleEvent::BelethParrying;
        RemoveUpkeepEffectsAtEnd();
    }

    bool Accepts(const SkillContext&, const BattleEvent& parry) override { return parry.Target; }
    void Fire(const SkillContext& it, const BattleEvent& parry) override {
        it.Battle->ApplySkillEffects(it, parry.Target);
    }
};

// --- The ultimate ---

// Played in the middle of the view. While she has the hyper parry, each parried hit goes back to its attacker.
class BelethSpecialLauncher final : public UltimateLauncher {
public:
    Ref<OutlineFeature> HyperOutline;  // round her figure meanwhile; may be left out
    FIELDS_OF(UltimateLauncher, HyperOutline)

private:
    void Setup(const SkillContext& it) override {
        RemoveUpkeepEffectsAtEnd();
        Life().WhenEnds([this] { RemoveUpkeepEffectsOfTargets(Context); });
        it.Owner->WhenRebuilt.Subscribe([this] { ShowHyperMode(); }, Life());
    }

    void StartLauncher(const SkillContext& it) override {
        UltimateLauncher::StartLauncher(it);
        _parries.Start(it, [this](const BattleEvent& parry) { Counter(Context, parry); }, Life());
    }

    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        MoveToCamera(it);
        return UltimateLauncher::PlayAsync(it, firing);
    }

    const UpkeepEffect* HyperParry() const {
        return Context.Owner->FindUpkeepEffect(eSkillEffectType::BelethHyperParryingUpkeepEffect);
    }

    void Counter(const SkillContext& it, const BattleEvent& parry) const {
        const UpkeepEffect* hyper = HyperParry();
        if (!hyper || !parry.Owner) return;
        const UpkeepEffect* byElement = it.Owner->FindUpkeepEffect(
            eSkillEffectType::CorrectBelethHyperParryingDamageRateByElementUpkeepEffect);
        const Decimal rate = byElement ? byElement->Value : 0;
        const Decimal damage = Decimal(parry.OriginDamage) * hyper->Data().EffectFactor * (1 + rate);
        it.Battle->ApplySkillEffect(it, parry.Owner, EffectData::GetAdditionalDamage(damage));
    }

    void ShowHyperMode() const {
        Animator* figure = Context.Owner->View ? Context.Owner->View->GetAnimator() : nullptr;
        if (!HyperOutline || !figure) return;
        HyperOutline->Target = figure->Object();
        HyperOutline->Object().SetActive(HyperParry() != nullptr);
    }

    SkillLauncherTriggerBattleEventUnit _parries{.BattleEvent = eBattleEvent::BelethParrying};
};

// --- At other events ---

// At every event that its trigger lets through.
class BelethWeaponLauncher final : public EventLauncher {
public:
    SkillLauncherSelectTargetUnit TriggerSelectTargetUnit;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(EventLauncher, TriggerSelectTargetUnit, MissileUnit, FireUnit)

private:
    void Fire(const SkillContext& it, const BattleEvent&) override {
        FireUnit.ManualFire(it, MissileUnit, TriggerSelectTargetUnit.GetTargets(it));
    }
};

}  // namespace

void AddBelethLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BelethPassiveSkillLauncer>("BelethPassiveSkillLauncer"),
        Bare<BelethGradeScriptLauncher>("BelethGrade2ScriptLauncher"),
        Bare<BelethGradeScriptLauncher>("BelethGrade4ScriptLauncher"),
        OnBody<BelethSpecialLauncher>("BelethSpecialLauncher"),
        OnBody<SelectingEntranceLauncher<EventLauncher>>("BelethOnFieldLauncher"),
        OnBody<SelectingEntranceLauncher<EventQteLauncher>>("BelethOnField2Launcher"),
        OnBody<BelethWeaponLauncher>("BelethWeaponLauncher"),
    };
    AddLauncherKinds(kinds);
}

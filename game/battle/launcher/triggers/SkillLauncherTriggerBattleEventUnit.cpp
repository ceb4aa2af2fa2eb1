/*
 * Decides which battle events make a launcher fire. Start subscribes to one kind of event, and an
 * event reaches the callback only if the launcher is idle and IsValid agrees, which asks the extra
 * units first, then the chance, then the extra values. Templates pick the extra units by the names
 * in Kinds. Beginning the launch is left to the callback.
 */
#include "game/battle/launcher/triggers/SkillLauncherTriggerBattleEventUnit.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/launcher/triggers/EventFilters.h"
#include "game/core/CRandom.h"
#include "game/data/EffectTypes.h"

namespace {

// The event's skill has all that is asked here.
struct CheckSkillData final : TriggerBattleEventExtraUnit {
    bool IsSpecialSkill = false, IsAttackSkill = false, IsSupportSkill = false, IsCheckSkillGroup = false;
    int32_t CheckSkillGroup = 0;
    FIELDS_OF(TriggerBattleEventExtraUnit, IsSpecialSkill, IsAttackSkill, IsSupportSkill, IsCheckSkillGroup,
              CheckSkillGroup)

    bool Process(const SkillContext&, const BattleEvent& event) const override {
        const SkillData* skill = event.Skill;
        return skill && (!IsSpecialSkill || skill->IsSpecialSkill) && (!IsAttackSkill || skill->IsAttackSkill) &&
               (!IsSupportSkill || skill->IsSupportSkill) &&
               (!IsCheckSkillGroup || skill->Group == CheckSkillGroup);
    }
};

struct CoolTimeUnitIsValidTime final : TriggerBattleEventExtraUnit {
    bool Process(const SkillContext& it, const BattleEvent&) const override { return it.Launcher->IsCooledDown(); }
};

// Those of the event who are asked about bear an effect of this kind.
struct OwnerUpkeepEffect final : TriggerBattleEventExtraUnit {
    bool IsCheckEventOwner = false, IsCheckEventTarget = false;
    eSkillEffectType CheckUpkeepEffect = eSkillEffectType::None;
    FIELDS_OF(TriggerBattleEventExtraUnit, IsCheckEventOwner, IsCheckEventTarget, CheckUpkeepEffect)

    bool Process(const SkillContext&, const BattleEvent& event) const override {
        const auto bears = [this](const BattleUnitInfo* unit) {
            return unit && unit->FindUpkeepEffect(CheckUpkeepEffect);
        };
        if (IsCheckEventOwner && !bears(event.Owner)) return false;
        // An event without a target passes only if the owner was asked about too, and the owner
        // has then passed above. With IsCheckEventTarget alone, a missing target refuses.
        return !IsCheckEventTarget || (event.Target ? bears(event.Target) : IsCheckEventOwner);
    }
};

struct OwnerIsMainHero final : TriggerBattleEventExtraUnit {
    bool IsMainHero = false;
    FIELDS_OF(TriggerBattleEventExtraUnit, IsMainHero)

    bool Process(const SkillContext& it, const BattleEvent&) const override {
        // Unset does not mean unasked: with IsMainHero false this passes only while somebody else
        // leads.
        return (it.Owner == it.Battle->HeroInfo.Value()) == IsMainHero;
    }
};

}  // namespace

NameTable<TriggerBattleEventExtraUnit>& TriggerBattleEventExtraUnit::Kinds() {
    using Extra = TriggerBattleEventExtraUnit;
    static NameTable<Extra> kinds{
        Entry<CheckSkillData, Extra>("TriggerBattleEventExtraUnit_CheckSkillData"),
        Entry<CoolTimeUnitIsValidTime, Extra>("TriggerBattleEventExtraUnit_CoolTimeUnitIsValidTime"),
        Entry<OwnerUpkeepEffect, Extra>("TriggerBattleEventExtraUnit_OwnerUpkeepEffect"),
        Entry<OwnerIsMainHero, Extra>("TriggerBattleEventExtraUnit_OwnerIsMainHero"),
    };
    return kinds;
}

void SkillLauncherTriggerBattleEventUnit::Start(const SkillContext& it,
                                                std::function<void(const ::BattleEvent&)> onTrigger,
                                                Scope& scope) const {
    // This unit and the launcher are held by reference, so both have to outlast the scope. The
    // context is read from the launcher at each event, and a busy or paused launcher is turned
    // away before a chance is rolled.
    const auto check = [this, &launcher = *it.Launcher,
                        onTrigger = std::move(onTrigger)](const ::BattleEvent& event) {
        if (launcher.IsIdle() && IsValid(launcher.Context, event)) onTrigger(event);
    };
    it.Battle->When(BattleEvent).Subscribe(check, scope);
}

bool SkillLauncherTriggerBattleEventUnit::IsValid(const SkillContext& it, const ::BattleEvent& event) const {
    for (const auto& extra : ExtraUnits)
        if (!extra->Process(it, event)) return false;
    // An event that the extra values then refuse has still used up a roll, so moving this line can
    // change the run of random draws.
    if (IsUseApplyChance && !CRandom.Chance(ApplyChance)) return false;
    return FitsExtraValues(it, event);
}

bool SkillLauncherTriggerBattleEventUnit::FitsExtraValues(const SkillContext& it,
                                                          const ::BattleEvent& event) const {
    // Reads three values in a row from first: types of the target, owner flags for event.Owner,
    // owner flags for the target. A missing target refuses even when all three are 0.
    const auto areUnitsFit = [&](size_t first) {
        return event.Target && Fits(ExtraValue<eUnitTypeFlag>(first), event.Target) &&
               Fits(ExtraValue<eBattleEventOwnerTypeFlag>(first + 1), event.Owner, it) &&
               Fits(ExtraValue<eBattleEventOwnerTypeFlag>(first + 2), event.Target, it);
    };
    const auto value = ExtraValue<int32_t>(0);
    switch (event.Kind) {
    case eBattleEvent::EmberBomb: return event.Owner == it.Owner;
    case eBattleEvent::AttackSkillFire:
    case eBattleEvent::OnFieldSkillFire: return event.Owner && (value == 0 || event.Owner->Data->Group == value);
    case eBattleEvent::ChangeMainHero:
    case eBattleEvent::ChangeMainHeroByQTE: {
        // A value of 1 looks at who came in; a missing or other value looks at who left. Heroes
        // are compared by group, not by pointer.
        const BattleUnitInfo* hero = value == 1 ? event.Current : event.Old;
        return hero && hero->Data->Group == it.Owner->Data->Group;
    }
    // With [4, 12, 1, 0], 4 is the grade filter, 12 the types of the dead, 1 asks that the skill's
    // owner is the killer, and 0 asks nothing more of the dead.
    case eBattleEvent::Kill: return Fits(ExtraValue<eActorGradeFlag>(0), event.Target) && areUnitsFit(1);
    case eBattleEvent::Damaged:
        return !event.IsSelfDealt() && areUnitsFit(0) && Fits(ExtraValue<eDamageFlag>(3), event.Damage);
    case eBattleEvent::AttackStart: return !event.IsSelfDealt() && areUnitsFit(0);
    default: return true;
    }
}

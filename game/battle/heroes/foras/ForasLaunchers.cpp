#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"

// Foras's ultimate, entrances, grade skill and weapon.
namespace {

// Played where he stands, and on real time to its end.
class ForasSpecialLauncher final : public UltimateLauncher {
    void Strike(const SkillContext& it) override {
        UltimateLauncher::Strike(it);
        MainAnimator->RealTime = true;
    }
};

// Gives its effects only to one whose least magical attack is at most half the greatest, as the battle begins.
class ForasGrade2ScriptLauncher final : public SkillLauncher {
    void StartLauncher(const SkillContext& it) override {
        const Decimal least = it.Owner->GetAbilityValue(eAbilityType::AttackMagicalMin);
        const Decimal greatest = it.Owner->GetAbilityValue(eAbilityType::AttackMagicalMax);
        if (greatest > 0 && least * 2 <= greatest) it.Battle->ApplySkillEffects(it, it.Owner);
    }
};

// As he comes in: one missile on himself.
template <std::derived_from<EventLauncher> Shape>
class ForasEntranceLauncher final : public Shape {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(Shape, MissileUnit, FireUnit)

private:
    void Fire(const SkillContext& it, const BattleEvent&) override {
        FireUnit.ManualFire(it, MissileUnit, {it.Owner});
    }
};

// He has the skill's extra effects from the start, and gets its own at each event.
class ForasWeaponLauncher final : public EventLauncher {
public:
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(EventLauncher, FireUnit)

private:
    void StartLauncher(const SkillContext& it) override {
        it.Battle->ApplyExtraEffects(it, it.Owner);
        EventLauncher::StartLauncher(it);
    }
    void Fire(const SkillContext& it, const BattleEvent&) override { FireUnit.ManualFire(it, {it.Owner}); }
};

}  // namespace

void AddForasLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<ForasSpecialLauncher>("ForasSpecialLauncher"),
        Bare<ForasGrade2ScriptLauncher>("ForasGrade2ScriptLauncher"),
        OnBody<ForasEntranceLauncher<EventLauncher>>("ForasOnFieldLauncher"),
        OnBody<ForasEntranceLauncher<QteLauncher>>("ForasOnField2Launcher"),
        OnBody<ForasWeaponLauncher>("ForasWeaponLauncher"),
    };
    AddLauncherKinds(kinds);
}

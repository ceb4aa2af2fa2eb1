#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/EventLauncher.h"
#include "game/battle/launcher/shapes/TimedDirectLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"

// Rezuzedor's attacks that need no mode of his gun, and the skills of his own weapon.
namespace {

// Its shots begin on their target, and leave the gun to his modes.
class GadgetLauncher : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, MissileUnit2, WeaponAnmUnit, SelectTargetUnit, FireUnit)

protected:
    Ref<MissileBase> Shoot(const SkillContext& it, const BattleTarget& target) const {
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        return FireUnit.ManualFire(it, MissileUnit, {.At = target, .From = target.PositionCenter()});
    }
};

// One shot. When that is over, each of the party gets a second missile and the skill's first extra effect.
class RezuzedorActive4Launcher final : public GadgetLauncher {
public:
    SkillLauncherFireUnit_Position FireUnit2;
    FIELDS_OF(GadgetLauncher, FireUnit2)

    std::optional<float> Cooldown() const override { return {}; }

private:
    eAim Aim(const SkillContext& it) override {
        const BattleTarget first = SelectTargetUnit.GetFirstTarget(it);
        return it.Battle->IsValidBattleTarget(first) ? AimAt(first) : eAim::Wait;
    }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await UntilOverAsync({Shoot(it, AimedAt())}, firing);
        for (const BattleTarget hero : it.Battle->HeroInfos.Copy()) {
            FireUnit2.ManualFire(it, MissileUnit2, {.At = hero, .From = hero.PositionCenter()});
            ApplyFirstExtraEffect(it, {&hero, 1});
        }
    }
};

// A volley, each shot at the first target of its moment, and at last perhaps a missile on himself.
class RezuzedorActive5Launcher final : public GadgetLauncher {
public:
    int32_t FireCount = 1;
    float RepeatDelay = 0;  // after each shot, the last one too
    SkillLauncherFireUnit_Actor FireUnit2;
    FIELDS_OF(GadgetLauncher, FireCount, RepeatDelay, FireUnit2)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        for (int32_t shot = 0; shot < FireCount; shot++) {
            const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
            if (!target) continue;
            Shoot(it, target);
            co_await Delay(RepeatDelay, Clock::Game, firing);
        }
        if (MissileUnit2.HasMissiles()) FireUnit2.ManualFire(it, MissileUnit2, {it.Owner});
    }
};

// --- Of his own weapon ---

class RezuzedorWeaponLauncher final : public TimedDirectLauncher {
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }
};

// One missile where the target of an event stands. The cooldown begins when that is over.
class RezuzedorSpecialWeaponLauncher final : public WithCooldown<EventLauncher> {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(WithCooldown, MissileUnit, FireUnit)

private:
    void OnTrigger(const SkillContext& it, const BattleEvent& event) override {
        if (CoolTimeUnit.IsValidTime() && event.Target)
            Life().Start(FireAsync(it, event.Target->PositionCenter()));
    }

    Task<> FireAsync(SkillContext it, Vec2 point) {
        const Guard launch = BeginLaunch();
        const auto missile = FireUnit.ManualFire(it, MissileUnit, Shot::On(point));
        co_await UntilOverAsync({missile}, Life());
        CoolTimeUnit.Restart(it);
    }
};

}  // namespace

void AddGadgetLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<RezuzedorActive4Launcher>("RezuzedorActive4Launcher"),
        OnBody<RezuzedorActive5Launcher>("RezuzedorActive5Launcher"),
        OnBody<RezuzedorWeaponLauncher>("RezuzedorWeaponLauncher"),
        OnBody<RezuzedorSpecialWeaponLauncher>("RezuzedorSpecialWeaponLauncher"),
    };
    AddLauncherKinds(kinds);
}

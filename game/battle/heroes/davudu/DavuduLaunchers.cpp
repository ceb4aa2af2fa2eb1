#include <algorithm>
#include <cmath>

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/RemoveEffects.h"
#include "game/battle/launcher/shapes/BowLauncher.h"
#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/LateUltimateLauncher.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/TimedDirectLauncher.h"

// Davudu's arrows, his entrances, what his grades add, and his ultimate.
namespace {

// --- Attacks ---

// An arrow does nothing itself: where it has reached somebody, a second missile brings the effects.
class ArrowOfArmorbreakLauncher final : public BowLauncher {
public:
    SkillLauncherMissileUnit MissileUnit3;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    SkillLauncherFireUnit_Position FireUnit2;
    FIELDS_OF(BowLauncher, MissileUnit3, FireCount, FireUnit, FireUnit2)

private:
    void Shoot(const SkillContext& it, Vec2 from, Vec2 way) override {
        const auto followUp = [self = Ref(*this)](const SkillContext& it, MissileBase* arrow, auto hit) {
            if (!self || !arrow || hit.empty()) return;
            const Vec2 place = arrow->Position();
            self->FireUnit2.ManualFire(it, self->MissileUnit3, Shot::On(place));
        };
        FireUnit.ManualFire(it, MissileUnit,
                            {.From = from, .Direction = way, .Count = FireCount, .Hook = followUp});
    }
};

// One missile, onto a point that is always equally far from the bow.
class SiegeFireLauncher final : public BowLauncher {
public:
    float Distance = 3;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(BowLauncher, Distance, FireUnit)

private:
    void Shoot(const SkillContext& it, Vec2 from, Vec2 way) override {
        FireUnit.ManualFire(it, MissileUnit, {.At = BattleTarget::At(from + way * Distance), .From = from});
    }
};

// Sets a missile down on the first target: the second kind while Davudu leads.
class DavuduActive4Launcher final : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit TargetUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;
    SkillLauncherFireUnit_Position FireUnit, FireUnit2;
    FIELDS_OF(TimedLauncher, TargetUnit, WeaponAnmUnit, MissileUnit, MissileUnit2, FireUnit, FireUnit2)

    std::optional<float> Cooldown() const override { return {}; }

private:
    // The battle is not to hear of this skill, so all happens here and it never counts as launched.
    eAim Aim(const SkillContext& it) override {
        const BattleTarget target = TargetUnit.GetFirstTarget(it);
        if (!target) return eAim::Wait;
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        const Shot shot{.At = target, .From = target.Position()};
        if (it.Battle->HeroInfo.Value() == it.Owner)
            FireUnit2.ManualFire(it, MissileUnit2, shot);
        else
            FireUnit.ManualFire(it, MissileUnit, shot);
        return eAim::Skip;
    }
    Task<> FireAsync(SkillContext, Scope&) override { co_return; }
};

// A missile on himself.
class DavuduExtinctionLauncher final : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.ManualFire(it, MissileUnit, {it.Owner});
        co_return;
    }
};

// --- Entrances ---

// One missile, where its fire unit says.
template <std::derived_from<EventLauncher> Shape>
class RustleLauncher final : public Shape {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(Shape, MissileUnit, FireUnit)

private:
    void Fire(const SkillContext& it, const BattleEvent&) override { FireUnit.Fire(it, MissileUnit); }
};

// --- Grades ---

// Acts only while he leads, and first a whole period after he has come in.
class DavuduGrade2Launcher final : public TimedDirectLauncher {
    void StartLauncher(const SkillContext& it) override {
        const auto follow = [this](bool isOnField) {
            if (!isOnField) return StopTimer();
            CoolTimeUnit.Restart(Context);
            StartTimer();
        };
        if (it.Owner->AsHero()) FollowOnOffField(it, follow, Life());
    }
};

// For as long as he leads.
class DavuduGrade4Launcher final : public DirectLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void StartLauncher(const SkillContext& it) override {
        const auto follow = [this](bool isOnField) {
            if (isOnField) return Renew();
            RemoveUpkeepEffects(Context, SelectTargetUnit.GetTargets(Context));
        };
        if (it.Owner->AsHero()) FollowOnOffField(it, follow, Life());
        RenewWhenSomebodyJoins();
    }
};

// Has no trigger: the ultimate fires it as it ends.
class DavuduGrade5Launcher final : public DirectLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
};

// --- The ultimate ---

// Strikes when its clip is over. A barrage follows in the running battle, each shot on whoever is the second
// selector's first target by then; after it the skill's lasting effects go.
class DavuduSpecialLauncher final : public LateUltimateLauncher {
public:
    float Duration = 0, Missile2FireDelay = 1;  // of the barrage, and between its shots
    SkillLauncherMissileUnit MissileUnit2;
    SkillLauncherSelectTargetUnit SelectTargetUnit2;
    SkillLauncherFireUnit_Position FireUnit2;
    FIELDS_OF(LateUltimateLauncher, Duration, Missile2FireDelay, MissileUnit2, SelectTargetUnit2, FireUnit2)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await LateUltimateLauncher::FireAsync(it, firing);
        co_await BarrageAsync(it, firing);
    }

    Task<> BarrageAsync(SkillContext it, Scope& firing) {
        constexpr float leastDelay = 0.02f;
        const float delay = std::max(Missile2FireDelay, leastDelay);
        for (float left = std::ceil(Duration / delay); left > 0; left--) {
            if (const BattleTarget target = SelectTargetUnit2.GetFirstTarget(it)) {
                const Vec2 place = target.PositionCenter();
                FireUnit2.ManualFire(it, MissileUnit2, Shot::On(place));
            }
            co_await Delay(delay, Clock::Game, firing);
        }
    }

    void ReleaseFire(const SkillContext& it) override {
        LateUltimateLauncher::ReleaseFire(it);
        for (SkillLauncher* launcher : it.Owner->Launchers())
            if (auto* grade5 = dynamic_cast<DavuduGrade5Launcher*>(launcher)) {
                grade5->ReleaseFire();
                grade5->Fire();
            }
    }
};

}  // namespace

void AddDavuduLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<ArrowLauncher>("ArrowOfDestroydemonLauncher"),
        OnBody<ArrowOfArmorbreakLauncher>("ArrowOfArmorbreakLauncher"),
        OnBody<SiegeFireLauncher>("SiegeFireLauncher"),
        OnBody<DavuduActive4Launcher>("DavuduActive4Launcher"),
        OnBody<DavuduExtinctionLauncher>("DavuduExtinctionLauncher"),
        OnBody<RustleLauncher<EventLauncher>>("DavuduOnFieldLauncher"),
        OnBody<RustleLauncher<QteLauncher>>("DavuduOnField2Launcher"),
        OnBody<DavuduGrade2Launcher>("DavuduGrade2Launcher"),
        OnBody<DavuduGrade4Launcher>("DavuduGrade4Launcher"),
        OnBody<DavuduGrade5Launcher>("DavuduGrade5Launcher"),
        OnBody<DavuduSpecialLauncher>("DavuduSpecialLauncher"),
    };
    AddLauncherKinds(kinds);
}

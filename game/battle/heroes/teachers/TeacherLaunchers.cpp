#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// What teachers do once they have joined a battle. Each acts on its cooldown alone, from its own unit.
namespace {

// Waits until there is a target, and shoots at that.
class TeacherShotLauncher : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, SelectTargetUnit, FireUnit)

protected:
    eAim Aim(const SkillContext& it) override { return AimAt(SelectTargetUnit.GetFirstTarget(it)); }
    void Shoot(const SkillContext& it, const BattleTarget& at, Vec2 from) const {
        FireUnit.ManualFire(it, MissileUnit, {.At = at, .From = from});
    }
    // Each at a target of its own, with one sound for all.
    void ShootEach(const SkillContext& it, const SkillLauncherMissileUnit& source, int32_t count,
                   const std::function<Vec2()>& from) const {
        for (int32_t i = 0; i < count; i++)
            if (const BattleTarget target = SelectTargetUnit.GetFirstTarget(it))
                FireUnit.ManualFire(it, source, {.At = target, .From = from(), .IsPlaySfx = i == 0});
    }
};

// Something rises where the target stands.
class TeacherGroundLauncher : public TeacherShotLauncher {
    Task<> FireAsync(SkillContext it, Scope&) override {
        Shoot(it, AimedAt(), AimedAt().Position());
        co_return;
    }
};

// Something strikes the target's middle. Without one the turn is lost.
class TeacherLashaLauncher final : public TeacherShotLauncher {
    eAim Aim(const SkillContext& it) override {
        return it.Owner->AsHero() ? AimAt(SelectTargetUnit.GetFirstTarget(it), eAim::Skip) : eAim::Wait;
    }
    Task<> FireAsync(SkillContext it, Scope&) override {
        Shoot(it, AimedAt(), AimedAt().PositionCenter());
        co_return;
    }
};

// Something flies to the target.
class TeacherPuppetLauncher : public TeacherShotLauncher {
public:
    SkillLauncherFireStartPositionUnit FireStartPositionUnit;
    FIELDS_OF(TeacherShotLauncher, FireStartPositionUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        Shoot(it, AimedAt(), FireStartPositionUnit.GetStartPosition(it));
        co_return;
    }
};

// Several fly to where an enemy is now.
class TeacherDozezazoLauncher final : public TeacherPuppetLauncher {
public:
    int32_t FireCount = 1;
    FIELDS_OF(TeacherPuppetLauncher, FireCount)

private:
    eAim Aim(const SkillContext& it) override {
        const bool hasEnemy = it.Battle->IsValidBattleTarget(SelectTargetUnit.GetFirstTarget(it));
        return hasEnemy ? TeacherPuppetLauncher::Aim(it) : eAim::Wait;
    }
    Task<> FireAsync(SkillContext it, Scope&) override {
        const Vec2 from = FireStartPositionUnit.GetStartPosition(it);
        const BattleTarget point = BattleTarget::At(AimedAt().PositionCenter());
        for (int32_t i = 0; i < FireCount; i++) Shoot(it, point, from);
        co_return;
    }
};

// Several fly, each its own way; on time, whether or not there is anybody.
class TeacherLuKerdaLauncher final : public TeacherPuppetLauncher {
public:
    int32_t FireCount = 1;
    FIELDS_OF(TeacherPuppetLauncher, FireCount)

private:
    eAim Aim(const SkillContext& it) override { return it.Battle->IsReal() ? eAim::Fire : eAim::Wait; }
    Task<> FireAsync(SkillContext it, Scope&) override {
        ShootEach(it, MissileUnit, FireCount, [&] { return FireStartPositionUnit.GetStartPosition(it); });
        co_return;
    }
};

// A bag first. When that would hit, the shots come out of it.
class TeacherShuviLauncher final : public TeacherShotLauncher {
public:
    SkillLauncherMissileUnit MissileUnit2;
    int32_t FireCount = 1;
    FIELDS_OF(TeacherShotLauncher, MissileUnit2, FireCount)

private:
    eAim Aim(const SkillContext& it) override {
        _bag = MissileUnit.TryGetMissile(it, {});
        return _bag ? eAim::Fire : eAim::Wait;
    }
    Task<> FireAsync(SkillContext, Scope& firing) override {
        const auto open = [this](const SkillContext& it) {
            const Vec2 bag = it.Owner->GetExtraPosition("CookieBag");
            ShootEach(it, MissileUnit2, FireCount, [bag] { return bag; });
        };
        return ThrowBagAsync(_bag, open, firing);
    }

    Ref<MissileBase> _bag;
};

// All targets at once, with nothing that flies.
class TeacherVioletLauncher final : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(TimedLauncher, SelectTargetUnit, FireUnit)

private:
    eAim Aim(const SkillContext& it) override {
        _targets = SelectTargetUnit.GetTargets(it);
        return _targets.empty() ? eAim::Wait : eAim::Fire;
    }
    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.ManualFire(it, _targets);
        co_return;
    }

    TargetList _targets;
};

}  // namespace

void AddTeacherLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<TeacherDozezazoLauncher>("TeacherDozezazoLauncher"),
        OnBody<TeacherGroundLauncher>("TeacherEzeldaLauncher"),
        OnBody<TeacherLashaLauncher>("TeacherLashaLauncher"),
        OnBody<TeacherLuKerdaLauncher>("TeacherLuKerdaLauncher"),
        OnBody<TeacherGroundLauncher>("TeacherLyliathLauncher"),
        OnBody<TeacherPuppetLauncher>("TeacherPuppetLauncher"),
        OnBody<TeacherShuviLauncher>("TeacherShuviLauncher"),
        OnBody<TeacherVioletLauncher>("TeacherVioletLauncher"),
    };
    AddLauncherKinds(kinds);
}

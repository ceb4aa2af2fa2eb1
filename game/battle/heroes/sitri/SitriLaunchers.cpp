#include <algorithm>

#include "engine/base/math/Random.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/SelectingLauncher.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"
#include "game/core/CRandom.h"

// Sitri's flames and embers, her understudy, her entrances and her ultimate.
namespace {

// --- On a cooldown ---

// Shots from wherever she stands by then, all at one point: that next to her on the way to the first target.
class BurningHandsLauncher : public TimedLauncher {
public:
    int32_t FireCount = 1;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, FireCount, MissileUnit, SelectTargetUnit, FireUnit)

private:
    virtual float DelayAfterShot() const { return 0; }

    Task<> FireAsync(SkillContext it, Scope& firing) final {
        const Vec2 aim = it.Owner->PositionCenter() + SelectTargetUnit.GetFirstTargetDir(it, *it.Owner);
        for (int32_t shot = 0; shot < FireCount; shot++) {
            FireUnit.ManualFire(it, MissileUnit,
                                {.At = BattleTarget::At(aim), .From = it.Owner->PositionCenter()});
            if (DelayAfterShot() > 0) co_await Delay(DelayAfterShot(), Clock::Game, firing);
        }
    }
};

// The same, one after the other.
class BlazeWheelLauncher final : public BurningHandsLauncher {
public:
    float FireDelay = 0;
    FIELDS_OF(BurningHandsLauncher, FireDelay)

private:
    float DelayAfterShot() const override { return FireDelay; }
};

// Waits for a target, then waves the weapon and fires in the same moment.
class FlourishLauncher : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit TargetUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    SkillLauncherMissileUnit MissileUnit;
    FIELDS_OF(TimedLauncher, TargetUnit, WeaponAnmUnit, MissileUnit)

private:
    virtual void Fire(const SkillContext& it, const BattleTarget& target) const = 0;

    eAim Aim(const SkillContext& it) final { return AimAt(TargetUnit.GetFirstTarget(it)); }
    Task<> FireAsync(SkillContext it, Scope&) final {
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        co_return Fire(it, AimedAt());
    }
};

// Where its fire unit says, wherever the target is.
class SitriActive1Launcher final : public FlourishLauncher {
public:
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(FlourishLauncher, FireUnit)

private:
    void Fire(const SkillContext& it, const BattleTarget&) const override { FireUnit.Fire(it, MissileUnit); }
};

// From her feet towards those of the target.
class SitriActive3Launcher final : public FlourishLauncher {
public:
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(FlourishLauncher, FireUnit)

    std::optional<float> Cooldown() const override { return {}; }

private:
    void Fire(const SkillContext& it, const BattleTarget& target) const override {
        const Vec2 from = it.Owner->Position(), way = (target.Position() - from).Normalized();
        FireUnit.ManualFire(it, MissileUnit,
                            {.From = from, .Direction = way, .SetType = eMissileSetType::Direction});
    }
};

// Of all whom its missile reaches, only so many get the effects, by chance.
class SitriEmberLauncher final : public TimedLauncher {
public:
    int32_t LimitCount = 0;  // 0 or less: all
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, LimitCount, MissileUnit, FireUnit)

private:
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }
    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.Fire(it, MissileUnit, [limit = LimitCount](const SkillContext& it, MissileBase*, auto hit) {
            Scatter(it, hit, limit);
        });
        co_return;
    }

    // A hero who wastes none goes round those drawn again, until the limit is used up.
    static void Scatter(const SkillContext& it, std::span<const BattleTarget> hit, int32_t limit) {
        UnitList reached;
        for (const BattleTarget& target : hit)
            if (target.Unit()) reached.push_back(target.Unit());
        if (reached.empty()) return;
        const UnitList drawn = Thinned(reached, limit > 0 ? limit : -1);
        const bool wastesNone = limit > 0 && it.Owner->AsHero()->IsMERApplySkillEffectFullTargetCount;
        for (size_t i = 0; i < (wastesNone ? size_t(limit) : drawn.size()); i++)
            it.Battle->ApplySkillEffects(it, drawn[i % drawn.size()]);
    }
};

// Keeps one summoned hero on the field: the cooldown begins when that is gone, or has failed to come.
class SitriSpecialWeaponLauncher final : public TimedLauncher {
public:
    std::optional<float> Cooldown() const override { return {}; }

private:
    static constexpr double LongestEntrance = 1;  // real seconds, as the entrance takes

    bool HasSummon() const {
        return std::ranges::any_of(Context.Battle->HeroSummonInfos, [this](BattleUnitInfo* unit) {
            return unit->AsHero() && unit->AsHero()->MasterSkillData == Context.Skill;
        });
    }
    // Behind her, or before her where a wall leaves no room for that.
    static Vec2 PlaceBeside(const SkillContext& it) {
        const Vec2 owner = it.Owner->Position(), step{it.Owner->IsLeftDirection ? 1.2f : -1.2f, 0};
        return it.Battle->IsMapInsidePos(owner + step) ? owner + step : owner - step;
    }
    eAim Aim(const SkillContext&) override { return HasSummon() ? eAim::Wait : eAim::Fire; }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        it.Battle->ApplySkillEffects(it, BattleTarget::At(PlaceBeside(it), it.Owner));
        const double latest = FrameLoop::Current().Now(Clock::Real) + LongestEntrance;
        co_await Until([&] { return HasSummon() || HasCome(latest, Clock::Real); }, firing);
        co_await Until([this] { return !HasSummon(); }, firing);
    }
};

// --- On events ---

// She offers to take over, by chance, when the leader has killed somebody.
class SitriOnfield2Launcher final : public SelectingEntranceLauncher<EventQteLauncher> {
public:
    float QTETriggerValue = 1;
    FIELDS_OF(SelectingEntranceLauncher, QTETriggerValue)

private:
    bool IsValidQTE(const SkillContext& it, const BattleEvent& event) override {
        return event.Kind == eBattleEvent::Kill && event.Owner && event.Owner == it.Battle->HeroInfo.Value() &&
               CRandom.Chance(QTETriggerValue);
    }
};

// --- The ultimate ---

// Played in the middle of the view. Each event that means nothing else selects anew and hits twice; the end of the
// clip hits the last of those once more.
class SitriSpecialLauncher final : public UltimateLauncher {
    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        _targets.clear();
        MoveToCamera(it);
        co_await UltimateLauncher::PlayAsync(it, firing);
        ApplyAfterEffects(it);
    }
    void Hear(const SkillContext& it, const std::string& event) override {
        if (IsCue(event)) return CutInLauncher::Hear(it, event);
        if (event == "SHAKE") return it.Battle->ShakeCamera(0.3f, 7, 5);
        Strike(it);
    }
    void Strike(const SkillContext& it) override {
        Unfreeze();
        _targets = SelectTargetUnit.GetTargets(it);
        FireUnit.ManualFire(it, MissileUnit, _targets);
        ApplyAfterEffects(it);
    }
    void ApplyAfterEffects(const SkillContext& it) {
        PlayAfterEffect();
        FireUnit.ManualFire(it, MissileUnit, _targets);
    }

    TargetList _targets;
};

}  // namespace

void AddSitriLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BurningHandsLauncher>("BurningHandsLauncher"),
        OnBody<BlazeWheelLauncher>("BlazeWheelLauncher"),
        OnBody<SitriActive1Launcher>("SitriActive1Launcher"),
        OnBody<SitriActive1Launcher>("SitriActive2Launcher"),
        OnBody<SitriActive3Launcher>("SitriActive3Launcher"),
        OnBody<SitriEmberLauncher>("SitriEmberLauncher"),
        OnBody<SitriSpecialWeaponLauncher>("SitriSpecialWeaponLauncher"),
        OnBody<SelectingLauncher<EventLauncher>>("SitriGrade3Launcher"),
        OnBody<SelectingLauncher<EventLauncher>>("SitriUniqueSupportLauncher"),
        OnBody<SelectingEntranceLauncher<EventLauncher>>("SitriOnfieldLauncher"),
        OnBody<SitriOnfield2Launcher>("SitriOnfield2Launcher"),
        InWorld<SitriSpecialLauncher>("SitriSpecialLauncher"),
    };
    AddLauncherKinds(kinds);
}

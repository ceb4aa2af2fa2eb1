#include <algorithm>
#include <utility>

#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/shapes/BowLauncher.h"
#include "game/battle/launcher/shapes/EventLauncher.h"
#include "game/battle/launcher/shapes/TimedDirectLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"
#include "game/battle/view/weapons/WeaponControls.h"

// Leraje's arrows, her stacks, the skills of her own bow, and her ultimate. Her other skills are trees.
namespace {

// --- Attacks ---

// An arrow does nothing itself: where it would hit, also nobody, a second missile brings the effects.
class LerajeActive2Launcher final : public ArrowLauncher {
public:
    SkillLauncherMissileUnit MissileUnit2;
    SkillLauncherFireUnit_Position FireUnit2;
    FIELDS_OF(ArrowLauncher, MissileUnit2, FireUnit2)

private:
    void Shoot(const SkillContext& it, Vec2 from, Vec2 way) override {
        ShootArrows(it, from, way, [self = Ref(*this)](const SkillContext& it, MissileBase* arrow, auto) {
            if (self && arrow) self->FollowUp(it, arrow->Position());
        });
    }
    void FollowUp(const SkillContext& it, Vec2 place) const {
        const bool isFromOwner = MissileUnit2.MissileStartPositionType == eMissileStartPositionType::Owner;
        FireUnit2.ManualFire(it, MissileUnit2,
                             {.At = BattleTarget::At(place), .From = isFromOwner ? it.Owner->Position() : place});
    }
};

// The bow is held, and the cooldown waits, until the last arrow is gone, whatever the clip does.
class LerajeActive3Launcher final : public ArrowLauncher {
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const Vec2 way = SelectTargetUnit.GetFirstTargetDir(it, *it.Owner);
        const Ref bow = it.Owner->GetExtraControlView<DavuduWeaponController>();
        if (!bow) co_return;
        bow->PlayWeaponAnimation(AngleOf(way));
        const Guard aimed([bow] {
            if (bow) bow->SetRotate();
        });
        Life().Start(SkillLauncherWeaponAnmUnit::PlayAsync(it, WeaponAnmUnit.AnimationName, {}, Life()));
        co_await UntilOverAsync(ShootArrows(it, it.Owner->GetWeaponExtraPosition("Fire"), way), firing);
    }
};

// --- Grades. A stack is any lasting effect of the skill's group on her ---

bool IsStack(const SkillContext& it, const UpkeepEffect& effect) {
    return effect.Context.Skill && effect.Context.Skill->Group == it.Skill->Group;
}

void AddStack(const SkillContext& it, int32_t allowNestingDepth) {
    const auto isStack = [&](const auto& effect) { return IsStack(it, *effect); };
    if (std::ranges::count_if(it.Owner->UpkeepEffects(), isStack) < allowNestingDepth)
        it.Battle->ApplySkillEffects(it, it.Owner);
}

// With each period she gains a stack while she leads, and else loses one. A change, and the end of a pause, begin
// the period anew.
class LerajeGrade2ScriptLauncher final : public SkillLauncher {
    static constexpr double PeriodTime = 10;
    static constexpr int32_t AllowNestingDepth = 10;

    void StartLauncher(const SkillContext& it) override {
        const auto follow = [this](bool isOnField) {
            _isOnField = isOnField;
            BeginPeriod();
        };
        FollowOnOffField(it, follow, Life());
    }
    void RestartLauncher(const SkillContext&) override { BeginPeriod(); }

    void BeginPeriod() {
        Every(PeriodTime, Clock::Game, [this](int) { Step(Context); }, _periods.Renew(Life()));
    }
    void Step(const SkillContext& it) const {
        if (IsStopLauncher()) return;
        if (_isOnField) return AddStack(it, AllowNestingDepth);
        bool isFirst = true;
        it.Owner->RemoveUpkeepEffects(
            [&](const UpkeepEffect& effect) { return IsStack(it, effect) && std::exchange(isFirst, false); });
    }

    bool _isOnField = false;
    ScopeSlot _periods;
};

// A stack for each ultimate of somebody else. They run out by themselves.
class LerajeGrade4ScriptLauncher final : public EventLauncher {
    static constexpr int32_t AllowNestingDepth = 2;

    void Setup(const SkillContext&) override {
        TriggerBattleEventUnit.BattleEvent = eBattleEvent::UseSpecialSkill;
    }
    void OnTrigger(const SkillContext& it, const BattleEvent& event) override {
        if (event.Owner && event.Owner != it.Owner) AddStack(it, AllowNestingDepth);
    }
};

// --- Her own bow ---

// Each event has its own shot at its target, a little later. The battle hears of none.
class LerajeWeaponActiveLauncher final : public EventLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    float FireDelayTime = 0;
    FIELDS_OF(EventLauncher, MissileUnit, FireUnit, FireDelayTime)

private:
    void OnTrigger(const SkillContext&, const BattleEvent& event) override {
        const auto fire = [this, target = event.Target] {
            if (!target->IsDisposed()) FireUnit.ManualFire(Context, MissileUnit, {target});
        };
        if (event.Target) After(FireDelayTime, Clock::Game, fire, Life());
    }
};

// Its effects go straight onto those selected.
class LerajeWeaponLauncher final : public TimedDirectLauncher {
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }
};

// --- The ultimate ---

// Played where she stands. The battle stands to the end of the clip: each event with "ATTACK" in it hits
// meanwhile, and the end once more.
class LerajeSpecialLauncher final : public UltimateLauncher {
    static constexpr int32_t GradeOfExtraEffect = 5;

    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        if (it.Owner->Data->Level >= GradeOfExtraEffect) ApplyFirstExtraEffect(it, TargetList{it.Owner});
        co_await UltimateLauncher::PlayAsync(it, firing);
        Strike(it);
    }
    void Hear(const SkillContext& it, const std::string& event) override {
        if (IsCue(event) || !event.contains("ATTACK")) return UltimateLauncher::Hear(it, event);
        FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
    }
};

}  // namespace

void AddLerajeLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<LerajeActive2Launcher>("LerajeActive2Launcher"),
        OnBody<LerajeActive3Launcher>("LerajeActive3Launcher"),
        Bare<LerajeGrade2ScriptLauncher>("LerajeGrade2ScriptLauncher"),
        Bare<LerajeGrade4ScriptLauncher>("LerajeGrade4ScriptLauncher"),
        OnBody<LerajeWeaponActiveLauncher>("LerajeWeaponActiveLauncher"),
        OnBody<LerajeWeaponLauncher>("LerajeWeaponLauncher"),
        OnBody<LerajeSpecialLauncher>("LerajeSpecialLauncher"),
    };
    AddLauncherKinds(kinds);
}

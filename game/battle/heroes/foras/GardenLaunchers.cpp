/*
 * Supplies four attack launchers and one missile, and registers them under their class names. The
 * launchers share one course: FireAsync settles where to shoot, then hands a missile unit and a
 * shot description to a fire unit's ManualFire. A missile can reach back in two ways: the first
 * launcher passes a hook that fires a second missile, and the turret missile looks up the launcher
 * it came from and copies its timing. The companion launcher also moves itself each frame, except
 * while it is firing.
 */
#include "engine/animation/Motions.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Tween.h"
#include "engine/base/Log.h"
#include "engine/base/math/Directions.h"
#include "engine/world/ParticlePlayer.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/battle/missile/steps/MissileExpress.h"
#include "game/core/CRandom.h"

// Foras's timed attacks.
namespace {

// None of his attacks shows its cooldown.
class GardenLauncher : public TimedLauncher {
public:
    int32_t FireCount = 1;
    SkillLauncherMissileUnit MissileUnit;
    FIELDS_OF(TimedLauncher, FireCount, MissileUnit)

    std::optional<float> Cooldown() const final { return {}; }
};

// Shots that do no harm themselves: where one lands on somebody, a second missile does. From grade 4 on the skill
// is at times ready again almost at once.
class ForasActive1Launcher final : public GardenLauncher {
public:
    float ResetCoolTimeChance = 0.25f;
    float ResetCoolTime = 3;          // seconds from one short cooldown to the next chance
    float ResetCoolTimeDelay = 0.5f;  // the short cooldown
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherMissileUnit MissileUnit2, MissileUnit3;  // the third shows a short cooldown on him
    SkillLauncherFireUnit_Position FireUnit, FireUnit2;
    SkillLauncherFireUnit_Actor FireUnit3;
    FIELDS_OF(GardenLauncher, ResetCoolTimeChance, ResetCoolTime, ResetCoolTimeDelay, SelectTargetUnit, FireUnit,
              MissileUnit2, FireUnit2, MissileUnit3, FireUnit3)

private:
    static constexpr int32_t LuckyGrade = 4;

    Task<> FireAsync(SkillContext it, Scope&) override {
        // The hook may run after FireAsync has ended, so it holds a Ref to the launcher and gives
        // up if that is gone. A landing that hits nobody brings no second missile.
        const auto land = [self = Ref(*this)](const SkillContext& it, MissileBase* missile, auto hit) {
            if (!self || hit.empty()) return;
            const Vec2 point = missile ? missile->Position() : hit.front().Position();
            self->FireUnit2.ManualFire(it, self->MissileUnit2, Shot::On(point));
        };
        for (int32_t shot = 0; shot < FireCount; shot++) {
            const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
            if (!target) continue;
            // One unit short of the target on the owner's side: with him at (0, 0) and the target
            // at (4, 0) the way is (1, 0), and the missile starts at (3, 0).
            const Vec2 from = target.Position() - (target.Position() - it.Owner->Position()).Normalized();
            FireUnit.ManualFire(it, MissileUnit, {.At = target, .From = from, .Hook = land});
        }
        co_return;
    }

    void ReleaseFire(const SkillContext& it) override {
        const bool mayTry = it.Owner->Data->Level >= LuckyGrade && HasCome(_validResetCoolTime, Clock::Game);
        if (!mayTry || !CRandom.Chance(ResetCoolTimeChance)) return CoolTimeUnit.Restart(it);
        // Only a won roll moves this time. Won at 20 s with ResetCoolTime 3, it becomes 23, and
        // until then each release restarts the normal cooldown; after a lost roll the very next
        // release may try again.
        _validResetCoolTime = FrameLoop::Current().Now(Clock::Game) + ResetCoolTime;
        if (MissileUnit3.HasMissiles()) FireUnit3.ManualFire(it, MissileUnit3, {it.Owner});
        CoolTimeUnit.SetTime(ResetCoolTimeDelay);
    }

    double _validResetCoolTime = 0;
};

// --- Turrets ---

// How a turret works. The launcher has it, so that one missile serves all battle levels.
struct TurretTiming {
    float MissileDueTime = 0;  // seconds before the first burst
    int32_t MissilePeriodAttackCount = 5;
    float MissileUpkeepTime = 0.25f, MissileDelayTime = 1.5f;  // of a burst, and after it
    int32_t MissileCycle = 2;
};

// Drops each turret on an enemy.
class ForasActive2Launcher final : public GardenLauncher, public TurretTiming {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(GardenLauncher, SelectTargetUnit, FireUnit, MissileDueTime, MissilePeriodAttackCount,
              MissileUpkeepTime, MissileDelayTime, MissileCycle)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        for (int32_t shot = 0; shot < FireCount; shot++)
            if (const BattleTarget target = SelectTargetUnit.GetFirstTarget(it))
                FireUnit.ManualFire(it, MissileUnit, {.At = target, .From = target.PositionCenter()});
        co_return;
    }
};

// Grows, and before each burst turns to the enemy nearest to its owner. Its reactors make hits of the event
// "Attack".
class ForasActive2Missile final : public MissileExpress {
public:
    Ref<SceneObject> Body;  // what turns; it points to +x
    std::vector<Ref<ParticlePlayer>> Particles;
    std::string Sfx;
    float AppearTweenDuration = 0.3f, DisappearTweenDuration = 0.3f;
    FIELDS_OF(MissileExpress, Body, Particles, Sfx, AppearTweenDuration, DisappearTweenDuration)

private:
    static constexpr float TurnTime = 0.1f;

    // The launcher is checked before the base class does anything: fired by another kind, the
    // missile logs an error and releases itself, since it would have no timing to work by.
    void WhenPlaced() override {
        const auto* launcher = dynamic_cast<const ForasActive2Launcher*>(Context.Launcher.Get());
        if (!launcher) {
            LogError(Object().Name() + " can only be the missile of a ForasActive2Launcher");
            return Release();
        }
        IsAllowZeroExecute = true;
        MissileExpress::WhenPlaced();
        // PlayAsync takes a TurretTiming by value, so just that part of the launcher is copied and
        // the running task no longer needs the launcher.
        Life().Start(PlayAsync(*launcher));
    }

    // The whole life of the turret, ending in its release. With the defaults and an enemy to turn
    // to it takes 0.3 + 2 * (0.1 + 0.25 + 1.5) + 0.3 = 4.3 seconds; the pause also follows the
    // last burst.
    Task<> PlayAsync(TurretTiming timing) {
        co_await ScaleAsync(0, 1, AppearTweenDuration);
        co_await Delay(timing.MissileDueTime, Clock::Game, Life());
        for (int32_t cycle = 0; cycle < timing.MissileCycle; cycle++) {
            co_await TurnAsync();
            co_await AttackAsync(timing);
            co_await Delay(timing.MissileDelayTime, Clock::Game, Life());
        }
        co_await ScaleAsync(1, 0, DisappearTweenDuration);
        Release();
    }

    // With no time given it returns at once and leaves the scale as it is, so a turret without an
    // appear tween does not begin at 0.
    Task<> ScaleAsync(float from, float to, float seconds) {
        if (seconds <= 0) co_return;
        Object().SetLocalScale({from, from, 1});
        co_await TweenTo(ScaleOf(Object()), Vec3{to, to, 1}, seconds).Play(Clock::Game, Life());
    }

    void Check(MissileCheck& check) const override { check.Tells("Attack"); }

    Task<> TurnAsync() {
        const BattleUnitInfo* enemy =
            Context.Battle->GetNearestTarget(*Context.Owner, std::numeric_limits<float>::max());
        if (!enemy || !Body) co_return;
        // Measured from the turret, though the enemy was chosen by its distance to the owner. It
        // is read once, so an enemy that moves during the burst is not followed.
        const Vec3 euler{0, 0, AngleOf(enemy->PositionCenter() - Position())};
        co_await Turn(RotationOf(*Body), euler, TurnTime, eTurn::Shortest).Play(Clock::Game, Life());
    }

    Task<> AttackAsync(TurretTiming timing) {
        PlaySfx(Context, Sfx);
        for (const auto& particles : Particles) {
            // The duration is changed between stopping and playing again, so each burst starts its
            // particles afresh with the launcher's time.
            particles->StopEmitting(ParticlePlayer::Reach::Alone);
            particles->Emitter.Duration = timing.MissileUpkeepTime;
            particles->Play();
        }
        // Each attack comes before its wait: five in 0.25 s fall at 0, 0.05, 0.1, 0.15 and 0.2,
        // and the burst ends at 0.25. A count of 0 skips the loop, and with it the division.
        for (int32_t attack = 0; attack < timing.MissilePeriodAttackCount; attack++) {
            ProcessEvent("Attack");
            co_await Delay(timing.MissileUpkeepTime / float(timing.MissilePeriodAttackCount), Clock::Game, Life());
        }
    }
};

// --- The companion ---

// A figure that trails him, and stands still while it throws a salvo at the ground ahead of him.
class ForasActive3Launcher final : public GardenLauncher {
public:
    Ref<Animator> Follower;  // it faces right
    std::string SkillAnmName = "Skill";
    Ref<SceneObject> FollowerFirePosition;
    std::string ExtraPositionName;  // his point that it follows
    SkillLauncherFireUnit_Position FireUnit;
    float MissileDestDistance = 0, MissileDestRandom = 0;
    float FireDelay = 0;
    float FollowDuration = 0.3f;
    eEase FollowEase = eEase::Linear;
    FIELDS_OF(GardenLauncher, Follower, SkillAnmName, FollowerFirePosition, ExtraPositionName, FireUnit,
              MissileDestDistance, MissileDestRandom, FireDelay, FollowDuration, FollowEase)

private:
    static constexpr float StartScatter = 1;

    void Setup(const SkillContext&) override { Follower->Object().SetActive(false); }
    void StartLauncher(const SkillContext& it) override {
        GardenLauncher::StartLauncher(it);
        // Placed on the point straight away, so that it does not glide there from elsewhere when
        // it appears.
        Object().SetPosition(it.Owner->GetExtraPosition(ExtraPositionName));
        Follower->Object().SetActive(true);
        EachFrame(Phase::LateUpdate, [this] { FollowOwner(); }, Life());
    }

    // Each frame is the beginning of a move that would take FollowDuration.
    void FollowOwner() {
        if (IsLaunching()) return;
        Face(Context.Owner->Position());
        const auto seconds = float(FrameLoop::Current().Delta(Clock::Game));
        // The share of the remaining way to cover in this frame. Linear, with 0.03 s of 0.3, it is
        // 0.1: 2 units away becomes 1.8, then 1.62. A frame as long as FollowDuration, or a
        // duration of 0, gives 1 and puts the figure on the point without dividing.
        const float share = seconds < FollowDuration ? float(Eased(FollowEase, seconds / FollowDuration)) : 1;
        const Vec2 place = Object().Position().XY();
        Object().SetPosition(place + (Context.Owner->GetExtraPosition(ExtraPositionName) - place) * share);
    }

    void Face(Vec2 point) { Follower->Object().SetMirrored(point.X < Object().Position().X); }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const float ahead = it.Owner->IsLeftDirection ? -MissileDestDistance : MissileDestDistance;
        // Fixed before the first shot, so a salvo keeps its aim when he walks or turns. With him
        // at x = 2 facing left and a distance of 5 it lies at x = -3.
        const Vec2 aim = it.Owner->PositionCenter() + Vec2{ahead, 0};
        Face(aim);
        Follower->Play(SkillAnmName);
        for (int32_t shot = 0; shot < FireCount; shot++) {
            const Vec2 from = FollowerFirePosition->Position().XY() + RandomOffset(StartScatter);
            const Vec2 to = aim + RandomOffset(MissileDestRandom);
            FireUnit.ManualFire(it, MissileUnit, {.At = BattleTarget::At(to), .From = from});
            // Comes after the last shot too, so the figure stands still for FireCount * FireDelay
            // seconds in all.
            co_await Delay(FireDelay, Clock::Game, firing);
        }
    }
};

// FireCount volleys of as many missiles, each in another of its patterns; fewer when those run out.
class ForasActive4Launcher final : public GardenLauncher {
public:
    SkillLauncherFireUnit_Angle FireUnit;
    std::vector<RepeatData> RepeatCountList;
    FIELDS_OF(GardenLauncher, FireUnit, RepeatCountList)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // True for the first volley only, so the sound is asked for once however many volleys
        // follow.
        bool isFirst = true;
        for (const RepeatData& pattern : CRandom.GetRandom(RepeatCountList, FireCount)) {
            // FireCount serves here as the number of missiles too: 3 gives up to 3 volleys of 3,
            // so at most 9.
            FireUnit.ManualFire(it, MissileUnit,
                                {.From = it.Owner->PositionCenter(),
                                 .Count = FireCount,
                                 .AngleOffset = pattern.GetAngle(),
                                 .SetType = eMissileSetType::Direction,
                                 .IsPlaySfx = std::exchange(isFirst, false)});
            if (pattern.Delay > 0) co_await Delay(pattern.Delay, Clock::Game, firing);
        }
    }
};

}  // namespace

void AddGardenLauncherKinds() {
    // The third is registered through InWorld, unlike the others: it sets its own position in
    // FollowOwner.
    static constexpr LauncherKind kinds[] = {
        OnBody<ForasActive1Launcher>("ForasActive1Launcher"),
        OnBody<ForasActive2Launcher>("ForasActive2Launcher"),
        InWorld<ForasActive3Launcher>("ForasActive3Launcher"),
        OnBody<ForasActive4Launcher>("ForasActive4Launcher"),
    };
    AddLauncherKinds(kinds);
    static constexpr ComponentKind missiles[] = {KindOf<ForasActive2Missile>("ForasActive2Missile")};
    AddComponentKinds(missiles);
}

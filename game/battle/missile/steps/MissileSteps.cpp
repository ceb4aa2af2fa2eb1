/*
 * Defines the steps that a missile can run, and registers them with the motion steps under string
 * names. A step does its work in RunAsync, and its task ends when the step is over: at once for
 * switches and single effects, later for moves, delays, tweens and lasting effects. Waits are
 * bound to the step's scope, while the distance aura hangs on the missile's life and so outlasts
 * its own step. Fields are listed in FIELDS_OF, and the animator steps also state in Check what
 * they need.
 */
#include "engine/animation/ObjectTweens.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/missile/motion/Areas.h"
#include "game/battle/missile/motion/Flights.h"
#include "game/battle/missile/motion/Parts.h"
#include "game/battle/missile/motion/Shows.h"
#include "game/battle/missile/steps/MEMove.h"

namespace {

template <class Motion>
using MotionStep = WithMotion<MissileExpression, Motion>;

// Steps with nothing to tell tell the empty name.
void TellNothing(MissileBase& missile) { missile.ProcessEvent({}); }

// --- Motions ---

// Without a time it is over at once.
struct MEMoveScreenLine final : MotionStep<ScreenLineFlight> {
    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        if (Duration > 0) co_await ScreenLineFlight::RunAsync(missile, step);
    }
};

// --- Effects, which no hook takes over ---

struct MEApplySkillEffect2Target final : MissileExpression {
    Task<> RunAsync(MissileBase& missile, Scope&) override {
        const SkillContext& it = missile.Context;
        // An owner that is already disposed deals nothing more, though its missile may still be
        // flying.
        if (!it.Owner->IsDisposed()) it.Battle->ApplySkillEffects(it, missile.Target);
        co_return;
    }
};

// Lasts as long as what it has laid down.
struct MEApplyExtraSkillEffect2MissilePosition final : MissileExpression {
    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        const SkillContext& it = missile.Context;
        if (it.Owner->IsDisposed() || it.Skill->ExtraEffects.empty()) co_return TellNothing(missile);
        // The counter is shared with the effects' end callbacks, since an effect may end after
        // this step and its frame are gone. A plain local would then be written to after its
        // death.
        const auto lasting = std::make_shared<int>(0);
        for (UpkeepEffect* effect : it.Battle->ApplyExtraEffects(it, BattleTarget::At(missile.Position()))) {
            ++*lasting;
            effect->Life().WhenEnds([lasting] { --*lasting; });
        }
        // With three effects the counter goes from 3 down to 0 as each one ends, in whatever
        // order. If nothing was laid down it is still 0, and there is nothing to wait for.
        co_await Until([lasting] { return *lasting == 0; }, step);
    }
};

// An aura for ordinary enemies: who is near gets the skill, who has left loses what lasts of it. The step is
// through at once, and the aura goes on to the missile's end.
struct MEApplyEffectByDistance final : MissileExpression {
    float Distance = 0, CheckDuration = 0;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(MissileExpression, Distance, CheckDuration, FireUnit)

    Task<> RunAsync(MissileBase& missile, Scope&) override {
        // The scope sits in a member and is tied to the missile's life, not to the step's scope,
        // so the loop keeps running after RunAsync has returned.
        Scope& aura = _aura.Renew(missile.Life());
        aura.Start(RadiateAsync(missile, aura));
        co_return TellNothing(missile);
    }

private:
    Task<> RadiateAsync(MissileBase& missile, Scope& aura) const {
        const SkillContext& it = missile.Context;
        // The loop has no exit of its own; only the end of the aura's scope, met at the Delay,
        // stops it.
        while (true) {
            TargetList near;
            for (BattleUnitInfo* unit : UnitList::Of(it.Battle->GetEnemyContainer(*it.Owner))) {
                // Units of other types are passed over entirely: they are neither fired at nor
                // stripped of effects.
                if (unit->UnitType != eUnitType::Enemy) continue;
                // A unit exactly at Distance still counts as near. One beyond it is stripped on
                // each round, whether or not it was near before, so nobody has to keep track of
                // who left.
                if ((unit->Position() - missile.Position()).Length() <= Distance)
                    near.push_back(unit);
                else
                    unit->RemoveUpkeepEffectsOfGroup(it.Skill->Group);
            }
            // The targets are gathered anew each round, so a unit that stays near is fired at
            // again after every CheckDuration.
            FireUnit.ManualFire(it, near);
            co_await Delay(CheckDuration, Clock::Game, aura);
        }
    }

    ScopeSlot _aura;
};

// --- Timing and looks ---

// What it switches off stays off.
struct MEDelay final : MissileExpression {
    float DelayTime = 0;
    std::vector<Ref<Collider>> DisableColliders;
    std::vector<Ref<SceneObject>> DisableObjects;
    FIELDS_OF(MissileExpression, DelayTime, DisableColliders, DisableObjects)

    Task<> RunAsync(MissileBase&, Scope& step) override {
        // The switching comes before the wait, so the objects are already off while the delay
        // runs.
        SwitchAll(DisableColliders, false);
        SwitchAll(DisableObjects, false);
        co_await Delay(DelayTime, Clock::Game, step);
    }
};

struct MEEnableDisable final : MissileExpression {
    std::vector<Ref<Collider>> EnableColliders, DisableColliders;
    std::vector<Ref<SceneObject>> EnableObjects, DisableObjects;
    FIELDS_OF(MissileExpression, EnableColliders, EnableObjects, DisableColliders, DisableObjects)

    Task<> RunAsync(MissileBase& missile, Scope&) override {
        SwitchAll(EnableColliders, true);
        SwitchAll(EnableObjects, true);
        // Disabling comes after enabling, so whatever stands in both lists ends up off.
        SwitchAll(DisableColliders, false);
        SwitchAll(DisableObjects, false);
        co_return TellNothing(missile);
    }
};

// From nothing.
struct METweenScale final : MissileExpression {
    Vec3 DestScale{1, 1, 1};
    float TweenTime = 0;
    eEase EaseType = eEase::Default;
    FIELDS_OF(MissileExpression, DestScale, TweenTime, EaseType)

    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        // The scale is set to nothing before the tween is made, so that it grows from there and
        // not from the scale the object happened to have.
        missile.Object().SetLocalScale({});
        co_await TweenTo(ScaleOf(missile.Object()), DestScale, TweenTime).Ease(EaseType).Play(Clock::Game, step);
    }
};

struct MEPlayAnimator final : MissileExpression {
    Ref<Animator> MainAnimator;
    std::string AnimationName;
    bool IsLoop = false;
    FIELDS_OF(MissileExpression, MainAnimator, AnimationName, IsLoop)

    void Check(MissileCheck& check) const override { check.Plays(MainAnimator.Get(), AnimationName); }
    // This is no coroutine itself: it hands on the clip's task, and the step lasts as long as that
    // does.
    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        return PlayMissileClipAsync(missile, *MainAnimator, AnimationName, IsLoop, step);
    }
};

struct MEStopAnimator final : MissileExpression {
    Ref<Animator> MainAnimator;
    FIELDS_OF(MissileExpression, MainAnimator)

    void Check(MissileCheck& check) const override { check.Needs(MainAnimator.Get(), "MainAnimator"); }
    Task<> RunAsync(MissileBase&, Scope&) override {
        // This switches off the animator's whole object, so what hangs on that object goes with
        // it, not just the animation.
        MainAnimator->Object().SetActive(false);
        co_return;
    }
};

}  // namespace

void AddMissileStepKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<MEMove>("MEMove"),
        KindOf<MotionStep<BentReturnFlight>>("MEMoveReturn"),
        KindOf<MEMoveScreenLine>("MEMoveScreenLine"),
        KindOf<MotionStep<BlackHolePull>>("MEBlackHole"),
        KindOf<MotionStep<SiegeVolley>>("MESiegeFire"),
        KindOf<MEApplySkillEffect2Target>("MEApplySkillEffect2Target"),
        KindOf<MEApplyExtraSkillEffect2MissilePosition>("MEApplyExtraSkillEffect2MissilePosition"),
        KindOf<MEApplyEffectByDistance>("MEApplyEffectByDistance"),
        KindOf<MEDelay>("MEDelay"),
        KindOf<MEEnableDisable>("MEEnableDisable"),
        KindOf<METweenScale>("METweenScale"),
        KindOf<MEPlayAnimator>("MEPlayAnimator"),
        KindOf<MEStopAnimator>("MEStopAnimator"),
        KindOf<MotionStep<EventTimer>>("MEPublishEvent"),
    };
    AddComponentKinds(kinds);
}

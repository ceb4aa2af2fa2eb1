/*
 * Defines the triggers that tell events, wait, play looks and sounds or switch parts, and enters
 * them by name beside the motions. A trigger does its work in RunAsync, and when that returns the
 * missile starts the children. Triggers that finish without a wait thus hand over at once, while
 * timed ones hold the children back. Whatever runs on past a call is bound to the step's scope and
 * stops with it.
 */
#include "engine/animation/ObjectTweens.h"
#include "game/battle/missile/motion/Areas.h"
#include "game/battle/missile/motion/Flights.h"
#include "game/battle/missile/motion/Orbits.h"
#include "game/battle/missile/motion/Parts.h"
#include "game/battle/missile/motion/Shows.h"
#include "game/battle/missile/nodes/MissileExpressV2.h"

namespace {

// Turns a motion into a trigger. The event timers pass through it as well, though they move
// nothing.
template <class Motion>
using MoveTrigger = WithMotion<MissileTrigger, Motion>;

// --- Events ---

// For the launcher that fired it.
struct LauncherEventTimer : EventTimer {
    // Tells the check nothing, because the event goes to the launcher and the missile's own parts
    // can't hear it. It hides the base method, which isn't virtual, so it counts only when called
    // through this very type.
    void Check(MissileCheck&) const {}
    void Publish(MissileBase& missile) const override { missile.TellLauncher(EventName, {}); }
};

// Tells each event at its own time.
struct MTPublishEventCustomTime final : MissileTrigger {
    struct Data {
        std::string EventName;
        float PublishTime = 0;  // seconds from the beginning
        FIELDS(EventName, PublishTime)
    };
    std::vector<Data> Datas;
    FIELDS_OF(MissileTrigger, Datas)

    void Check(MissileCheck& check) const override {
        for (const Data& data : Datas) check.Tells(data.EventName);
    }
    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        // The maximum of an empty range is undefined, so an empty list has to leave before the
        // wait below.
        if (Datas.empty()) co_return;
        // The callbacks hold references to the missile and to the entries of Datas, so neither may
        // go, nor the list be changed, while the step runs.
        for (const Data& data : Datas)
            After(
                data.PublishTime, Clock::Game, [&missile, &data] { missile.ProcessEvent(data.EventName); }, step);
        // Waits for the latest time, wherever it stands in the list: with 0.4 and 0.2 it waits
        // 0.4. An earlier return would close the step's scope and drop the events still to come.
        co_await Delay(std::ranges::max(Datas, {}, &Data::PublishTime).PublishTime, Clock::Game, step);
    }
};

// Only waits, for its children to begin later.
struct MTDelay final : MissileTrigger {
    float Duration = 0;
    FIELDS_OF(MissileTrigger, Duration)

    Task<> RunAsync(MissileBase&, Scope& step) override { co_await Delay(Duration, Clock::Game, step); }
};

// --- Looks ---

// The animator is seen only while it plays.
struct MTPlayAnimator final : MissileTrigger {
    Ref<Animator> MainAnimator;
    std::string AnmName;
    bool IsLoop = false;
    FIELDS_OF(MissileTrigger, MainAnimator, AnmName, IsLoop)

    void Check(MissileCheck& check) const override { check.Plays(MainAnimator.Get(), AnmName); }
    // Runs twice over: as the missile is placed, so that the object isn't seen before its turn,
    // and again when the clip is through.
    void Prepare() override {
        if (MainAnimator) MainAnimator->Object().SetActive(false);
    }
    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        // Without an animator there is nothing to wait for, and the children begin at once. A loop
        // doesn't come to an end, so with IsLoop the object stays on and the children don't start.
        if (MainAnimator) co_await PlayMissileClipAsync(missile, *MainAnimator, AnmName, IsLoop, step);
        Prepare();
    }
};

// What the scale and rotation tweens share: the object to change, the two ends and the time
// between them. With a Duration of 0 or less both set To at once and don't wait.
struct TweenTrigger : MissileTrigger {
    Ref<SceneObject> Target;  // left out: the missile
    Vec3 From, To;
    float Duration = 0;
    eEase EaseType = eEase::Default;
    FIELDS_OF(MissileTrigger, Target, From, To, Duration, EaseType)

    SceneObject& Moved(MissileBase& missile) const { return Target ? *Target : missile.Object(); }
};

struct MTTweenScale final : TweenTrigger {
    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        SceneObject& object = Moved(missile);
        // The tween is given only its goal, so the object has to stand at From before it begins.
        // From (1, 1, 1) to (2, 2, 2) with no Duration sets 2 directly and From is never seen.
        object.SetLocalScale(Duration > 0 ? From : To);
        if (Duration > 0) co_await TweenTo(ScaleOf(object), To, Duration).Ease(EaseType).Play(Clock::Game, step);
    }
};

// In the world, by degrees.
struct MTTweenRotate final : TweenTrigger {
    eTurn Mode = eTurn::Shortest;
    FIELDS_OF(TweenTrigger, Mode)

    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        SceneObject& object = Moved(missile);
        // The same order as for the scale: first the start, then the turn away from it. From and
        // To are Euler angles, and Mode is handed on to choose the way round.
        object.SetRotation(Quat::Euler(Duration > 0 ? From : To));
        if (Duration > 0)
            co_await Turn(RotationOf(object), To, Duration, Mode).Ease(EaseType).Play(Clock::Game, step);
    }
};

struct MTPlaySFX final : MissileTrigger {
    std::string SFXAddress;
    // Below 0 there is no limit, so a template that leaves this out plays the sound however many
    // are heard.
    int32_t LimitPlayCount = -1;
    FIELDS_OF(MissileTrigger, SFXAddress, LimitPlayCount)

    Task<> RunAsync(MissileBase& missile, Scope&) override {
        // Starts the sound without waiting for it to end. The co_return is what makes this a
        // coroutine although it awaits nothing.
        co_return PlayLimitedSfx(missile.Context, SFXAddress, LimitPlayCount);
    }
};

struct MTSwitchCollider final : MissileTrigger {
    // A template that leaves this out switches the colliders off.
    bool IsEnable = false;
    std::vector<Ref<Collider>> Colliders;
    FIELDS_OF(MissileTrigger, IsEnable, Colliders)

    Task<> RunAsync(MissileBase&, Scope&) override { co_return SwitchAll(Colliders, IsEnable); }
};

struct MTSwitchObject final : MissileTrigger {
    // As with the colliders, off is what happens unless the template says otherwise.
    bool IsEnable = false;
    std::vector<Ref<SceneObject>> Objects;
    FIELDS_OF(MissileTrigger, IsEnable, Objects)

    Task<> RunAsync(MissileBase&, Scope&) override { co_return SwitchAll(Objects, IsEnable); }
};

}  // namespace

NameTable<MissileTrigger>& MissileTrigger::Kinds() {
    // The strings are what a template writes under "is", so renaming one breaks the templates that
    // use it. A new kind of trigger can't be made from a template until it has its entry here.
    static NameTable<MissileTrigger> kinds{
        Entry<MoveTrigger<StraightFlight>, MissileTrigger>("MTMoveTargetDir"),
        Entry<MoveTrigger<BentReturnFlight>, MissileTrigger>("MTMoveReturn"),
        Entry<MoveTrigger<StraightReturnFlight>, MissileTrigger>("MTMoveMissileReturn"),
        Entry<MoveTrigger<TargetRide>, MissileTrigger>("MTMoveTargetBody"),
        Entry<MoveTrigger<JumpFlight>, MissileTrigger>("MTMoveJump"),
        Entry<MoveTrigger<OwnerOrbit>, MissileTrigger>("MTMoveOwnerCenterRotate"),
        Entry<MoveTrigger<OwnerRide>, MissileTrigger>("MTMoveOwnerBody"),
        Entry<MoveTrigger<OwnerSpiral>, MissileTrigger>("MTMoveOwnerBodyRotate"),
        Entry<MoveTrigger<ScreenLineFlight>, MissileTrigger>("MTMoveScreenLine"),
        Entry<MoveTrigger<BlackHolePull>, MissileTrigger>("MTBlackhole"),
        Entry<MoveTrigger<SiegeVolley>, MissileTrigger>("MTSiegeFire"),
        Entry<MoveTrigger<EventTimer>, MissileTrigger>("MTPublishEvent"),
        Entry<MoveTrigger<LauncherEventTimer>, MissileTrigger>("MTPublishLauncherMissileEvent"),
        Entry<MTPublishEventCustomTime, MissileTrigger>("MTPublishEventCustomTime"),
        Entry<MTDelay, MissileTrigger>("MTDelay"),
        Entry<MTPlayAnimator, MissileTrigger>("MTPlayAnimator"),
        Entry<MTTweenScale, MissileTrigger>("MTTweenScale"),
        Entry<MTTweenRotate, MissileTrigger>("MTTweenRotate"),
        Entry<MTPlaySFX, MissileTrigger>("MTPlaySFX"),
        Entry<MTSwitchCollider, MissileTrigger>("MTSwitchCollider"),
        Entry<MTSwitchObject, MissileTrigger>("MTSwitchObject"),
    };
    return kinds;
}

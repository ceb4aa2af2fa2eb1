/*
 * Plays clips, sets animator triggers, turns the owner's weapon or bow, and runs a launcher's own
 * option code. Reactions that finish at once override Process, and those that wait override
 * ProcessAsync and tie their waiting to the tree's Life(). The ones that aim at a target read the
 * first entry of the record, so a reaction that adds targets has to come before them. Each answers
 * with a bool for success, which is true early when a node is told not to wait.
 */
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/WeaponView.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/reactions/LauncherExpressOption.h"
#include "game/battle/view/weapons/WeaponControls.h"

namespace {

// Starts it and goes on, or waits for its answer.
Task<bool> WaitUnlessAsync(bool isNotWait, Task<bool> task, Scope& scope) {
    // When waiting, the task's own answer is passed on. Otherwise the answer is true at once, and
    // what the task says later is dropped.
    if (!isNotWait) co_return co_await std::move(task);
    // The task is a parameter of the lambda and not a capture: a coroutine keeps its parameters in
    // its own frame, whereas captures would die with this temporary lambda at the end of the
    // statement, while the task still runs.
    scope.Start([](Task<bool> started) -> Task<> { co_await std::move(started); }(std::move(task)));
    co_return true;
}

// --- Clips ---

struct ClipReaction : LNReaction {
    std::string AnimationName;
    ReactionList AnmEventNodes;  // begin at each hit of the clip
    FIELDS_OF(LNReaction, AnimationName, AnmEventNodes)

    const ReactionList* MoreChilds() const final { return &AnmEventNodes; }
    std::function<void()> Hit(TreeRun run) const {
        // The run is copied into the closure, because hits come after this call has returned. The
        // reaction itself is held by plain pointer and must outlive the clip.
        return [this, run] {
            // All nodes begin anew at each hit, so a clip with 3 hits begins each of them 3 times.
            for (const auto& node : AnmEventNodes) node->Begin(run);
        };
    }
};

struct LNRPlayWeaponAnm final : ClipReaction {
    bool IsUseWeaponStatus = false, IsNotWaitForFinish = false;
    FIELDS_OF(ClipReaction, IsUseWeaponStatus, IsNotWaitForFinish)

    Task<bool> ProcessAsync(TreeRun run) override {
        return WaitUnlessAsync(IsNotWaitForFinish, SwingAsync(run), run.Tree.Life());
    }
    Task<bool> SwingAsync(TreeRun run) const {
        // No name means there is nothing to play, which counts as success.
        if (AnimationName.empty()) co_return true;
        // Kept in the coroutine's frame, so it holds until the clip is over or the coroutine is
        // destroyed, not just until the first wait.
        const Guard inUse = UseWeapon(IsUseWeaponStatus ? run.It.Owner->GetWeapon() : nullptr);
        co_await SkillLauncherWeaponAnmUnit::PlayIgnoreWeaponStatusAsync(run.It, AnimationName, Hit(run),
                                                                         run.Tree.Life());
        co_return true;
    }
};

// Of the frost dragon.
struct LNRPlayWyrmAnm final : ClipReaction {
    std::string ZozovuDragonAddress;
    FIELDS_OF(ClipReaction, ZozovuDragonAddress)
    LNRPlayWyrmAnm() { AnimationName = "Skill"; }

    Task<bool> ProcessAsync(TreeRun run) override {
        const SkillLauncherZozovuDragonAnmUnit dragon{ZozovuDragonAddress, AnimationName};
        if (!AnimationName.empty()) co_await dragon.PlayAsync(run.It, Hit(run), run.Tree.Life());
        co_return true;
    }
};

struct LNRAnimatorSetTrigger final : LNReaction {
    Ref<Animator> MainAnimator;
    std::string TriggerName;
    FIELDS_OF(LNReaction, MainAnimator, TriggerName)

    Task<bool> ProcessAsync(TreeRun run) override {
        // Tested before the wait, so that an incomplete node fails at once.
        if (!MainAnimator || TriggerName.empty()) co_return false;
        // The trigger is set only once the animator is active, which may be some frames later.
        co_await Until([this] { return MainAnimator->Active(); }, run.Tree.Life());
        MainAnimator->Trigger(TriggerName);
        co_return true;
    }
};

// --- Aiming, at the first target of the group ---

// The bow stays so until LNRSetBowLookAtOrigin, or the launcher's end.
struct LNRSetBowLookAtTarget final : LNReaction {
    Task<bool> ProcessAsync(TreeRun run) override {
        // Held as a Ref because the callback below keeps it until the launcher ends, and the view
        // may be gone by then.
        const Ref bow = run.It.Owner->GetExtraControlView<DavuduWeaponController>();
        if (!bow || run.Record.Targets.empty()) co_return false;
        bow->PlayWeaponAnimation(
            AngleOf(run.Record.Targets.front().Target.PositionCenter() - run.It.Owner->PositionCenter()));
        // The reaction may run many times in the launcher's life, but the turning back is
        // registered only the first time, so callbacks don't pile up.
        if (!std::exchange(_isUse, true))
            run.Tree.Life().WhenEnds([bow] {
                if (bow) bow->SetRotate();
            });
        // Ends a frame later, so that whoever waits for this reaction goes on after the frame in
        // which the bow was turned.
        co_await NextFrame(run.Tree.Life());
        co_return true;
    }

private:
    bool _isUse = false;
};

struct LNRSetBowLookAtOrigin final : LNReaction {
    bool Process(const TreeRun& run) override {
        // A missing controller is thrown as an error here, while LNRSetBowLookAtTarget merely
        // fails.
        auto* bow = run.It.Owner->GetExtraControlView<DavuduWeaponController>();
        // "The unit's view has none."
        if (!bow) throw std::runtime_error("UnitView에 DavuduWeaponController 가 없음");
        bow->SetRotate();
        return true;
    }
};

struct LNRSetRotateMainWeapon2Target final : LNReaction {
    bool Process(const TreeRun& run) override {
        WeaponView* weapon = run.It.Owner->GetWeapon();
        if (!weapon || run.Record.Targets.empty()) return false;
        // The angle is taken from the weapon's own position, not the owner's centre, so the weapon
        // itself points at the target. Only x and y count.
        weapon->SetRotation(
            AngleOf(run.Record.Targets.front().Target.PositionCenter() - weapon->Object().Position().XY()));
        return true;
    }
};

struct LNRSetRotateMainWeapon2OwnerDir final : LNReaction {
    bool Process(const TreeRun& run) override {
        WeaponView* weapon = run.It.Owner->GetWeapon();
        if (weapon) weapon->SetRotation(AngleOf(run.It.Owner->Direction));
        // The pointer turns into a bool: without a weapon the reaction fails.
        return weapon;
    }
};

struct LNRSetRotateMainWeapon2Origin final : LNReaction {
    float Duration = 0.25f;
    FIELDS_OF(LNReaction, Duration)

    Task<bool> ProcessAsync(TreeRun run) override {
        const WeaponView* weapon = run.It.Owner->GetWeapon();
        // Starts from the angle the weapon has now and takes Duration to bring it to zero.
        if (weapon) co_await SetWeaponAngle2ZeroAsync(run.It, weapon->GetRotation(), Duration, run.Tree.Life());
        co_return weapon;
    }
};

// --- Code ---

struct LNRExecuteLauncherExpressOption final : LNReaction {
    Ref<LauncherExpressOption> LEOption;
    bool IsNotWaitForFinish = false;
    FIELDS_OF(LNReaction, LEOption, IsNotWaitForFinish)

    std::string Fault(const LauncherExpress&) const override { return LEOption ? "" : "it names no LEOption"; }
    void Setup(LauncherExpress& tree) override {
        if (LEOption) LEOption->Bind(tree);
    }
    Task<bool> ProcessAsync(TreeRun run) override {
        // Without an option the right side isn't evaluated, so nothing fires and the answer is
        // false.
        co_return LEOption&& co_await WaitUnlessAsync(IsNotWaitForFinish, LEOption->FireAsync(run),
                                                      run.Tree.Life());
    }
};

}  // namespace

void AddWeaponReactions(NameTable<LNReaction>& kinds) {
    kinds.Add({
        Entry<LNRPlayWeaponAnm, LNReaction>("LNRPlayWeaponAnm"),
        Entry<LNRPlayWyrmAnm, LNReaction>("LNRPlayWyrmAnm"),
        Entry<LNRAnimatorSetTrigger, LNReaction>("LNRAnimatorSetTrigger"),
        Entry<LNRSetBowLookAtTarget, LNReaction>("LNRSetBowLookAtTarget"),
        Entry<LNRSetBowLookAtOrigin, LNReaction>("LNRSetBowLookAtOrigin"),
        Entry<LNRSetRotateMainWeapon2Target, LNReaction>("LNRSetRotateMainWeapon2Target"),
        Entry<LNRSetRotateMainWeapon2OwnerDir, LNReaction>("LNRSetRotateMainWeapon2OwnerDir"),
        Entry<LNRSetRotateMainWeapon2Origin, LNReaction>("LNRSetRotateMainWeapon2Origin"),
        Entry<LNRExecuteLauncherExpressOption, LNReaction>("LNRExecuteLauncherExpressOption"),
    });
}

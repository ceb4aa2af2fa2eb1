/*
 * Holds the steps that an AI group can play and registers them, with the group itself, as
 * component kinds. Each step is a coroutine whose bool tells how it came out. Attack, find and
 * teleport wait for a main hero before they act, whereas the two following states share one
 * walking loop and differ only in how they supply their target. The timed waits here run on the
 * game clock.
 */
#include "game/battle/ai/Behaviour.h"
#include "game/battle/ai/groups/AILauncherV2.h"
#include "game/battle/launcher/aim/AimUnits.h"

namespace {

// These states wait for a main hero that is missing.
TestWait UntilMainHero(const SkillContext& it, Scope& play) {
    // The condition keeps its own copy of the context, because it is tested again after this
    // function has returned.
    return Until([it] { return HasMainHero(it); }, play);
}

class AIAttackState final : public AICommonStateV2, SkillUse {
public:
    int32_t targetSkillIndex = 0;
    FIELDS(targetSkillIndex, SkillIndexAutoDetect, TargetTrace, IsStartAnimation, StartAnimationName)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        // A stopped launcher also ends the wait. Without that, the state would hang for as long as
        // no main hero comes.
        co_await Until([it] { return it.Launcher->IsStopLauncher() || HasMainHero(it); }, play);
        // The wait ends for either reason, so the stop is asked again. It counts as success, with
        // no target chosen and no skill used.
        if (it.Launcher->IsStopLauncher()) co_return true;
        ChooseBattleTarget(it);
        co_return co_await UseAsync(it, targetSkillIndex, play);
    }
};

class AIFindTargetState final : public AICommonStateV2 {
    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        // Asked before the wait, so a unit that can't move fails at once instead of waiting for a
        // hero first.
        if (it.Owner->IsCantMove) co_return false;
        co_await UntilMainHero(it, play);
        ChooseBattleTarget(it);
        co_return true;
    }
};

// Stands for one interval, and then walks, aiming anew after each.
class FollowingState : public AICommonStateV2 {
public:
    bool IsHandleByTime = false;  // it ends by the duration, not by the distance
    float StopDistance = 3, FollowDuration = 3;
    float _targetTrackingInterval = 0.2f;
    FIELDS(IsHandleByTime, StopDistance, FollowDuration, _targetTrackingInterval)

protected:
    Task<bool> FollowAsync(SkillContext it, std::function<BattleTarget()> track, Scope& play) const {
        Vec2 way;
        // The walk gets a scope of its own, so it stops when this coroutine returns by any path,
        // not when play ends. Declared after way, it is also destroyed before the vector that the
        // walk reads by reference.
        Scope walking(play);
        Walk(*it.Owner, [&way] { return way; }, walking);
        for (float elapsed = 0;;) {
            co_await Delay(_targetTrackingInterval, Clock::Game, play);
            const BattleTarget target = track();
            // Comes before the position is read, since the target may have gone during the wait.
            if (!it.Battle->IsValidBattleTarget(target)) co_return false;
            way = target.Position() - it.Owner->Position();
            elapsed += _targetTrackingInterval;
            // Elapsed adds up whole intervals and must exceed the duration. With an interval of
            // 0.5 and a duration of 3 it is exactly 3 after the sixth wait, so the state ends
            // after the seventh. By distance there is no time limit.
            if (IsHandleByTime ? elapsed > FollowDuration : way.Length() < StopDistance) co_return true;
        }
    }
};

class AIFollowTargetState final : public FollowingState {
    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        if (!it.Owner->AsEnemy()) co_return false;
        // Runs after each interval and reads the owner's target anew, so the walk turns when that
        // target changes.
        const auto track = [owner = it.Owner]() -> BattleTarget {
            TrackMainHero(*owner);
            return BattleTargetOf(*owner);
        };
        co_return co_await FollowAsync(it, track, play);
    }
};

// Keeps to the one whom it chooses as it begins.
class AIFollowTargetState2 final : public FollowingState {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(FollowingState, SelectTargetUnit)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
        // Nobody to follow counts as done, while a target that becomes invalid on the way makes
        // FollowAsync return false.
        if (!target) co_return true;
        co_return co_await FollowAsync(it, [target] { return target; }, play);
    }
};

class AIRandomMoveState final : public AICommonStateV2 {
public:
    float MovingDuration = 2;
    FIELDS(MovingDuration)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        co_await WanderAsync(*it.Owner, MovingDuration, play);
        co_return true;
    }
};

class AIRestState final : public AICommonStateV2 {
public:
    float RestTime = 1;
    FIELDS(RestTime)

    Task<bool> PlayAsync(SkillContext, Scope& play) override {
        co_await Delay(RestTime, Clock::Game, play);
        co_return true;
    }
};

// Lasts for its duration, whether or not the clip's event comes within it.
class AITeleportState final : public AICommonStateV2 {
public:
    float TeleportDuration = 1;
    float TeleportMinDistance = 0, TeleportMaxDistance = 0;
    FIELDS(TeleportDuration, TeleportMinDistance, TeleportMaxDistance)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        co_await UntilMainHero(it, play);
        const auto hear = [this, it](const std::string& event) {
            if (event == "Teleport") TeleportNearTarget(it, TeleportMinDistance, TeleportMaxDistance);
        };
        // Started beside the delay and not awaited, so the clip's length does not change how long
        // the state lasts.
        play.Start(it.Owner->PlayAnimationAsync({.Clip = "Teleport", .Hear = hear}, play));
        co_await Delay(TeleportDuration, Clock::Game, play);
        it.Owner->WhenMoveStop();
        co_return true;
    }
};

class AIWaitForKillAllNormalEnemy final : public AICommonStateV2 {
public:
    int32_t Count = 0;  // of other enemies that may be left
    FIELDS(Count)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        co_await UntilFewEnemiesAsync(it, Count, play);
        co_return true;
    }
};

}  // namespace

// The states above are local to this source file, so other code reaches them only through this
// table. A new state needs an entry here.
void AddAIGroupKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<AIGroup>("AIGroup"),
        KindOf<AIAttackState>("AIAttackState"),
        KindOf<AIFindTargetState>("AIFindTargetState"),
        KindOf<AIFollowTargetState>("AIFollowTargetState"),
        KindOf<AIFollowTargetState2>("AIFollowTargetState2"),
        KindOf<AIRandomMoveState>("AIRandomMoveState"),
        KindOf<AIRestState>("AIRestState"),
        KindOf<AITeleportState>("AITeleportState"),
        KindOf<AIWaitForKillAllNormalEnemy>("AIWaitForKillAllNormalEnemy"),
    };
    AddComponentKinds(kinds);
}

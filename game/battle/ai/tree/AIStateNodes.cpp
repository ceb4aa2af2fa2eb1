/*
 * Supplies the states of the node tree and the table that makes its nodes by name. A state answers
 * with a bool, and a false ends the sequence it plays in. Where a state asks about a stopped
 * launcher, the stop counts as success, so the sequence goes on; resting and following do not ask.
 * A missing main hero makes finding and teleporting fail at once, without a wait.
 */
#include "game/battle/ai/Behaviour.h"
#include "game/battle/ai/tree/AILauncherV3.h"
#include "game/battle/launcher/fire/AnimationUnits.h"

namespace {

// The states ask this once, as they begin. A launcher that stops later does not cut them short
// through this check.
bool IsStop(const SkillContext& it) { return it.Launcher->IsStopLauncher(); }

struct AIStateRest final : AINode {
    float RestTime = 1;
    FIELDS_OF(AINode, RestTime)

    Task<bool> PlayAsync(SkillContext, Scope& play) override {
        co_await Delay(RestTime, Clock::Game, play);
        co_return true;
    }
};

struct AIStateFindTarget final : AINode {
    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        if (IsStop(it)) co_return true;
        // Comes after the stop, so a stopped launcher gives success even for a unit that can't
        // move.
        if (it.Owner->IsCantMove || !HasMainHero(it)) co_return false;
        ChooseBattleTarget(it);
        co_await NextFrame(play);
        co_return true;
    }
};

// Sets out at once, and aims anew after each interval.
struct AIStateFollowTarget final : AINode {
    ENUM_IN_CLASS(eTargetType, int32_t, Enemy = 0, Owner, MainHero)
    eTargetType TargetType = eTargetType::Enemy;  // Enemy: whom its owner goes for
    float TargetTrackingInterval = 0.2f;
    bool IsHandleByTime = false;  // it ends by the duration, not by the distance
    float StopDistance = 3, FollowDuration = 3;
    FIELDS_OF(AINode, TargetType, TargetTrackingInterval, IsHandleByTime, StopDistance, FollowDuration)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        const double end = FrameLoop::Current().Now(Clock::Game) + FollowDuration;
        // Read once, so with MainHero the walk keeps to the same hero even if another becomes the
        // main one. For Enemy it is the fallback, which stays when the owner is not an enemy unit.
        BattleUnitInfo* target = TargetType == eTargetType::Owner ? it.Owner : it.Battle->HeroInfo.Value();
        Vec2 way;
        Scope walking(play);
        Walk(*it.Owner, [&way] { return way; }, walking);
        // The wait is the loop's step, so the checks also run before it: a target already within
        // StopDistance ends the state without any delay.
        for (;; co_await Delay(TargetTrackingInterval, Clock::Game, play)) {
            TrackMainHero(*it.Owner);
            if (TargetType == eTargetType::Enemy && it.Owner->AsEnemy()) target = BattleTargetOf(*it.Owner);
            // Must come before the pointer is used, as it may have been set several intervals ago.
            if (!it.Battle->IsValidBattleTarget(target)) co_return false;
            way = target->Position() - it.Owner->Position();
            // The end is looked at only between waits. With an interval of 2 and a duration of 3
            // the checks fall at 0, 2 and 4 seconds, so the walk lasts about 4.
            if (IsHandleByTime ? HasCome(end, Clock::Game) : way.Length() < StopDistance) co_return true;
        }
    }
};

struct AIStateRandomMove final : AINode {
    float Duration = 2;
    FIELDS_OF(AINode, Duration)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        if (IsStop(it)) co_return true;
        if (it.Owner->IsCantMove) co_return false;
        co_await WanderAsync(*it.Owner, Duration, play);
        co_return true;
    }
};

// Does not call ChooseBattleTarget itself, unlike AIAttackState; in a tree that choice is the step
// of AIStateFindTarget.
struct AIStateAttack final : AINode, SkillUse {
    int32_t TargetSkillIndex = 0;
    FIELDS_OF(AINode, TargetSkillIndex, SkillIndexAutoDetect, TargetTrace, IsStartAnimation, StartAnimationName)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        if (IsStop(it)) co_return true;
        co_return co_await UseAsync(it, TargetSkillIndex, play);
    }
};

// Goes at the clip's event, and then waits for its duration. It fails when the clip ends without the event.
struct AIStateTeleport final : AINode {
    float Duration = 1;
    std::string AnimationName = "Teleport", EventName = "Teleport";  // with either empty it goes at once
    float TeleportMinDistance = 0, TeleportMaxDistance = 0;
    FIELDS_OF(AINode, Duration, AnimationName, EventName, TeleportMinDistance, TeleportMaxDistance)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        if (!HasMainHero(it)) co_return false;
        // Asked after the hero, so without a main hero even a stopped launcher makes this fail.
        if (IsStop(it)) co_return true;
        if (!AnimationName.empty() && !EventName.empty())
            if (!co_await PlayUntilEventAsync(*it.Owner, AnimationName, EventName, play)) co_return false;
        TeleportNearTarget(it, TeleportMinDistance, TeleportMaxDistance);
        // Counts from the teleport, not from the start of the state: an event at 0.4 seconds and a
        // duration of 1 make 1.4 in all.
        co_await Delay(Duration, Clock::Game, play);
        co_return true;
    }
};

struct AIStateWaitForKillAllNormalEnemy final : AINode {
    int32_t Count = 0;  // of other enemies that may be left
    FIELDS_OF(AINode, Count)

    Task<bool> PlayAsync(SkillContext it, Scope& play) override {
        if (!IsStop(it)) co_await UntilFewEnemiesAsync(it, Count, play);
        co_return true;
    }
};

}  // namespace

// One table serves the start node, groups and states alike, and its names are those given as "is"
// in the data. It is built at the first call, so it is ready whenever it is asked for.
NameTable<AINode>& AINode::Kinds() {
    static NameTable<AINode> kinds{
        Entry<AIStartNode, AINode>("AIStartNode"),
        Entry<AISequenceGroup, AINode>("AISequenceGroup"),
        Entry<AIRandomGroup, AINode>("AIRandomGroup"),
        Entry<AIStateRest, AINode>("AIStateRest"),
        Entry<AIStateFindTarget, AINode>("AIStateFindTarget"),
        Entry<AIStateFollowTarget, AINode>("AIStateFollowTarget"),
        Entry<AIStateRandomMove, AINode>("AIStateRandomMove"),
        Entry<AIStateAttack, AINode>("AIStateAttack"),
        Entry<AIStateTeleport, AINode>("AIStateTeleport"),
        Entry<AIStateWaitForKillAllNormalEnemy, AINode>("AIStateWaitForKillAllNormalEnemy"),
    };
    return kinds;
}

/*
 * Turns what happens in a battle into counts for a trigger list. Most of these subscribe in Setup,
 * keep what they hear until Process asks for it, and give it up with the answer, so that nothing
 * counts twice for the same trigger. What they found goes to EventTargets or EventMissiles of the
 * tree. LNTMainCooltime and LNTManualSkill subscribe to nothing and read the state of the tree
 * instead. An answer of 0 sends the list back to its start, while an empty one holds it in place
 * with the count so far.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/tree/LNTrigger.h"
#include "game/battle/launcher/tree/LauncherExpress.h"
#include "game/battle/launcher/triggers/EventFilters.h"

namespace {

// Gathers the events of one kind, also through a pause, and judges them when it is asked. It answers how many have
// passed, and leaves their targets with the tree.
template <eBattleEvent Event>
struct GatheringTrigger : LNTrigger {
    void Setup(LauncherExpress& tree) final {
        // The handler keeps a pointer to this trigger, so the subscription is given the life of
        // the tree that owns it.
        tree.Context.Battle->When(Event).Subscribe([this](const BattleEvent& event) { _events.push_back(event); },
                                                   tree.Life());
    }
    TriggerCount Process(LauncherExpress& tree) override {
        // Events that don't pass are dropped for good and aren't judged again.
        std::erase_if(_events, [&](const BattleEvent& event) { return !Passes(event, tree.Context); });
        // Returning here leaves the tree the targets of the last events that did pass.
        if (_events.empty()) return 0;
        std::vector<BattleUnitInfo*>& targets = tree.EventTargets[Event];
        // The entry is replaced, and triggers for the same kind of event share it, so the one that
        // answered last decides. It has one target for each event: a unit hit twice stands in it
        // twice and counts as 2.
        targets.clear();
        for (const BattleEvent& event : _events) targets.push_back(event.Target);
        _events.clear();
        return int32_t(targets.size());
    }
    virtual bool Passes(const BattleEvent&, const SkillContext&) const { return true; }

private:
    std::vector<BattleEvent> _events;
};

// Several since it was last asked are one.
template <eBattleEvent Event>
struct AnyEventTrigger final : GatheringTrigger<Event> {
    TriggerCount Process(LauncherExpress& tree) override {
        // The base answers with a number every time, so there is a value to read. 3 becomes 1,
        // while EventTargets still has all three.
        return std::min(*GatheringTrigger<Event>::Process(tree), 1);
    }
};

template <eBattleEvent Event>
struct HitTrigger : GatheringTrigger<Event> {
    eUnitTypeFlag TargetUnitType = eUnitTypeFlag::None, AttackerUnitType = eUnitTypeFlag::None;
    eBattleEventOwnerTypeFlag TargetType = eBattleEventOwnerTypeFlag::None,
                              AttackerType = eBattleEventOwnerTypeFlag::None;
    FIELDS_OF(LNTrigger, TargetUnitType, TargetType, AttackerUnitType, AttackerType)

    bool Passes(const BattleEvent& event, const SkillContext& it) const override {
        // The target must exist, but an attacker may be null and goes to Fits as it is.
        return event.Target && Fits(AttackerUnitType, event.Owner) && Fits(AttackerType, event.Owner, it) &&
               Fits(TargetUnitType, event.Target) && Fits(TargetType, event.Target, it);
    }
};

struct LNTDamageCheck final : HitTrigger<eBattleEvent::Damaged> {
    eDamageFlag DamageFlag = eDamageFlag::None;
    FIELDS_OF(HitTrigger, DamageFlag)

    bool Passes(const BattleEvent& event, const SkillContext& it) const override {
        return !event.IsSelfDealt() && HitTrigger::Passes(event, it) && Fits(DamageFlag, event.Damage);
    }
};

struct LNTParrying final : GatheringTrigger<eBattleEvent::BelethParrying> {
    bool IsCheckNormal = false, IsCheckHyper = false;
    FIELDS_OF(LNTrigger, IsCheckNormal, IsCheckHyper)

    bool Passes(const BattleEvent& event, const SkillContext&) const override {
        // With both fields left false no parry passes.
        return event.IsHyper ? IsCheckHyper : IsCheckNormal;
    }
};

template <eBattleEvent Event>
struct LeadTrigger final : GatheringTrigger<Event> {
    bool IsOnField = false;  // the owner has taken the lead, or else given it up
    FIELDS_OF(LNTrigger, IsOnField)

    bool Passes(const BattleEvent& event, const SkillContext& it) const override {
        const BattleUnitInfo* hero = IsOnField ? event.Current : event.Old;
        // Goes by Group, so another unit of the owner's group counts as the owner. If nobody held
        // the lead on the side that is asked for, it fails.
        return hero && hero->Data->Group == it.Owner->Data->Group;
    }
};

// What the tree's own missiles tell it.
struct LNTLauncherMissileEvent final : LNTrigger {
    std::string Key;
    FIELDS_OF(LNTrigger, Key)

    void Setup(LauncherExpress& tree) override {
        const auto gather = [this](const std::string& name, const LauncherExpress::ToldMissile& missile) {
            if (name == Key) _told.push_back(missile);
        };
        tree.WhenLauncherEvent.Subscribe(gather, tree.Life());
    }
    TriggerCount Process(LauncherExpress& tree) override {
        if (_told.empty()) return 0;
        // The exchange leaves _told empty for the next asking. What stood under Key before is
        // replaced, and only when something new was told.
        return int32_t((tree.EventMissiles[Key] = std::exchange(_told, {})).size());
    }

private:
    std::vector<LauncherExpress::ToldMissile> _told;
};

// Waits for the next change; those between two waits are not remembered.
template <bool IsGlobal>
struct FlagChangeTrigger final : LNTrigger {
    std::string Key;               // none: any
    bool IsUseFirstValue = false;  // the first time it passes at once
    FIELDS_OF(LNTrigger, Key, IsUseFirstValue)

    void Setup(LauncherExpress& tree) override {
        const auto hear = [this](const std::string& key) {
            if (_state == eState::Waiting && (Key.empty() || key == Key)) _state = eState::Changed;
        };
        (IsGlobal ? tree.Context.Battle->WhenChangeFlag : tree.WhenChangeFlag).Subscribe(hear, tree.Life());
        if (IsUseFirstValue) _state = eState::Changed;
    }
    TriggerCount Process(LauncherExpress&) override {
        // The first asking turns Idle into Waiting and answers nothing; a change of the flag makes
        // that Changed; the next asking answers 1 and goes back to Idle. Two changes in one wait
        // are thus one pass, and a set whose own reactions change the flag doesn't start itself
        // again, because they run while this is Idle.
        const bool passes = _state == eState::Changed;
        _state = passes ? eState::Idle : eState::Waiting;
        return passes ? TriggerCount(1) : TriggerCount();
    }

private:
    enum class eState { Idle, Waiting, Changed } _state = eState::Idle;
};

// Waits for it.
struct LNTMainCooltime final : LNTrigger {
    TriggerCount Process(LauncherExpress& tree) override {
        // A tree without a cooldown gets a plain no, since there is nothing to wait for.
        if (!tree.Cooldown()) return 0;
        // Not ready is an empty answer and not 0: the list then keeps its place, and with it the
        // hits that a trigger before this one has already counted and given up.
        return tree.IsIdle() && tree.MainCooltime.IsValidTime() ? TriggerCount(1) : TriggerCount();
    }
};

// An AI has asked for the skill.
struct LNTManualSkill final : LNTrigger {
    // LauncherExpress::Setup reads this after all nodes are set up and then starts the tree, and
    // IsManualUsable needs it too.
    void Setup(LauncherExpress& tree) override { tree.HasManualTrigger = true; }
    TriggerCount Process(LauncherExpress& tree) override {
        // The order matters: during a launch the request isn't touched and stays open. Clearing it
        // is what tells ManualUseAsync that the tree has accepted.
        return !tree.IsLaunching() && std::exchange(tree.IsManualUseRequested, false);
    }
};

}  // namespace

void AddEventTriggers(NameTable<LNTrigger>& kinds) {
    kinds.Add({
        Entry<LNTDamageCheck, LNTrigger>("LNTDamageCheck"),
        Entry<HitTrigger<eBattleEvent::Kill>, LNTrigger>("LNTDieCheck"),
        Entry<LNTParrying, LNTrigger>("LNTParrying"),
        Entry<AnyEventTrigger<eBattleEvent::LockOnUpkeepEffect>, LNTrigger>("LNTLockOn"),
        Entry<AnyEventTrigger<eBattleEvent::UseSpecialSkill>, LNTrigger>("LNTUseSpecialSkill"),
        Entry<AnyEventTrigger<eBattleEvent::NextWave>, LNTrigger>("LNTNextWave"),
        Entry<LeadTrigger<eBattleEvent::ChangeMainHero>, LNTrigger>("LNTChangeMainHero"),
        Entry<LeadTrigger<eBattleEvent::ChangeMainHeroByQTE>, LNTrigger>("LNTChangeMainHeroQTE"),
        Entry<LNTLauncherMissileEvent, LNTrigger>("LNTLauncherMissileEvent"),
        Entry<FlagChangeTrigger<false>, LNTrigger>("LNTChangeLauncherFlag"),
        Entry<FlagChangeTrigger<true>, LNTrigger>("LNTChangeGlobalFlag"),
        Entry<LNTMainCooltime, LNTrigger>("LNTMainCooltime"),
        Entry<LNTManualSkill, LNTrigger>("LNTManualSkill"),
    });
}

/*
 * Defines the launcher tree's reactions that need no missile: they apply or remove skill effects,
 * write flags, restart the cooldown, play sounds, wait, offer the lead and switch the weapon's use
 * state. Each combines its configured fields with the context, record and tree of the run it is
 * given, and reports success as a bool. All but the delay finish at once in Process.
 * AddBasicReactions enters them under the names by which they are found.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/WeaponView.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/tree/LauncherExpress.h"

// How a flag write treats a value that is already there: replace it or add to it.
ENUM(eSetFlagType, int32_t, Overwrite = 0, Add)

namespace {

// --- Effects, without a missile ---

TargetList TheOwner(const TreeRun& run) { return {run.It.Owner}; }
TargetList TheMainHero(const TreeRun& run) { return {&MainHeroOf(run.It)}; }
// Copies the targets into a list of their own, so an effect that changes the record cannot disturb
// the loop over them. A target recorded twice is also hit twice.
TargetList TheTargets(const TreeRun& run) {
    TargetList targets;
    for (const MissileTargetData& entry : run.Record.Targets) targets.push_back(entry.Target);
    return targets;
}

// Whom is one of the functions above, fixed at compile time, so each choice of targets is a type
// of its own and can have its own name in the table.
template <auto Whom>
struct ApplyEffects final : LNReaction {
    bool Process(const TreeRun& run) override {
        const TargetList targets = Whom(run);
        for (const BattleTarget& target : targets) run.It.Battle->ApplySkillEffects(run.It, target);
        // The owner and the main hero each give a list of one, so only the variant for recorded
        // targets can fail here.
        return !targets.empty();
    }
};

template <auto Whom>
struct ApplyExtraEffects final : LNReaction {
    std::vector<int32_t> ApplyIndex;  // places in the skill's ExtraEffects; those that it lacks are skipped
    FIELDS_OF(LNReaction, ApplyIndex)

    bool Process(const TreeRun& run) override {
        const std::vector<int32_t>& effects = run.It.Skill->ExtraEffects;
        const TargetList targets = Whom(run);
        // The cast turns a negative place into a huge one, so a single comparison covers both
        // ends: with two extra effects, places 0 and 1 are applied while -1 and 2 are skipped.
        for (const BattleTarget& target : targets)
            for (const int32_t place : ApplyIndex)
                if (size_t(place) < effects.size())
                    run.It.Battle->ApplySkillEffect(run.It, target, effects[size_t(place)]);
        // Looks only at whether the lists have entries: it is true even if each place was skipped.
        return !targets.empty() && !ApplyIndex.empty();
    }
};

// Those of the skill's group, whoever cast them.
struct LNRRemoveCurrentSkillEffect final : LNReaction {
    // The three are independent and can be combined; with none set the node does nothing and still
    // succeeds.
    bool IsOwner = false, IsMainHero = false, IsHeroTeam = false;
    FIELDS_OF(LNReaction, IsOwner, IsMainHero, IsHeroTeam)

    bool Process(const TreeRun& run) override {
        const int32_t group = run.It.Skill->Group;
        if (IsOwner) run.It.Owner->RemoveUpkeepEffectsOfGroup(group);
        if (IsMainHero) MainHeroOf(run.It).RemoveUpkeepEffectsOfGroup(group);
        // The loop runs over a copy, so it stays valid if removing an effect changes the list of
        // heroes.
        if (IsHeroTeam)
            for (BattleUnitInfo* hero : run.It.Battle->HeroInfos.Copy()) hero->RemoveUpkeepEffectsOfGroup(group);
        return true;
    }
};

// --- Flags: the tree's own, or those of the whole battle ---

struct FlagWrite : LNReaction {
    eSetFlagType SetType = eSetFlagType::Overwrite;
    std::string Key;
    int32_t Value = 0;
    FIELDS_OF(LNReaction, SetType, Key, Value)
};

struct LNRSetFlag final : FlagWrite {
    bool Process(const TreeRun& run) override {
        // A missing flag counts as 0 when adding: 3 stores 3 at first and 5 on top of a stored 2.
        // Overwriting does not read the old value.
        run.Tree.SetFlag(Key, Value + (SetType == eSetFlagType::Add ? run.Tree.GetFlag(Key).value_or(0) : 0));
        return true;
    }
};

struct LNRSetGlobalFlag final : FlagWrite {
    bool Process(const TreeRun& run) override {
        // The battle does the sum itself, and only the overwrite passes the owner along.
        if (SetType == eSetFlagType::Add)
            run.It.Battle->SetFlagAdd(Key, Value);
        else
            run.It.Battle->SetFlag(run.It.Owner, Key, Value);
        return true;
    }
};

// Serves both stores of flags and succeeds whether or not the key was there.
template <bool IsGlobal>
struct FlagRemoval final : LNReaction {
    std::string Key;
    FIELDS_OF(LNReaction, Key)

    bool Process(const TreeRun& run) override {
        IsGlobal ? run.It.Battle->RemoveFlag(Key) : run.Tree.RemoveFlag(Key);
        return true;
    }
};

// --- The rest ---

struct LNRSetMainCooltime final : LNReaction {
    // An empty string means that the node fits its tree; a period of zero or less is reported.
    std::string Fault(const LauncherExpress& tree) const override {
        return tree.MainCooltime.PeriodTime > 0 ? "" : "the tree's MainCooltime has no PeriodTime";
    }
    bool Process(const TreeRun& run) override {
        run.Tree.MainCooltime.Restart(run.It);
        // Succeeds only if the tree has a cooldown after the restart.
        return run.Tree.Cooldown().has_value();
    }
};

struct LNRPlaySfx final : LNReaction {
    std::string SFX;
    FIELDS_OF(LNReaction, SFX)

    bool Process(const TreeRun& run) override {
        PlaySfx(run.It, SFX);
        return true;
    }
};

struct LNRDelay final : LNReaction {
    float Duration = 0;
    FIELDS_OF(LNReaction, Duration)

    Task<bool> ProcessAsync(TreeRun run) override {
        // Bound to the tree's life, so the wait does not outlast the tree. The run is held by
        // value because the coroutine is suspended here.
        co_await Delay(Duration, Clock::Game, run.Tree.Life());
        co_return true;
    }
};

// The owner offers to take the lead.
struct LNRQTEActivation final : LNReaction {
    bool Process(const TreeRun& run) override {
        // AsHero gives null for an owner that is no hero, and the node then fails.
        BattleHeroInfo* hero = run.It.Owner->AsHero();
        if (hero) hero->OpenQTE();
        return hero;
    }
};

// A weapon that it has ever taken is let go with the launcher.
struct LNRSetMainWeaponUseState final : LNReaction {
    bool State = false;
    FIELDS_OF(LNReaction, State)

    bool Process(const TreeRun& run) override {
        WeaponView* weapon = run.It.Owner->GetWeapon();
        // Leaves before the release is registered, so a later run that finds a weapon can still
        // register it.
        if (!weapon) return false;
        // Not a counted Use: another node lets the weapon go, and the count would stay behind.
        if (State && !std::exchange(_isUseWeapon, true))
            run.Tree.Life().WhenEnds([weapon = Ref(weapon)] {
                // The Ref is empty if the weapon went before the tree did, and then nothing is
                // touched.
                if (weapon) weapon->IsUse = false;
            });
        // Written on each run, whereas the release above is registered once at most and not at all
        // by a node whose State is false.
        weapon->IsUse = State;
        return true;
    }

private:
    // Stays true once set, so repeated runs do not pile up callbacks on the tree's life.
    bool _isUseWeapon = false;
};

}  // namespace

// One template can stand behind several names: FlagRemoval<false> works on the tree's flags and
// FlagRemoval<true> on the battle's.
void AddBasicReactions(NameTable<LNReaction>& kinds) {
    kinds.Add({
        Entry<ApplyEffects<TheOwner>, LNReaction>("LNRApplyEffect2Owner"),
        Entry<ApplyEffects<TheMainHero>, LNReaction>("LNRApplyEffect2MainHero"),
        Entry<ApplyEffects<TheTargets>, LNReaction>("LNRApplyEffect2Target"),
        Entry<ApplyExtraEffects<TheOwner>, LNReaction>("LNRApplyExEffect2Owner"),
        Entry<ApplyExtraEffects<TheMainHero>, LNReaction>("LNRApplyExEffect2MainHero"),
        Entry<ApplyExtraEffects<TheTargets>, LNReaction>("LNRApplyExEffect2Target"),
        Entry<LNRRemoveCurrentSkillEffect, LNReaction>("LNRRemoveCurrentSkillEffect"),
        Entry<LNRSetFlag, LNReaction>("LNRSetFlag"),
        Entry<LNRSetGlobalFlag, LNReaction>("LNRSetGlobalFlag"),
        Entry<FlagRemoval<false>, LNReaction>("LNRRemoveFlag"),
        Entry<FlagRemoval<true>, LNReaction>("LNRRemoveGlobalFlag"),
        Entry<LNRSetMainCooltime, LNReaction>("LNRSetMainCooltime"),
        Entry<LNRPlaySfx, LNReaction>("LNRPlaySfx"),
        Entry<LNRDelay, LNReaction>("LNRDelay"),
        Entry<LNRQTEActivation, LNReaction>("LNRQTEActivation"),
        Entry<LNRSetMainWeaponUseState, LNReaction>("LNRSetMainWeaponUseState"),
    });
}

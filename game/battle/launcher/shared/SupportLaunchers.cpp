/*
 * Puts a skill's effects on units when the lead changes or a battle event comes. For events, a
 * class may refuse in Accepts; otherwise the shared Fire restarts the cooldown and shoots at those
 * whom GetTargets returns, so the shot classes differ mainly in these two. One of them keeps a
 * list between events, filled by the owner's hits and emptied by the shot. The table at the end
 * ties the launcher names to the classes.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/EventLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"
#include "game/battle/launcher/shared/SharedLaunchers.h"
#include "game/battle/launcher/triggers/Triggers.h"

namespace {

// Puts its effects on its hero whenever that takes the lead, or gives it up. They never pile up, and those without
// a time of their own go with the opposite change.
template <bool OnField>
class FieldStateSkillLauncher final : public SkillLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void StartLauncher(const SkillContext& it) override {
        FollowOnOffField(it, [this](bool isOnField) { Change(isOnField == OnField); }, Life());
    }

    // Before new effects come, all that the last application made is disposed of; on the opposite
    // change, just those with a negative UpkeepTime. Timed ones stay in _made while they run out,
    // so that the next application can replace them instead of adding to them. An empty Ref is an
    // effect that is already gone.
    void Change(bool applies) {
        for (const Ref<UpkeepEffect>& effect : _made)
            if (effect && (applies || effect->Data().UpkeepTime < 0)) effect->Dispose();
        if (!applies) return;
        const EffectList made = Context.Battle->ApplySkillEffects(Context, Context.Owner);
        _made.assign(made.begin(), made.end());
    }

    std::vector<Ref<UpkeepEffect>> _made;
};

// One shot on each of its targets for an event. Unless a class says so, only a condition of the trigger waits for
// the cooldown.
class SupportShotLauncher : public WithCooldown<EventLauncher> {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(WithCooldown, MissileUnit, FireUnit)

    std::optional<float> Cooldown() const override { return CoolTimeUnit.CoolTime(); }

protected:
    virtual TargetList GetTargets(const SkillContext& it, const BattleEvent& event) = 0;

private:
    void Fire(const SkillContext& it, const BattleEvent& event) final {
        // Restarts even when GetTargets then returns nobody, and whether or not the cooldown was
        // over.
        CoolTimeUnit.Restart(it);
        FireUnit.ManualFire(it, MissileUnit, GetTargets(it, event));
    }
};

// Shoots at those selected, but refuses an event that comes before its cooldown is over.
class OrbOptionUpkeepEffectLauncher final : public SupportShotLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(SupportShotLauncher, SelectTargetUnit)

private:
    bool Accepts(const SkillContext&, const BattleEvent&) override { return CoolTimeUnit.IsValidTime(); }
    TargetList GetTargets(const SkillContext& it, const BattleEvent&) override {
        return SelectTargetUnit.GetTargets(it);
    }
};

class EventTargetSupportLauncher final : public SupportShotLauncher {
    // GetTargets hands on event.Target as it is, so an event without one must stop here.
    bool Accepts(const SkillContext&, const BattleEvent& event) override { return event.Target; }
    TargetList GetTargets(const SkillContext&, const BattleEvent& event) override { return {event.Target}; }
};

class OwnerSupportLauncher final : public SupportShotLauncher {
    TargetList GetTargets(const SkillContext& it, const BattleEvent&) override { return {it.Owner}; }
};

// On all enemies who have outlived a hit of its owner since its last shot.
class WoundedSupportLauncher final : public SupportShotLauncher {
    void StartLauncher(const SkillContext& it) override {
        const auto collect = [this](const BattleEvent& hit) {
            // Hits told during its own firing don't gather targets for the next one.
            if (hit.Owner != Context.Owner || IsLaunching()) return;
            if (!Context.Battle->IsValidBattleTarget(*Context.Owner, hit.Target)) return;
            ForgetTheDead();
            // Three hits on one enemy make one entry, and so one shot.
            if (std::ranges::count(_targets, BattleTarget(hit.Target)) == 0) _targets.push_back(hit.Target);
        };
        it.Battle->When(eBattleEvent::Damaged).Subscribe(collect, Life());
        SupportShotLauncher::StartLauncher(it);
    }

    bool Accepts(const SkillContext&, const BattleEvent&) override {
        // Some may have died since they were hit; with nobody left the event is refused, and costs
        // no cooldown.
        ForgetTheDead();
        return !_targets.empty();
    }
    TargetList GetTargets(const SkillContext&, const BattleEvent&) override { return std::exchange(_targets, {}); }

    void ForgetTheDead() {
        _targets.RemoveIf([](const BattleTarget& target) { return !target.Unit()->IsAlive(); });
    }

    TargetList _targets;
};

}  // namespace

void AddSupportLauncherKinds() {
    // Three names share EventTargetSupportLauncher; what sets them apart has to come from their
    // fields.
    static constexpr LauncherKind kinds[] = {
        Bare<FieldStateSkillLauncher<true>>("OnFieldSkillLauncher"),
        Bare<FieldStateSkillLauncher<false>>("OffFieldSkillLauncher"),
        OnBody<OrbOptionUpkeepEffectLauncher>("OrbOptionUpkeepEffectLauncher"),
        OnBody<EventTargetSupportLauncher>("PoisonChocolateSupport1Launcher"),
        OnBody<EventTargetSupportLauncher>("PoisonChocolateSupport4Launcher"),
        OnBody<EventTargetSupportLauncher>("PoisonChocolateSupport5Launcher"),
        OnBody<OwnerSupportLauncher>("PoisonChocolateSupport6Launcher"),
        OnBody<WoundedSupportLauncher>("PoisonChocolateSupport7Launcher"),
    };
    AddLauncherKinds(kinds);
}

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/shapes/EventLauncher.h"
#include "game/battle/launcher/shapes/LateUltimateLauncher.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// Decarabia's skills, as far as they are no trees.
namespace {

// Its clip may shake the camera. The firing ends with the strike, so of lasting effects only those stay that its
// missiles give later.
class DecarabiaSpecialLauncher final : public LateUltimateLauncher {
    void Hear(const SkillContext& it, const std::string& event) override {
        if (event == "SHAKE") return UltimateLauncher::Hear(it, event);
        LateUltimateLauncher::Hear(it, event);
    }
};

// --- She lets creatures loose ---

class CreatureLauncher : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;  // the creature, and perhaps one on herself
    SkillLauncherFireUnit_Position FireUnit;
    SkillLauncherFireUnit_Actor FireUnit2;
    FIELDS_OF(TimedLauncher, SelectTargetUnit, MissileUnit, FireUnit, MissileUnit2, FireUnit2)

protected:
    void FireAtOwner(const SkillContext& it) const {
        if (MissileUnit2.HasMissiles()) FireUnit2.ManualFire(it, MissileUnit2, {it.Owner});
    }
};

// One from her feet, as soon as there is a target.
class DecarabiaActive1Launcher final : public CreatureLauncher {
    eAim Aim(const SkillContext& it) override { return AimAt(SelectTargetUnit.GetFirstTarget(it)); }
    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.ManualFire(it, MissileUnit, {.At = AimedAt(), .From = it.Owner->Position()});
        co_return FireAtOwner(it);
    }
};

// Several, each at the feet of its target. The battle hears of no launch, so all is done while it aims.
class DecarabiaActive2Launcher final : public CreatureLauncher {
public:
    int32_t FireCount = 1;
    FIELDS_OF(CreatureLauncher, FireCount)

private:
    eAim Aim(const SkillContext& it) override {
        for (int32_t shot = 0; shot < FireCount; shot++)
            if (const BattleTarget target = SelectTargetUnit.GetFirstTarget(it))
                FireUnit.ManualFire(it, MissileUnit,
                                    {.At = target, .From = target.Position(), .IsPlaySfx = shot == 0});
        FireAtOwner(it);
        return eAim::Skip;
    }
    Task<> FireAsync(SkillContext, Scope&) override { co_return; }
};

// --- Without a template ---

// She has the skill's own effects while she leads, and its extra effects while she follows.
class DecarabiaGrade2Launcher final : public SkillLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void StartLauncher(const SkillContext& it) override {
        FollowOnOffField(it, [this](bool isOnField) { Change(Context, isOnField); }, Life());
    }
    static void Change(const SkillContext& it, bool isOnField) {
        it.Owner->RemoveUpkeepEffectsOfGroup(it.Skill->Group);
        if (isOnField)
            it.Battle->ApplySkillEffects(it, it.Owner);
        else
            it.Battle->ApplyExtraEffects(it, it.Owner);
    }
};

// She gets the skill's effects at every kill, whoever's it is.
class DecarabiaWeaponLauncher final : public EventLauncher {
    void Setup(const SkillContext&) override { TriggerBattleEventUnit.BattleEvent = eBattleEvent::Kill; }
    void OnTrigger(const SkillContext& it, const BattleEvent&) override {
        it.Battle->ApplySkillEffects(it, it.Owner);
    }
};

}  // namespace

void AddDecarabiaLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<DecarabiaSpecialLauncher>("DecarabiaSpecialLauncher"),
        InWorld<DecarabiaActive1Launcher>("DecarabiaActive1Launcher"),
        InWorld<DecarabiaActive2Launcher>("DecarabiaActive2Launcher"),
        Bare<DecarabiaGrade2Launcher>("DecarabiaGrade2Launcher"),
        Bare<DecarabiaWeaponLauncher>("DecarabiaWeaponLauncher"),
    };
    AddLauncherKinds(kinds);
}

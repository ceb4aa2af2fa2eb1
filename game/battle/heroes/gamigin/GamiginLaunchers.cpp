#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/RemoveEffects.h"
#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/LateUltimateLauncher.h"
#include "game/battle/launcher/shapes/LowHealthLauncher.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/SelectingLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"
#include "game/core/CRandom.h"

// Gamigin's ultimate, entrances, grade skills and support.
namespace {

// After the strike the firing lasts for as long as he has an effect of it.
class GamiginSpecialLauncher final : public LateUltimateLauncher {
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await LateUltimateLauncher::FireAsync(it, firing);
        const auto isOurs = [it](const UpkeepEffect* effect) { return effect->Context.Skill == it.Skill; };
        co_await Until([it, isOurs] { return std::ranges::none_of(it.Owner->UpkeepEffects(), isOurs); }, firing);
    }
};

// --- Grade skills: their effects are given anew, and never stack ---

// When he leads and has little health: nobody hits him while he follows.
class GamiginGrade2Launcher final : public LowHealthLauncher {
    bool LooksAfter(const BattleHeroInfo& leader) const override { return &leader == Context.Owner; }
};

// For as long as he leads.
class GamiginGrade4Launcher final : public DirectLauncher {
    void Setup(const SkillContext& it) override {
        RemoveUpkeepEffectsAtEnd();
        const auto follow = [this](const BattleHeroInfo* leader) {
            if (leader == Context.Owner)
                Renew();
            else
                RemoveUpkeepEffects(Context, SelectTargetUnit.GetTargets(Context));
        };
        it.Battle->HeroInfo.Subscribe(follow, Life());
        RenewWhenSomebodyJoins();
    }
};

// At its event, once a period; what happens meanwhile is lost.
class GamiginUniqueSupportLauncher final : public WithCooldown<EventLauncher> {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(WithCooldown, SelectTargetUnit, FireUnit)

private:
    bool Accepts(const SkillContext&, const BattleEvent&) override { return CoolTimeUnit.IsValidTime(); }
    void Fire(const SkillContext& it, const BattleEvent&) override {
        FireUnit.ManualFire(it, SelectTargetUnit.GetTargets(it));
        CoolTimeUnit.Restart(it);
    }
};

// He offers himself when the main hero lands a hit.
class GamiginOnField2Launcher final : public SelectingLauncher<EventQteLauncher> {
public:
    float QTETriggerValue = 1;  // the chance for each
    FIELDS_OF(SelectingLauncher, QTETriggerValue)

private:
    bool IsValidQTE(const SkillContext& it, const BattleEvent& event) override {
        return event.Kind == eBattleEvent::Damaged && !event.IsSelfDealt() && CRandom.Chance(QTETriggerValue) &&
               event.Owner && event.Owner == it.Battle->HeroInfo.Value();
    }
};

}  // namespace

void AddGamiginLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<GamiginSpecialLauncher>("GamiginSpecialLauncher"),
        OnBody<GamiginGrade2Launcher>("GamiginGrade2Launcher"),
        OnBody<GamiginGrade4Launcher>("GamiginGrade4Launcher"),
        OnBody<GamiginUniqueSupportLauncher>("GamiginUniqueSupportLauncher"),
        OnBody<SelectingLauncher<EventLauncher>>("GamiginOnFieldLauncher"),
        OnBody<GamiginOnField2Launcher>("GamiginOnField2Launcher"),
    };
    AddLauncherKinds(kinds);
}

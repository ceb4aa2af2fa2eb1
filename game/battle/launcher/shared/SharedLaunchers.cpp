#include "game/battle/launcher/shared/SharedLaunchers.h"

#include <set>

#include "engine/base/Streams.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/EventLauncher.h"

namespace {

// Its effects lie on its owner for as long as it is attached.
class PassiveSkillLauncer final : public SkillLauncher {
    void Setup(const SkillContext& it) override {
        RemoveUpkeepEffectsAtEnd();
        it.Battle->ApplySkillEffects(it, it.Owner);
    }
};

// Applies its effects on an event.
class AttachSkillLauncher final : public EventLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(EventLauncher, SelectTargetUnit, FireUnit)

private:
    void Setup(const SkillContext&) override {
        // That event comes before the battle starts any launcher.
        if (TriggerBattleEventUnit.BattleEvent == eBattleEvent::BattleReadyFlag) Start();
    }
    void Fire(const SkillContext& it, const BattleEvent&) override {
        FireUnit.ManualFire(it, SelectTargetUnit.GetTargets(it));
    }
};

// Applies its effects to each hero who takes the lead, or gives it up: also to those who join later, and during a
// pause.
template <bool ToLeader>
class ChangeHeroLauncher final : public SkillLauncher {
public:
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(SkillLauncher, FireUnit)

private:
    void StartLauncher(const SkillContext& it) override {
        for (BattleUnitInfo* hero : it.Battle->HeroInfos) Watch(hero);
        it.Battle->HeroInfos.WhenAdded().Subscribe([this](BattleUnitInfo* hero) { Watch(hero); }, Life());
    }
    void Watch(BattleUnitInfo* hero) {
        if (!_watched.insert(hero).second) return;
        const auto isOwn = [this](const UpkeepEffect& effect) {
            return effect.Context.Skill == Context.Skill && effect.Context.Owner == Context.Owner;
        };
        const auto changed = [this, hero, isOwn](bool isMainHero) {
            if (isMainHero != ToLeader) return;
            hero->RemoveUpkeepEffects(isOwn);  // of who is soon back: they don't add up
            FireUnit.ManualFire(Context, {hero});
        };
        Stream(hero->AsHero()->IsMainHero).Skip(1).Subscribe(changed, Life());
    }

    std::set<const BattleUnitInfo*> _watched;  // one who changes its slot is added again
};

// The ring around a hero, which offers every drop inside it to its skill.
class ItemReactorLauncher final : public SkillLauncher, public IContactListener {
public:
    Ref<CircleCollider> MainCollider;  // left out: the one beside it
    FIELDS_OF(SkillLauncher, MainCollider)

private:
    void Setup(const SkillContext& it) override {
        if (!MainCollider) MainCollider = Get<CircleCollider>();
        const auto widen = [this](float bonus) {
            MainCollider->Radius = Context.Skill->LauncherValue1 * (1 + bonus);
        };
        if (it.Owner->AsHero())
            it.Battle->IncreaseItemReactorArea.Subscribe(widen, Life());
        else
            widen(0);
    }
    void WhenContact(const Contact& contact) override {
        BattleUnitInfo* unit = contact.Phase == eContact::End ? nullptr : BattleUnitView::UnitOf(contact.Other);
        const BattleDropItemInfo* item = unit ? unit->AsDropItem() : nullptr;
        if (item && !item->IsGeted) Context.Battle->ApplySkillEffects(Context, unit);
    }
};

}  // namespace

void AddSharedLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        Bare<PassiveSkillLauncer>("PassiveSkillLauncer"),
        OnBody<AttachSkillLauncher>("AttachSkillLauncher"),
        OnBody<ChangeHeroLauncher<true>>("ChangeHeroLeaderLauncher"),
        OnBody<ChangeHeroLauncher<false>>("ChangeHeroFollowerLauncher"),
        OnBody<ItemReactorLauncher>("ItemReactorLauncher"),
    };
    AddLauncherKinds(kinds);
}

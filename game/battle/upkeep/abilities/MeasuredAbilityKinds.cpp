#include "engine/base/Log.h"
#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"

// Flat corrections that measure something of a hero, and give the second factor for each step of it.
namespace {

// --- Its weapon ---

std::shared_ptr<EquipInfo> WornWeaponOf(const BattleUnitInfo& unit) {
    const BattleHeroInfo* hero = unit.AsHero();
    if (!hero || !hero->Info) return nullptr;
    return unit.Battle.Game.Player.Items->GetEquipInfo(hero->Info->GetEquipUniqueIndex(eEquipPart::Weapon));
}

int32_t WeaponLevel(const BattleServices&, const EquipInfo& weapon) { return weapon.Level; }

int32_t WeaponAttack(const BattleServices& game, const EquipInfo& weapon) {
    const EffectData* base = game.Effects.Find(weapon.Data->BaseEffect);
    return base ? EffectData::ToBuildEffectData(*base, *weapon.Data, weapon.Level).EffectFactor.To() : 0;
}

// Each hero is measured once; the field owner's effect has three of them.
template <auto Measure>
class ByWeaponUpkeepEffect final : public UpkeepEffect {
    void Give(AbilityBuild& to) override {
        const auto [known, isNew] = _measured.try_emplace(to.Unit.UniqueIndex);
        if (isNew)
            if (const auto weapon = WornWeaponOf(to.Unit)) known->second = Measure(Context.Battle->Game, *weapon);
        to.Flat(Ability()) += known->second * Data().EffectFactor2;
    }

    std::map<int32_t, int32_t> _measured;
};

// --- Its HP and mana ---

// For each full thousand that its row and level give it.
void ByBaseMaxHp(const UpkeepEffect& it, AbilityBuild& to) {
    const BattleHeroInfo* hero = it.Bearer().AsHero();
    const auto growth =
        hero ? hero->Data->GetLvPerAbility(eAbilityType::MaxHp, hero->CharacterLevel) : std::nullopt;
    if (growth)
        to.Flat(it.Ability()) += (*growth + hero->Data->MaxHp).To<int64_t>() / 1000 * it.Data().EffectFactor2;
}

// Its Value is a share in steps of 5 percent, and only a new step rebuilds.
class ByShareUpkeepEffect : public UpkeepEffect {
protected:
    void Follow(int64_t current, int64_t most) {
        const Decimal steps = most > 0 && current > 0 ? current * 20 / most : 0;
        if (std::exchange(Value, steps) != steps) Bearer().RebuildAbility();
    }

private:
    void Give(AbilityBuild& to) override { to.Flat(Ability()) += Value * Data().EffectFactor2; }
};

class CurrentHpRateCorrectAbilityUpkeepEffect final : public ByShareUpkeepEffect {
    void WhenApplied(const SkillContext&, Scope& application) override {
        Bearer().Hp.Subscribe([this](int64_t hp) { Follow(hp, Bearer().MaxHp.Value()); }, application);
    }
};

// Of the maximum as it was when the effect began.
class CurrentMpRateCorrectAbilityUpkeepEffect final : public ByShareUpkeepEffect {
    void WhenApplied(const SkillContext&, Scope& application) override {
        const BattleHeroInfo& hero = *Bearer().AsHero();
        hero.Mana.Subscribe([this, most = hero.MaxMana()](int32_t mana) { Follow(mana, most); }, application);
    }
};

bool OnHero(const UpkeepEffect&, const BattleUnitInfo& bearer) { return bearer.AsHero(); }

bool OnHeroWithMana(const UpkeepEffect& it, const BattleUnitInfo& bearer) {
    // "The field's owner can't bear it."
    if (bearer.IsFieldOwner()) LogError("CurrentMpRateCorrectAbilityUpkeepEffect 필드오너 사용불가");
    return OnHero(it, bearer);
}

// --- Element levels: the first factor names no ability here ---

void MoreElementLevel(const UpkeepEffect& it, AbilityBuild& to) {
    to.Flat(eAbilityType::ElementLevel) += it.Data().EffectFactor2;
}

// The first factor is the bearer's maximum HP for one step.
void ElementLevelByMaxHp(const UpkeepEffect& it, AbilityBuild& to) {
    if (it.Data().EffectFactor <= 0) return;
    const int32_t steps = (it.Bearer().MaxHp.Value() / it.Data().EffectFactor).To();
    to.Flat(eAbilityType::ElementLevel) += steps * it.Data().EffectFactor2.To();
}

bool OfElement(const UpkeepEffect& it, const BattleUnitInfo& unit) {
    return int32_t(unit.Data->Element) == it.Data().EffectFactor.To();
}

}  // namespace

void AddMeasuredAbilityKinds() {
    static constexpr UpkeepKind kinds[] = {
        {.Name = "WeaponLevelCorrectAbilityUpkeepEffect", .Make = New<ByWeaponUpkeepEffect<WeaponLevel>>},
        {.Name = "WeaponATKCorrectAbilityUpkeepEffect", .Make = New<ByWeaponUpkeepEffect<WeaponAttack>>},
        {.Name = "BaseMaxHpCorrectAbilityUpkeepEffect", .Gives = ByBaseMaxHp},
        {.Name = "CurrentHpRateCorrectAbilityUpkeepEffect",
         .Admits = OnHero,
         .Make = New<CurrentHpRateCorrectAbilityUpkeepEffect>},
        {.Name = "CurrentMpRateCorrectAbilityUpkeepEffect",
         .Admits = OnHeroWithMana,
         .Make = New<CurrentMpRateCorrectAbilityUpkeepEffect>},

        {.Name = "CorrectElementLevelUpkeepEffect", .Gives = MoreElementLevel},
        {.Name = "SpecificElementLevelUpkeepEffect", .Gives = MoreElementLevel, .For = OfElement},
        {.Name = "MaxHpToElementLevelUpkeepEffect", .Gives = ElementLevelByMaxHp}};
    AddUpkeepKinds(kinds);
}

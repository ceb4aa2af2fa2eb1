#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"

struct CharacterInfo;

// A unit of the player's side with numbers of its own: a hero of the deck, a teacher, a summoned hero, an object
// to defend. Heroes of the deck and teachers walk one behind the other.
class BattleHeroInfo : public BattleUnitInfo, public HeroStatus {
public:
    using BattleUnitInfo::BattleUnitInfo;

    // --- Set before FirstBuild ---
    std::shared_ptr<const CharacterInfo> Info;  // nothing when it is built from its row alone
    int32_t CharacterLevel = 1;
    Abilities ExtraAbilityValues;  // of skins and titles
    // Of one that a skill has summoned.
    BattleHeroInfo* Master = nullptr;
    const SkillData* MasterSkillData = nullptr;

    // --- In the party ---
    ReactiveProperty<bool> IsMainHero{false};
    BattleHeroInfo* MainHeroInfo = nullptr;    // the main hero names itself
    BattleHeroInfo* FollowHeroInfo = nullptr;  // whom it walks behind
    // Points of game time; 0 is never.
    ReactiveProperty<double> ChangeOnOffCoolTime{0};    // from then on it may lead again
    ReactiveProperty<double> QTEActiveTime{0};          // until then it may take the lead at once
    ReactiveProperty<float> ChangeOnOffCoolTimeMax{0};  // seconds, for the gauge
    bool IsQTEOpen() const;
    void OpenQTE();

    ReactiveProperty<int32_t> Mana{0};
    int32_t MaxMana() const { return GetAbilityValue(eAbilityType::MaxMana).To(); }
    int32_t CorrectMana(int32_t correct);  // within 0 and the maximum; gives the change that was made
    void GainMana(Decimal gain);           // what is less than a point counts the next time

    int64_t Damage = 0;  // dealt in this battle
    int32_t KillCount = 0;

    // Without any effect.
    Decimal GetBaseAbilityValue(eAbilityType type) const;
    // On the layer "Weapon Layer" of its figure.
    Task<eClipEnd> PlayWeaponAnimationAsync(Animator::Order order, Scope& scope);

    using BattleUnitInfo::AsHero;
    BattleHeroInfo* AsHero() override { return this; }
    bool IsFollower() const override { return !IsMainHero.Value(); }
    void FirstBuild() override;
    int32_t GetBattlePoint() const override;
    void WhenMovePosition(Vec2 direction, float seconds) override;

protected:
    void TakeBuild(AbilityBuild& build) override;
    void TellBuild() override;
    BattleUnitView* MakeView() override;
    void ForgetEffects() override;
    bool ShowsFxOf(const EffectData&) const override { return true; }

private:
    Decimal Limited(eAbilityType type, Decimal value) const;
    void Follow();

    Decimal _partOfMana;                 // below 1
    std::optional<Vec2> _followWay;      // while it walks or glides
    std::optional<double> _glidesUntil;  // after it has caught up
};

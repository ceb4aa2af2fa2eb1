/*
 * Measures what upkeep effects give, one small case at a time: read a number, apply a row, expect
 * an exact change, dispose the effect and expect the old number back. The fixture builds a party,
 * three enemies and a worn weapon whose values are chosen so that each case comes out as a round
 * figure. Four functions list the cases by the kind of number they touch, and one test runs them
 * all and then checks that no upkeep type was left out. The remaining tests cover what a single
 * apply and dispose can't show: changes of party, repeats, effects that build on others, and
 * numbers that follow HP and mana.
 */
#include <set>

#include "game/battle/core/hits/Damage.h"
#include "game/battle/core/hits/InstantEffects.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"
#include "game/data/ProgressTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/testing/TestBattleRows.h"

namespace {

// A fire archer of class 2 leads a fire and a water hero. It hits a boss of wind at 30 percent of its HP, with a
// skill of the group that is its special; an elite stands by.
struct EveryKind : testing::Test {
    using enum eSkillEffectType;
    using Read = std::function<Decimal()>;
    // Number is called three times for a case: before the effect, during it and after it. Change
    // is the difference that the effect makes, not the final value.
    struct Case {
        EffectData Row;
        Read Number;
        Decimal Change;
        // Number may read another unit than the one that bears the effect, which is how cases show
        // that an effect on the field's owner or on an enemy reaches the hero.
        BattleUnitInfo* On = nullptr;  // in place of the hero
    };

    // Used for the hero and the mate alike, so effects that count class or element find two such
    // heroes. Cases build on these values: with the element level of 10, a factor of 0.02 per
    // level becomes 0.2.
    static ActorData Leader() {
        return PlainActor([](ActorData& row) {
            row.ClassIndex = 2;
            row.WeaponType = eWeaponType::Bow;
            row.AttackPhysicsMin = row.AttackMagicalMin = 10;
            row.AttackMagicalMax = 100;
            row.ElementLevel = 10;
            row.LvPerMaxHp = 0;
            row.SpecialSkillGroup = 1003;
        });
    }
    // The attack type decides which defenses a foe's hits meet, and grade and element decide which
    // attack bonuses a hit on it earns.
    static ActorData Foe(eActorGrade grade, eActorElement element, eAttackType attack) {
        return PlainActor([=](ActorData& row) {
            row.Address = TestBattle::PlainEnemy;
            row.ActorGrade = grade;
            row.Element = element;
            row.AttackType = attack;
        });
    }

    EveryKind() {
        // The third hero, added after the two members below; its other element makes the party a
        // mixed one.
        Field.Hero(PlainActor([](ActorData& row) { row.Element = eActorElement::Water; }), {-4, 0});
        // Out of 10000 HP, the boss stands at 30 percent and the hero at 25, and the mana of 50 is
        // half. The cases about low HP and mana count on these shares.
        Boss.Hp = 3000;
        Hero.Hp = 2500;
        Hero.Mana = 50;
        Skill.Group = 1003;
        Dress();
    }

    // Cards of 100 levels, and a weapon of level 3 whose attack has grown to 130.
    void Dress() {
        auto& account = Service<PlayerDataManager>().Data;
        const auto info = std::make_shared<CharacterInfo>();
        info->Data = Hero.Data;
        // The middle place is empty. The two cards add up to exactly 100 levels, the lowest sum
        // that opens the first of the three card effects.
        info->Cards = {60, 0, 40};
        for (const int32_t level : {60, 40})
            (account.CardInfos[level] = std::make_shared<CardInfo>())->Level = level;
        // The attack of 130 comes from 120 at level 1 and 5 for each of the two levels above it.
        Weapon.BaseEffect = Field.Add(Effect(CorrectAttackPhysicsUpkeepEffect, 120)).Index;
        Weapon.BaseEffectLevelFactor = 5;
        const auto worn = account.EquipInfos[7] = std::make_shared<EquipInfo>();
        worn->Data = &Weapon;
        worn->Level = 3;
        info->EquipInfos[eEquipPart::Weapon] = 7;
        Hero.Info = info;
    }

    Read Of(eAbilityType type) {
        return [this, type] { return Hero.GetAbilityValue(type); };
    }
    // Keeps a reference, so each call reads the present value; the member has to outlive the case.
    // Is does the same for states, as 1 or 0.
    template <class T>
    static Read At(const T& number) {
        return [&number] { return Decimal(number); };
    }
    template <class T>
    static Read Is(const T& state) {
        return [&state] { return Decimal(state ? 1 : 0); };
    }
    // Builds the hit anew on each call, so the term is worked out from the effects of that moment.
    // The hit carries the fixture's skill, whose group is the hero's special one.
    template <class T>
    Read Term(T (*term)(const Hit&), BattleUnitInfo& attacker, BattleUnitInfo& target) {
        return [=, this, &attacker, &target] { return Decimal(term({attacker, target, &Skill})); };
    }

    std::vector<Case> AbilityCases() {
        using enum eAbilityType;
        const Read hp = Of(MaxHp), element = Of(ElementLevel);
        // Max HP is 10000, so 0.1 gives 1000. Ability and class factors are cut to whole numbers:
        // 2.5 still names ability 2, and 2.9 fits class 2. Results are limited too: 0.01 of 10000
        // HP would be 100 attack but stops at 80, and an element bonus of 57 gives 40. Max HP over
        // 4000 counts as 2 steps, times 2.9 cut to 2, which is 4; a divisor of 0 gives nothing.
        return {{Effect(CorrectAbilityRateUpkeepEffect, 1, 0.1), hp, 1000},
                {Effect(CorrectAbilityRateUpkeepEffect, 2.5, 0.1), Of(MovePower), 3},
                {Effect(CorrectAbilityRateUpkeepEffect, 3.5, 0.1), Of(AttackPhysicsMax), 10},
                {Effect(CorrectAbilityRateUpkeepEffect, 99, 0.1), hp, 0},
                {Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 1, 0.1), hp, 1000},
                {Effect(CorrectAbilityRateOnlyOneSFRTUpkeepEffect, 1, 0.1, 0.05), hp, 500},
                {Effect(CorrectAbilityClassTypeRateUpkeepEffect, 1, 0.1, 2.9), hp, 1000},
                {Effect(CorrectAbilityClassTypeRateUpkeepEffect, 1, 0.1, 3), hp, 0},
                {Effect(CorrectAbilityClassType2RateUpkeepEffect, 1, 0.1, 2), hp, 2000},
                {Effect(CorrectAbilityElementTypeCountRateUpkeepEffect, 1, 0.1), hp, 0},  // there is no deck
                {Effect(WeaponTypeAttackPhysicsMinRateUpkeepEffect, 3, 0.5), Of(AttackPhysicsMin), 5},
                {Effect(WeaponTypeAttackPhysicsMaxRateUpkeepEffect, 3, 0.5), Of(AttackPhysicsMax), 50},
                {Effect(WeaponTypeAttackMagicalMinRateUpkeepEffect, 3, 0.5), Of(AttackMagicalMin), 5},
                {Effect(WeaponTypeAttackMagicalMaxRateUpkeepEffect, 3, 0.5), Of(AttackMagicalMax), 50},
                {Effect(WeaponTypeAttackMagicalMaxRateUpkeepEffect, 4, 0.5), Of(AttackMagicalMax), 0},
                {Effect(CorrectAbilityUpkeepEffect, 1, -30), hp, -30},
                {Effect(CorrectAbilityOnlyOneSFRTUpkeepEffect, 1, 10, 25), hp, 10},
                {Effect(CorrectAbilityClassTypeUpkeepEffect, 1, 5, 2), hp, 5},
                {Effect(CorrectAbilityClassTypeUpkeepEffect, 1, 5, 1), hp, 0},
                {Effect(CorrectAbilityOnFieldUpkeepEffect, 1, 5), hp, 5},
                {Effect(CorrectAbilityOffFieldUpkeepEffect, 1, 5), hp, 0},
                {Effect(CardLevelOneHundredCorrectAbilityUpkeepEffect, 1, 5), hp, 5},
                {Effect(CardLevelTwoHundredCorrectAbilityUpkeepEffect, 1, 5), hp, 0},
                {Effect(CardLevelThreeHundredCorrectAbilityUpkeepEffect, 1, 5), hp, 0},
                {Effect(RankACorrectAbilityUpkeepEffect, 1, 5), hp, 0},
                {Effect(RankBCorrectAbilityUpkeepEffect, 1, 5), hp, 0},
                {Effect(RankCCorrectAbilityUpkeepEffect, 1, 5), hp, 0},
                {Effect(CorrectAttackPhysicsUpkeepEffect, 7), Of(AttackPhysicsMin), 7},
                {Effect(CorrectAttackMagicalUpkeepEffect, 7), Of(AttackMagicalMax), 7},
                {Effect(IncreasePhysicsAttackByMaxHPUpkeepEffect, 0.01, 80), Of(AttackPhysicsMax), 80},
                {Effect(IncreaseMagicAttackByByMaxHPUpkeepEffect, 0.005, 80), Of(AttackMagicalMin), 50},
                {Effect(WeaponLevelCorrectAbilityUpkeepEffect, 1, 2), hp, 6},
                {Effect(WeaponLevelCorrectAbilityUpkeepEffect, 1, 2), hp, 6, Field->FieldOwner},
                {Effect(WeaponATKCorrectAbilityUpkeepEffect, 1, 2), hp, 260},
                {Effect(BaseMaxHpCorrectAbilityUpkeepEffect, 7, 0.01), Of(CriticalChance), 0.1},
                {Effect(CurrentHpRateCorrectAbilityUpkeepEffect, 4, 2), Of(AttackPhysicsMax), 10},
                {Effect(CurrentMpRateCorrectAbilityUpkeepEffect, 4, 2), Of(AttackPhysicsMax), 20},
                {Effect(CorrectElementLevelUpkeepEffect, 1, 5), element, 5},
                {Effect(CorrectElementLevelUpkeepEffect, 1, 57), element, 40},
                {Effect(SpecificElementLevelUpkeepEffect, 0, 5), element, 5, Field->FieldOwner},
                {Effect(SpecificElementLevelUpkeepEffect, 1, 5), element, 0},
                {Effect(MaxHpToElementLevelUpkeepEffect, 4000, 2.9), element, 4},
                {Effect(MaxHpToElementLevelUpkeepEffect, 0, 2), element, 0},
                {Effect(IncreaseMaxManaAndSpecialSkillDamageUpkeepEffect, 0.5), Of(MaxMana), 100},
                {Effect(IncreaseMaxManaAndSpecialSkillDamageUpkeepEffect, 0.5), hp, 0}};
    }

    std::vector<Case> AttackCases() {
        // The four readers differ in who hits whom, and that is what many pairs of cases turn on:
        // a bonus for bosses has to show against the boss and stay 0 against the elite.
        const Read dealt = Term(GetIncreaseAttackFactor, Hero, Boss);
        const Read onElite = Term(GetIncreaseAttackFactor, Hero, Elite);
        const Read byMate = Term(GetIncreaseAttackFactor, Mate, Elite);
        const Read taken = Term(GetIncreaseAttackFactor, Boss, Hero);
        // Both HP limits include their own value, so 0.3 fits the boss at 30 percent as an upper
        // and as a lower bound, while 0.29 and 0.31 fail. Class and skill group are cut, so 1003.9
        // means 1003. The enemy's element is rounded instead: 2.5 goes to 2, which is wind, and
        // 2.6 to 3. A bonus for woken sleepers counts for the hero who cast it, or for the mate as
        // well in its team form.
        return {{Effect(IncreaseAttackFactorUpkeepEffect, 0.2), dealt, 0.2},
                {Effect(IncreaseAttackFactorUpkeepEffect, 0.2), taken, 0},
                {Effect(IncreaseDamageClassTypeRateUpkeepEffect, 2.9, 0.2), dealt, 0.2},
                {Effect(IncreaseDamageClassTypeRateUpkeepEffect, 1, 0.2), dealt, 0},
                {Effect(IncreaseDamageTeacherCountRateUpkeepEffect, 0.2), dealt, 0},
                {Effect(IncreaseAttackFactorElementLevelUpkeepEffect, 0.02), dealt, 0.2},
                {Effect(IncreaseAttackFactorElementLevelUpkeepEffect, 0.02), taken, 0, &Boss},
                {Effect(IncreaseAttackFactorElementLevelUpkeepEffect, 0.02), taken, 0, Field->FieldOwner},
                {Effect(IncreaseAttackFactorSpecificElementLevelUpkeepEffect, 0, 0.02), dealt, 0.2},
                {Effect(IncreaseAttackFactorSpecificElementLevelUpkeepEffect, 1, 0.02), dealt, 0},
                {Effect(IncreaseBossAttackFactorUpkeepEffect, 0.3), dealt, 0.3, Field->FieldOwner},
                {Effect(IncreaseBossAttackFactorUpkeepEffect, 0.3), onElite, 0},
                {Effect(IncreaseBossAttackFactorByElementLevelUpkeepEffect, 0.03), dealt, 0.3},
                {Effect(IncreaseEliteAttackFactorUpkeepEffect, 0.3), onElite, 0.3},
                {Effect(IncreaseEliteAttackFactorUpkeepEffect, 0.3), dealt, 0},
                {Effect(IncreaseEnemyElementTypeAttackFactorUpkeepEffect, 2.5, 0.3), dealt, 0.3},
                {Effect(IncreaseEnemyElementTypeAttackFactorUpkeepEffect, 2.6, 0.3), dealt, 0},
                {Effect(IncreaseHpLowerAttackFactorUpkeepEffect, 0.3, 0.4), dealt, 0.4},
                {Effect(IncreaseHpLowerAttackFactorUpkeepEffect, 0.29, 0.4), dealt, 0},
                {Effect(IncreaseHpUpperAttackFactorUpkeepEffect, 0.3, 0.4), dealt, 0.4},
                {Effect(IncreaseHpUpperAttackFactorUpkeepEffect, 0.31, 0.4), dealt, 0},
                {Effect(IncreaseDamageAloneRateUpkeepEffect, 0.3), dealt, 0},
                {Effect(IncreaseDamageOnFieldRateUpkeepEffect, 0.3), dealt, 0.3},
                {Effect(IncreaseDamageOffFieldRateUpkeepEffect, 0.3), dealt, 0},
                {Effect(IncreaseDamageOffFieldRateUpkeepEffect, 0.3), byMate, 0.3, &Mate},
                {Effect(SpecificSkillDamageRateUpkeepEffect, 1003.9, 0.3), dealt, 0.3},
                {Effect(SpecificSkillDamageRateUpkeepEffect, 1004, 0.3), dealt, 0},
                {Effect(ElementToSpecificSkillDamageRateUpkeepEffect, 1003, 0.03), dealt, 0.3},
                {Effect(IncreaseMaxManaAndSpecialSkillDamageUpkeepEffect, 0.5), dealt, 0.5},
                {Effect(IncreaseAttackFactorOnlyOneSFRTUpkeepEffect, 0.1, 0.25), dealt, 0.1},
                {Effect(AngelizationUpkeepEffect, 0.3, -0.25), dealt, 0.3},
                {Effect(SleepUpkeepEffect, 0.5, 1), onElite, 0, &Elite},
                {Effect(SleepAwakeIncreaseDamageOwnerUpkeepEffect, 0.5, 1), onElite, 0.5, &Elite},
                {Effect(SleepAwakeIncreaseDamageOwnerUpkeepEffect, 0.5, 1), byMate, 0, &Elite},
                {Effect(SleepAwakeIncreaseDamageTeamUpkeepEffect, 0.5, 1), byMate, 0.5, &Elite},
                {Effect(MaximizeAttackUpkeepEffect, 0.25), Term(GetMaximizeAttackFactor, Hero, Boss), 0.25},
                {Effect(MaximizeAttackUpkeepEffect, 0.25), Term(GetMaximizeAttackFactor, Boss, Hero), 0},
                {Effect(LockOnUpkeepEffect, 0.4, 0.5), Term(GetMaximizeAttackFactor, Hero, Boss), 0.5, &Boss},
                {Effect(LockOnUpkeepEffect, 0.4, 0.5), Term(GetMaximizeAttackFactor, Mate, Boss), 0, &Boss},
                {Effect(CritialChanceLowHpRateUpkeepEffect, 0.3, 0.25),
                 Term(GetCriticalChanceRateFactor, Hero, Boss), 0.25},
                {Effect(CritialChanceLowHpRateUpkeepEffect, 0.3, 0.25),
                 Term(GetCriticalChanceRateFactor, Hero, Elite), 0}};
    }

    std::vector<Case> DefenseCases() {
        // The boss hits with physics and the elite with magic, so these two readers tell the two
        // defenses apart.
        const Read physics = Term(GetDecreaseAttackRate, Boss, Hero);
        const Read magical = Term(GetDecreaseAttackRate, Elite, Hero);
        const Read dealt = Term(GetIncreaseReceiveDamageFactor, Hero, Boss);
        const Read byMate = Term(GetIncreaseReceiveDamageFactor, Mate, Boss);
        const Read taken = Term(GetIncreaseReceiveDamageFactor, Boss, Hero);
        // The hero lacks 75 percent of his HP, so 0.4 by low HP makes 0.3. The element 1.5 is
        // rounded to 2, the boss's wind, whereas 0.9 in the actor element row is cut to 0, the
        // hero's own. A decrease of 1.5 and one of -0.2 both end at -1. LockOn serves the others
        // here: the mate gains 0.4 and its caster nothing, since the caster's share is the
        // maximized attack among the attack cases.
        return {{Effect(DecreaseAttackPhysicsRateUpkeepEffect, 0.2), physics, 0.2, Field->FieldOwner},
                {Effect(DecreaseAttackPhysicsRateUpkeepEffect, 0.2), magical, 0},
                {Effect(DecreaseAttackMagicalRateUpkeepEffect, 0.2), magical, 0.2},
                {Effect(DecreaseAttackRateByLowHpUpkeepEffect, 0.4), physics, 0.3},
                {Effect(DecreaseAttackRateByElementalHarmonyUpkeepEffect, 0.1), physics, 0.2},
                {Effect(DecreaseAttackRateByEqualElementalUpkeepEffect, 0.1), physics, 0.1},
                {Effect(DecreaseAttackRateByEnemyElementUpkeepEffect, 1.5, 0.3), physics, 0.3},
                {Effect(DecreaseAttackRateByEnemyElementUpkeepEffect, 1.5, 0.3), magical, 0},
                {Effect(IncreaseReceiveDamageRateUpkeepEffect, 0.5), dealt, 0.5, &Boss},
                {Effect(IncreaseReceiveDamageRateUpkeepEffect, 0.5), taken, 0, &Boss},
                {Effect(PetrificationUpkeepEffect, 0.5), dealt, 0.5, &Boss},
                {Effect(IncreaseRecieveDamageWeaponTypeRateUpkeepEffect, 3, 0.3), dealt, 0.3, &Boss},
                {Effect(IncreaseRecieveDamageWeaponTypeRateUpkeepEffect, 1, 0.3), dealt, 0, &Boss},
                {Effect(DecreaseRecieveDamageWeaponTypeRateUpkeepEffect, 3, 0.3), dealt, -0.3, &Boss},
                {Effect(DecreaseRecieveDamageWeaponTypeRateUpkeepEffect, 3, 1.5), dealt, -1, &Boss},
                {Effect(DecreaseRecieveDamageWeaponTypeRateUpkeepEffect, 3, -0.2), dealt, -1, &Boss},
                {Effect(IncreaseRecieveDamageActorElementRateOnlyOneUpkeepEffect, 0.9, 0.3), dealt, 0.3, &Boss},
                {Effect(DecreaseRecieveDamageActorElementRateOnlyOneUpkeepEffect, 0, 0.3), dealt, -0.3, &Boss},
                {Effect(DecreaseRecieveDamageActorElementRateOnlyOneUpkeepEffect, 1, 0.3), dealt, 0, &Boss},
                {Effect(LockOnUpkeepEffect, 0.4), byMate, 0.4, &Boss},
                {Effect(LockOnUpkeepEffect, 0.4), dealt, 0, &Boss},
                {Effect(CrocellNightMistUpkeepEffect, 0.4), dealt, 0.4},
                {Effect(CrocellNightMistUpkeepEffect, 0.4), taken, 0}};
    }

    std::vector<Case> StatusCases() {
        const Read period = [this] { return Decimal(Hero.CorrectSkillPeriodTimeRate(1003)); };
        // Reads the first effect on the hero, or 0 when there is none. That works because each
        // case is disposed before the next one is applied.
        const Read shield = [this] {
            return Decimal(Hero.UpkeepEffects().empty() ? 0 : Hero.UpkeepEffects()[0]->Shield());
        };
        const Read delays = [this] { return Decimal(Pawn.DelayDie() ? 1 : 0); };
        // Whole-number results are cut, not rounded: 1.9 levels give 1, a shield of 100.9 gives
        // 100, and 0.04935 of 10000 HP gives 493. Some pairs show who withstands a state: freezing
        // and taunts take hold of the pawn, but the boss can still move and the elite isn't
        // taunted. A sleep whose chance is 0 doesn't land, so nothing changes.
        return {
            {Effect(SpecialSkillLevelUpUpkeepEffect, 1.9), At(Hero.SpecialSkillLevelUp), 1},
            {Effect(PassiveSkillLevelUpUpkeepEffect, 2), At(Hero.PassiveSkillLevelUp), 2},
            {Effect(PartyPassiveSkillLevelUpUpkeepEffect, 2), At(Hero.PartyPassiveSkillLevelUp), 2},
            {Effect(OnFieldSkillLevelUpUpkeepEffect, 2), At(Hero.OnFieldSkillLevelUp), 2},
            {Effect(CorrectSkillPeriodTimeRateUpkeepEffect, 1003, -0.25), period, -0.25},
            {Effect(CorrectSkillPeriodTimeRateUpkeepEffect, 1003, -0.25), period, 0, Field->FieldOwner},
            {Effect(CorrectAllSkillPeriodTimeRateUpkeepEffect, -0.25), At(Hero.CorrectAllSkillPeriodTimeRate),
             -0.25, Field->FieldOwner},
            {Effect(AngelizationUpkeepEffect, 0.3, -0.25), At(Hero.CorrectAllSkillPeriodTimeRate), -0.25},
            {Effect(CorrectBattleChangeCooltimeRateUpkeepEffect, 0.25), At(Hero.CorrectBattleChangeCooltimeRate),
             0.25},
            {Effect(MERApplySkillEffectFullTargetCountUpkeepEffect), Is(Hero.IsMERApplySkillEffectFullTargetCount),
             1},
            {Effect(AdditionalDamageUpkeepEffect, 0.1), At(Hero.AdditionalDamage), 0.1},
            {Effect(AdditionalDamageByElementLvUpkeepEffect, 0.02), At(Hero.AdditionalDamage), 0.2},
            {Effect(CrocellNightMistAdditionalDamageUpkeepEffect, 0.1), At(Hero.AdditionalDamage), 0},
            {Effect(DecreaseShockDamageRateUpkeepEffect, 0.35), At(Hero.DecreaseShockDamageRate), 0.35},
            {Effect(LockOnDamageUpkeepEffect, 0.1), At(Hero.LockOnDamage), 0.1},
            {Effect(HPRecoveryBonusRateUpkeepEffect, 0.2), At(Hero.HPRecoveryBonusRate), 0.2},
            {Effect(FreezingUpkeepEffect), Is(Pawn.IsFreezing), 1, &Pawn},
            {Effect(FreezingUpkeepEffect), Is(Boss.IsCantMove), 0, &Boss},
            {Effect(PetrificationUpkeepEffect), Is(Hero.IsCantMove), 1},
            {Effect(SleepUpkeepEffect, 0, 1), Is(Pawn.IsCantMove), 1, &Pawn},
            {Effect(SleepUpkeepEffect, 0, 0), Is(Pawn.IsCantMove), 0, &Pawn},
            {Effect(FreezingTriggerUpkeepEffect, 0.25), At(Hero.FreezingTrigger), 0.25},
            {Effect(FreezingCriticalDamageUpkeepEffect, 0.2), At(Hero.FreezingCriticalDamage), 0.2},
            {Effect(CorrectFreezingTimeRateUpkeepEffect, 0.2), At(Hero.CorrectFreezingTimeRate), 0.2},
            {Effect(CorrectStatusChanceUpkeepEffect, 0.25), At(Pawn.CorrectStatusChance), 0.25, &Pawn},
            {Effect(CorrectStatusChanceValueUpkeepEffect, 0.5), At(Hero.CorrectStatusChanceValue), 0.5},
            {Effect(ConfusionUpkeepEffect), Is(Hero.IsConfusion), 1},
            {Effect(PriorityElementTypeUpkeepEffect), Is(Hero.IsPriorityElementType), 1},
            {Effect(AggroOnlyOneUpkeepEffect), Is(Pawn.Aggro), 1, &Pawn},
            {Effect(AggroOnlyOneUpkeepEffect), Is(Elite.Aggro), 0, &Elite},
            {Effect(AttackerGetManaBonusRateUpkeepEfffect, 0.5), At(Pawn.AttackerGetManaBonusRate), 0.5, &Pawn},
            {Effect(BlockGetManaUpkeepEffect), Is(Hero.IsBlockGetMana), 1},
            {Effect(MinManaByMaxUpkeepEffect, 0.29), At(Hero.MinMana), 29},
            {Effect(TransformationUpkeepEffect), Is(Hero.IsTransformation), 1},
            {Effect(AngelizationEnchantUpkeepEffect, 1, 3), At(Hero.AngelizationEnchantFactor2), 3},
            {Effect(EmberUpkeepEffect), At(Pawn.Ember), 1, &Pawn},
            {Effect(EmberEnchantUpkeepEffect, 2), At(Hero.EmberEnchant), 2},
            {Effect(EmberBombUpkeepEffect, 0.5), At(Hero.EmberBombFactor), 0.5},
            {Effect(EmberBombAllCriticalUpkeepEffect), Is(Hero.IsEmberBombAllCritical), 1},
            {Effect(ShieldUpkeepEffect, 100.9), shield, 100},
            {Effect(ShieldHPRateUpkeepEffect, 0.04935), shield, 493},
            {Effect(ShieldCasterHPRateOnlyOneResetUpkeepEffect, 0.1), shield, 1000},
            {Effect(SuperArmorUpkeepEffect), Is(Hero.IsSuperArmor), 1},
            {Effect(DelayDieUpkeepEffect), delays, 1, &Pawn},
            {Effect(RelifeUpkeepEffect, 1, 0.5), Is(Hero.Relife), 1}};
    }

    // Declared before the field and so destroyed after it. The worn equipment points to this
    // weapon, and the hits point to this skill.
    EquipData Weapon;
    SkillData Skill;
    TestBattle Field;
    // The order matters: the first hero leads, and the cases for on-field and off-field effects
    // rely on the mate being the follower.
    BattleHeroInfo& Hero = Field.Hero(Leader());
    BattleHeroInfo& Mate = Field.Hero(Leader(), {-2, 0});
    BattleSubUnitInfo& Boss =
        Field.Enemy(Foe(eActorGrade::Boss, eActorElement::Wind, eAttackType::Physics), {4, 0});
    BattleSubUnitInfo& Elite =
        Field.Enemy(Foe(eActorGrade::Elite, eActorElement::Earth, eAttackType::Magical), {6, 0});
    BattleSubUnitInfo& Pawn = Field.Enemy({8, 0});
};

}  // namespace

TEST_F(EveryKind, GivesItsNumberAndTakesItBack) {
    // These give no number: they act by themselves, and have tests of their own.
    std::set<eSkillEffectType> tried{NormalDamageUpkeepEffect,
                                     DarkBoltFloorUpkeepEffect,
                                     GatherUpkeepEffect,
                                     KnockbackUpkeepEffect,
                                     HPRecoveryRateUpkeepEffect,
                                     OnFieldGetManaToOffFieldUpkeepEffect,
                                     BlockDamageMainHeroOneShotUpkeepEffect,
                                     BelethParryingUpkeepEffect,
                                     BelethHyperParryingUpkeepEffect,
                                     CorrectBelethHyperParryingDamageRateByElementUpkeepEffect};
    // All cases share one battle, so an effect that didn't take its number back would also shift
    // the cases after it. The check after disposal names the culprit.
    for (const auto& cases : {AbilityCases(), AttackCases(), DefenseCases(), StatusCases()})
        for (const Case& it : cases) {
            SCOPED_TRACE(std::string(EnumName(it.Row.EffectType)) + " " + it.Row.EffectFactor.Text());
            tried.insert(it.Row.EffectType);
            const Decimal before = it.Number();
            // May be null, as some cases expect the row to be refused; their change is 0.
            UpkeepEffect* effect = Field.Apply(Hero, it.On ? *it.On : Hero, it.Row);
            EXPECT_EQ(it.Number() - before, it.Change);
            if (effect) effect->Dispose();
            EXPECT_EQ(it.Number(), before);
        }

    // Every type with Upkeep in its name needs a registered kind and either a case above or a
    // place in the list of exceptions. Adding a type to the enum without these makes the test fail
    // by name.
    for (const auto& type : EnumOf<eSkillEffectType>().Entries()) {
        if (!type.Name.contains("Upkeep")) continue;
        EXPECT_TRUE(FindUpkeepKind(eSkillEffectType(type.Value))) << type.Name << " has no kind";
        EXPECT_TRUE(tried.contains(eSkillEffectType(type.Value))) << type.Name << " has no case";
    }
}

TEST_F(EveryKind, OpensWithTheLevelsOfCardsAndTheGradeOfTheReport) {
    auto& player = Service<PlayerDataManager>();
    // Counts how many of the types are let in now. The effects stay on the hero, which does no
    // harm, as only the admission is looked at.
    const auto admitted = [this](std::vector<eSkillEffectType> types) {
        return std::ranges::count_if(types,
                                     [this](auto type) { return Field.Apply(Hero, Hero, Effect(type, 1, 5)); });
    };
    for (const int32_t levels : {99, 100, 199, 200, 299, 300}) {
        // The other card keeps its 40 levels, so this sets the sum of both. The sums lie on each
        // side of a limit: 199 still opens one effect and 200 opens two.
        player.Data.CardInfos[60]->Level = levels - 40;
        EXPECT_EQ(
            admitted({CardLevelOneHundredCorrectAbilityUpkeepEffect, CardLevelTwoHundredCorrectAbilityUpkeepEffect,
                      CardLevelThreeHundredCorrectAbilityUpkeepEffect}),
            levels / 100);
    }

    // Indexed by grade, it tells how many of the three ranks are open: the lowest from grade 2,
    // the next from 3 and the highest from 5.
    constexpr int ranksOfGrade[] = {0, 0, 1, 2, 2, 3, 3};
    // Replaces the dressed character by one with a real row of the actor table, since achievements
    // are matched by its group.
    const auto record = std::make_shared<CharacterInfo>();
    record->Data = Service<ActorTable>().Find(10001);
    Hero.Info = record;
    int32_t grade = 0;
    for (const AchievementData& row : Service<AchievementTable>()) {
        if (row.TypeValue != Hero.Info->Data->Group) continue;
        // Achievements are completed one after another and add up, so the grade climbs during the
        // loop and the admissions are checked at each stage.
        player.Missions->SetupAchievementComplete({{row.Group, row.GroupIndex}});
        grade = player.Missions->GetCharacterTotalTestGrade(*Hero.Info);
        EXPECT_EQ(admitted({RankCCorrectAbilityUpkeepEffect, RankBCorrectAbilityUpkeepEffect,
                            RankACorrectAbilityUpkeepEffect}),
                  ranksOfGrade[grade]);
    }
    // Guards the loop: without enough achievements the highest rank would go untested.
    EXPECT_GE(grade, 5) << "the season's missions don't lead to the highest rank";
}

TEST_F(EveryKind, FollowsThePartyAsItChanges) {
    const Read dealt = Term(GetIncreaseAttackFactor, Hero, Boss);
    // Gives nothing while three heroes are present. The effect isn't applied again after the
    // others leave, so the 0.3 has to come from a fresh look at the party.
    Field.Apply(Hero, Hero, Effect(IncreaseDamageAloneRateUpkeepEffect, 0.3));
    while (Field->HeroInfos.size() > 1) Field->HeroInfos.Remove(Field->HeroInfos[1]);
    EXPECT_EQ(dealt(), 0.3);

    Field.Apply(Hero, Hero, Effect(IncreaseDamageTeacherCountRateUpkeepEffect, 0.2));
    // The mate, no longer among the heroes, stands in as the one teacher: 0.3 + 1 x 0.2 = 0.5.
    Field->TeacherInfos.Add(&Mate);
    EXPECT_EQ(dealt(), 0.5);
}

TEST_F(EveryKind, RepeatsStackOrKeepTheBest) {
    // The third step would reach 0.3 but is held at the cap of 0.25, and the fourth changes
    // nothing.
    for (const Decimal stack : {0.1, 0.2, 0.25, 0.25}) {
        Field.Apply(Hero, Hero, Effect(IncreaseAttackFactorOnlyOneSFRTUpkeepEffect, 0.1, 0.25));
        EXPECT_EQ(GetIncreaseAttackFactor({Hero, Boss}), stack);
    }
    Field.Apply(Hero, Hero, Effect(CritialChanceLowHpRateUpkeepEffect, 0.3, 0.25));
    // The best of each factor is kept on its own. The boss at 30 percent HP is above this row's
    // limit of 0.2, so the 0.5 counts only because the limit of 0.3 from the first row still
    // stands.
    Field.Apply(Hero, Hero, Effect(CritialChanceLowHpRateUpkeepEffect, 0.2, 0.5));
    EXPECT_EQ(GetCriticalChanceRateFactor({Hero, Boss}), 0.5f);

    // The larger factor comes first, which shows that a later, smaller one doesn't replace it.
    for (const double factor : {0.5, 0.3}) Field.Apply(Hero, Hero, Effect(EmberBombUpkeepEffect, factor));
    EXPECT_EQ(Hero.EmberBombFactor, 0.5);

    // Here the latest counts, and separately for each element: 0.2 takes the place of 0.5 for
    // element 0, while the row for element 1 stays. That leaves two effects out of three.
    for (const auto& [element, rate] : {std::pair{0, 0.5}, {1, 0.1}, {0, 0.2}})
        Field.Apply(Hero, Boss, Effect(DecreaseRecieveDamageActorElementRateOnlyOneUpkeepEffect, element, rate));
    EXPECT_EQ(Boss.UpkeepEffects().size(), 2u);
    EXPECT_EQ(GetIncreaseReceiveDamageFactor({Hero, Boss}), 1.8);
}

TEST_F(EveryKind, SomeBuildOnOthers) {
    // Without the mist this gives 0, as its case shows. It starts to count when the mist comes and
    // stops when the mist goes, though it remains on the hero throughout.
    Field.Apply(Hero, Hero, Effect(CrocellNightMistAdditionalDamageUpkeepEffect, 0.1));
    UpkeepEffect* mist = Field.Apply(Hero, Hero, Effect(CrocellNightMistUpkeepEffect));
    EXPECT_EQ(Hero.AdditionalDamage, 0.1);
    mist->Dispose();
    EXPECT_EQ(Hero.AdditionalDamage, 0);

    Field.Apply(Hero, Hero, Effect(CorrectStatusChanceValueUpkeepEffect, 1));
    Field.Apply(Hero, Pawn, Effect(CorrectStatusChanceUpkeepEffect, 0.5));
    // The sleep's own chance is 0, so it can land only through the two corrections, one on the
    // caster and one on the target.
    EXPECT_TRUE(Field.Apply(Hero, Pawn, Effect(SleepUpkeepEffect, 0, 0)));

    const auto* parry =
        Field.Apply(Hero, Hero, Effect(CorrectBelethHyperParryingDamageRateByElementUpkeepEffect, 0.1));
    Field.Apply(Hero, Hero, Effect(CorrectElementLevelUpkeepEffect, 0, 5));
    // 0.1 for each element level: the level rises from 10 to 15 after this effect was applied, and
    // its value follows to 1.5.
    EXPECT_EQ(parry->Value, 1.5);
}

TEST_F(EveryKind, SharesOfHpAndManaAreFollowedStepByStep) {
    // Starts from full HP, which is 20 steps of 5 percent and an attack of 120.
    Hero.Hp = 10000;
    Field.Apply(Hero, Hero, Effect(CurrentHpRateCorrectAbilityUpkeepEffect, 4, 1));
    int rebuilds = 0;
    Scope counting;
    // Subscribed after the effect is applied, so that only rebuilds caused by HP are counted. The
    // scope ends before the counter that the callback refers to.
    Hero.WhenRebuilt.Subscribe([&rebuilds] { rebuilds++; }, counting);
    // Steps are cut: 99 and 96 percent are both 19 steps, 94 is 18, and 4.9 percent is none.
    for (const auto& [hp, attack] : {std::pair{9900, 119}, {9600, 119}, {9400, 118}, {490, 100}}) {
        Hero.Hp = hp;
        EXPECT_EQ(Hero.GetAbilityValue(eAbilityType::AttackPhysicsMax), attack);
    }
    // Four changes of HP cause three rebuilds, because going from 9900 to 9600 stays within one
    // step.
    EXPECT_EQ(rebuilds, 3);

    Field.Apply(Hero, Hero, Effect(CurrentMpRateCorrectAbilityUpkeepEffect, 4, 1));
    Field.Apply(Hero, Hero, Effect(CorrectAbilityUpkeepEffect, 13, 100));
    Hero.Mana = 150;
    // The HP still gives no step, and 150 mana gives 30, one for every 5 points: 100 + 30.
    EXPECT_EQ(Hero.GetAbilityValue(eAbilityType::AttackPhysicsMax), 130);

    // The field's owner can't bear this effect: it is refused with one error, which is taken out
    // of the list as it is counted.
    EXPECT_FALSE(Field.Apply(Hero, Field->FieldOwner, Effect(CurrentMpRateCorrectAbilityUpkeepEffect, 4, 1)));
    EXPECT_EQ(std::exchange(Field.Errors, {}).size(), 1u);
}

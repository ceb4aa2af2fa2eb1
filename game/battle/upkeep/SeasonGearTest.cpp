/*
 * Tries the season's real gear in test battles: whether its skills get attached, whether
 * self-firing gems act, and whether two kinds of growth stop where they should. The first test
 * dresses a hero from a wardrobe, round after round, and compares the launchers in battle with the
 * skills that GearSkillsOf reads from the account. The others skip the wardrobe and put skills or
 * effects on a hero directly. Gems, skills and effects come from the loaded tables, so a change of
 * data can change the outcome.
 */
#include "game/battle/core/loadout/Loadout.h"
#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestBattleRows.h"
#include "game/testing/TestWardrobe.h"

namespace {

// The skills that its gems, cards and costumes are to bring.
std::vector<int32_t> GearSkillsOf(const CharacterInfo& hero) {
    // Expects a worn weapon and both costumes, which are followed without a check; empty gem and
    // card places hold 0 and are passed over.
    const auto& player = Service<PlayerDataManager>();
    std::vector<int32_t> skills;
    const auto weapon = player.Items->GetEquipInfo(hero.GetEquipUniqueIndex(eEquipPart::Weapon));
    for (const int32_t gem : weapon->Gems)
        if (gem) skills.push_back(player.Items->GetGemInfo(gem)->Data->In(weapon->Data).SkillGroup);
    // Costumes and cards name effects, not skills. Only an AttachSkill effect leads to a skill,
    // whose index is its first factor; other effects and indices without a row drop out below.
    std::vector<int32_t> options{player.Items->GetCostumeInfo(hero.Cos1)->Option,
                                 player.Items->GetCostumeInfo(hero.Cos2)->Option};
    for (const int32_t card : hero.Cards)
        if (card) std::ranges::copy(player.Items->GetCardInfo(card)->Data->Effects, std::back_inserter(options));
    for (const int32_t index : options) {
        const EffectData* option = Service<EffectTable>().Find(index);
        if (option && option->EffectType == eSkillEffectType::AttachSkill)
            skills.push_back(option->EffectFactor.To());
    }
    return skills;
}

}  // namespace

TEST(SeasonGear, AllOfItIsWornInALesson) {
    TestBattle field;
    // Each round dresses the hero in gear still left in the wardrobe, until it is empty. Closing
    // the field between rounds lets the next Start begin a new battle.
    for (Wardrobe wardrobe; !wardrobe.IsEmpty(); field.Close()) {
        const auto deck = field.DeckOf({10001});
        wardrobe.Dress(*deck->GetCharacterInfo(0));
        field.Start(Services::Current().Make<BattleController>(), {Service<StageTable>().Find(4), deck});
        field.Run(6, 0.05);

        const BattleHeroInfo& hero = *field->HeroInfo.Value();
        for (const int32_t skill : GearSkillsOf(*hero.Info)) {
            const SkillLauncher* launcher = hero.LauncherOfGroup(Service<SkillTable>().Find(skill)->Group);
            EXPECT_TRUE(launcher && launcher->IsStartLauncher()) << skill;
        }
    }
}

TEST(SeasonGear, EachGemThatShootsByItselfActsAndItsShotsEnd) {
    TestBattle field;
    BattleHeroInfo& hero = field.Hero();
    // With a million HP and no movement, this target outlives every gem's shots and stays within
    // reach.
    field.Enemy(PlainActor([](ActorData& row) {
                    row.Address = TestBattle::PlainEnemy;
                    row.MaxHp = 1'000'000;
                    row.MovePower = 0;
                }),
                {1.7f, 0});
    for (const GemData& gem : Service<GemTable>()) {
        const SkillData& skill = *Service<SkillTable>().Find(gem.SkillGroup);
        const EffectData& effect = *Service<EffectTable>().Find(skill.Effects.front());
        const bool isForOwner = EnumName(effect.EffectType).ends_with("UpkeepEffect");  // when something happens
        // Gems of other launcher types, or whose first effect is an upkeep effect, wait for an
        // occasion that this battle doesn't offer.
        if (skill.LauncherType != eSkillLauncherType::LauncherExpress || isForOwner) continue;
        SCOPED_TRACE(gem.Name);
        field.Events.clear();
        field.Shots.clear();
        field.Attach(hero, skill);
        field.Run(6.5);
        EXPECT_GT(std::ranges::count(field.Events, &skill, &BattleEvent::Skill), 0);
        // Each shot logged in 6.5 seconds must have lost its missile by then. Detaching the skill
        // afterwards keeps it out of the next gem's events.
        EXPECT_TRUE(std::ranges::none_of(field.Shots, [](const auto& shot) { return bool(shot.Missile); }));
        field->DetachSkill(hero, skill);
    }
}

TEST(SeasonGear, TheHungryRubyAddsOnceToWhatAStudentGainsByHerself) {
    constexpr int32_t snackBreak = 129711, hungryRuby = 720140;
    TestBattle field;
    BattleHeroInfo& hero = field.Hero();
    field.Apply(hero, hero, *Service<EffectTable>().Find(snackBreak));
    field.Attach(hero, *Service<SkillTable>().Find(hungryRuby));
    for (int kill = 0; kill < 2; kill++) {
        field->Attack(&hero, field.Enemy({3, 0}), {1'000'000});
        field.Run(0.1);
        // After the second kill the bonus is still 0.1 and the effects still number two, so a
        // repeat renews and doesn't stack.
        EXPECT_EQ(hero.GetHitFactors().FixedAttack, Decimal(0.1));
        EXPECT_EQ(hero.UpkeepEffects().size(), 2u);
    }
}

TEST(SeasonGear, APartyPassiveGrowsToItsHighestLevelAndNoFurther) {
    TestBattle field;
    BattleHeroInfo& hero = field.Hero(*Service<ActorTable>().Find(10001));
    const EffectData levelUp = Effect(eSkillEffectType::PartyPassiveSkillLevelUpUpkeepEffect, 3);
    // The first raise of 3 leads to level 4. A second would lead to 7 but stops at 5.
    for (const int32_t level : {4, 5}) {
        field.Apply(hero, hero, levelUp);
        ASSERT_TRUE(FindPartyPassiveSkill(hero));
        EXPECT_EQ(FindPartyPassiveSkill(hero)->Level, level);
    }
}

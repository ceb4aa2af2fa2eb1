#include "game/battle/core/loadout/Loadout.h"
#include "game/data/CostumeTables.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"
#include "game/data/LauncherTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestBattleRows.h"

namespace {

// Hands out the season's gems, best cards and costume options, at their highest level and each in its turn.
class Wardrobe {
public:
    Wardrobe() {
        for (const GemData& gem : Service<GemTable>()) _gems.push_back(&gem);
        for (const CardData& card : Service<CardTable>())
            if (card.Grade == eEquipGrade::Legendary) _cards.push_back(&card);
        for (const CostumeOptionData& option : Service<CostumeOptionTable>()) _options.push_back(option.Effect);
    }

    bool IsEmpty() const { return _gems.empty() && _cards.empty() && _options.empty(); }

    void Dress(CharacterInfo& hero) {
        const auto weapon = _account.EquipInfos[++_unique] = std::make_shared<EquipInfo>();
        weapon->Data = Service<EquipTable>().Find(28106);
        hero.EquipInfos[eEquipPart::Weapon] = _unique;
        for (int32_t& socket : weapon->Gems)
            if (const GemData* row = Take(_gems)) Own(_account.GemInfos[socket = row->Index], row);
        for (int32_t& slot : hero.Cards)
            if (const CardData* row = Take(_cards)) Own(_account.CardInfos[slot = row->Group], row);
        for (uint32_t* slot : {&hero.Cos1, &hero.Cos2}) {
            const auto costume = _account.CostumeInfos[*slot = ++_unique] = std::make_shared<CostumeInfo>();
            costume->Data = &_plain;
            costume->Option = Take(_options);
        }
    }

private:
    template <class T>
    static T Take(std::vector<T>& left) {
        if (left.empty()) return {};
        const T taken = left.back();
        left.pop_back();
        return taken;
    }
    template <class Info>
    static void Own(std::shared_ptr<Info>& record, const auto* row) {
        record = std::make_shared<Info>();
        record->Data = row;
        record->Level = Info::GetMaxLevel();
    }

    PlayerData& _account = Service<PlayerDataManager>().Data;
    std::vector<const GemData*> _gems;
    std::vector<const CardData*> _cards;
    std::vector<int32_t> _options;
    CostumeData _plain;
    uint32_t _unique = 0;
};

// The skills that its gems, cards and costumes are to bring.
std::vector<int32_t> GearSkillsOf(const CharacterInfo& hero) {
    const auto& player = Service<PlayerDataManager>();
    std::vector<int32_t> skills;
    for (const int32_t gem : player.Items->GetEquipInfo(hero.GetEquipUniqueIndex(eEquipPart::Weapon))->Gems)
        if (gem) skills.push_back(player.Items->GetGemInfo(gem)->Data->SkillGroup);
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
        if (skill.LauncherType != eSkillLauncherType::LauncherExpress || isForOwner) continue;
        SCOPED_TRACE(gem.Name);
        field.Events.clear();
        field.Shots.clear();
        field.Attach(hero, skill);
        field.Run(6.5);
        EXPECT_GT(std::ranges::count(field.Events, &skill, &BattleEvent::Skill), 0);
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
        EXPECT_EQ(hero.GetHitFactors().FixedAttack, Decimal(0.1));
        EXPECT_EQ(hero.UpkeepEffects().size(), 2u);
    }
}

TEST(SeasonGear, APartyPassiveGrowsToItsHighestLevelAndNoFurther) {
    TestBattle field;
    BattleHeroInfo& hero = field.Hero(*Service<ActorTable>().Find(10001));
    const EffectData levelUp = Effect(eSkillEffectType::PartyPassiveSkillLevelUpUpkeepEffect, 3);
    for (const int32_t level : {4, 5}) {
        field.Apply(hero, hero, levelUp);
        ASSERT_TRUE(FindPartyPassiveSkill(hero));
        EXPECT_EQ(FindPartyPassiveSkill(hero)->Level, level);
    }
}

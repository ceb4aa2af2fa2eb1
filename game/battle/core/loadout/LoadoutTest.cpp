/*
 * Checks how a hero's gear, skills, studies, skins and titles turn into launchers, HP and battle
 * point. The fixture loads small tables and writes into the player's account; most tests then
 * attach one kind of thing to a fresh hero through HpFrom or SkillsFrom and compare what came of
 * it. Row, Info and the account last for the whole test, so a later expectation builds on what the
 * earlier lines have set. The effects are powers of ten, so the digits of a sum show which of them
 * counted.
 */
#include "game/battle/core/loadout/Loadout.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/loadout/SkillChoice.h"
#include "game/data/AcademyTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestBattleRows.h"

namespace {

// Effect N adds N to the maximum HP. The skills of a group have the levels 1, 3 and 5; the index is both together.
struct Loadout : testing::Test {
    // The members below are initialised before this body runs, so the battle exists by the time
    // the tables are filled.
    Loadout() {
        static constexpr LauncherKind kinds[] = {Bare<SkillLauncher>("None")};
        AddLauncherKinds(kinds);
        std::string effects = "Index\tEffectType\tEffectFactor\tEffectFactor2\tUpkeepTime\n";
        for (const char* index : {"1", "10", "100", "1000", "10000"})
            effects += std::string(index) + "\tCorrectAbilityUpkeepEffect\t1\t" + index + "\t-1\n";
        Load<EffectTable>(effects);
        // Nine rows, all with effect 100. The index is joined as text: group 1 and level 3 make
        // 13. Group 3 is the only one that is no attack, which the start skill test relies on.
        std::string skills = "Index\tGroup\tLevel\tEffects\tIsAttackSkill\n";
        for (const std::string group : {"1", "2", "3"})
            for (const std::string level : {"1", "3", "5"})
                skills += group + level + "\t" + group + "\t" + level + "\t100\t" +
                          (group == "3" ? "false\n" : "true\n");
        Load<SkillTable>(skills);
        // Only groups 1 and 2 can be launched at battle level 1; group 3 has no row here.
        Load<SkillWrapTable>("Index\tGroup\tLevel\n1\t1\t1\n2\t2\t1\n");
    }
    template <class Table>
    static void Load(std::string_view text) {
        // The list that LoadSource returns has to be empty, so a mistake in a test's table shows
        // up as a failure of its own.
        EXPECT_EQ(Service<Table>().LoadSource("Test", text), std::vector<std::string>());
    }

    // Every call makes another hero, so nothing attached earlier is counted twice. Info is shared
    // by them all, and its Data is set again to the row of the newest.
    BattleHeroInfo& NewHero() {
        BattleHeroInfo& hero = Field.Hero(Row);
        Info->Data = hero.Data;
        hero.Info = Info;
        return hero;
    }
    int64_t HpFrom(void (*attach)(BattleHeroInfo&)) {
        BattleHeroInfo& hero = NewHero();
        attach(hero);
        // Takes off the HP that the plain hero has without effects. No frame runs in between, so
        // the maximum must be up to date when attach returns.
        return hero.MaxHp.Value() - 10000;
    }
    // Each as its group and level.
    std::vector<int32_t> SkillsFrom(void (*attach)(BattleHeroInfo&)) {
        BattleHeroInfo& hero = NewHero();
        attach(hero);
        std::vector<int32_t> skills;
        // Sees launchers only; what comes as a bare effect shows in HpFrom instead. Group 1 at
        // level 3 reads as 13, which works while levels stay below 10.
        for (const auto& [skill, launcher] : hero.SkillLaunchers)
            skills.push_back(skill->Group * 10 + skill->Level);
        return skills;
    }
    // Keeps a pointer to the row, not a copy: the row must live as long as it is worn, and a test
    // can change its grade or group afterwards.
    EquipInfo& Wear(const EquipData& row) {
        auto& equip = Account.EquipInfos[5] = std::make_shared<EquipInfo>();
        equip->Data = &row;
        Info->EquipInfos[eEquipPart::Weapon] = 5;
        return *equip;
    }

    TestBattle Field;
    PlayerDataManager& Player = Service<PlayerDataManager>();
    // A reference into Player, which therefore has to be declared before it.
    PlayerData& Account = Player.Data;
    ActorData Row = PlainActor();
    std::shared_ptr<CharacterInfo> Info = std::make_shared<CharacterInfo>();
};

TEST_F(Loadout, EquipmentGrowsFromItsSecondLevelAndItsSkillsGoByItsGrade) {
    EquipData row{.BaseEffect = 100, .BaseEffectLevelFactor2 = 2, .SpecialSkillGroup = 2, .SpecialSkillGroup2 = 3};
    EquipInfo& equip = Wear(row);
    equip.Level = 4;
    equip.RandomSkillGroup = 1;
    // Level 4 is three steps above the first: 100 + 2 * 3 = 106.
    EXPECT_EQ(HpFrom(AttachEquips), 106);
    row.Grade = eEquipGrade::Rare;
    // A rare one brings its random skill and both special ones, each at level 3; a unique one
    // brings the random skill alone, at level 5.
    EXPECT_EQ(SkillsFrom(AttachEquips), (std::vector{13, 23, 33}));
    row.Grade = eEquipGrade::Unique;
    EXPECT_EQ(SkillsFrom(AttachEquips), (std::vector{15}));
}

TEST_F(Loadout, AGemWorksThroughItsSecondSkillInItsOwnWeapon) {
    // Despite their names, both skill groups hold an index of the skill table: 11 is group 1 at
    // level 1.
    const GemData gem{
        .SkillGroup = 11, .EffectLevelFactor2 = 1, .SkillGroup2 = 21, .WeaponGroup = 9, .Effect2LevelFactor2 = 5};
    auto& owned = Account.GemInfos[4] = std::make_shared<GemInfo>();
    owned->Data = &gem;
    owned->Level = 3;
    EquipData weapon;
    EquipInfo& equip = Wear(weapon);
    // The zeros are empty slots and add nothing.
    equip.Gems = {0, 4, 0};
    // A gem's effect sits in its skill, so attaching alone doesn't change the HP. The effects of
    // each launcher are applied by hand here.
    const auto attachAndApply = [](BattleHeroInfo& hero) {
        AttachEquips(hero);
        for (SkillLauncher* launcher : hero.Launchers()) hero.Battle.ApplySkillEffects(launcher->Context, hero);
    };
    EXPECT_EQ(SkillsFrom(AttachEquips), (std::vector{11}));
    // Level 3 is two steps above the first: 100 + 1 * 2 = 102. In the weapon of group 9 the second
    // skill replaces the first, with 100 + 5 * 2 = 110.
    EXPECT_EQ(HpFrom(attachAndApply), 102);
    weapon.Group = 9;
    EXPECT_EQ(SkillsFrom(AttachEquips), (std::vector{21}));
    EXPECT_EQ(HpFrom(attachAndApply), 110);
    equip.Gems = {4, 0, 4};
    // Both slots name the same owned gem, and each must count: 2 * 110. Were the second taken for
    // a repeat of the first, this would stay at 110.
    EXPECT_EQ(HpFrom(attachAndApply), 220) << "two of a kind";
}

TEST_F(Loadout, ACardsGradeOpensItsOptions) {
    CardData card{.Effects = {1, 10, 100, 1000, 10000}, .EffectLevelFactor2s = {1, 0, 0, 0, 0}};
    auto& owned = Account.CardInfos[6] = std::make_shared<CardInfo>();
    owned->Data = &card;
    owned->Level = 3;
    // Slot 0 is empty and card 77 isn't owned; both are passed over.
    Info->Cards = {0, 6, 77};
    using enum eEquipGrade;
    // At level 3 the first effect gives 1 + 1 * 2 = 3. Magic opens three effects, 3 + 10 + 100 =
    // 113, rare and unique a fourth, and epic the fifth.
    for (const auto& [grade, hp] : {std::pair{Magic, 113}, {Rare, 1113}, {Unique, 1113}, {Epic, 11113}}) {
        card.Grade = grade;
        EXPECT_EQ(HpFrom(AttachCards), hp);
    }
}

TEST_F(Loadout, TwoCostumesOfASetGiveItsBonus) {
    Load<CostumeSetTable>("Index\tGroups\tEffect\n1\t1,2\t100\n");
    const CostumeData rows[] = {{.Group = 1}, {.Group = 2}};
    for (const uint32_t index : {1, 2}) {
        auto& owned = Account.CostumeInfos[index] = std::make_shared<CostumeInfo>();
        owned->Data = &rows[index - 1];
        owned->Option = index == 1 ? 1 : 10;
    }
    // With the first slot empty, only the option of costume 2 counts. With both on it is 1 + 10,
    // and 100 for the set.
    Info->Cos2 = 2;
    EXPECT_EQ(HpFrom(AttachCostume), 10);
    Info->Cos1 = 1;
    EXPECT_EQ(HpFrom(AttachCostume), 111);
}

TEST_F(Loadout, OwnSkillsGoByThePlayersLevelsAndThoseOfEffects) {
    Row.SpecialSkillGroup = Row.OnFieldSkillGroup = 1;
    Row.OnFieldSkillGroup2 = 2;
    Account.SkillLevels[1] = 2;
    // The player has a level for group 1 only, yet the second group comes at level 3 as well.
    EXPECT_EQ(SkillsFrom(AttachOnFieldSkill), (std::vector{13, 23}));
    EXPECT_EQ(SkillsFrom(AttachPassiveSkill), std::vector<int32_t>());
    const auto raised = [](BattleHeroInfo& hero) {
        // The level-up is in place before the skill is attached. It adds to the player's level, 2
        // + 2, and that gives the row of level 5; 5 + 2 goes past the last row and stays there.
        Give(hero, [](auto&, AbilityBuild& to) { to.SpecialSkillLevelUp = 2; });
        AttachSpecialSkill(hero);
    };
    EXPECT_EQ(SkillsFrom(raised), (std::vector{15}));
    Account.SkillLevels[1] = 5;
    EXPECT_EQ(SkillsFrom(raised), (std::vector{15}));
    Row.OnFieldSkillGroup = 99;
    // Group 2 is still set as the second one, but without a first skill it isn't attached either.
    EXPECT_EQ(SkillsFrom(AttachOnFieldSkill), std::vector<int32_t>());
}

TEST_F(Loadout, TheStartSkillIsTheChosenAttackOrElseAny) {
    Row.AllSkillGroups = {1, 2, 3};
    const auto seen = [this] {
        std::set<int32_t> skills;
        // Repeated because the pick may be random: one draw could not show both skills. An empty
        // result would throw at once.
        for (int i = 0; i < 12; i++) skills.insert(SkillsFrom(AttachChosenStartSkill).at(0));
        return skills;
    };
    Info->StartSkill = 2;
    EXPECT_EQ(seen(), (std::set{21}));
    Info->StartSkill = 3;
    // Group 3 is no attack, so choosing it counts as no choice, and either of the two attacks may
    // come.
    EXPECT_EQ(seen(), (std::set{11, 21}));
}

TEST_F(Loadout, AChoiceDoesWhatItsRowSaysAndIsLaunchedAndToldByItsBattleLevel) {
    Load<SkillWrapTable>("Index\tGroup\tLevel\tExplain\tAddress\n1\t1\t2\tBetter\tLance2\n");
    // The row has level 5 and the battle level is 2, so the checks can tell which side each value
    // came from.
    const SkillData* row = Service<SkillTable>().Find(15);
    const auto choice = ChooseSkill(Field->Game, row, 2);
    ASSERT_TRUE(choice);
    EXPECT_FALSE(choice->IsDefault());
    const SkillData& skill = *choice->Data;
    EXPECT_EQ(skill.Row, row);
    EXPECT_EQ(skill.Effects, row->Effects);
    EXPECT_EQ(skill.BattleLevel, 2);
    EXPECT_EQ(skill.Explain, "Better");
    EXPECT_EQ(skill.Address, "Lance2");
    EXPECT_FALSE(ChooseSkill(Field->Game, row, 3));
    EXPECT_FALSE(ChooseSkill(Field->Game, nullptr, 2));
}

TEST_F(Loadout, TheAcademysEffectsGrowFromTheFirstLevel) {
    const ClassData attended{.BaseEffect = 100, .BaseEffectLevelFactor2 = 2};
    Account.ClassInfos[8] = std::make_shared<ClassInfo>(8, 1, &attended);
    Row.ClassIndex = 8;
    // Here level 1 already adds its step: 100 + 2 * 1 = 102, where equipment of level 1 would give
    // 100.
    EXPECT_EQ(HpFrom(AttachClassSkill), 102);

    const CurriculumData course{.CurriculumType = eCurriculumType::Battle, .BaseEffectLevelFactor2 = 3};
    Account.CurriculumDataInfos = {{11, std::make_shared<CurriculumInfo>(11, 2, &course)},
                                   {21, std::make_shared<CurriculumInfo>(21, 0, &course)}};
    // Two levels of 3 on top of 100. The course at level 0 hasn't been learned and gives nothing.
    EXPECT_EQ(HpFrom(AttachBattleCurriculumSkill), 106);

    Load<IntensiveMajorTable>(
        "Index\tSaveIndex\tWeaponType\tEffect\tBaseEffectLevelFactor2\n"
        "1\t0\tBow\t100\t1\n2\t1\tBow\t1000\t1\n3\t0\tGun\t10000\t1\n");
    Account.IntensiveMajor.Levels = {{eWeaponType::Bow, {3, 0}}, {eWeaponType::Gun, {1}}};
    Row.WeaponType = eWeaponType::Bow;
    // The levels are found by weapon and save index: 100 + 1 * 3 for the first bow row. The second
    // is at level 0, and the gun's level is of no use to a bow.
    EXPECT_EQ(HpFrom(AttachIntensiveMajorSkill), 103);
}

TEST_F(Loadout, AllOwnedSkinsAndTitlesOfTheHeroAddUp) {
    Load<ActorSkinTable>("Index\tGroup\tMaxHp\n1\t4\t0.1\n2\t4\t0.2\n3\t4\t50\n4\t5\t50\n");
    Load<TitleTable>("Index\tTargetActorGroup\tMaxHp\n1\t4\t7\n2\t4\t50\n");
    Account.SkinInfos = {1, 2, 4};
    Account.TitleInfos = {1};
    Row.Group = 4;
    // 0.1 + 0.2 + 7. Skin 3 and title 2 aren't owned, and skin 4 belongs to another group.
    EXPECT_EQ(GetExtraAbilities(Player, *NewHero().Info)[eAbilityType::MaxHp], Decimal(7.3));
}

TEST_F(Loadout, SkillLevelsCountForTheBattlePointOfOwnHeroesOnly) {
    const EquipData weapon{.BattlePointFactor = 20};
    Wear(weapon).Level = 3;
    Row.AllSkillGroups = {1, 2};
    Row.SpecialSkillGroup = 3;
    Account.SkillLevels = {{1, 4}, {3, 2}};
    // Called only because it gives Info its row.
    NewHero();
    // The weapon alone, 20 * 3. The skill levels are in the account already, but they count only
    // once it holds this hero under its group.
    EXPECT_EQ(GetLoadoutBattlePoint(Player, *Info), 60);
    Account.CharacterInfos[Row.Group] = Info;
    EXPECT_EQ(GetLoadoutBattlePoint(Player, *Info), 60 + 500 + 4000 + 1000 + 600);
}

}  // namespace

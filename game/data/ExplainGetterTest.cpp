/*
 * Checks the finished texts of ExplainGetter against small tables written out in the fixture.
 * SetUp loads texts, effects and skills that refer to each other by number, and the tests then ask
 * for skills, grown gear, reward names and mails. Some numbers have no row on purpose, so that the
 * error texts are covered too.
 */
#include "game/data/ExplainGetter.h"

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/EffectTable.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"

namespace {

// Each test gets a fresh Services with its own tables, so nothing carries over from one test to
// the next.
class Explain : public testing::Test {
protected:
    void SetUp() override {
        Game.Add<TextTable>();
        Game.Add<EffectTable>();
        Game.Add<SkillTable>();
        // Its constructor takes references to the effect and skill tables added above.
        Game.Add<ExplainGetter>();
        Fill<TextTable>(
            "Index\ten\n"
            "All\t{Effect1Factor1}|{Effect1Factor1F}|{Effect1Factor1P}|{Effect1Factor1P:1}|"
            "{Effect1Factor1P:2}|{Effect1Factor2H}|{Effect1Factor2F}|{Effect1UpkeepTime}|{Effect2Factor1}|{Effect3Factor1}\n"
            "Grow\t+{Effect1Factor1}, {Effect1Factor2P}\n"
            "Diff\t{Effect1Factor1F} to {EffectDiff1Factor1F}\n"
            "Sword\tSword\n");
        Fill<EffectTable>(
            "Index\tExplain\tDiffExplain\tEffectFactor\tEffectFactor2\tUpkeepTime\n"
            "10\tAll\t\t0.155\t0.125\t2.5\n"
            "11\tGrow\tDiff\t10\t0.5\t0\n");
        // Skill 1 names effect 99, which has no row, and skill 2 has no text key.
        Fill<SkillTable>("Index\tExplain\tEffects\n1\tAll\t10,99,11\n2\t\t10\n3\tGrow\t11\n");
    }
    template <class Table>
    void Fill(std::string_view source) {
        const auto faults = Game.Get<Table>().LoadSource("source", source);
        // A failed assertion leaves only this method; SetUp would go on with the next table. The
        // first fault is printed as the reason.
        ASSERT_TRUE(faults.empty()) << faults.front();
    }
    // Passes on the pointer that Find returns, so an unknown number reaches the overload that
    // accepts null.
    std::string Skill(int32_t index) { return Getter().Get(Game.Get<SkillTable>().Find(index)); }
    const ExplainGetter& Getter() { return Game.Get<ExplainGetter>(); }
    Services Game;
};

}  // namespace

TEST_F(Explain, FillsTheNumbersOfEveryEffect) {
    // Effect 10 has 0.155 and 0.125. Rounding to two places gives 0.16 and 0.12, while the halved
    // 6.25 percent is formatted as 6.3%. The mark of the missing second effect remains.
    EXPECT_EQ(Skill(1), "0| 0.16|15%|15.5%|15.5%|6.3%|0.12|2.5|{Effect2Factor1}|10");
    EXPECT_EQ(Skill(2), "ERROR");
    EXPECT_EQ(Skill(99), "SKILL DATA IS NULL");
}

TEST_F(Explain, GrowsWithTheLevel) {
    const EquipData equip{.BaseEffect = 11, .BaseEffectLevelFactor = 2.5f, .BaseEffectLevelFactor2 = 0.1f};
    EXPECT_EQ(Getter().Get(equip, 1), "+10, 50%");
    // Three steps: 10 + 3 * 2.5 is 17.5, cut to 17, and 0.5 + 3 * 0.1 is 80%.
    EXPECT_EQ(Getter().Get(equip, 4), "+17, 80%");
    EXPECT_EQ(Getter().GetDiff(equip, 1, 2), "10 to 12.5");
    // Option 0 names no effect row, and the empty second list leaves the 50% of option 1 ungrown.
    const CardData card{.Effects = {0, 11}, .EffectLevelFactors = {0, 1}, .EffectLevelFactor2s = {}};
    EXPECT_EQ(Getter().Get(card, 1, 3), "+12, 50%");
    EXPECT_EQ(Getter().Get(card, 0, 3), "ERROR");
    EXPECT_EQ(Getter().Get(card, -1, 3), "ERROR");
    EXPECT_EQ(Getter().Get(GemData{.SkillGroup = 3, .EffectLevelFactor = 1}, 2), "+11, 50%");
    EXPECT_EQ(Getter().Get(GemData{.SkillGroup = 99}, 2), "Error");
    // A course grows from its first level on.
    EXPECT_EQ(Getter().Get(CurriculumData{.Index = 3, .BaseEffectLevelFactor = 1}, 1), "+11, 50%");
    EXPECT_EQ(Getter().Get(CostumeSetData{.Effect = 12}), "ERROR");
}

TEST_F(Explain, NamesRewards) {
    struct Record : IRewardInfo {
        std::string NameKey() const override { return "Sword"; }
    };
    const EquipData sword{.Name = "Sword"};
    // "Grow" is a text that exists, so the error below shows that the item row's name is not used
    // for equipment.
    const ItemData equip{.ItemType = eItemType::Equip, .Name = "Grow"};
    ItemInfo item;
    EXPECT_EQ(ExplainGetter::GetName(item), "ERROR");
    item.Data = &equip;
    EXPECT_EQ(ExplainGetter::GetName(item), "EQUIP NAME ERROR");
    item.ExtraData = &sword;
    EXPECT_EQ(ExplainGetter::GetName(item), "Sword");
    // The record replaces the equipment row in ExtraData and names the item, though Data still
    // says Equip.
    item.ExtraData = std::make_shared<Record>();
    EXPECT_EQ(ExplainGetter::GetName(item), "Sword");
    EXPECT_EQ(ExplainGetter::GetName(Record()), "Sword");
}

TEST_F(Explain, KnowsTheTextsOfMailsAndMissions) {
    // The fixture has no rows for these keys, so the key comes back in brackets and shows which
    // text was chosen.
    EXPECT_EQ(ExplainGetter::GetMailMessage("M:12"), "[UI_Mail_Content_Server]");
    EXPECT_EQ(ExplainGetter::GetMailMessage(""), "[UI_Mail_Content_SuddenReward]");
    EXPECT_EQ(ExplainGetter::GetMailMessage("Hello"), "Hello");
    EXPECT_EQ(ExplainGetter::Get(eAchievementMissionType::CharacterLevel), "[CharacterLevel]");
    EXPECT_EQ(ExplainGetter::Get(eAchievementMissionType::NormalCharacterGachaCount), "");
    EXPECT_EQ(ExplainGetter::Get(eEventAchievementType::UsedStamina), "[Acheivment_Daily_Stamina]");
    EXPECT_EQ(ExplainGetter::Get(eEventAchievementType::None), "eEventAchievementType Explain ERROR");
}

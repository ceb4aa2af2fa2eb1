/*
 * Walks the loaded tables of a season and checks that they fit together in play: that texts are
 * filled in, lessons can be won, and things can be obtained. Descriptions gathers finished texts
 * for the first test, and Yield reckons the score, experience and enemies of one lesson for the
 * test that weighs rewards and missions. Tables come from Service, so they must be loaded before a
 * test body runs. Many checks add a line to Faults and go on, so that one run can name several bad
 * rows.
 */
#include <fstream>
#include <regex>
#include <set>

#include "engine/base/TestFolder.h"
#include "game/core/Language.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/BattleScores.h"
#include "game/data/CostumeTables.h"
#include "game/data/EffectTable.h"
#include "game/data/EffectTypes.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GachaTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/data/TestSeason.h"
#include "game/data/TextTable.h"

// Looks at the season as a player would: can it be read, won and paid for?

namespace {

using SeasonPlay = SeasonTest;

// All that screens say about skills, gear, courses and missions, by the name of what it is about.
std::vector<std::pair<std::string, std::string>> Descriptions() {
    auto& effects = Service<EffectTable>();
    const ExplainGetter explain(effects, Service<SkillTable>());
    std::vector<std::pair<std::string, std::string>> all;
    // Takes a text key for the name but a finished text for the rest. The courses go round it,
    // since their name needs a number put in first.
    const auto add = [&](const std::string& name, std::string text) {
        all.emplace_back(TextTable::Get(name), text);
    };

    // Skills whose group is a course are left out here, because the loop over the courses below
    // explains them through their own rows.
    for (const SkillData& skill : Service<SkillTable>())
        if (!Service<CurriculumTable>().ContainsKey(skill.Group)) add(skill.Name, explain.Get(skill));
    for (const EquipData& equip : Service<EquipTable>()) {
        // The first text shows plain values, the second a change between two levels. Both are
        // needed, as a step that changes nothing shows only in the second.
        add(equip.Name, explain.Get(equip, 1));
        add(equip.Name, explain.GetDiff(equip, 2, 3));
    }
    // A gem reads differently once it sits in a weapon, so both the bare row and the form that In
    // makes of it are described.
    for (const GemData& gem : Service<GemTable>())
        for (const GemData& used : {gem, gem.In(Service<EquipTable>().Find(gem.WeaponGroup))}) {
            add(gem.Name, explain.Get(used, 1));
            add(gem.Name, explain.GetDiff(used, 2, 3));
        }
    for (const CardData& card : Service<CardTable>())
        for (int option = 0; option < int(card.Effects.size()); option++) {
            add(card.Name, explain.Get(card, option, 1));
            add(card.Name, explain.GetDiff(card, option, 2, 3));
        }
    for (const ClassData& attended : Service<ClassTable>()) add(attended.Name, explain.Get(attended, 5));
    // The index of a course must also be a row of the skill table, which lends it its name.
    for (const CurriculumData& course : Service<CurriculumTable>())
        all.emplace_back(Format(TextTable::Get(Service<SkillTable>().Find(course.Index)->Name), 1),
                         explain.Get(course, 1));
    for (const IntensiveMajorData& major : Service<IntensiveMajorTable>())
        add(IntensiveMajorData::GetIntensiveMajorName(major.WeaponType),
            explain.Get(EffectData::ToBuildEffectData(*effects.Find(major.Effect), major, 1)));
    for (const CostumeSetData& set : Service<CostumeSetTable>()) add(set.Name, explain.Get(set));
    for (const ItemData& item : Service<ItemTable>()) add(item.Name, TextTable::Get(item.Explain));
    for (const StageData& stage : Service<StageTable>())
        for (const StageMissionData& mission : stage.MissionDatas)
            if (mission.MissionType != eStageMissionType::None)
                add(stage.Name, mission.GetName(Service<ActorTable>(), Service<ClassTable>()));
    return all;
}

// What the waves of a lesson are sure to bring.
struct Yield {
    int32_t Score = 0;
    float Exp = 0;  // on average
    bool HasBoss = false, HasElite = false;

    // Score begins with the defence reward points. The starting boxes, the spawners of each wave
    // and finally the time bonus are added to that, so both totals are complete only when the
    // constructor ends.
    explicit Yield(const StageData& stage) : Score(stage.DefenseData.RewardPoint) {
        Exp = float(stage.StartDropItemCount) * ExpIn(stage.DropBoxGroupStart);
        for (const int32_t index : stage.BattleWaves) {
            const BattleWaveData& wave = *Service<BattleWaveTable>().Find(index);
            for (const EnemyRegenData* spawner : Service<EnemyRegenTable>().OfGroup(wave.EnemyRegenGroup))
                Add(*spawner, wave, stage);
        }
        Score += BonusForTime(stage);
    }

    // Who has half of the last wave's time left.
    static int32_t BonusForTime(const StageData& stage) {
        // Needs a lesson with at least one wave, as the last one sets the time.
        const float seconds = Service<BattleWaveTable>().Find(stage.BattleWaves.back())->LimitTime / 2;
        // The first reward marked as clearing sets the cap of the bonus; a lesson without one gets
        // no bonus at all.
        const auto clearing = std::ranges::find_if(stage.StageFixRewards, &StageFixRewardInfo::IsClear);
        if (clearing == stage.StageFixRewards.end()) return 0;
        // Seconds left can't earn more than 15% of the clearing score: with a clearing score of
        // 10000, the bonus ends at 1500. The cast drops fractions.
        return int32_t(std::min(seconds * ScoreOfSecondLeft, float(clearing->Score) * 0.15f));
    }

    // Adds what one spawner contributes to the totals. It runs once per spawner and wave, so a
    // group used by two waves counts twice.
    void Add(const EnemyRegenData& spawner, const BattleWaveData& wave, const StageData& stage) {
        constexpr float dropChance = 0.25f;
        const eActorGrade grade = Service<ActorTable>().Find(spawner.ActorIndex)->ActorGrade;
        // Both flags are set before the kills are reckoned, so an enemy counts as present even
        // where its kills are then taken as 0.
        HasBoss |= grade == eActorGrade::Boss;
        HasElite |= grade == eActorGrade::Elite;
        int32_t kills = spawner.TotalRegenCount;
        // A count below 1 means no end of enemies, so the kills follow from how long the wave
        // lasts. Where the boss's death wins the wave, a limited spawner of anyone else counts as
        // 0: the wave may be over before they fall, so 20 of them promise no score.
        if (kills < 1)  // endless
            kills = EnemiesWithin(SecondsOf(wave, stage), spawner);
        else if (wave.BattleWaveWinCondition == eBattleWaveWinCondition::BossDie && grade != eActorGrade::Boss)
            kills = 0;
        Score += kills * ScoreOfKill(grade);
        // Only enemies without a grade add experience here. With a drop chance of 0.25, 40 kills
        // count as 10 boxes of average content.
        if (grade == eActorGrade::None) Exp += float(kills) * dropChance * ExpIn(stage.DropBoxGroupNormal);
    }

    // Takes the longest of three times: the defence time, the value of the win condition and 60%
    // of the limit. With a limit of 300 and the others at 0 that is 180; a defence time of 240
    // would win over it.
    static float SecondsOf(const BattleWaveData& wave, const StageData& stage) {
        return std::max({stage.DefenseData.Time, wave.BattleWaveWinConditionValue1, wave.LimitTime * 0.6f});
    }

    // Gives the average experience in one box of the group, weighted by chance. A prize of 100
    // experience at chance 0.25 beside another prize at 0.75 gives 25. The chances needn't add up
    // to 1, but the group must have rows, as their sum is the divisor.
    static float ExpIn(int32_t box) {
        float exp = 0, chances = 0;
        for (const RandomBoxData& prize : Service<RandomBoxTable>()) {
            if (prize.Group != box) continue;
            // The effect is found through Value1 of the prize's item, so each prize in such a box
            // has to be an item that leads to an effect.
            const EffectData& effect = *Service<EffectTable>().Find(int32_t(prize.BoxItemInfo.Data->Value1));
            if (effect.EffectType == eSkillEffectType::GetBattleExp)
                exp += effect.EffectFactor.ToFloat() * prize.Chance;
            // Counted for prizes without experience too, because they make the average smaller.
            chances += prize.Chance;
        }
        return exp / chances;
    }

    // Pays for levels out of Exp until the next one is too dear. Level 2 costs 175, level 3
    // another 300: an Exp of 500 leaves 325, then 25, which can't pay the next 425, so the result
    // is 3. Exactly 475 reaches 3 as well, since 0 left is enough.
    int SquadLevel() const {
        int level = 1;
        for (float left = Exp; (left -= float(50 + 125 * level)) >= 0;) level++;
        return level;
    }

    // Tells whether a mission can be done with what the lesson yields. Kinds that aren't named
    // here pass without a check, so a new kind with a condition needs its own case.
    bool Allows(const StageMissionData& mission, const StageData& stage) const {
        switch (mission.MissionType) {
        case eStageMissionType::SquadLevel: return SquadLevel() >= mission.Value1;
        // The first level that passes is 19.
        case eStageMissionType::FillAllSkillSlot: return SquadLevel() > 18;
        // Two levels for each slot asked for and one more: a Value1 of 3 needs level 7.
        case eStageMissionType::MaxLvSkillSlotCount: return SquadLevel() > 2 * mission.Value1;
        case eStageMissionType::BossKillTime: return HasBoss;
        case eStageMissionType::DefenseBattleRemainHPRate: return stage.StageType == eStageType::Defense;
        default: return true;
        }
    }

    // Else its better score would cost nothing.
    bool Feels(eStageLevelControlType control, const StageData& stage) const {
        // A control on bosses or elites needs such an enemy in some wave. Kinds without a case are
        // taken to be felt.
        switch (control) {
        case eStageLevelControlType::IncreaseBossHpRate:
        case eStageLevelControlType::IncreaseBossAttackRate: return HasBoss;
        case eStageLevelControlType::IncreaseEliteEmemyHpRate: return HasElite;
        // A lesson that fixes exactly one actor leaves no supporter to limit; with none fixed, or
        // several, the control counts.
        case eStageLevelControlType::LimitSupporter: return stage.FixActorDatas.size() != 1;
        default: return true;
        }
    }
};

}  // namespace

// The lookaheads keep good numbers out of the net: "+0" is caught but "+0.5" passes, and "+5% →
// 5%" is caught but "+5 → 50" passes. A bracket of either kind is caught too, as a missing text
// comes back as its key in square brackets.
TEST_F(SeasonPlay, EveryDescriptionIsWhole) {
    // A place left unfilled, a text or a row missing, a gain of nothing, a level that changes nothing.
    const std::regex broken(R"([{[]|ERROR|Error|[+ ]0(?![.\d])|\+-|[+-]([\d.]+%?) → -?\1(?![.\d]))");
    const auto folder = TestFolder();
    using enum eSystemLanguage;
    for (const auto language : {Japanese, Korean, ChineseTraditional, English}) {
        // Has to be set before Descriptions runs, because the texts are looked up while that list
        // is built.
        CurrentLanguage = language;
        std::ofstream sheet(folder / (EnumName(language) + ".txt"));
        for (const auto& [name, text] : Descriptions()) {
            const std::string line = name + ": " + text;
            // Written before the check, so the sheet of a language holds the good lines along with
            // the broken ones.
            sheet << line << "\n";
            if (std::regex_search(line, broken)) Faults.push_back(line);
        }
    }
}

TEST_F(SeasonPlay, EveryLessonBringsWhatItsRewardsAndMissionsAskFor) {
    for (const StageData& stage : Service<StageTable>()) {
        const Yield yield(stage);
        // Level controls raise the score, so other rewards may ask for up to 1.4 times the yield
        // where a lesson has them. The clearing reward must be reachable without: with a yield of
        // 10000, 12000 is fine for a later reward but not for clearing.
        const float harder = stage.LevelControls.empty() ? 1 : 1.4f;  // with one of them at its third step
        for (const StageFixRewardInfo& reward : stage.StageFixRewards)
            if (float(reward.Score) > float(yield.Score) * (reward.IsClear ? 1 : harder))
                Faults.push_back(Format("{0} scores {1}, not {2}", stage.Name, yield.Score, reward.Score));
        // Holds the kinds of mission met so far in this lesson. Inserting a kind a second time
        // fails, which reports a lesson that asks for the same thing twice.
        std::set<eStageMissionType> asked;
        for (const StageMissionData& mission : stage.MissionDatas) {
            if (mission.MissionType == eStageMissionType::None) continue;
            if (!yield.Allows(mission, stage) || !asked.insert(mission.MissionType).second)
                Faults.push_back(stage.Name + " can't be done with " + EnumName(mission.MissionType));
        }
        // A control without a row is reported as well, and is tested first because Feels needs the
        // row's type.
        for (const int32_t control : stage.LevelControls)
            if (const auto* row = Service<StageLevelControlTable>().Find(control);
                !row || !yield.Feels(row->LevelControlType, stage))
                Faults.push_back(Format("{0} is no harder with control {1}", stage.Name, control));
        // Tutorials, character stories and costume stages are free of the rule that a lesson needs
        // a ranking.
        const bool isListed =
            !stage.IsTutorial && !stage.IsCharacterStory && stage.StageType != eStageType::Costume;
        if (isListed && !stage.IsRanking) Faults.push_back(stage.Name + " has no ranking behind its button");
    }
}

// Skills, majors, cards and gems sell them. The crowd at the bell only runs and bursts.
TEST_F(SeasonPlay, PenetrationAndBothDefencesCountFromTheFourthLessonOn) {
    for (const StageData& stage : Service<StageTable>()) {
        if (stage.Index < 4 || !stage.IsRanking) continue;
        // Both flags gather over all waves, so one fitting enemy anywhere in the lesson is enough.
        // Defence lessons start with magic already granted.
        bool hasArmour = false, hasMagic = stage.StageType == eStageType::Defense;
        for (const int32_t wave : stage.BattleWaves)
            for (const EnemyRegenData* spawner :
                 Service<EnemyRegenTable>().OfGroup(Service<BattleWaveTable>().Find(wave)->EnemyRegenGroup)) {
                const ActorData& enemy = *Service<ActorTable>().Find(spawner->ActorIndex);
                // The same enemy must have both defences; one with physical and another with
                // magical defence don't make up for each other.
                hasArmour |= enemy.DefensePhysicsRate > 0 && enemy.DefenseMagicalRate > 0;
                hasMagic |= enemy.AttackType == eAttackType::Magical && enemy.AttackMagicalMax > 0;
            }
        if (!hasArmour) Faults.push_back(stage.Name + " has nobody whose defence one could penetrate");
        if (!hasMagic) Faults.push_back(stage.Name + " has nobody who attacks with magic");
    }
}

TEST_F(SeasonPlay, WhoeverAttacksHasTheAttackOfTheirType) {
    for (const ActorData& row : Service<ActorTable>()) {
        const bool isMagical = row.AttackType == eAttackType::Magical;
        // Compares the two maximum attacks by the actor's type. A magical actor with 80 magical
        // and 120 physical is reported, while equal values pass, also two zeros.
        const Decimal &used = isMagical ? row.AttackMagicalMax : row.AttackPhysicsMax,
                      &other = isMagical ? row.AttackPhysicsMax : row.AttackMagicalMax;
        if (used < other)
            Faults.push_back(Format("{0} ({1}) hits for less than its row has", row.Name, row.Index));
    }
}

TEST_F(SeasonPlay, EveryStudentGainsFromHerClass) {
    using enum eAbilityType;
    const std::set physical{AttackPhysicsMin, AttackPhysicsMax}, magical{AttackMagicalMin, AttackMagicalMax};
    for (const ActorData& hero : Service<ActorTable>()) {
        const ClassData* attended = Service<ClassTable>().Find(hero.ClassIndex);
        // Actors without a class, such as plain enemies, have nothing to gain and are passed over.
        if (!attended) continue;
        // For the base effect of a class, the factor isn't an amount but the number of the ability
        // it raises.
        const auto raised = eAbilityType(Service<EffectTable>().Find(attended->BaseEffect)->EffectFactor.To());
        // The attack of the other type is what would be wasted. Any ability outside both sets
        // counts as useful to everyone.
        const auto& useless = hero.AttackType == eAttackType::Magical ? physical : magical;
        if (useless.contains(raised)) Faults.push_back(hero.Name + " gains nothing from " + attended->Name);
    }
}

TEST_F(SeasonPlay, EachStepOfALevelControlIsHarderAndWorthMore) {
    for (const StageLevelControlData& row : Service<StageLevelControlTable>()) {
        // Starts as a pair of zeros, so the first step offered must itself have a value and a
        // factor above 0.
        std::pair<float, float> last;
        for (const auto& step : {std::pair(row.Value1, row.ScoreFactor1), std::pair(row.Value2, row.ScoreFactor2),
                                 std::pair(row.Value3, row.ScoreFactor3)}) {
            // A step offered must beat the one before in both value and factor: 10, 20, 30 with
            // factors 0.1, 0.2, 0.2 fails at the third. A step without a value must have a factor
            // of 0.
            const bool isOffered = step.first > 0;
            if (isOffered ? step.first <= last.first || step.second <= last.second : step.second != 0)
                Faults.push_back(Format("{0} has a step that doesn't pay: {1}", row.Name, step.first));
            last = step;
        }
    }
}

TEST_F(SeasonPlay, EverythingThatIsCollectedOrSpentCanBeHad) {
    std::set<const ItemData*> given;
    std::set<ItemExtraData> rows;
    // Holds addresses, not contents, because a price and a gift can look exactly alike. It must be
    // filled before the walk over the tables, which compares the address of each entry with it.
    std::set<const ItemInfo*> prices;
    for (const CurriculumData& course : Service<CurriculumTable>())
        prices.insert({&course.ReqOpenItem, &course.ReqLevelUpItem});
    for (const TableEntry& entry : AllTables())
        entry.EachItem(entry.In(*Game), [&](const ItemInfo& item) {
            // What a course costs isn't given to anyone, so it must not count as a source of
            // itself.
            if (!prices.contains(&item)) {
                given.insert(item.Data);
                rows.insert(item.ExtraData);
            }
        });

    // These come from the server alone.
    const std::set made{eItemType::Stamina,
                        eItemType::CardConvert,
                        eItemType::ActorConvert,
                        eItemType::DormitoryCoin,
                        eItemType::SwordMasteryMaterial,
                        eItemType::SpearMasteryMaterial,
                        eItemType::BowMasteryMaterial,
                        eItemType::GunMasteryMaterial,
                        eItemType::StaffMasteryMaterial};
    std::set<const ItemData*> wanted;
    // Things the bag shows must come from somewhere, unless they are in the list above.
    for (const ItemData& item : Service<ItemTable>())
        if (item.VisibleInventory && !made.contains(item.ItemType)) wanted.insert(&item);
    // Prices are wanted in any case, even when the bag hides the item or the list above leaves it
    // out.
    for (const ItemInfo* price : prices) wanted.insert(price->Data);
    for (const ItemData* item : wanted)
        if (!given.contains(item)) Faults.push_back("nothing gives " + item->Name);

    // A grade takes a copy of the hero. Its item is only a picture of one, and nothing spends it.
    for (const ActorData& actor : Service<ActorTable>())
        if (actor.GradeUpItemIndex && given.contains(Service<ItemTable>().Find(actor.GradeUpItemIndex)))
            Faults.push_back("a picture is given in place of a copy of " + actor.Name);

    // Looks for the row itself by its pointer, so another row with the same name or group doesn't
    // stand in for it.
    const auto need = [&](const auto* row) {
        if (!rows.contains(row)) Faults.push_back("nothing gives " + row->Name);
    };
    for (const ActorData& actor : Service<ActorTable>())
        if (actor.ClassIndex && actor.Level == 1) need(&actor);
    // Only the lowest grade of cards and of gear has to be given; higher grades aren't asked for
    // here.
    for (const CardData& card : Service<CardTable>())
        if (card.Grade == eEquipGrade::Normal) need(&card);
    for (const EquipData& equip : Service<EquipTable>())
        if (equip.Grade == eEquipGrade::Normal) need(&equip);
    for (const GemData& gem : Service<GemTable>()) need(&gem);
    // A costume with a chance above 0 isn't asked for, only normal ones without.
    for (const CostumeData& costume : Service<CostumeTable>())
        if (costume.Grade == eCostumeGrade::Normal && costume.Chance <= 0) need(&costume);
}

// Promotions take another copy of a hero each, so one that comes once isn't enough.
TEST_F(SeasonPlay, EveryHeroCanBeHadAgainAndAgainAndHerOwnWeaponDrawn) {
    // Both sets hold actor groups: heroes those who can be had, armed those whose own weapon can
    // be drawn. An actor passes only when her group is in both.
    std::set<int32_t> heroes, armed;
    const auto hero = [&heroes](const ItemInfo& item) {
        if (const auto* row = item.Extra<ActorData>()) heroes.insert(row->Group);
    };
    for (const ShopTreasureData& offer : Service<ShopTreasureTable>()) hero(offer.ItemInfo);
    for (const GachaMainData& banner : Service<GachaMainTable>()) {
        // A banner with an end can't be counted on again and again, so only those without one add
        // to the sets.
        if (!banner.EndTime.empty()) continue;
        for (const GachaPrize& prize : PrizesOf(banner, Service<GachaBlockTable>())) {
            hero(*prize.Item);
            if (const auto* weapon = prize.Item->Extra<EquipData>()) armed.insert(weapon->SpecialActorGroup);
        }
    }
    for (const ActorData& actor : Service<ActorTable>())
        if (actor.ClassIndex && actor.Level == 1)
            EXPECT_TRUE(heroes.contains(actor.Group) && armed.contains(actor.Group)) << actor.Name;
}

// Without any luck: by tutorials, and by the scores and missions of lessons.
TEST_F(SeasonPlay, TheLessonsYieldSparesForEachWayToGrow) {
    // Collects rewards that need no draw, from tutorials, missions and score steps. The same item
    // from two places stands here twice, and the counts are added up below.
    std::vector<ItemInfo> sure;
    const auto take = [&sure](const std::vector<ItemInfo>& items) {
        sure.insert(sure.end(), items.begin(), items.end());
    };
    for (const TutorialData& tutorial : Service<TutorialTable>()) take(tutorial.RewardInfos);
    for (const StageData& stage : Service<StageTable>()) {
        take({stage.Mission1Reward, stage.Mission2Reward, stage.Mission3Reward});
        for (const StageFixRewardInfo& step : stage.StageFixRewards) take(step.Rewards);
    }

    // Weapons and cards are counted by group, costumes by position and grade. One weapon from a
    // tutorial and another of its group from a lesson make 2, which is a pair, and two different
    // costumes for one position and grade are a pair too.
    std::map<int32_t, int32_t> weapons, cards;
    std::map<std::pair<eCostumePos, eCostumeGrade>, int32_t> costumes;
    for (const ItemInfo& item : sure) {
        if (const auto* weapon = item.Extra<EquipData>()) weapons[weapon->Group] += item.Count;
        if (const auto* card = item.Extra<CardData>()) cards[card->Group] += item.Count;
        if (const auto* costume = item.Extra<CostumeData>())
            costumes[{costume->Position, costume->Grade}] += item.Count;
    }
    const auto isPair = [](const auto& kind) { return kind.second >= 2; };
    EXPECT_TRUE(std::ranges::any_of(weapons, isPair));
    EXPECT_TRUE(std::ranges::any_of(cards, isPair));
    EXPECT_TRUE(std::ranges::any_of(costumes, isPair));
    EXPECT_TRUE(std::ranges::any_of(sure, [](const ItemInfo& item) { return item.Extra<GemData>(); }));
    EXPECT_GT(std::ranges::count(sure, ItemTable::GEMLEVELUP_INDEX, &ItemInfo::DataIndex), 0);
}

TEST_F(SeasonPlay, BannersSayTheTruth) {
    const auto& blocks = Service<GachaBlockTable>();
    for (const GachaMainData& banner : Service<GachaMainTable>()) {
        float chances = 0;
        for (const int32_t block : banner.Blocks) chances += blocks.Find(block)->Chance;
        // The chances are floats added one by one, so their sum is compared with a small
        // tolerance.
        EXPECT_NEAR(chances, 1, 1e-4) << banner.Index;
        // A banner with a main block must have exactly one item in its bonus block.
        if (banner.MainBlock) EXPECT_EQ(blocks.Find(banner.BonusBlock)->ItemInfos.size(), 1u) << banner.Index;
    }
    // The list of rates reads a weapon's value as its group, the draw as its row.
    for (const GachaBlockData& block : blocks)
        for (const ItemInfo& item : block.ItemInfos)
            if (const auto* equip = item.Extra<EquipData>()) EXPECT_EQ(equip->Index, equip->Group);
}

TEST_F(SeasonPlay, ShowsEveryKindOfThing) {
    // Collects the names that the sheets use in a column and reports the kinds missing there. The
    // kind with value 0 may be missing, so adding a kind to one of these enums calls for a row
    // that uses it.
    const auto shows = [](std::string_view column, const EnumInfo& kinds) {
        std::set<std::string> shown;
        Sheets().EachEntry(column, [&](const auto&, const std::string& name) { shown.insert(name); });
        for (const auto& kind : kinds.Entries())
            if (kind.Value != 0 && !shown.contains(kind.Name))
                Faults.push_back(std::string(column) + " is never " + kind.Name);
    };
    shows("Item.ItemType", EnumOf<eItemType>());
    shows("Actor.ActorGrade", EnumOf<eActorGrade>());
    shows("Stage.StageType", EnumOf<eStageType>());
    shows("Stage.Mission#", EnumOf<eStageMissionType>());
    shows("StageLevelControl.LevelControlType", EnumOf<eStageLevelControlType>());
    shows("EnemyRegen.EnemyRegenType", EnumOf<eEnemyRegenType>());
    shows("GachaMain.GachaType", EnumOf<eGachaType>());
    shows("EventMain.EventType", EnumOf<eEventType>());
    shows("Attendance.AttendanceType", EnumOf<eAttendanceType>());
}

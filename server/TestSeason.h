/*
 * Gives tests a small set of game tables from text held in the code. Each source pairs a table
 * name with tab-separated lines, a header first and then the rows. The loader registers the tables
 * in the caller's Services, fills the named ones from their text and runs a build step after the
 * last. TestAccount does this before it makes its account, with its clock at 4 March 2026. Many
 * periods run from 20200101 to 20990101 and so span that day, while the two Shop rows under 404
 * change over on the 10th, within reach of a test that moves the clock.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/core/CRandom.h"
#include "game/data/TableExtension.h"
#include "game/data/base/BaseTable.h"

// A small season, as table sources with single quotes for double ones. Kinds of items keep their numbers, so that
// they can be told apart below.
inline constexpr std::pair<std::string_view, std::string_view> TestSeason[] = {
    {"Item",
     "Index\tItemType\tValue1\tConvertInfo\n1\tDia\n2\tGold\n4\tActor\n5\tCard\n6\tMagicStone\n7\tEquipExpUp\n8\tEquipGemSlotOpen\n"
     "9\tEquip\n10\tEquipLinker\n11\tStamina\n12\tGem\n16\tClassLevelUpMaterial\n18\tChargeStamina\t50\n24\tAcademyPoint\n95\tDiaExDefine\n25\tAsmodeusSeal\n"
     "31\tActorTitle\t\t1:10\n40\tActorConvert\n41\tCardConvert\n43\tSkillLevelUp\n45\tStudentIDDailyDia\n67\tInventorySize\n69\tActorSkin\t\t1:300\n"
     "81\tDormitoryItemReward\n83\tGemLevelUp\n91\tGemDuplication\n92\tBattleRebirth\n94\tSkinPointDefine\n"
     "101\tFarmingStageSkipDefine\n102\tRandomCardSelectDefine\n103\tCardExceedDefine\n105\tRandomBox\t7\n"
     "106\tCostumeDefine\n107\tCostumeLinker\n108\tCostumeChangeOptionDefine\n109\tCostumeGradeUpDefine\n"
     "75\tEventZozovuMaterial\n76\tEventGachaBoardItemDefine\n77\tEventMarbleItemDefine\n"
     "63\tBuyActorPassDefine\n64\tBuyBattlePass2\n98\tBuyStoryStagePassDefine\n99\tBuyAcademyPassDefine\n"
     "19\tTeacherPortrait\t\t1:10\n21\tAchievementDailyPoint\n23\tBattlePassPoint\n47\tSwordMasteryMaterial\n61\tAdShow\n"
     "65\tEventDavuduMaterial\n66\tEventVaviMaterial\n70\tComicsToken\n82\tDormitoryCoin\n87\tNormalCharacterTicket\n"
     "74\tEventRoulletItemDefine\n"
     "301\tActorExpUp\t100\n302\tActorExpUp\t1000\n303\tActorExpUp\t5000\n"},
    {"Common",
     "Index\tCharacterExpGoldFactor\tActorPassExp\tBattlePassExp\tBattlePass1Dia\tBattlePassBuyLevelCost\tIAPFirstBonusItemInfos\n"
     "1\t2\t100\t100\t5\t2\t2:6\n"},
    {"BattlePass",
     "Index\tSeason\tStartTime\tEndTime\tReward1Infos\tReward2Infos\n"
     "1\t4\t20200101\t20990101\t2:3\t1:3\n"},
    {"Shop",
     "Index\tShopIndex\tStoreType\tCurrencyType\tPackageType\tDuration\tLimitCount\tItemInfos\tResetTiming\tStartTime\tEndTime\t"
     "SpecialActorGacha\tBuyItemCoolTime\n"
     "1\t201\tGoogle\tRealCash\tNone\t0\t0\t1:120, 95:60\n"
     "2\t401\tGoogle\tRealCash\tStudentID\t30\t0\t45:60\n"
     "3\t421\tGoogle\tRealCash\tSpecial\t60\t1\t4:2:1\n"
     "4\t431\tGoogle\tRealCash\tSpecial\t60\t1\t\t\t\t\ttrue\n5\t751\tGoogle\tRealCash\tRollingOffer\t0\t0\t1:200\n"
     "6\t400\tGoogle\tFree\tNormal\t0\t1\t2:10\tDaily\n"
     "7\t404\tGoogle\tFree\tNormal\t0\t1\t2:10\tEndTime\t20260301\t20260310\n"
     "8\t404\tGoogle\tFree\tNormal\t0\t1\t2:10\tEndTime\t20260310\t20260320\n"
     "9\t601\tGoogle\tAd\tNone\t0\t0\t2:10\t\t\t\t\t3600\n"
     "10\t711\tGoogle\tRealCash\tNone\t0\t0\t63:1:1\n11\t731\tGoogle\tRealCash\tNone\t0\t0\t98:1:1\n"
     "12\t741\tGoogle\tRealCash\tNone\t0\t0\t99:1:1\n13\t701\tGoogle\tRealCash\tNone\t0\t0\t64:1\n"},
    {"Actor",
     "Index\tGroup\tLevel\tDefaultSkin\tTitle\tConvertCount\tAllSkillGroups\tClassIndex\n"
     "1001\t1\t1\t11\t50\t5\t900\t1\n1002\t1\t2\t11\t50\t5\t900\t1\n"
     "2001\t2\t1\t12\t51\t5\t901\t1\n3001\t3\t1\t13\t52\t5\t902\t1\n"},
    {"ActorSkin",
     "Index\tGroup\tSkinGetType\tGetTypeValue\n11\t1\n12\t2\n13\t3\n21\t1\tSkinPoint\t30\n22\t2\tEvent\n"
     "23\t3\tEvent\n"},
    {"ActorExp", "Index\tPreExp\tExp\n1\t0\t0\n2\t0\t1000\n3\t1000\t3000\n"},
    {"Title", "Index\tTargetActorGroup\n50\t1\n60\t1\n61\t2\n"},
    {"Skill",
     "Index\tGroup\tLevel\tIsAttackSkill\tLevelUpMaterialCount\n1\t900\t1\ttrue\t3\n2\t900\t2\ttrue\t4\n"},
    {"Class", "Index\tLevelUpItemIndex\tLevelUpCurrencyFactor\tLevelUpGoldFactor\n1\t16\t2\t100\n"},
    {"Equip",
     "Index\tGroup\tGrade\tEquipPart\tLevelUpGoldFactor\tLevelUpMaterialFactor\tGradeUpGoldCount\tWeaponType\n"
     "500\t70\tNormal\tWeapon\t10\t1\t500\n501\t70\tMagic\tWeapon\t10\t1\t900\n"
     "510\t71\tNormal\tWeapon\t10\t1\t500\tGun\n"},
    {"Gem", "Index\tLevelUpGoldFactor\n600\t10\n601\t10\n"},
    {"Card",
     "Index\tGroup\tGrade\tGradeUpGold\tLevelUpGoldFactor\tLevelUpMagicStoneFactor\tConvertCount\n"
     "700\t80\tNormal\t100\t10\t1\t3\n701\t80\tMagic\t100\t10\t1\t3\n710\t81\tEpic\t100\t10\t1\t3\n"
     "711\t81\tLegendary\t0\t10\t1\t3\n"},
    {"Costume", "Index\tGroup\tGrade\tPosition\tChance\n800\t90\tNormal\tHead\t1\n801\t90\tRare\tHead\t1\n"},
    {"CostumeOption", "Index\tEffect\tGroup\tChance\n1\t31\t1\t1\n2\t32\t2\t1\n"},
    {"RandomBox", "Index\tGroup\tChance\tBoxItemInfo\tReqItemInfo\n1\t7\t1\t2:77\t1:3\n"},
    {"Stage",
     "Index\tReqItemInfo\tReward1\tStageFixReward1\tStageFixReward2\tMission1Reward\tIsRanking\tStageType\n"
     "0\n1\t{'DataIndex':11,'Count':6}\t{'DataIndex':2,'Count':100}\t"
     "{'Score':500,'Rewards':[{'DataIndex':1,'Count':10}]}\t{'Score':900,'Rewards':[{'DataIndex':1,'Count':20}]}\t"
     "{'DataIndex':9,'Value1':500,'Count':1}\ttrue\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n"
     "40\t{'DataIndex':11,'Count':5}\t{'DataIndex':106,'Value1':800,'Count':1}\t\t\t\t\tCostume\n"},
    {"StoryStagePass",
     "Index\tRewards1\tRewards2\n1\t{'StageIndex':1,'ItemInfo1':{'DataIndex':1,'Count':3}}\t"
     "{'StageIndex':2,'ItemInfo1':{'DataIndex':1,'Count':4}}\n"},
    {"AbilityTest",
     "Index\tStartTime\tEndTime\tGradeMaxScoreList\tStageIndexList\tRewardGrade1\n"
     "1\t20200101\t20990101\t0,1000,1000,1000,1000\t1\t1:50\n2\t20990101\t21990101\t0,1000\t1\n"},
    {"AbilityTestStage", "Index\tRewardInfo\tReqScore\n1\t{'DataIndex':1,'Count':8}\t500\n"},
    {"Olympiad", "Index\tStartTime\tEndTime\n1\t20200101\t20990101\n"},
    {"StageFarming",
     "Index\tStageFarmingType\tBattleWaves\tReqItemInfo\tReward\tLevel\n"
     "1\tType1\t1,2\t{'DataIndex':11,'Count':10}\t[{'DataIndex':12,'Value1':600,'Count':2}]\t1\n"
     "2\tType1\t1,2\t11:1\t2:1\t2\n"},
    {"Attendance",
     "Index\tAttendanceType\tRewardInfos\tExRewardInfos\tBonusRewardInfo\n1\tDay14\t[{'DataIndex':5,'Value1':80,'Count':2}]\n"
     "2\tDay7Newbie\t[{'DataIndex':69,'Value1':21,'Count':1}]\n3\tDay5_1\t2:5, 2:6\t1:1, 1:2\t2:1000\n"
     "4\tDay7Welcome\t2:1\n"},
    {"Achievement",
     "Index\tGroup\tGroupIndex\tMissionType\tGoalValue\tResetType\tRewardInfos\tAchievementType\tTypeValue\tScore\n"
     "1\t1\t1\tWeaponLevelUpCount\t2\tDaily\t1:5\n"
     "2\t1\t2\tWeaponLevelUpCount\t90\tDaily\t1:5\n"
     "3\t2\t1\tAttendanceCount\t1\tDaily\t21:20\n4\t3\t1\tAttendanceCount\t1\tWeekly\t23:20\tBattlePass\n"
     "5\t4\t1\tAttendanceCount\t1\tNormal\t2:4\tGameEvent\n6\t5\t1\tClearStoryStage\t1\tNormal\t2:4\tGameEvent\n"
     "7\t6\t1\tCharacterLevel\t2\tNormal\t\tNormal\t1\t100\n"},
    {"Tutorial", "Index\tSaveSlot\tSaveIndex\tRewardInfos\n3\t0\t-1\t2:9\n104\t1\t4\t[]\n"},
    {"Curriculum",
     "Index\tMaxLevel\tReqOpenItem\tReqLevelUpItem\n1\t2\t{'DataIndex':25,'Count':1}\t{'DataIndex':25,'Count':3}\n"},
    {"CharacterBook", "Index\tCardGroups\tRewardInfo\n1\t80\t{'DataIndex':1,'Count':7}\n"},
    {"DormitoryShop",
     "Index\tBuyCount\tShopItemInfo\tReqItemInfo\n1\t1\t{'DataIndex':81,'Value1':4,'Count':1}\t{'DataIndex':2,'Count':5}\n"},
    {"ShopTreasure",
     "Index\tItemInfo\tReqItemInfo\tLimitCount\tResetTiming\n1\t1:1\t2:5\t1\tWeekly\n2\t67:60\t2:5\n"},
    {"DormitoryItem",
     "Index\tDormitoryItemType\tDormitoryItemGrade\tDormitoryItemTypeValue\n4\tItem\tA\n5\tActor\t\t1\n"},
    {"AcademyPass", "Index\tRewards1\n1\t{'AcademyIndex':1,'ItemInfo1':{'DataIndex':2,'Count':3}}\n"},
    {"AcademyExp", "Index\tPreExp\tExp\n1\t0\t100\n2\t100\t200\n3\t200\t300\n4\t300\t400\n"},
    {"ActorPass", "Index\tReward1Infos\n1\t2:3\n"},
    {"CharacterStoryStage",
     "Index\tGroup\tNodeIndex\tNodeType\tNodeValue1\tRewardInfos\tUnlockConditionType\tUnlockConditionValue1\n"
     "1\t1\t1\tBattle\t2\t1:20\n2\t1\t2\tTalk\t0\t1:1\tCharacterLevel\t2\n"},
    {"Comics", "Index\tComicsTypeValue\tComicsOpenType\tComicsOpenValue\tRewardInfo\n1\t1\tBuyComics\t2\t1:10\n"},
    {"Teacher",
     "Index\tIsIntensiveMajorTeacher\tRequiredIntensiveMajorLevel\tMaxIntensiveMajorTime\n1\ttrue\t0\t8\n"
     "2\ttrue\t1\t12\n"},
    {"IntensiveMajor", "Index\tSaveIndex\tWeaponType\tMaxLevel\n1\t0\tSword\t2\n2\t1\tSword\t2\n"},
    {"PointShop", "Index\tExp\tOpenSlot\tRefreshTime\tRandomGroup\n1\t0\t2\t24\t7\n"},
    {"RollingOffer",
     "Index\tStartTime\tEndTime\tDuration\tLifeType\tReward0\tReward1\tReward2\n"
     "1\t20200101\t20990101\t60\tPersonal\t[{'DataIndex':2,'Count':1}]\t[{'DataIndex':1,'Count':1,'ShopIndex':751}]\t"
     "[{'DataIndex':1,'Count':1,'ShopIndex':751}]\n"},
    {"GachaMain",
     "Index\tGachaType\tBlocks\tBonusBlock\tBonusCount\tDailyAdGacha\tBonusItemInfos\tGachaTypeValue1\tCost\n"
     "1\tActor\t1, 2\t2\t10\t1\t[{'DataIndex':1,'Count':50,'GachaCount':10}]\t\t240\n2\tActorSpecial\t1\t2\t0\t0\t\t431\n"},
    {"GachaBlock", "Index\tItemInfos\tChance\n1\t301:1\t1\n2\t4:1:3\t0\n"},
    {"EventMain",
     "Index\tEventType\tStartTime\tEndTime\n1\tDavudu\t20200101\t20990101\n2\tVavi\t20200101\t20990101\n"
     "7\tGachaBoard\t20200101\t20990101\n8\tMarble\t20200101\t20990101\n"
     "3\tZozovu\t20200101\t20990101\n4\tSevenMission\t20200101\t20990101\n5\tSkin\t20200101\t20990101\n"
     "6\tFarmingBonus\t20200101\t20990101\n16\tRoullet\t20200101\t20990101\n"},
    {"EventDavudu",
     "Index\tStageReward\tRewardGoals\tRewards\tDailyAchievementTypes\tDailyAchievementGoals\t"
     "DailyAchievementItemInfos\n1\t65:1\t1, 2, 900\t2:1, 2:2, 2:3\tAttendanceCount, UsedStamina\t1, 900\t"
     "65:5, 65:5\n"},
    {"EventVavi",
     "Index\tStageReward\tRewardGoals\tRewards\tAggregateAchievementTypes\tAggregateAchievementGoals\t"
     "AggregateAchievementItemInfos\n1\t66:1\t2\t2:1\tEventVaviClear\t1\t1:30\n"},
    {"EventZozovu",
     "Index\tStageReward\tRewardGoals\tMaterialCounts\tRewards\tDailyAchievementTypes\tDailyAchievementGoals\t"
     "DailyAchievementItemInfos\n1\t75:1\t5, 10, 15\t1\t2:1\tAttendanceCount\t1\t2:5\n"},
    {"EventGachaBoard",
     "Index\tItemSets0\tRoundItemSetIndexs\n1\t2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, "
     "2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1, 2:1\t0\n"},
    {"EventMarble", "Index\tItemInfos\n1\t1:1, 2:1, 2:2, 2:3\n"},
    {"EventSevenMission",
     "Index\tDay1Missions\tDay1Goals\tDay1ItemInfos\n1\tUsedStamina, UsedStamina, ClearStoryStage, GemLevelUp, "
     "CharacterAllLevel\t1, 2, 1, 1, 1\t2:1, 2:2, 2:3, 2:4, 2:5, 1:6\n"},
    {"EventRoullet", "Index\tRandomBoxGroup\tFeverMin\tFeverMax\tFeverFull\n1\t7\t1\t3\t10\n"},
    {"EventSkin", "Index\tAchievements\n1\t6\n"},
    {"EventOnBoarding", "Index\tAchievements\n1\t5, 6\n"},
    {"EventFarmingBonus", "Index\tBonusValue\tBonus1Count\n1\t2\t1\n"},
};

// Expects a Services that has not been loaded before. TestAccount meets this because GoogleTest
// builds a new fixture object for each test, so Tables is new each time SetUp runs. SetUp also
// calls this ahead of NewAccount and the first Account/Get, and other code that needs the season's
// rows must keep that order. Nothing is returned: a bad source shows up only as a failure of the
// running test, and the caller carries on unless it asks HasFailure(). It is inline so that
// several test sources can include the header without defining it twice.
inline void LoadTestSeason(Services& tables) {
    // CRandom is not part of the fixture, so draws made by one test would otherwise carry over
    // into the next. Seeding on each load starts every test from the same point, whatever ran
    // before it and in whatever order. A test that expects a certain drawn result depends on this
    // number and on how many draws come before its own, so changing either can change that result.
    CRandom.Seed(1);
    // Registers the whole list, whether or not TestSeason holds a source for a table, so code
    // under test can also meet tables that got no rows from here. This is a loop of its own
    // because the next one asks for tables with In(tables), which needs them to have been added
    // first.
    for (const TableEntry& entry : AllTables()) entry.AddTo(tables);
    // Cells belong to columns by position, so an empty one still needs its tab. In Item, 31 is
    // followed by ActorTitle, two tabs and 1:10, which leaves Value1 empty and puts 1:10 under
    // ConvertInfo; with one tab fewer it would land in Value1. Cells at the end of a row may be
    // left off, as in Stage, where rows 2 to 11 are just an index. Neighbouring literals are
    // joined by the compiler with nothing between them, so a row ends only where \n is written,
    // not where the literal does.
    for (const auto& [name, source] : TestSeason) {
        // Looks the entry up by its Name member, so the order of TestSeason need not follow that
        // of AllTables(). A source added to the season must carry the name of a registered entry
        // exactly, because the result is used right away to reach the table. AllTables() has to
        // give something that outlives this call, as the iterator is still used afterwards.
        const auto entry = std::ranges::find(AllTables(), name, &TableEntry::Name);
        // Cells that hold JSON need real double quotes before they are parsed:
        // {'DataIndex':11,'Count':6} in Stage row 1 becomes {"DataIndex":11,"Count":6}. The swap
        // covers the whole source and not just those cells, so a text with an apostrophe in it
        // can't be written in TestSeason.
        const std::string text = ReplaceText(std::string(source), "'", "\"");
        // ADD_FAILURE marks the test as failed but doesn't leave the function, unlike an ASSERT
        // macro. The remaining faults and the remaining tables are therefore still gone through,
        // and one run lists all that was reported instead of stopping at the first.
        for (const std::string& fault : entry->In(tables).LoadSource(name, text)) ADD_FAILURE() << fault;
    }
    // Stays outside the loop so that it runs once, after the last source is in. Rows point at each
    // other across tables by number: Stage 1 rewards item 9 with Value1 500, which is Equip row
    // 500, and GachaMain 2 names 431, the ShopIndex of Shop row 4. Run any earlier, it would meet
    // tables whose partners are still empty. When a number changes in one source, change it in the
    // others that name it.
    BuildTableDatas();
}

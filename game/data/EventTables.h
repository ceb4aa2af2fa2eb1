#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ItemInfo.h"
#include "game/data/ProgressTables.h"
#include "game/data/base/BaseTable.h"

// Every kind of event has a table of its own, of which row 1 counts. What runs, and when, stands in EventMainData.

ENUM(eEventType, int32_t, None = 0, Davudu, Vavi, Zozovu, SevenMission, FarmingBonus, Roullet, GachaBoard, Marble,
     Skin)

// One season of an event; Index is its number.
struct EventMainData {
    int32_t Index = 0;
    eEventType EventType = eEventType::None;
    std::string Name;
    std::string Explain;
    std::string StartTime;
    std::string EndTime;

    FIELDS(Index, EventType, Name, Explain, StartTime, EndTime)
};
class EventMainTable : public BaseTable<EventMainData> {};

ENUM(eEventAchievementType, int32_t, None = 0, AttendanceCount, UsedStamina, OlympiadDailyClear, ClearAbilityTest,
     EventDavuduRewardItemCount, EventDavuduClearStep, EventVaviRewardItemCount, EventVaviClear,
     EventZozovuChapterClear)

// What the events of heroes share: something to gather in stages, rewards for it, and missions.
struct CharacterEventData {
    int32_t Index = 0;
    ItemInfo StageReward;
    std::vector<int32_t> RewardGoals;
    std::vector<ItemInfo> Rewards;
    std::vector<eEventAchievementType> DailyAchievementTypes;
    std::vector<int32_t> DailyAchievementGoals;
    std::vector<ItemInfo> DailyAchievementItemInfos;
    std::vector<eEventAchievementType> AggregateAchievementTypes;
    std::vector<int32_t> AggregateAchievementGoals;
    std::vector<ItemInfo> AggregateAchievementItemInfos;
};

// Six steps of five rewards.
struct EventDavuduData : CharacterEventData {
    std::vector<int32_t> Teachers;

    FIELDS(Index, StageReward, Teachers, RewardGoals, Rewards, DailyAchievementTypes, DailyAchievementGoals,
           DailyAchievementItemInfos, AggregateAchievementTypes, AggregateAchievementGoals,
           AggregateAchievementItemInfos)
};
class EventDavuduTable : public BaseTable<EventDavuduData> {};

// Sixteen rewards to choose from, each with its price.
struct EventVaviData : CharacterEventData {
    int32_t Talk = 0;

    FIELDS(Index, StageReward, RewardGoals, Rewards, DailyAchievementTypes, DailyAchievementGoals,
           DailyAchievementItemInfos, AggregateAchievementTypes, AggregateAchievementGoals,
           AggregateAchievementItemInfos, Talk)
};
class EventVaviTable : public BaseTable<EventVaviData> {};

// Two steps, then monsters to beat through ten levels; the goals are event experience.
struct EventZozovuData : CharacterEventData {
    std::vector<int32_t> MaterialCounts;  // by what is done: see ZozovuActions.h
    int32_t MonsterHp = 0;
    int32_t KillExp = 0;
    std::vector<int32_t> Monsters;

    FIELDS(Index, StageReward, RewardGoals, MaterialCounts, Rewards, MonsterHp, KillExp, Monsters,
           DailyAchievementTypes, DailyAchievementGoals, DailyAchievementItemInfos, AggregateAchievementTypes,
           AggregateAchievementGoals, AggregateAchievementItemInfos)
};
class EventZozovuTable : public BaseTable<EventZozovuData> {};

// Five missions a day; the sixth reward of a day is for doing them all.
struct EventSevenMissionData {
    static constexpr int32_t MISSION_COUNT = 5;
    using Missions = std::vector<eAchievementMissionType>;
    using Goals = std::vector<int32_t>;
    using Items = std::vector<ItemInfo>;

    int32_t Index = 0;
    Missions Day1Missions, Day2Missions, Day3Missions, Day4Missions, Day5Missions, Day6Missions, Day7Missions;
    Goals Day1Goals, Day2Goals, Day3Goals, Day4Goals, Day5Goals, Day6Goals, Day7Goals;
    Items Day1ItemInfos, Day2ItemInfos, Day3ItemInfos, Day4ItemInfos, Day5ItemInfos, Day6ItemInfos, Day7ItemInfos;

    FIELDS(Index, Day1Missions, Day1Goals, Day1ItemInfos, Day2Missions, Day2Goals, Day2ItemInfos, Day3Missions,
           Day3Goals, Day3ItemInfos, Day4Missions, Day4Goals, Day4ItemInfos, Day5Missions, Day5Goals,
           Day5ItemInfos, Day6Missions, Day6Goals, Day6ItemInfos, Day7Missions, Day7Goals, Day7ItemInfos)
};
class EventSevenMissionTable : public BaseTable<EventSevenMissionData> {};

// A newcomer's five days.
struct EventOnBoardingData {
    static constexpr int32_t TOTAL_DAY = 5;
    static constexpr int32_t MISSION_COUNT = 15;

    int32_t Index = 0;
    std::vector<int32_t> Achievements;  // day by day its missions, then the one for having done them
    std::vector<int32_t> DayTalks;
    std::vector<std::string> DayBgs;

    // Both count from 0; mission 15 is the one for the whole day. -1 when there is none.
    int32_t GetAchievementIndex(int day, int missionIndex) const;

    FIELDS(Index, Achievements, DayTalks, DayBgs)
};
class EventOnBoardingTable : public BaseTable<EventOnBoardingData> {};

struct EventFarmingBonusData {
    int32_t Index = 0;
    int32_t BonusValue = 0;
    int32_t Bonus1Count = 0;
    int32_t Bonus2Count = 0;
    int32_t Bonus3Count = 0;

    FIELDS(Index, BonusValue, Bonus1Count, Bonus2Count, Bonus3Count)
};
class EventFarmingBonusTable : public BaseTable<EventFarmingBonusData> {};

struct EventRoulletData {
    int32_t Index = 0;
    int32_t RandomBoxGroup = 0;
    int32_t FeverMin = 0;
    int32_t FeverMax = 0;
    int32_t FeverFull = 0;

    FIELDS(Index, RandomBoxGroup, FeverMin, FeverMax, FeverFull)
};
class EventRoulletTable : public BaseTable<EventRoulletData> {};

// Added to the number of a slot, whose last two digits name the item.
ENUM(eEventGachaBoardSpecialType, int32_t, Normal = 0, WLine = 100, HLine = 200, WHLine = 300, AroundLine = 400,
     Double = 500, Triple = 600)

struct EventGachaBoardData {
    static constexpr int32_t MAX_ITEM_COUNT = 25;

    int32_t Index = 0;
    std::vector<std::vector<ItemInfo>> ItemSets;
    std::vector<int32_t> RoundItemSetIndexs;  // for each round, which of the sets

    FIELDS(Index, Column(ItemSets, "ItemSets[0]"), RoundItemSetIndexs)
};
class EventGachaBoardTable : public BaseTable<EventGachaBoardData> {};

// The cells of a round trip.
struct EventMarbleData {
    int32_t Index = 0;
    std::vector<ItemInfo> ItemInfos;

    FIELDS(Index, ItemInfos)
};
class EventMarbleTable : public BaseTable<EventMarbleData> {};

struct EventSkinData {
    int32_t Index = 0;
    std::vector<int32_t> Achievements;

    FIELDS(Index, Achievements)
};
class EventSkinTable : public BaseTable<EventSkinData> {};

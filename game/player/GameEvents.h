#pragma once

#include <array>
#include <optional>
#include <span>

#include "engine/base/math/Numbers.h"
#include "game/data/EventTables.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/EventInfo.h"

// Timed events as screens and red dots see them. A view is made for the moment: ask PlayerDataManager for a new
// one instead of keeping it.

template <class Row, class Info = const EventInfo&>
struct EventView {
    EventView(Info info, const Row& row, const EventMainData* main, const PlayerDataManager& player)
        : MainData(main),
          EventData(row),
          _info(info),
          _player(player) {}

    const EventMainData* const MainData;  // the season; the newcomers' event has none
    const Row& EventData;

protected:
    Info _info;
    const PlayerDataManager& _player;
};

// What the three events of heroes share: an item to gather, and missions for each day and for the whole event.
// Each mission has two slots, for its progress and for its reward being taken.
class CharacterEventInfo {
public:
    AchievementProgress GetDaliyAchievementProcressValue(size_t mission) const;
    AchievementProgress GetAccAchievementProcressValue(size_t mission) const;
    bool IsGetedDaliyAchievement(size_t mission) const { return _info[_firstDaily + 2 * mission + 1] > 0; }
    bool IsGetedAccAchievement(size_t mission) const { return _info[_firstDaily + 2 * mission + 5] > 0; }
    bool IsMissionGetable() const;
    int32_t GetMaterialCount() const;  // held, of the item to gather

protected:
    CharacterEventInfo(const EventInfo& info, const CharacterEventData& row, const PlayerDataManager& player,
                       size_t firstDaily)
        : _info(info),
          _row(row),
          _player(player),
          _firstDaily(firstDaily) {}
    ~CharacterEventInfo() = default;

    // For missions that look at the event itself.
    virtual std::optional<int32_t> CurrentOf(eEventAchievementType mission) const = 0;

    const EventInfo& _info;

private:
    AchievementProgress ProgressOf(const std::vector<eEventAchievementType>& missions,
                                   const std::vector<int32_t>& goals, size_t mission, size_t slot) const;
    const CharacterEventData& _row;
    const PlayerDataManager& _player;
    size_t _firstDaily;
};

template <class Row, size_t FirstDailySlot>
struct CharacterEventView : CharacterEventInfo {
    static constexpr size_t FirstDaily = FirstDailySlot;

    CharacterEventView(const EventInfo& info, const Row& row, const EventMainData* main,
                       const PlayerDataManager& player)
        : CharacterEventInfo(info, row, player, FirstDaily),
          MainData(main),
          EventData(row) {}

    const EventMainData* const MainData;
    const Row& EventData;
};

// Material goes in, and each of six teachers gives five rewards for it, in order.
struct EventDavuduInfo final : CharacterEventView<EventDavuduData, 2> {
    using CharacterEventView::CharacterEventView;
    static constexpr int32_t LastStep = 6, RewardsOfTeacher = 5;

    int32_t GetSaveMaterialCount() const { return _info[0]; }
    int32_t GetCurrentRewardSlotIndex() const { return _info[1]; }  // the next one to take
    int32_t GetCurrentStep() const { return std::min(_info[1] / RewardsOfTeacher, LastStep); }
    int32_t GetMaxMaterialCount() const;  // what still fits before the next teacher's turn
    bool IsTeacherRewardGetable(size_t teacher) const;

private:
    std::optional<int32_t> CurrentOf(eEventAchievementType mission) const override;
};

// Sixteen rewards to buy with the material, in any order.
struct EventVaviInfo final : CharacterEventView<EventVaviData, 0> {
    using CharacterEventView::CharacterEventView;
    static constexpr int32_t SlotCount = 16;

    int32_t GetMainCurrentProgress() const;
    int32_t GetMainMaxProgress() const { return SlotCount; }
    bool IsGeted(int32_t slot) const { return slot >= 0 && slot < SlotCount && CheckBit(_info[14], slot); }
    bool IsSlotGetable(int32_t slot) const;

private:
    std::optional<int32_t> CurrentOf(eEventAchievementType mission) const override;
};

// Two steps of feeding material, then a third of beating monsters through ten levels.
struct EventZozovuInfo final : CharacterEventView<EventZozovuData, 0> {
    using CharacterEventView::CharacterEventView;
    int32_t GetCurrentStep() const;  // 1 to 3, 4 when all is done
    float GetCurrentStepProgress() const;
    float GetMonsterHPRate() const { return Ratio(float(_info[15]), float(EventData.MonsterHp), 1); }
    int32_t GetZozovuMonsterIndex() const;
    int32_t GetZozovuStep3Level() const;
    std::array<int32_t, 3> GetStep3Commands() const;
    bool IsChapterGetable() const;

private:
    std::optional<int32_t> CurrentOf(eEventAchievementType mission) const override;
    size_t NextGoal() const;
};

// A week of days with five missions each, which count from the start of the event.
struct EventSevenMissionInfo : EventView<EventSevenMissionData> {
    using EventView::EventView;
    static constexpr int32_t DayCount = 7;
    // Slots 1 to 15 hold what these counters were when the event began.
    static constexpr eAchievementMissionType Counters[] = {
        eAchievementMissionType::UsedStamina,
        eAchievementMissionType::ClearStoryStage,
        eAchievementMissionType::ClearFarmingStage,
        eAchievementMissionType::OlympiadPhaseClear,
        eAchievementMissionType::GachaCount,
        eAchievementMissionType::BuyPointShopItem,
        eAchievementMissionType::WeaponLevelUpCount,
        eAchievementMissionType::WeaponGradeUpCount,
        eAchievementMissionType::CardLevelUpCount,
        eAchievementMissionType::CardGradeUpCount,
        eAchievementMissionType::GemLevelUp,
        eAchievementMissionType::ClearAbilityTest,
        eAchievementMissionType::IntensiveMajorEnchantTryCount,
        eAchievementMissionType::CurriculumLevelUpCount,
        eAchievementMissionType::ClearCostumeStage,
    };

    int32_t GetActiveDay() const;
    uint32_t GetMissionProcressCurrent(eAchievementMissionType mission) const;
    bool IsGeted(int32_t day, int32_t slot) const;
    bool IsGetable(int32_t day, int32_t slot) const;
    bool IsGetableFinal(int32_t day) const;  // for all five

private:
    bool IsComplete() const { return _info.Param.size() >= 24; }  // the server sends all slots or the event is off
};

struct EventFarmingBonusInfo : EventView<EventFarmingBonusData> {
    using EventView::EventView;
    int32_t GetRemainCount(int32_t slot) const;
};

struct EventRoulletInfo : EventView<EventRoulletData> {
    using EventView::EventView;
    int32_t GetRemainCount() const;
    int32_t GetFeverValue() const { return std::min(EventData.FeverFull, _info[0]); }
    int32_t GetFeverMaxValue() const { return EventData.FeverFull; }
};

// Rounds of a board with 25 hidden items. The view keeps the board as it was.
struct EventGachaBoardInfo : EventView<EventGachaBoardData, EventGachaBoardServerInfo> {
    using EventView::EventView;
    int32_t GetRemainCount() const;
    int32_t GetCurrentRound() const { return _info.Round; }
    std::span<const ItemInfo> GetCurrentItemSet() const;  // empty after the last round
    const ItemInfo* GetSlotItemInfo(int32_t slot) const;
    eEventGachaBoardSpecialType GetSpecialType(int32_t slot) const;
    bool IsGeted(int32_t slot) const;
    bool IsClearAllRound() const;

private:
    int32_t RoundCount() const { return int32_t(EventData.RoundItemSetIndexs.size()); }
    int32_t CodeOf(int32_t slot) const;
};

ENUM(eEventMarbleBonusType, int32_t, None = 0, Double, NoConsumeMaterial, AllReward, Plus1, HomeReward1,
     HomeReward2)

// A walk around a board. The view keeps the place as it was.
struct EventMarbleInfo : EventView<EventMarbleData, EventMarbleServerInfo> {
    using EventView::EventView;
    int32_t GetRemainCount() const;
    int32_t GetCurrentIndex() const { return _info.Current; }
    int32_t GetCircularCurrentIndex() const;
    eEventMarbleBonusType GetBonus() const { return eEventMarbleBonusType(_info.Bonus); }
};

// Missions, and a last reward for all of them: an outfit, as long as there is one to win.
struct EventSkinInfo : EventView<EventSkinData> {
    using EventView::EventView;
    // The last slot names the outfit that was taken. Before it did, it only told that the first one was.
    static constexpr int32_t FirstTaken = 1, SpareTaken = 2;

    uint32_t GetMissionProcressCurrent(size_t slot) const;
    bool IsGeted(size_t slot) const { return _info[EventData.Achievements.size() + slot] > 0; }
    bool IsGetable(size_t slot) const;
    bool IsGetedFinal() const { return _info[2 * EventData.Achievements.size()] > 0; }
    bool IsGetableFinal() const;
    // The first outfit of those that events give and the player lacks; once it is taken, the one that it was.
    // None: the spare takes its place.
    const ActorSkinData* GetFinalSkin() const;
    static const ItemInfo* GetSpare();  // what any outfit comes as for who has it

private:
    bool IsComplete() const { return _info.Param.size() > 2 * EventData.Achievements.size(); }
};

// A newcomer's five days: fifteen missions each and a reward for the day, one after the other.
struct EventOnBoardingInfo : EventView<EventOnBoardingData> {
    using EventView::EventView;
    static constexpr int32_t DayLength = EventOnBoardingData::MISSION_COUNT + 1;

    int32_t GetBaseIndex() const { return _info[0]; }  // missions and rewards taken
    // From 0. It goes beyond the last day, unless capped.
    int32_t GetActiveDay(bool isCap = false) const {
        const int32_t day = GetBaseIndex() / DayLength;
        return isCap ? std::min(day, EventOnBoardingData::TOTAL_DAY - 1) : day;
    }
    int32_t GetActiveMissionIndex() const { return GetBaseIndex() % DayLength; }
    // The reward of a day has a row as well. Nothing when all days are over.
    const AchievementData* GetActiveMission() const;
    uint32_t GetMissionProcressCurrent() const;
    bool IsGeted(int32_t day, int32_t slot) const { return day * DayLength + slot < GetBaseIndex(); }
    bool IsGetable(int32_t day, int32_t slot) const;
    bool IsGetedFinal(int32_t day) const { return IsGeted(day, DayLength - 1); }
    bool IsGetableFinal(int32_t day) const {
        return day < EventOnBoardingData::TOTAL_DAY && day * DayLength + DayLength - 1 == GetBaseIndex();
    }
};

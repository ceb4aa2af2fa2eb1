#pragma once

#include <optional>

#include "game/net/ServerRecords.h"

// The parts of replies: areas of the account.

// What was granted, in the order to show. It comes on top of the counts in ItemInfos, which hold what was spent.
struct WithRewards {
    std::vector<ItemServerFullInfo> RewardInfos;
    FIELDS(RewardInfos)
};

// By the index of the row, or the unique index of the piece; cards by their group.
struct WithItems {
    std::map<int32_t, ItemServerInfo> ItemInfos;
    FIELDS(ItemInfos)
};
struct WithEquips {
    std::map<uint32_t, EquipServerInfo> EquipInfos;
    FIELDS(EquipInfos)
};
struct WithGems {
    std::map<int32_t, GemServerInfo> GemInfos;
    FIELDS(GemInfos)
};
struct WithCards {
    std::map<uint32_t, CardServerInfo> CardInfos;
    FIELDS(CardInfos)
};
struct WithCostumes {
    std::map<uint32_t, CostumeServerInfo> CostumeInfos;
    FIELDS(CostumeInfos)
};
struct WithCharacters {
    std::map<int32_t, CharacterServerInfo> CharacterInfos;  // the keys are not read
    FIELDS(CharacterInfos)
};
struct WithDecks {
    std::map<int32_t, std::vector<int32_t>> DeckInfos;  // the hero group in each slot
    FIELDS(DeckInfos)
};
struct WithClasses {
    std::map<int32_t, ClassServerInfo> ClassInfos;
    FIELDS(ClassInfos)
};
struct WithStages {
    std::map<int32_t, StageServerInfo> StageInfos;
    FIELDS(StageInfos)
};
struct WithCurriculums {
    std::map<int32_t, CurriculumServerInfo> CurriculumInfos;
    FIELDS(CurriculumInfos)
};
struct WithSkillLevels {
    std::map<int32_t, int32_t> SkillLevels;  // by skill group
    FIELDS(SkillLevels)
};
struct WithCollections {
    std::vector<int32_t> Collections;
    FIELDS(Collections)
};
struct WithStamina {
    int32_t Stamina = 0;
    int64_t StaminaRecoveryStartTime = 0;
    FIELDS(Stamina, StaminaRecoveryStartTime)
};
// Not every server tells it with a mail; then it stays.
struct WithMailedStamina {
    std::optional<int32_t> Stamina;
    int64_t StaminaRecoveryStartTime = 0;
    FIELDS(Stamina, StaminaRecoveryStartTime)
};

// By mission type.
struct WithCounters {
    std::map<int32_t, uint32_t> AchievementDailyInfos, AchievementWeeklyInfos, AchievementAggregateInfos;
    FIELDS(AchievementDailyInfos, AchievementWeeklyInfos, AchievementAggregateInfos)
};
struct WithAchievements {
    std::map<int32_t, int32_t> AchievementInfos;  // the last one completed, by group
    FIELDS(AchievementInfos)
};
struct WithAttendance28 {
    Attendance28ServerInfo Attendance28;
    FIELDS(Attendance28)
};
struct WithAttendance7 {
    Attendance7ServerInfo Attendance7;
    FIELDS(Attendance7)
};
struct WithAttendance5 {
    Attendance5ServerInfo Attendance5;
    FIELDS(Attendance5)
};
struct WithBattlePass {
    BattlePassServerInfo BattlePassInfos;
    FIELDS(BattlePassInfos)
};
// These two replace what the account has, so that an absent one is not an empty one.
struct WithStoryPasses {
    std::optional<std::map<int32_t, StoryStagePassServerData>> StoryStagePassInfos;
    FIELDS(StoryStagePassInfos)
};
struct WithAcademyPasses {
    std::optional<std::map<int32_t, AcademyPassServerData>> AcademyPassInfos;
    FIELDS(AcademyPassInfos)
};
struct WithAbilityTestStages {
    std::map<int32_t, AbilityTestStageServerInfo> AbilityTestStageInfos;
    FIELDS(AbilityTestStageInfos)
};
struct WithStageResult {
    int32_t StageIndex = 0;
    uint32_t BestScore = 0;
    uint32_t ClearCount = 0;
    FIELDS(StageIndex, BestScore, ClearCount)
};
struct WithIntensiveMajor {
    IntensiveMajorServerInfo IntensiveMajorInfo;
    FIELDS(IntensiveMajorInfo)
};
// A negative counter and an empty list mean no change.
struct WithTutorial {
    int32_t Tutorial = -1;
    std::vector<int32_t> Tutorial2;
    FIELDS(Tutorial, Tutorial2)
};

struct WithGachas {
    std::map<int32_t, GachaServerInfo> GachaInfos;
    FIELDS(GachaInfos)
};
struct WithPurchases {
    std::map<int32_t, IAPShopPurchaseServerInfo> IAPShopPurchaseInfos;
    FIELDS(IAPShopPurchaseInfos)
};
struct WithTreasures {
    std::map<int32_t, ShopTreasureServerInfo> ShopTreasureInfos;
    FIELDS(ShopTreasureInfos)
};
struct WithFirstBonus {
    int32_t IAPFirstBonus = 0;  // taken when above 1
    FIELDS(IAPFirstBonus)
};
struct WithPointShop {
    PointShopServerInfo PointShopInfo;
    FIELDS(PointShopInfo)
};
struct WithRollingOffers {
    std::map<int32_t, RollingOfferServerInfo> RollingOfferInfos;
    FIELDS(RollingOfferInfos)
};
struct WithComics {
    std::map<int32_t, int32_t> ComicsInfos;  // the highest one bought, by series
    FIELDS(ComicsInfos)
};
struct WithMails {
    std::map<int32_t, MailServerInfo> MailInfos;
    FIELDS(MailInfos)
};
struct WithDormitoryShop {
    std::map<int32_t, int32_t> DormitoryShopInfos;  // purchases by row
    FIELDS(DormitoryShopInfos)
};
struct WithDormitoryMain {
    DormitoryMainServerInfo DormitoryMainInfos;
    FIELDS(DormitoryMainInfos)
};

struct WithDavudu {
    EventServerInfo EventDavudu;
    FIELDS(EventDavudu)
};
struct WithVavi {
    EventServerInfo EventVavi;
    FIELDS(EventVavi)
};
struct WithZozovu {
    EventServerInfo EventZozovu;
    FIELDS(EventZozovu)
};
struct WithEvent7 {
    EventServerInfo Event7;
    FIELDS(Event7)
};
struct WithFarmingBonus {
    EventServerInfo EventFarmingBonus;
    FIELDS(EventFarmingBonus)
};
struct WithOnBoarding {
    EventServerInfo EventOnBoarding;
    FIELDS(EventOnBoarding)
};
struct WithRoullet {
    EventServerInfo EventRoullet;
    FIELDS(EventRoullet)
};
struct WithGachaBoard {
    EventGachaBoardServerInfo EventGachaBoard;
    FIELDS(EventGachaBoard)
};
struct WithMarble {
    EventMarbleServerInfo EventMarble;
    FIELDS(EventMarble)
};
struct WithEventSkin {
    EventServerInfo EventSkin;
    FIELDS(EventSkin)
};
// After a stage only the events that it has moved.
struct WithMovedEvents {
    std::optional<EventServerInfo> EventDavudu, EventVavi, EventZozovu;
    FIELDS(EventDavudu, EventVavi, EventZozovu)
};
struct WithMovedFarmingBonus {
    std::optional<EventServerInfo> EventFarmingBonus;
    FIELDS(EventFarmingBonus)
};

// --- The whole account ---

// The number of the last change that it holds.
struct WithLastPID {
    int32_t PID = 0;
    FIELDS(PID)
};

template <class... Parts>
struct SnapshotOf : Parts... {
    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        (Parts::VisitFields(visitor), ...);
    }
};

// Mails come last: their gifts are looked up among what the player owns.
struct AccountSnapshot
    : SnapshotOf<WithCharacters, WithItems, WithEquips, WithGems, WithCards, WithDecks, WithClasses, WithStages,
                 WithAchievements, WithCounters, WithStamina, WithAttendance28, WithAttendance7, WithAttendance5,
                 WithBattlePass, WithCurriculums, WithCollections, WithSkillLevels, WithGachas, WithPurchases,
                 WithTreasures, WithFirstBonus, WithIntensiveMajor, WithPointShop, WithTutorial, WithDavudu,
                 WithVavi, WithZozovu, WithEvent7, WithFarmingBonus, WithComics, WithRollingOffers, WithOnBoarding,
                 WithRoullet, WithGachaBoard, WithMarble, WithEventSkin, WithStoryPasses, WithAcademyPasses,
                 WithCostumes, WithMails> {
    int32_t Portrait = 0;
    bool Guest = false;
    std::vector<int32_t> TitleInfos;
    int64_t ServerTime = 0;
    std::string NickName;
    AbilityTestServerInfo AbilityTestInfo;
    std::vector<int32_t> SkinInfos;
    std::string BirthDay;  // yyyyMMdd, or empty
    int32_t Ban = 0;       // the reason, 0 while the account may play
    FIELDS_OF(SnapshotOf, Portrait, Guest, TitleInfos, ServerTime, NickName, AbilityTestInfo, SkinInfos, BirthDay,
              Ban)
};

/*
 * Lays out what the server can answer, as types that a visitor can fill. A part holds the fields
 * of one area of the account; Reply sets Error and the chosen parts side by side on one level, and
 * a reply's own fields follow through FIELDS_OF. SnapshotOf does the same without Error, so that
 * the whole account can itself be a part, in SC_AccountGet and SC_Login. The parts also matter to
 * the request: WithPID makes it numbered, and items, rewards or costumes make it one that spends
 * or claims. The names of members are the keys that are read.
 */
#pragma once

#include <optional>

#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"

// What every reply says: 0 for success, else a code of eErrorCode.
struct ISC_Common {
    // Codes made on this side, for a lost connection for example, are negative, so success is
    // "equal to 0" and not "below 1".
    int32_t Error = 0;
    bool IsOutdated = false;  // not newer than the last one applied: it has changed nothing
    // Replies travel as pointers to this base, so deleting one needs the virtual destructor. It
    // also makes the type polymorphic, without which the dynamic_cast in MainServerHandler::Expect
    // wouldn't compile.
    virtual ~ISC_Common() = default;
};

// A reply is a list of parts, each an area of the account that the request has changed. They are applied in the
// order of the list; what else a reply does stands in ReplyHandlers.cpp.
template <ePacketType Kind, class... Parts>
struct Reply : ISC_Common, Parts... {
    // MainServerHandler::Send passes it on as the answer that the request expects.
    static constexpr ePacketType Type = Kind;

    // Each part has a VisitFields of its own, so the plain name would be ambiguous among the
    // bases; this one hides them and calls them by their class.
    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        // Error comes first, then the parts from left to right, all with the same visitor. Their
        // keys therefore share one level, and two parts of a reply must not have a key in common.
        visitor.Visit("Error", Error);
        (Parts::VisitFields(visitor), ...);
    }
};

// --- The parts ---

// The number of the change that the request made. A reply whose number is not newer than the account's is not
// applied: it came twice, or after a newer one.
struct WithPID {
    // With the account at 41 a request bears 42, and so does its reply. When the same reply comes
    // twice, the second 42 is no longer newer. A 44 in its place would have skipped a number,
    // which puts the account in doubt.
    int32_t PID = 0;
    FIELDS(PID)
};

// What was granted, in the order to show. It comes on top of the counts in ItemInfos, which hold what was spent.
struct WithRewards {
    // In each reply below that has both parts, WithItems stands before WithRewards. Say 10 are
    // held, 3 are spent and 5 granted: ItemInfos brings 7, and the grant makes it 12. In the other
    // order the 7 would wipe out the grant.
    std::vector<ItemServerFullInfo> RewardInfos;
    FIELDS(RewardInfos)
};

// By the index of the row, or the unique index of the piece; cards by their group.
struct WithItems {
    std::map<int32_t, ItemServerInfo> ItemInfos;
    FIELDS(ItemInfos)
};
// The key is unsigned because unique indexes may exceed 2147483647; the tests lock a piece
// numbered 4000000000.
struct WithEquips {
    std::map<uint32_t, EquipServerInfo> EquipInfos;
    FIELDS(EquipInfos)
};
// The key is signed, unlike that of equipment, and so are the Removes of SC_GemRemove.
struct WithGems {
    std::map<int32_t, GemServerInfo> GemInfos;
    FIELDS(GemInfos)
};
// The group is unsigned as a key here but signed in SC_CardRemove, so a comparison of the two
// needs a conversion.
struct WithCards {
    std::map<uint32_t, CardServerInfo> CardInfos;
    FIELDS(CardInfos)
};
// A costume that is missing from the map isn't gone. One that was used up is named separately, as
// in SC_CharacterMergeCostume.
struct WithCostumes {
    std::map<uint32_t, CostumeServerInfo> CostumeInfos;
    FIELDS(CostumeInfos)
};
struct WithCharacters {
    std::map<int32_t, CharacterServerInfo> CharacterInfos;  // the keys are not read
    FIELDS(CharacterInfos)
};
struct WithDecks {
    // The place in the list is the slot, so an empty slot has to keep its place or the heroes
    // after it would move up.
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
// Stamina comes back with time, so the amount means little without the moment from which the
// recovery counts. The two have to be taken over together.
struct WithStamina {
    int32_t Stamina = 0;
    int64_t StaminaRecoveryStartTime = 0;
    FIELDS(Stamina, StaminaRecoveryStartTime)
};

// By mission type.
struct WithCounters {
    // The three maps share their keys: one mission type can stand in each of them, with a
    // different count.
    std::map<int32_t, uint32_t> AchievementDailyInfos, AchievementWeeklyInfos, AchievementAggregateInfos;
    FIELDS(AchievementDailyInfos, AchievementWeeklyInfos, AchievementAggregateInfos)
};
struct WithAchievements {
    // One number for a group, so a gap among its completed achievements can't be expressed.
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
    // A single record, in spite of its plural key.
    BattlePassServerInfo BattlePassInfos;
    FIELDS(BattlePassInfos)
};
// These two replace what the account has, so that an absent one is not an empty one.
struct WithStoryPasses {
    // Three cases: without a value the account keeps its passes, an empty map takes them all away,
    // and a filled one replaces them. SC_IAPPurchase relies on the first, since most things for
    // sale aren't a pass.
    std::optional<std::map<int32_t, StoryStagePassServerData>> StoryStagePassInfos;
    FIELDS(StoryStagePassInfos)
};
struct WithAcademyPasses {
    std::optional<std::map<int32_t, AcademyPassServerData>> AcademyPassInfos;
    FIELDS(AcademyPassInfos)
};
// Not a part of AccountSnapshot, which has only AbilityTestInfo; these entries come with the
// replies about the ability test.
struct WithAbilityTestStages {
    std::map<int32_t, AbilityTestStageServerInfo> AbilityTestStageInfos;
    FIELDS(AbilityTestStageInfos)
};
// One stage, spread over plain fields of the reply, where WithStages has a map of records.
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
    // It starts at -1 because 0 would count as a value: a reply without the key would then set the
    // tutorial back.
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
    // A reply without the key gives 0, and 1 doesn't mean taken either, so a test for "not 0"
    // would be wrong.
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
    // One number for a series, so what was bought of it can't have gaps.
    std::map<int32_t, int32_t> ComicsInfos;  // the highest one bought, by series
    FIELDS(ComicsInfos)
};
// Opened mails aren't told by their absence here; SC_MailOpen and SC_MailOpens name them.
struct WithMails {
    std::map<int32_t, MailServerInfo> MailInfos;
    FIELDS(MailInfos)
};
struct WithDormitoryShop {
    std::map<int32_t, int32_t> DormitoryShopInfos;  // purchases by row
    FIELDS(DormitoryShopInfos)
};
// AccountSnapshot lacks this part, so SC_AccountGet comes without it, while SC_Login adds it.
struct WithDormitoryMain {
    DormitoryMainServerInfo DormitoryMainInfos;
    FIELDS(DormitoryMainInfos)
};

// The events up to WithEventSkin mostly share the record EventServerInfo. Each still needs a
// struct of its own, because the name of the member is the key under which the server sends it.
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
// Filled by both SC_EventSevenMissionGetReward and SC_EventSevenMissionGetReward2.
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
// This event and the marble game have records of their own in place of EventServerInfo.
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
    // The keys are those of WithDavudu, WithVavi and WithZozovu, so a reply may have this part or
    // those, not both. An event without a value has to be left alone; taken as an empty record it
    // would lose its progress.
    std::optional<EventServerInfo> EventDavudu, EventVavi, EventZozovu;
    FIELDS(EventDavudu, EventVavi, EventZozovu)
};
// Kept apart from WithMovedEvents, as only the two farming replies bring it.
struct WithMovedFarmingBonus {
    std::optional<EventServerInfo> EventFarmingBonus;
    FIELDS(EventFarmingBonus)
};

// --- The whole account ---

template <class... Parts>
struct SnapshotOf : Parts... {
    // Error is left out: the Reply around the snapshot has visited it already.
    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        (Parts::VisitFields(visitor), ...);
    }
};

// The dormitory, the stages of the ability test and the result of a single stage are not among the
// parts. A new area of the account has to be added to this list, or neither a login nor a fetch of
// the account brings it.
struct AccountSnapshot
    : SnapshotOf<WithCharacters, WithItems, WithEquips, WithGems, WithCards, WithDecks, WithClasses, WithStages,
                 WithAchievements, WithCounters, WithStamina, WithAttendance28, WithAttendance7, WithAttendance5,
                 WithBattlePass, WithCurriculums, WithCollections, WithSkillLevels, WithGachas, WithPurchases,
                 WithTreasures, WithFirstBonus, WithIntensiveMajor, WithPointShop, WithTutorial, WithDavudu,
                 WithVavi, WithZozovu, WithEvent7, WithFarmingBonus, WithMails, WithComics, WithRollingOffers,
                 WithOnBoarding, WithRoullet, WithGachaBoard, WithMarble, WithEventSkin, WithStoryPasses,
                 WithAcademyPasses, WithCostumes> {
    int32_t Portrait = 0;
    bool Guest = false;
    std::vector<int32_t> TitleInfos;
    // The server's present time, for which TellsServerTime lists the two replies with a snapshot.
    int64_t ServerTime = 0;
    std::string NickName;
    AbilityTestServerInfo AbilityTestInfo;
    std::vector<int32_t> SkinInfos;
    std::string BirthDay;  // yyyyMMdd, or empty
    int32_t Ban = 0;       // the reason, 0 while the account may play
    // SnapshotOf can stand here without its arguments, since a class inherits the name of its
    // base. It has to be named: this VisitFields hides that of the base, and without it none of
    // the parts would be read.
    FIELDS_OF(SnapshotOf, Portrait, Guest, TitleInfos, ServerTime, NickName, AbilityTestInfo, SkinInfos, BirthDay,
              Ban)
};

// --- The replies ---

struct SC_Error : ISC_Common {
    // Set by hand, as the struct has no Reply as its base. The types that requests wait for differ
    // from it, so it is recognised by this number and not by what was asked.
    static constexpr ePacketType Type = ePacketType::Error;
    std::string Message, Detail;

    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        // Matched by position, so the key "error" fills Detail while the code comes from "result".
        visitor.Visit("result, message, error", Error, Message, Detail);
    }
};

// A reply without parts or fields says only whether the request succeeded.
struct SC_AccountCreate : Reply<ePacketType::AccountCreate> {};
// SC_Login brings the same snapshot but no WithPID, which is why the body of a login begins with
// its own fields and not with a number.
struct SC_AccountGet : Reply<ePacketType::AccountGet, WithPID, AccountSnapshot> {};
// The dormitory's clock comes along, as the lobby shows when its jar is full.
struct SC_Login : Reply<ePacketType::Login, AccountSnapshot, WithDormitoryMain> {};
struct SC_GetTime : Reply<ePacketType::GetTime> {
    int64_t Time = 0;
    FIELDS_OF(Reply, Time)
};
struct SC_ChangeNickName : Reply<ePacketType::ChangeNickName> {};
struct SC_AccountDelete : Reply<ePacketType::AccountDelete> {};
struct SC_ChangePortrait : Reply<ePacketType::ChangePortrait> {
    // The new value comes back with the reply, so it can be applied without the request at hand.
    // The same goes for the groups, titles and skins further down.
    int32_t Portrait = 0;
    FIELDS_OF(Reply, Portrait)
};
struct SC_AccountBirthDay : Reply<ePacketType::AccountBirthDay> {};
struct SC_GetRemoteConfig : Reply<ePacketType::GetRemoteConfig> {
    std::string AOSVersion, IOSVersion;
    int32_t Discord = 0;
    // False until the server says otherwise, so a reply without the key reads as not live.
    bool Live = false;
    FIELDS_OF(Reply, AOSVersion, IOSVersion, Discord, Live)
};
struct SC_AcademyPassGetAllReward
    : Reply<ePacketType::AcademyPassGetAllReward, WithPID, WithCharacters, WithItems, WithEquips, WithCards,
            WithGems, WithCostumes, WithRewards, WithAcademyPasses> {};
struct SC_ChangeAccountType : Reply<ePacketType::ChangeAccountType, WithPID, WithRewards> {};

// Without WithPID: its request isn't numbered, and there is no number by which a second copy could
// be told from the first. This holds for the other plain Add and Remove replies too.
struct SC_CharacterAdd : Reply<ePacketType::CharacterAdd, WithCharacters> {};
struct SC_CharacterRemove : Reply<ePacketType::CharacterRemove> {
    int32_t Group = 0;
    FIELDS_OF(Reply, Group)
};
struct SC_CharacterExpUp : Reply<ePacketType::CharacterExpUp, WithPID, WithItems> {
    int32_t Group = 0;
    uint32_t Exp = 0;
    FIELDS_OF(Reply, Group, Exp)
};
// Group and Title are enough here; no whole character record comes along, as it does in
// SC_CharacterConvert.
struct SC_CharacterChangeTitle : Reply<ePacketType::CharacterChangeTitle, WithPID> {
    int32_t Group = 0, Title = 0;
    FIELDS_OF(Reply, Group, Title)
};
struct SC_CharacterGradeUp : Reply<ePacketType::CharacterGradeUp, WithPID, WithItems> {
    int32_t Group = 0;
    int32_t DataIndex = 0;  // the actor row of the new grade
    int32_t Count = 0;      // surplus copies that are left
    FIELDS_OF(Reply, Group, DataIndex, Count)
};
struct SC_CharacterConvert : Reply<ePacketType::CharacterConvert, WithPID, WithCharacters, WithRewards> {};
struct SC_CharacterSetSkin : Reply<ePacketType::CharacterSetSkin, WithPID> {
    int32_t Group = 0, Skin = 0;
    FIELDS_OF(Reply, Group, Skin)
};
struct SC_CharacterPassGetAllReward : Reply<ePacketType::CharacterPassGetAllReward, WithPID, WithItems, WithEquips,
                                            WithCards, WithGems, WithCharacters, WithRewards> {};
struct SC_CharacterBuySkin : Reply<ePacketType::CharacterBuySkin, WithPID, WithItems, WithRewards> {};
struct SC_CharacterStoryFinish : Reply<ePacketType::CharacterStoryFinish, WithPID, WithItems, WithEquips,
                                       WithCards, WithCharacters, WithRewards, WithStageResult> {};
// What changes is the record of the hero and not that of the costume, so WithCostumes isn't
// needed.
struct SC_CharacterEquipCostume : Reply<ePacketType::CharacterEquipCostume, WithPID, WithCharacters> {};
struct SC_CharacterUnequipCostume : Reply<ePacketType::CharacterUnequipCostume, WithPID, WithCharacters> {};
struct SC_CharacterMergeCostume : Reply<ePacketType::CharacterMergeCostume, WithPID, WithCostumes> {
    uint32_t Remove = 0;  // the costume that was used up
    FIELDS_OF(Reply, Remove)
};
struct SC_CharacterChangeOptionCostume
    : Reply<ePacketType::CharacterChangeOptionCostume, WithPID, WithItems, WithCostumes> {};
struct SC_CharacterGradeUpCostume : Reply<ePacketType::CharacterGradeUpCostume, WithPID, WithItems, WithCostumes> {
};
// RewardInfos is a field of its own here, not the part WithRewards. As a part it would be applied,
// and the costume that WithCostumes has already brought would be granted once more.
struct SC_CharacterAddCostume : Reply<ePacketType::CharacterAddCostume, WithPID, WithCostumes> {
    std::vector<ItemServerFullInfo> RewardInfos;  // only to be shown
    FIELDS_OF(Reply, RewardInfos)
};

struct SC_ItemAdd : Reply<ePacketType::ItemAdd, WithItems, WithEquips, WithCostumes, WithRewards> {};
// StageInfos is again a plain field in place of WithStages, so applying the parts leaves the
// stages of the account alone.
struct SC_Item2Stamina : Reply<ePacketType::Item2Stamina, WithPID, WithStamina, WithItems> {
    std::map<int32_t, StageServerInfo> StageInfos;  // only for who asked
    FIELDS_OF(Reply, StageInfos)
};
struct SC_ItemRandomCardSelect
    : Reply<ePacketType::ItemRandomCardSelect, WithPID, WithItems, WithCards, WithRewards> {};
struct SC_ItemConsume
    : Reply<ePacketType::ItemConsume, WithPID, WithItems, WithCards, WithGems, WithCostumes, WithRewards> {};

struct SC_EquipAdd : Reply<ePacketType::EquipAdd, WithEquips> {};
// Names what is gone, since a map of changed pieces can't tell that one is missing.
struct SC_EquipRemove : Reply<ePacketType::EquipRemove> {
    std::vector<uint32_t> Removes;
    FIELDS_OF(Reply, Removes)
};
struct SC_EquipLevelUp : Reply<ePacketType::EquipLevelUp, WithPID, WithItems> {
    uint32_t UId = 0;
    int32_t Level = 0;
    FIELDS_OF(Reply, UId, Level)
};
struct SC_EquipGradeUp : Reply<ePacketType::EquipGradeUp, WithPID, WithItems> {
    uint32_t UId = 0;
    int32_t DataIndex = 0;          // the equipment row of the new grade
    std::vector<uint32_t> Removes;  // the pieces that were used up
    FIELDS_OF(Reply, UId, DataIndex, Removes)
};
// Only the hero and the piece are named, so both records have to be adjusted from these two
// numbers.
struct SC_Equip : Reply<ePacketType::Equip, WithPID> {
    int32_t ActorGroup = 0;
    uint32_t UId = 0;
    FIELDS_OF(Reply, ActorGroup, UId)
};
struct SC_Unequip : Reply<ePacketType::Unequip, WithPID> {
    int32_t ActorGroup = 0;
    uint32_t UId = 0;
    FIELDS_OF(Reply, ActorGroup, UId)
};
struct SC_EquipLock : Reply<ePacketType::EquipLock, WithPID> {
    // Spelled UId here, though the request writes "Uid"; each has to stay as the server has it.
    uint32_t UId = 0;
    bool IsLock = false;
    FIELDS_OF(Reply, UId, IsLock)
};
// A gem moves between the stock and the piece, so both sides come in one reply.
struct SC_EquipGem : Reply<ePacketType::EquipGem, WithPID, WithEquips, WithGems> {};
struct SC_UnequipGem : Reply<ePacketType::UnequipGem, WithPID, WithEquips, WithGems> {};
struct SC_EquipDisassemble : Reply<ePacketType::EquipDisassemble, WithPID, WithRewards> {
    // The same idea as Removes elsewhere, but under the key that this reply has.
    std::vector<uint32_t> Deletes;
    FIELDS_OF(Reply, Deletes)
};
struct SC_EquipGemSlotOpen : Reply<ePacketType::EquipGemSlotOpen, WithPID, WithEquips, WithItems> {};
struct SC_EquipInventorySize : Reply<ePacketType::EquipInventorySize, WithPID, WithItems, WithRewards> {};

struct SC_GemAdd : Reply<ePacketType::GemAdd, WithGems, WithRewards> {};
struct SC_GemRemove : Reply<ePacketType::GemRemove> {
    std::vector<int32_t> Removes;
    FIELDS_OF(Reply, Removes)
};
struct SC_GemLevelUp : Reply<ePacketType::GemLevelUp, WithPID, WithGems, WithItems> {
    // Counts, not flags: ten tries may come back as Success 3 and Fail 7.
    int32_t Success = 0, Fail = 0;  // tries
    FIELDS_OF(Reply, Success, Fail)
};
struct SC_GemConvert : Reply<ePacketType::GemConvert, WithPID, WithGems, WithRewards> {};
struct SC_GemLevelUpMax : Reply<ePacketType::GemLevelUpMax, WithPID, WithGems, WithItems> {
    int32_t Success = 0, Fail = 0;
    FIELDS_OF(Reply, Success, Fail)
};

struct SC_CardAdd : Reply<ePacketType::CardAdd, WithCards> {};
struct SC_CardRemove : Reply<ePacketType::CardRemove> {
    std::vector<int32_t> Removes;  // groups
    FIELDS_OF(Reply, Removes)
};
struct SC_CardGradeUp : Reply<ePacketType::CardGradeUp, WithPID, WithCards, WithItems> {};
// The hero's record tells which cards are worn, so the cards themselves don't come along.
struct SC_CardEquip : Reply<ePacketType::CardEquip, WithPID, WithCharacters> {};
struct SC_CardLevelUp : Reply<ePacketType::CardLevelUp, WithPID, WithCards, WithItems> {};
struct SC_CardConvert : Reply<ePacketType::CardConvert, WithPID, WithCards, WithRewards> {};
struct SC_CardUnequip : Reply<ePacketType::CardUnequip, WithPID, WithCharacters> {};
struct SC_CardExceed : Reply<ePacketType::CardExceed, WithPID, WithCards, WithItems> {};
struct SC_CardConvertAll : Reply<ePacketType::CardConvertAll, WithPID, WithCards, WithRewards> {};

struct SC_DeckSet : Reply<ePacketType::DeckSet, WithDecks> {};
// As there is no WithPID, the body of the request has no place for a number and is a bare list of
// decks, which is [] for none.
struct SC_DeckSetMulti : Reply<ePacketType::DeckSetMulti, WithDecks> {};
struct SC_ClassLevelUp : Reply<ePacketType::ClassLevelUp, WithPID, WithClasses, WithItems> {};
struct SC_TitleAdd : Reply<ePacketType::TitleAdd> {
    int32_t Add = 0;
    FIELDS_OF(Reply, Add)
};
struct SC_TitleRemove : Reply<ePacketType::TitleRemove> {
    int32_t Remove = 0;
    FIELDS_OF(Reply, Remove)
};

// Stamina and items are set first, and the rewards are added after them. The counters and the
// moved events come last.
struct SC_StageFinish : Reply<ePacketType::StageFinish, WithPID, WithStamina, WithItems, WithStageResult,
                              WithEquips, WithCards, WithCostumes, WithRewards, WithCounters, WithMovedEvents> {
    // Without a value there is nothing to tell about missions, which differs from a record full of
    // zeros.
    std::optional<StageFinishMissionRewardServerInfo> MissionInfos;
    FIELDS_OF(Reply, MissionInfos)
};
struct SC_StageGetFix : Reply<ePacketType::StageGetFix, WithPID, WithRewards> {
    int32_t StageIndex = 0;
    uint8_t Fixed = 0;
    FIELDS_OF(Reply, StageIndex, Fixed)
};
struct SC_StageFarmingFinish
    : Reply<ePacketType::StageFarmingFinish, WithPID, WithStamina, WithItems, WithEquips, WithCards, WithGems,
            WithRewards, WithCounters, WithMovedEvents, WithMovedFarmingBonus> {};
// The same parts in the same order as SC_StageFarmingFinish, but a type of its own, as the awaited
// class is found by a cast.
struct SC_StageFarmingSkip
    : Reply<ePacketType::StageFarmingSkip, WithPID, WithStamina, WithItems, WithEquips, WithCards, WithGems,
            WithRewards, WithCounters, WithMovedEvents, WithMovedFarmingBonus> {};
// Neither items nor rewards, so its request doesn't count as one that spends or claims.
struct SC_StageOlympiadFinish : Reply<ePacketType::StageOlympiadFinish, WithPID, WithCounters, WithMovedEvents> {};
struct SC_StageAbilityTestFinish
    : Reply<ePacketType::StageAbilityTestFinish, WithPID, WithAbilityTestStages, WithMovedEvents> {};
struct SC_StageAbilityTestGetReward
    : Reply<ePacketType::StageAbilityTestGetReward, WithPID, WithAbilityTestStages, WithRewards> {};
struct SC_StageAbilityTestLastSeasonReward
    : Reply<ePacketType::StageAbilityTestLastSeasonReward, WithPID, WithRewards> {};
struct SC_StageBattleRebirthItem : Reply<ePacketType::StageBattleRebirthItem, WithPID, WithItems> {};
struct SC_StageStoryPassGetAllReward
    : Reply<ePacketType::StageStoryPassGetAllReward, WithPID, WithRewards, WithStoryPasses> {};
struct SC_StageCostumeFinish : Reply<ePacketType::StageCostumeFinish, WithPID, WithStamina, WithCounters,
                                     WithCostumes, WithRewards, WithMovedEvents> {};

struct SC_Attendance28Get
    : Reply<ePacketType::Attendance28Get, WithPID, WithCards, WithAttendance28, WithRewards> {};
struct SC_Attendance7Get : Reply<ePacketType::Attendance7Get, WithPID, WithCards, WithAttendance7, WithRewards> {};
// Choosing changes only the record; what was chosen is granted with SC_Attendance5Get.
struct SC_Attendance5Select : Reply<ePacketType::Attendance5Select, WithPID, WithAttendance5> {};
struct SC_Attendance5Get : Reply<ePacketType::Attendance5Get, WithPID, WithItems, WithGems, WithCards,
                                 WithCostumes, WithAttendance5, WithRewards> {};

struct SC_BattlePassGetAllReward : Reply<ePacketType::BattlePassGetAllReward, WithPID, WithBattlePass, WithItems,
                                         WithEquips, WithCards, WithCostumes, WithRewards> {};
// Completed missions move both the achievements and the pass, so the two areas arrive together and
// can't drift apart.
struct SC_BattlePassGetAllMission
    : Reply<ePacketType::BattlePassGetAllMission, WithPID, WithAchievements, WithBattlePass> {};
struct SC_BattlePassBuyLevel : Reply<ePacketType::BattlePassBuyLevel, WithPID, WithBattlePass, WithItems> {};
struct SC_BattlePassBuy1 : Reply<ePacketType::BattlePassBuy1, WithPID, WithItems, WithBattlePass> {};
struct SC_AchievementGetAll : Reply<ePacketType::AchievementGetAll, WithPID, WithAchievements, WithEquips,
                                    WithCards, WithCostumes, WithRewards> {};
struct SC_AchievementGet : Reply<ePacketType::AchievementGet, WithPID, WithAchievements, WithEquips, WithCards,
                                 WithCostumes, WithRewards> {};

struct SC_CurriculumOpen : Reply<ePacketType::CurriculumOpen, WithPID, WithItems, WithCurriculums> {};
struct SC_CurriculumLevelUp : Reply<ePacketType::CurriculumLevelUp, WithPID, WithItems, WithCurriculums> {};
struct SC_CollectionGet : Reply<ePacketType::CollectionGet, WithPID, WithCollections, WithRewards> {};
struct SC_LeaderboardBuildStageAll : Reply<ePacketType::LeaderboardBuildStageAll> {};
struct SC_GetLeaderBoard : Reply<ePacketType::GetLeaderBoard> {
    int32_t Index = 0;  // the stage
    // No list and an empty list can be told apart: the second says that nobody is ranked yet.
    std::optional<std::vector<LeaderboardServerInfo>> Infos;
    FIELDS_OF(Reply, Index, Infos)
};
struct SC_GetLeaderBoardOlympiad : Reply<ePacketType::GetLeaderBoardOlympiad> {
    int32_t Index = 0;
    std::optional<std::vector<LeaderboardOlympiadServerInfo>> Infos;
    // Kept outside Infos, so it is there even when the list doesn't include the player.
    LeaderboardOlympiadServerInfo Owner;  // the player's own row
    FIELDS_OF(Reply, Index, Infos, Owner)
};
struct SC_SkillLevelUp : Reply<ePacketType::SkillLevelUp, WithPID, WithItems, WithSkillLevels> {};
struct SC_SetStartSkill : Reply<ePacketType::SetStartSkill, WithPID, WithCharacters> {};

struct SC_Gacha : Reply<ePacketType::Gacha, WithPID, WithCharacters, WithItems, WithEquips, WithCards, WithGachas,
                        WithRewards> {};
struct SC_AdGacha : Reply<ePacketType::AdGacha, WithPID, WithCharacters, WithItems, WithEquips, WithCards,
                          WithGachas, WithRewards> {};
// Unlike the two above it also changes the purchases, which are applied before anything that was
// drawn.
struct SC_SpecialActorGacha : Reply<ePacketType::SpecialActorGacha, WithPID, WithPurchases, WithCharacters,
                                    WithItems, WithEquips, WithCards, WithGachas, WithRewards> {};
struct SC_GachaBonusReward
    : Reply<ePacketType::GachaBonusReward, WithPID, WithCharacters, WithEquips, WithGachas, WithRewards> {};
struct SC_GachaBuyTicket : Reply<ePacketType::GachaBuyTicket, WithPID, WithItems, WithRewards> {};

// WithItems is missing, as nothing that the account holds is spent. The story and academy passes
// are replaced only when the reply has them.
struct SC_IAPPurchase
    : Reply<ePacketType::IAPPurchase, WithPID, WithPurchases, WithCharacters, WithEquips, WithGems, WithCostumes,
            WithRewards, WithBattlePass, WithStoryPasses, WithAcademyPasses> {};
struct SC_IAPShowPackage : Reply<ePacketType::IAPShowPackage, WithPID, WithPurchases> {};
struct SC_IAPStudentPackage : Reply<ePacketType::IAPStudentPackage, WithPID, WithPurchases, WithRewards> {};
struct SC_IAPFirstBonus : Reply<ePacketType::IAPFirstBonus, WithPID, WithCharacters, WithEquips, WithGems,
                                WithRewards, WithFirstBonus> {};
struct SC_BuyShopTreasure : Reply<ePacketType::BuyShopTreasure, WithPID, WithItems, WithEquips, WithGems,
                                  WithCards, WithCostumes, WithRewards, WithTreasures> {};
struct SC_PointShopRefresh : Reply<ePacketType::PointShopRefresh, WithPID, WithItems, WithPointShop> {};
struct SC_PointShopBuyItem : Reply<ePacketType::PointShopBuyItem, WithPID, WithItems, WithCards, WithGems,
                                   WithPointShop, WithCostumes, WithRewards> {};
struct SC_RollingOfferShow : Reply<ePacketType::RollingOfferShow, WithPID, WithRollingOffers> {};
// Purchases and offers both change, as the buying is recorded in the one and the progress in the
// other.
struct SC_RollingOfferBuy : Reply<ePacketType::RollingOfferBuy, WithPID, WithPurchases, WithCharacters, WithEquips,
                                  WithGems, WithCostumes, WithRewards, WithRollingOffers> {};

struct SC_IntensiveMajorStart : Reply<ePacketType::IntensiveMajorStart, WithPID, WithIntensiveMajor> {};
struct SC_IntensiveMajorGetReward : Reply<ePacketType::IntensiveMajorGetReward, WithPID, WithRewards> {
    int64_t StartTime = 0;
    FIELDS_OF(Reply, StartTime)
};
struct SC_IntensiveMajorChangeTeacher : Reply<ePacketType::IntensiveMajorChangeTeacher, WithPID, WithRewards> {
    // The 0 is a mark and not a time: taken over as the start, it would make the course look as if
    // it had run for ages.
    int64_t StartTime = 0;  // 0 when no reward was due
    int32_t Teacher = 0;
    FIELDS_OF(Reply, StartTime, Teacher)
};
struct SC_IntensiveMajorEnchant : Reply<ePacketType::IntensiveMajorEnchant, WithPID, WithItems> {
    int32_t Weapon = 0;
    // Two lists side by side: the entries at index 1 of both speak of the second slot, the first
    // giving its tries and the other how many of them succeeded.
    std::vector<int32_t> Try, Success;  // by slot
    FIELDS_OF(Reply, Weapon, Try, Success)
};
struct SC_TutorialClear : Reply<ePacketType::TutorialClear, WithPID, WithTutorial, WithItems, WithEquips, WithGems,
                                WithCards, WithRewards> {};

struct SC_EventDavuduAddMaterial : Reply<ePacketType::EventDavuduAddMaterial, WithPID, WithItems, WithDavudu> {};
struct SC_EventDavuduGetReward : Reply<ePacketType::EventDavuduGetReward, WithPID, WithDavudu, WithGems, WithCards,
                                       WithCostumes, WithRewards> {};
struct SC_EventDavuduGetAllEventAchievement : Reply<ePacketType::EventDavuduGetAllEventAchievement, WithPID,
                                                    WithDavudu, WithGems, WithCards, WithCostumes, WithRewards> {};
// Like the resets of the other two events it has no number, so it is applied without regard to the
// order of changes.
struct SC_EventDavuduReset : Reply<ePacketType::EventDavuduReset, WithItems, WithDavudu> {};
struct SC_EventVaviGetSlotReward : Reply<ePacketType::EventVaviGetSlotReward, WithPID, WithVavi, WithGems,
                                         WithCards, WithItems, WithCostumes, WithRewards> {};
struct SC_EventVaviGetAllEventAchievement : Reply<ePacketType::EventVaviGetAllEventAchievement, WithPID, WithVavi,
                                                  WithGems, WithCards, WithCostumes, WithRewards> {};
struct SC_EventVaviReset : Reply<ePacketType::EventVaviReset, WithItems, WithVavi> {};
// Here adding material may grant something at once, which SC_EventDavuduAddMaterial has no part
// for.
struct SC_EventZozovuAddMaterial : Reply<ePacketType::EventZozovuAddMaterial, WithPID, WithItems, WithGems,
                                         WithCards, WithCostumes, WithRewards, WithZozovu> {};
struct SC_EventZozovuGetAllEventAchievement : Reply<ePacketType::EventZozovuGetAllEventAchievement, WithPID,
                                                    WithZozovu, WithGems, WithCards, WithCostumes, WithRewards> {};
struct SC_EventZozovuReset : Reply<ePacketType::EventZozovuReset, WithItems, WithZozovu> {};
struct SC_EventSevenMissionGetReward : Reply<ePacketType::EventSevenMissionGetReward, WithPID, WithEvent7,
                                             WithGems, WithCards, WithCostumes, WithRewards> {};
// The parts equal those of the reply before; only the type differs, and it tells the two requests'
// answers apart.
struct SC_EventSevenMissionGetReward2 : Reply<ePacketType::EventSevenMissionGetReward2, WithPID, WithEvent7,
                                              WithGems, WithCards, WithCostumes, WithRewards> {};
struct SC_EventOnBoardingGetReward
    : Reply<ePacketType::EventOnBoardingGetReward, WithPID, WithOnBoarding, WithCharacters, WithEquips, WithGems,
            WithCards, WithCostumes, WithRewards> {};
struct SC_EventRoulletSpin : Reply<ePacketType::EventRoulletSpin, WithPID, WithRoullet, WithItems, WithEquips,
                                   WithGems, WithCards, WithCostumes, WithRewards> {
    // Only for the display: what the cell holds arrives through the parts.
    int32_t Index = 0;  // the cell that the wheel stops on
    FIELDS_OF(Reply, Index)
};
struct SC_EventGachaBoard : Reply<ePacketType::EventGachaBoard, WithPID, WithGachaBoard, WithItems, WithEquips,
                                  WithGems, WithCards, WithCostumes, WithRewards> {};
struct SC_EventMarbleRoll : Reply<ePacketType::EventMarbleRoll, WithPID, WithMarble, WithItems, WithEquips,
                                  WithGems, WithCards, WithCostumes, WithRewards> {};
struct SC_EventSkinGetReward : Reply<ePacketType::EventSkinGetReward, WithPID, WithEventSkin, WithRewards> {};
struct SC_EventSkinGetFinalReward
    : Reply<ePacketType::EventSkinGetFinalReward, WithPID, WithEventSkin, WithRewards> {};

struct SC_MailOpen : Reply<ePacketType::MailOpen, WithPID, WithRewards> {
    int32_t DeleteMailIndex = 0;
    FIELDS_OF(Reply, DeleteMailIndex)
};
struct SC_MailOpens : Reply<ePacketType::MailOpens, WithPID, WithRewards> {
    // The odd plural is the key that is read; corrected here, the list would stay empty and the
    // mails would remain.
    std::vector<int32_t> DeleteMailIndexs;
    FIELDS_OF(Reply, DeleteMailIndexs)
};
struct SC_MailGetList : Reply<ePacketType::MailGetList, WithMails> {};
struct SC_ComicsBuy : Reply<ePacketType::ComicsBuy, WithPID, WithItems, WithRewards, WithComics> {};

// Says no more than that the change was made and its number. The layout doesn't come back, so
// whoever sent it has to keep it.
struct SC_DormitoryBatch : Reply<ePacketType::DormitoryBatch, WithPID> {};
// It has no number, as it only fetches, and its two own fields aren't in any part or in
// AccountSnapshot.
struct SC_DormitoryGet : Reply<ePacketType::DormitoryGet, WithDormitoryShop, WithDormitoryMain> {
    std::map<int32_t, int32_t> DormitoryItemInfos;            // furniture owned, by row
    std::optional<std::vector<int32_t>> DormitoryBatchInfos;  // the layout of the room; absent, it stays
    FIELDS_OF(Reply, DormitoryItemInfos, DormitoryBatchInfos)
};
struct SC_DormitoryShopBuy
    : Reply<ePacketType::DormitoryShopBuy, WithPID, WithDormitoryShop, WithItems, WithRewards> {};
// The record of the dormitory comes last, after the rewards that were collected from it.
struct SC_DormitoryGetReward : Reply<ePacketType::DormitoryGetReward, WithPID, WithRewards, WithDormitoryMain> {};

#pragma once

#include "engine/base/Scope.h"
#include "game/net/ReplyParts.h"
#include "game/net/requests/AccountRequests.h"

enum class eAchievementMissionType : int32_t;

// The account as replies change it. Nothing here fails: a record whose row no table knows is skipped, and what
// answers with a bool tells whether the account had the thing that was to change.
class IAccount {
public:
    virtual ~IAccount() = default;

    // Held while a reply is applied: what has changed is told when the guard goes.
    virtual Guard Changing() = 0;

    // The number of the last change that was applied.
    virtual int32_t PID() const = 0;
    virtual void SetupPID(int32_t pid) = 0;
    // Whether this version of the game is ahead of the live one and talks to the developers' server.
    virtual bool IsDeveloper() const = 0;

    // The whole account. A request time always comes right before the server time that answers it.
    virtual void SetupDefault() = 0;
    virtual void Setup(const SC_Login& reply) = 0;
    virtual void Setup(const SC_AccountGet& reply) = 0;
    virtual void SetupRequestServerTime(double seconds) = 0;
    virtual void SetupServerTime(double milliseconds) = 0;
    virtual void SetGetMailListTime() = 0;
    virtual void SetupStamina(int32_t stamina, double recoveryStartTime) = 0;
    virtual void SetupPortrait(int32_t portrait) = 0;
    virtual void SetupGuest(bool guest) = 0;

    // Heroes.
    virtual void SetupCharacterInfos(const std::map<int32_t, CharacterServerInfo>& infos) = 0;
    virtual void RemoveCharacterInfo(int32_t group) = 0;
    virtual bool CharacterExpUp(int32_t group, uint32_t exp) = 0;
    virtual bool CharacterGradeUp(int32_t group, int32_t dataIndex, int32_t count) = 0;
    virtual bool CharacterChangeTitle(int32_t group, int32_t title) = 0;
    virtual void SetCharacterSkin(int32_t group, int32_t skin) = 0;
    virtual void SetupDeckInfo(const std::map<int32_t, std::vector<int32_t>>& infos) = 0;
    virtual void SetupClassInfo(const std::map<int32_t, ClassServerInfo>& infos) = 0;
    virtual void SetupSkillLevelInfos(const std::map<int32_t, int32_t>& levels) = 0;
    virtual bool AddTitle(int32_t title) = 0;
    virtual void RemoveTitle(int32_t title) = 0;

    // Belongings. Counts replace what is there, rewards are added to it.
    virtual void SetupItemInfo(const std::map<int32_t, ItemServerInfo>& counts) = 0;
    virtual void SetupItemInfo(const std::vector<ItemServerFullInfo>& rewards) = 0;
    virtual void SetupEquipInfo(const std::map<uint32_t, EquipServerInfo>& infos) = 0;
    virtual void RemoveEquipInfos(const std::vector<uint32_t>& uniqueIndexes) = 0;
    virtual int32_t GetEquipLevel(uint32_t uniqueIndex) const = 0;  // 1 when it is not owned
    virtual bool SetupEquipLevel(uint32_t uniqueIndex, int32_t level) = 0;
    virtual bool EquipGradeUp(uint32_t uniqueIndex, int32_t dataIndex) = 0;
    virtual bool EquipItem(int32_t actorGroup, uint32_t uniqueIndex) = 0;
    virtual bool UnequipItem(uint32_t uniqueIndex) = 0;
    virtual bool SetupEquipLock(uint32_t uniqueIndex, bool isLock) = 0;
    virtual void SetupGemInfo(const std::map<int32_t, GemServerInfo>& infos) = 0;
    virtual void RemoveGemInfo(const std::vector<int32_t>& dataIndexes) = 0;
    virtual void SetupCardInfo(const std::map<uint32_t, CardServerInfo>& infos) = 0;
    virtual void RemoveCardInfo(const std::vector<int32_t>& groups) = 0;
    virtual int32_t GetCardLevel(int32_t group) const = 0;  // 0 when it is not owned
    virtual void SetupCostumeInfo(const std::map<uint32_t, CostumeServerInfo>& infos) = 0;
    virtual void RemoveCostumeInfos(const std::vector<uint32_t>& uniqueIndexes) = 0;

    // Progress.
    virtual void SetupStageInfo(int32_t stage, uint32_t bestScore, uint32_t clearCount) = 0;
    virtual void SetupStageInfo(int32_t stage, uint8_t fixReward) = 0;
    virtual void SetupStageMissionInfo(int32_t stage, int32_t mission) = 0;
    virtual void SetupAbilityTestStageInfos(const std::map<int32_t, AbilityTestStageServerInfo>& infos) = 0;
    virtual void SetupAbilityTestLastSeasonReward() = 0;
    // Without rows, those that are known count as fresh.
    virtual void SetupLeaderboard(int32_t stage,
                                  const std::optional<std::vector<LeaderboardServerInfo>>& infos) = 0;
    virtual void SetupLeaderboardOlympiad(int32_t stage,
                                          const std::optional<std::vector<LeaderboardOlympiadServerInfo>>& infos,
                                          const LeaderboardOlympiadServerInfo& owner) = 0;
    virtual void SetupAchievementComplete(const std::map<int32_t, int32_t>& infos) = 0;
    virtual void SetupAchievementDaily(const std::map<int32_t, uint32_t>& counters) = 0;
    virtual void SetupAchievementWeekly(const std::map<int32_t, uint32_t>& counters) = 0;
    virtual void SetupAchievementAggregate(const std::map<int32_t, uint32_t>& counters) = 0;
    // Counts an action as the server has counted it, so that no request is needed to show it.
    virtual void AddAchievementValueByClientSide(eAchievementMissionType mission, uint32_t amount) = 0;
    virtual void SetupAttendance28(const Attendance28ServerInfo& info) = 0;
    virtual void SetupAttendance7(const Attendance7ServerInfo& info) = 0;
    virtual void SetupAttendance5(const Attendance5ServerInfo& info) = 0;
    virtual void SetupBattlePass(const BattlePassServerInfo& info) = 0;
    virtual void SetupStoryStagePassInfo(const std::map<int32_t, StoryStagePassServerData>& infos) = 0;
    virtual void SetupAcademyPassInfo(const std::map<int32_t, AcademyPassServerData>& infos) = 0;
    virtual void SetupCurriculumInfos(const std::map<int32_t, CurriculumServerInfo>& infos) = 0;
    virtual void SetupCollection(const std::vector<int32_t>& collections) = 0;
    virtual void SetupIntensiveMajorInfo(const IntensiveMajorServerInfo& info) = 0;
    virtual void SetupIntensiveMajorStartTime(int64_t startTime) = 0;
    virtual void SetupIntensiveMajorTeacher(int32_t teacher) = 0;
    virtual void SetupIntensiveMajorEnchant(int32_t weapon, const std::vector<int32_t>& success) = 0;
    virtual void SetupTutorial(int32_t tutorial) = 0;
    virtual void SetupTutorial2(const std::vector<int32_t>& bits) = 0;
    virtual void SetupComicsInfo(const std::map<int32_t, int32_t>& infos) = 0;

    // Draws, shops, events, mail, dormitory.
    virtual void SetupGachaInfos(const std::map<int32_t, GachaServerInfo>& infos) = 0;
    virtual int32_t GetDrawCount(int32_t banner) const = 0;  // ever
    virtual void SetupIAPShopPurchaseInfos(const std::map<int32_t, IAPShopPurchaseServerInfo>& infos) = 0;
    virtual void SetupShopTreasureInfos(const std::map<int32_t, ShopTreasureServerInfo>& infos) = 0;
    virtual void SetupIAPFirstBonus(int32_t state) = 0;
    virtual void SetupPointShopInfo(const PointShopServerInfo& info) = 0;
    virtual void SetupRollingOfferInfos(const std::map<int32_t, RollingOfferServerInfo>& infos) = 0;
    virtual void SetupEventDavuduInfo(const EventServerInfo& info) = 0;
    virtual void SetupEventVaviInfo(const EventServerInfo& info) = 0;
    virtual void SetupEventZozovuInfo(const EventServerInfo& info) = 0;
    virtual void SetupEvent7Info(const EventServerInfo& info) = 0;
    virtual void SetupEventFarmingBonusInfo(const EventServerInfo& info) = 0;
    virtual void SetupEventOnBoardingInfo(const EventServerInfo& info) = 0;
    virtual void SetupEventRoulletInfo(const EventServerInfo& info) = 0;
    virtual void SetupEventGachaBoard(const EventGachaBoardServerInfo& info) = 0;
    virtual void SetupEventMarble(const EventMarbleServerInfo& info) = 0;
    virtual void SetupEventSkinInfo(const EventServerInfo& info) = 0;
    virtual void ResetMailInfo() = 0;
    virtual void SetupMailInfo(const std::map<int32_t, MailServerInfo>& infos) = 0;
    virtual void DeleteMail(int32_t mail) = 0;
    virtual void SetupDormitoryItemInfos(const std::map<int32_t, int32_t>& infos) = 0;
    virtual void SetupDormitoryBatchInfos(const std::vector<int32_t>& infos) = 0;
    virtual void SetupDormitoryShopInfos(const std::map<int32_t, int32_t>& infos) = 0;
    virtual void SetupDormitoryMainInfo(const DormitoryMainServerInfo& info) = 0;
};

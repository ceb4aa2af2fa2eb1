#include "game/player/PlayerDataManager.h"

#include <set>

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"

namespace {

template <class View, class Table>
std::optional<View> ViewOf(const auto& info, eEventType type, const PlayerMissions& player) {
    const EventMainData* season = Service<EventMainTable>().Find(info.Season);
    const auto* row = Service<Table>().Find(1);
    if (!season || season->EventType != type || !row) return {};
    return std::optional<View>(std::in_place, info, *row, season, player);
}

// Takes away what the server no longer names. The others stay the same objects, since open screens hold them.
void Keep(auto& records, const auto& named) {
    std::erase_if(records, [&](const auto& record) { return !named.contains(record.first); });
}

std::set<int32_t> GroupsOf(const std::map<int32_t, CharacterServerInfo>& infos) {
    std::set<int32_t> groups;
    for (const auto& [key, info] : infos)
        if (const ActorData* row = Service<ActorTable>().Find(info.DataIndex)) groups.insert(row->Group);
    return groups;
}

}  // namespace

std::optional<EventDavuduInfo> PlayerDataManager::GetEventDavuduInfo() const {
    return ViewOf<EventDavuduInfo, EventDavuduTable>(Data.GameEventDavudu, eEventType::Davudu, *this);
}
std::optional<EventVaviInfo> PlayerDataManager::GetEventVaviInfo() const {
    return ViewOf<EventVaviInfo, EventVaviTable>(Data.GameEventVavi, eEventType::Vavi, *this);
}
std::optional<EventZozovuInfo> PlayerDataManager::GetEventZozovuInfo() const {
    return ViewOf<EventZozovuInfo, EventZozovuTable>(Data.GameEventZozovu, eEventType::Zozovu, *this);
}
std::optional<EventSevenMissionInfo> PlayerDataManager::GetEventSevenMissionInfo() const {
    return ViewOf<EventSevenMissionInfo, EventSevenMissionTable>(Data.GameEvent7, eEventType::SevenMission, *this);
}
std::optional<EventFarmingBonusInfo> PlayerDataManager::GetEventFarmingBonusInfo() const {
    return ViewOf<EventFarmingBonusInfo, EventFarmingBonusTable>(Data.GameEventFarmingBonus,
                                                                 eEventType::FarmingBonus, *this);
}
std::optional<EventRoulletInfo> PlayerDataManager::GetEventRoulletInfo() const {
    return ViewOf<EventRoulletInfo, EventRoulletTable>(Data.GameEventRoullet, eEventType::Roullet, *this);
}
std::optional<EventGachaBoardInfo> PlayerDataManager::GetEventGachaBoardInfo() const {
    return ViewOf<EventGachaBoardInfo, EventGachaBoardTable>(Data.GameEventGachaBoard, eEventType::GachaBoard,
                                                             *this);
}
std::optional<EventMarbleInfo> PlayerDataManager::GetEventMarbleInfo() const {
    return ViewOf<EventMarbleInfo, EventMarbleTable>(Data.GameEventMarble, eEventType::Marble, *this);
}
std::optional<EventSkinInfo> PlayerDataManager::GetEventSkinInfo() const {
    return ViewOf<EventSkinInfo, EventSkinTable>(Data.GameEventSkin, eEventType::Skin, *this);
}
std::optional<EventOnBoardingInfo> PlayerDataManager::GetEventOnBoardingInfo() const {
    const auto* row = Service<EventOnBoardingTable>().Find(1);
    if (!row) return {};
    return std::optional<EventOnBoardingInfo>(std::in_place, Data.BaseEventOnBoarding, *row, nullptr, *this);
}

void PlayerDataManager::SetupEventOnBoardingInfo(const EventServerInfo& info) {
    Setup(Data.BaseEventOnBoarding, info);
    Changed(WhenChangeEventOnBoardingInfo);
}

void PlayerDataManager::AddEventAchievementValueByClientSide(eEventAchievementType mission, int32_t value) {
    const auto event = GetEventDavuduInfo();
    if (!event) return;
    const auto& missions = event->EventData.DailyAchievementTypes;
    for (size_t slot = 0; slot < missions.size(); slot++)
        if (missions[slot] == mission) Data.GameEventDavudu.AddParamValue(2 + 2 * slot, value);
    Changed();
}

void PlayerDataManager::SetupServerTime(double milliseconds) {
    PlayerState::SetupServerTime(milliseconds);
    Every(1, Clock::Real, [this](int) { UpdateStamina(); }, _staminaTimer.Renew());
}

void PlayerDataManager::SetupDefault() {
    Data = {};
    SetupDeckInfo({{0, {}}, {1, {}}, {2, {}}});
    Changed();
}

void PlayerDataManager::Setup(const SC_Login& reply) {
    const Guard change = Changing();
    Data = {};  // it may be another player's
    SetupAll(reply);
    SetLastIntensiveMajorTeacherOpenLevel();
    _settings.Delete(eLocalSettingType::LastPlayStoryStage);
    SetCharacterCircularList();
    Changed(WhenLogin);
}

void PlayerDataManager::Setup(const SC_AccountGet& reply) {
    const Guard change = Changing();
    Keep(Data.CharacterInfos, GroupsOf(reply.CharacterInfos));
    Keep(Data.ItemInfos, reply.ItemInfos);
    Keep(Data.EquipInfos, reply.EquipInfos);
    Keep(Data.GemInfos, reply.GemInfos);
    Keep(Data.CardInfos, reply.CardInfos);
    Keep(Data.DeckInfos, reply.DeckInfos);
    Keep(Data.StageInfos, reply.StageInfos);
    Data.TitleInfos.clear();
    Data.SkinInfos.clear();
    Data.SkillLevels.clear();
    Data.Achievement = {};
    Data.IAPShopPurchaseInfos.clear();
    Data.ShopTreasureInfos.clear();
    Data.RollingOfferInfos.clear();
    Data.ComicsInfos.clear();
    Data.MailInfos.clear();
    Data.LeaderboardRecTimes.clear();
    SetupAll(reply);
    SetupPID(reply.PID);
}

void PlayerDataManager::SetupAll(const AccountSnapshot& account) {
    SetupServerTime(double(account.ServerTime));
    SetupPortrait(account.Portrait);
    SetupNickName(account.NickName);
    SetupGuest(account.Guest);
    SetupBirthDay(account.BirthDay);
    Data.Ban = account.Ban;

    SetupCharacterInfos(account.CharacterInfos);
    SetupItemInfo(account.ItemInfos);
    SetupEquipInfo(account.EquipInfos);
    SetupGemInfo(account.GemInfos);
    SetupCardInfo(account.CardInfos);
    SetupCostumeInfo(account.CostumeInfos);
    SetupDeckInfo(account.DeckInfos);
    SetupTitle(account.TitleInfos);
    SetupSkin(account.SkinInfos);
    SetupSkillLevelInfos(account.SkillLevels);
    SetupStamina(account.Stamina, double(account.StaminaRecoveryStartTime));

    // Every class has a record, also one that was never raised.
    for (const ClassData& row : Service<ClassTable>())
        if (auto& attended = Data.ClassInfos[row.Index]; !attended)
            attended = std::make_shared<ClassInfo>(row.Index, 1, &row);
    SetupClassInfo(account.ClassInfos);
    SetupStageInfo(account.StageInfos);
    SetupAchievementComplete(account.AchievementInfos);
    SetupAchievementDaily(account.AchievementDailyInfos);
    SetupAchievementWeekly(account.AchievementWeeklyInfos);
    SetupAchievementAggregate(account.AchievementAggregateInfos);
    SetupAttendance28(account.Attendance28);
    SetupAttendance7(account.Attendance7);
    SetupAttendance5(account.Attendance5);
    SetupBattlePass(account.BattlePassInfos);
    SetupCurriculumInfos(account.CurriculumInfos);
    SetupCollection(account.Collections);
    SetupAbilityTestInfo(account.AbilityTestInfo);
    SetupIntensiveMajorInfo(account.IntensiveMajorInfo);
    SetupTutorial(account.Tutorial);
    SetupTutorial2(account.Tutorial2);
    SetupComicsInfo(account.ComicsInfos);
    if (account.StoryStagePassInfos) SetupStoryStagePassInfo(*account.StoryStagePassInfos);
    if (account.AcademyPassInfos) SetupAcademyPassInfo(*account.AcademyPassInfos);

    SetupGachaInfos(account.GachaInfos);
    SetupIAPShopPurchaseInfos(account.IAPShopPurchaseInfos);
    SetupShopTreasureInfos(account.ShopTreasureInfos);
    SetupIAPFirstBonus(account.IAPFirstBonus);
    SetupPointShopInfo(account.PointShopInfo);
    SetupRollingOfferInfos(account.RollingOfferInfos);
    SetupMailInfo(account.MailInfos);

    SetupEventDavuduInfo(account.EventDavudu);
    SetupEventVaviInfo(account.EventVavi);
    SetupEventZozovuInfo(account.EventZozovu);
    SetupEvent7Info(account.Event7);
    SetupEventFarmingBonusInfo(account.EventFarmingBonus);
    SetupEventOnBoardingInfo(account.EventOnBoarding);
    SetupEventRoulletInfo(account.EventRoullet);
    SetupEventGachaBoard(account.EventGachaBoard);
    SetupEventMarble(account.EventMarble);
    SetupEventSkinInfo(account.EventSkin);

    LastGetPlayerInfoKrTime = GetCurrentServerKrTime();
}

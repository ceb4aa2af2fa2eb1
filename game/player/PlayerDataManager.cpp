/*
 * Holds the account's records and lets changes be told in batches. Whoever changes Data notes it
 * through Changed, which tells at once or, while a guard from Changing is held, waits for the last
 * guard to go. TellChanges then raises the revision, brings stamina up to date and tells the
 * events that are due. The server's time is its last known value plus what the device has counted
 * since, and stamina recovery runs on it. SetupDefault and MakeRoomFor clear the records for a
 * whole account, and the event getters build a fresh view from the records and the tables at each
 * call.
 */
#include "game/player/PlayerDataManager.h"

#include <set>

#include "engine/base/Services.h"
#include "engine/platform/Device.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/ReplyParts.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/player/Stamina.h"

namespace {

// Nothing when the season has no row, when that row is of another event type, or when the event's
// own table lacks row 1. The type check keeps a season number of one event from opening the view
// of another.
template <class View, class Table>
std::optional<View> ViewOf(const auto& info, eEventType type, const PlayerDataManager& player) {
    const EventMainData* season = Service<EventMainTable>().Find(info.Season);
    const auto* row = Service<Table>().Find(1);
    if (!season || season->EventType != type || !row) return {};
    // Built in place from references to the record and the row, so no half-made view exists when
    // one of them is missing.
    return std::optional<View>(std::in_place, info, *row, season, player);
}

// The server's keys of heroes and cards mean nothing: the row of each names its group.
template <class Table>
std::set<int32_t> GroupsOf(const auto& infos) {
    std::set<int32_t> groups;
    for (const auto& [key, info] : infos)
        if (const auto* row = Service<Table>().Find(info.DataIndex)) groups.insert(row->Group);
    return groups;
}

}  // namespace

// Members are built in the order of the header: Data and Settings before the areas, the events
// after them. So the constructor of an area may use Data and Settings, but must not subscribe to
// an event or ask an area that is declared after it.
PlayerDataManager::PlayerDataManager(Device& device, LocalSettingsController& settings)
    : _data(std::make_unique<PlayerData>()),
      Data(*_data),
      Settings(settings),
      Heroes(std::make_unique<PlayerHeroes>(*this)),
      Items(std::make_unique<PlayerItems>(*this)),
      Shop(std::make_unique<PlayerShop>(*this)),
      Progress(std::make_unique<PlayerProgress>(*this)),
      Missions(std::make_unique<PlayerMissions>(*this)),
      _device(device) {}
// Stands here because the header only names the areas and PlayerData, and unique_ptr needs the
// whole type to delete one.
PlayerDataManager::~PlayerDataManager() = default;

int32_t PlayerDataManager::PID() const { return Data.PID; }

// --- Changes and the clock ---

Guard PlayerDataManager::Changing() {
    // A count and not a flag, since guards nest: with an inner one gone it falls from 2 to 1 and
    // events still wait, and at 0 they are told.
    _changing++;
    return Guard([this] {
        if (--_changing == 0) TellChanges();
    });
}

void PlayerDataManager::Changed() {
    if (_changing == 0) TellChanges();
}

void PlayerDataManager::Due(AccountEventBase& event) {
    // An event that is due already isn't listed again, so many keys noted under one guard end in a
    // single telling.
    if (!std::exchange(event.IsDue, true)) _due.push_back(&event);
    Changed();
}

void PlayerDataManager::TellChanges() {
    // Raised before anyone is told, so that a subscriber who compares revisions doesn't reuse an
    // old answer.
    _revision++;
    UpdateStamina();
    // A subscriber may change the account again, which tells at once.
    for (AccountEventBase* event : std::exchange(_due, {}))
        if (std::exchange(event->IsDue, false)) event->Tell();
}

int64_t PlayerDataManager::GetCurrentServerUTCTimeMilliseconds() const {
    // The device only measures the time that has passed: with an anchor of 10 s and a device at
    // 12.5 s, 2500 ms are added to the server's time.
    return _serverTime + int64_t((_device.Seconds() - _anchor) * 1000);
}

void PlayerDataManager::SetupServerTime(double milliseconds) {
    // Anchored to when the question was sent, not to when the reply came, so the way back counts
    // as time that has passed. SetupRequestServerTime has to come first.
    _anchor = _requestTime;
    _serverTime = int64_t(milliseconds);
    Changed();
    RecoverByItself();
}

void PlayerDataManager::SetupStamina(int32_t stamina, int64_t recoveryStartTime) {
    Data.Stamina = stamina;
    Data.StaminaRecoveryStartTime = recoveryStartTime;
    // Stamina is an item row as well, so whoever follows items hears of it. Telling also runs
    // UpdateStamina, which adds the points that have come back since the start time.
    Changed(WhenChangeItemInfo, ItemTable::STAMINA_INDEX);
}

void PlayerDataManager::UpdateStamina() {
    const int64_t now = GetCurrentServerUTCTimeMilliseconds();
    const int32_t before = Data.Stamina;
    // Changes both fields in place. The revision rises here too, because the frame check calls
    // this without TellChanges.
    RecoverStamina(Data.Stamina, Data.StaminaRecoveryStartTime, now);
    if (Data.Stamina != before) _revision++;
    const bool comes = Data.StaminaRecoveryStartTime > 0 && Data.Stamina < MAXSTAMINA;
    // The wait is set before Stamina, so a subscriber of Stamina already reads the wait that
    // belongs to the new value.
    StaminaRecoveryRemainTime = comes ? Data.StaminaRecoveryStartTime + STAMINA_RECOVERY_MILLISECONDS - now : -1;
    Stamina = Data.Stamina;
}

// Looked at in each frame, as a second ends between two; told when it has.
void PlayerDataManager::RecoverByItself() {
    const auto recover = [this] {
        const int64_t end = Data.StaminaRecoveryStartTime + STAMINA_RECOVERY_MILLISECONDS;
        const int64_t left = end - GetCurrentServerUTCTimeMilliseconds();
        // Whole seconds are compared: from 290010 ms to 289990 ms the second goes from 290 to 289
        // and is told. The test for left <= 0 is needed since division rounds towards zero: 5 ms
        // and -5 ms both give 0, and the point would be missed.
        if (left <= 0 || left / OneSecond != StaminaRecoveryRemainTime / OneSecond) UpdateStamina();
    };
    // Renew gives the slot a new scope, so a further server time replaces the running check.
    EachFrame(Phase::Update, recover, _staminaTimer.Renew());
}

// --- Timed events ---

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
    // Needs no season: the view gets null for it, and row 1 of the table alone decides whether
    // there is one.
    const auto* row = Service<EventOnBoardingTable>().Find(1);
    if (!row) return {};
    return std::optional<EventOnBoardingInfo>(std::in_place, Data.BaseEventOnBoarding, *row, nullptr, *this);
}

void PlayerDataManager::SetupEventOnBoardingInfo(const EventServerInfo& info) {
    Data.BaseEventOnBoarding.Setup(info);
    // Names no event, but raises the revision, so kept answers are worked out anew.
    Changed();
}

void PlayerDataManager::AddEventAchievementValueByClientSide(eEventAchievementType mission, int32_t value) {
    const auto event = GetEventDavuduInfo();
    if (!event) return;
    const auto& missions = event->EventData.DailyAchievementTypes;
    // The counters lie two apart: slot 0 counts in FirstDaily, slot 1 in FirstDaily + 2. A mission
    // that stands in two slots counts in both.
    for (size_t slot = 0; slot < missions.size(); slot++)
        if (missions[slot] == mission)
            Data.GameEventDavudu.AddParamValue(EventDavuduInfo::FirstDaily + 2 * slot, value);
    Changed();
}

// --- A whole account ---

void PlayerDataManager::SetupDefault() {
    const Guard change = Changing();
    // Must come before Data is replaced: it notes the keys of the records that go, and afterwards
    // they could no longer be found. The assignment then clears what it leaves, such as curriculum
    // and battle pass, without moving Data, so references to it hold.
    MakeRoomFor({});
    Data = {};
    Progress->ResetClassInfos();
    Heroes->SetupDeckInfo({{0, {}}, {1, {}}, {2, {}}});
}

void PlayerDataManager::BeginSession() {
    Progress->SetLastIntensiveMajorTeacherOpenLevel();
    Settings.Delete(eLocalSettingType::LastPlayStoryStage);
    // Picks from the heroes owned, so the account has to be filled by now.
    Heroes->SetCharacterCircularList();
    Changed(WhenLogin);
}

// Takes away what a whole account replaces. Records that it names stay the same objects, since open screens hold
// them. Curriculum, book and draws are only ever added to.
void PlayerDataManager::MakeRoomFor(const AccountSnapshot& account) {
    // Takes one event or none: decks and stages go without being told. Keys are noted in the
    // middle of the erasing, so the caller must hold a guard, or subscribers would read a
    // container that is being changed.
    const auto keepOnly = [this](auto& records, const auto& named, auto&... event) {
        std::erase_if(records, [&](const auto& record) {
            if (named.contains(record.first)) return false;
            (Changed(event, record.first), ...);
            return true;
        });
    };
    keepOnly(Data.CharacterInfos, GroupsOf<ActorTable>(account.CharacterInfos), WhenChangeCharacterInfo);
    keepOnly(Data.ItemInfos, account.ItemInfos, WhenChangeItemInfo);
    keepOnly(Data.EquipInfos, account.EquipInfos, WhenChangeEquipInfo);
    keepOnly(Data.GemInfos, account.GemInfos, WhenChangeGemInfo);
    keepOnly(Data.CardInfos, GroupsOf<CardTable>(account.CardInfos), WhenChangeCardInfo);
    keepOnly(Data.CostumeInfos, account.CostumeInfos, WhenChangeCostumeInfo);
    keepOnly(Data.DeckInfos, account.DeckInfos);
    keepOnly(Data.StageInfos, account.StageInfos);
    // The list follows the records and keeps its order for the heroes that stay.
    std::erase_if(Data.CharacterGroups, [this](int32_t group) { return !Data.CharacterInfos.contains(group); });

    // Here a slot that the server doesn't name is empty.
    for (const auto& [group, hero] : Data.CharacterInfos) {
        // SetupCharacterInfo writes just the slots that the server names, so an old one would
        // otherwise stay on the hero. The same goes for SetupDeckInfo and the decks below.
        hero->EquipInfos.clear();
        hero->Cards = {};
    }
    for (const auto& [uniqueIndex, equip] : Data.EquipInfos) equip->Gems = {};
    for (const auto& [key, deck] : Data.DeckInfos) deck->ActorGroups = {};

    if (!Data.SkinInfos.empty()) Changed(WhenChangeSkinInfo);
    Data.SkinInfos.clear();
    Data.TitleInfos.clear();
    Data.SkillLevels.clear();
    Data.Achievement = {};
    Data.Attendance28 = nullptr;
    Data.Attendance7 = nullptr;
    Data.IAPShopPurchaseInfos.clear();
    Data.ShopTreasureInfos.clear();
    Data.RollingOfferInfos.clear();
    Data.ComicsInfos.clear();
    Data.MailInfos.clear();
    // The boards themselves stay; only the times of their fetches go.
    Data.LeaderboardRecTimes.clear();
    Data.IsGetedDormitoryInfos = false;  // the one thing that it doesn't name
}

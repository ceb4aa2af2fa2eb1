#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Reactive.h"
#include "game/data/ItemInfo.h"
#include "game/net/ServerRecords.h"
#include "game/player/ProgressRecords.h"
#include "game/player/ShopRecords.h"

struct CardInfo;
struct CharacterInfo;
struct CostumeInfo;
struct DormitoryItemBatchInfo;
struct EquipInfo;
struct GemInfo;
class DeckInfo;

// Progress of one timed event. Season 0: it doesn't run.
struct EventInfo {
    int32_t Season = 0;
    std::vector<int32_t> Param;  // each event gives its slots their meaning
};

struct MailInfo {
    int32_t Index = 0;
    double ExpireTime = 0;
    RewardInfos ItemInfos;
    std::string Message;
};

struct AlarmInfo {
    std::string Text;
};

// The whole account. Screens hold records while replies rebuild the lists, so records are shared and are changed
// in place.
struct PlayerData {
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;

    std::string NickName;
    ReactiveProperty<int32_t> Stamina{0};
    double StaminaRecoveryStartTime = 0;  // server time; 0 or less while none recovers
    int32_t Portrait = 0;
    int32_t PID = 0;  // number of the last change that was applied
    bool Guest = false;
    std::string BirthDay;  // yyyyMMdd, or empty
    int32_t Ban = 0;       // the reason, 0 while the account may play

    List<CharacterInfo> CharacterInfos;
    List<EquipInfo> EquipInfos;
    List<GemInfo> GemInfos;
    List<CardInfo> CardInfos;
    List<CostumeInfo> CostumeInfos;
    List<ItemInfo> ItemInfos;
    List<DeckInfo> DeckInfos;
    std::vector<int32_t> TitleInfos, SkinInfos;
    uint32_t UniqueEquipIndex = 0;  // last number given to a piece that was made here, for previews

    List<ClassInfo> ClassInfos;
    List<StageInfo> StageInfos;
    List<CurriculumInfo> CurriculumDataInfos;
    std::vector<int32_t> CollectionInfos;
    std::map<int32_t, int32_t> SkillLevels;  // by skill group
    std::map<int32_t, int32_t> ComicsInfos;  // the highest one bought, by series
    AchievementInfo Achievement;
    struct AbilityTestInfo AbilityTestInfo;
    IntensiveMajorInfo IntensiveMajor;
    int32_t Tutorial = 0;
    std::vector<int32_t> Tutorial2;

    // Silent until the server has sent them.
    ReactiveProperty<std::shared_ptr<Attendance28Info>> Attendance28;
    ReactiveProperty<std::shared_ptr<Attendance7Info>> Attendance7;
    ReactiveProperty<std::shared_ptr<Attendance5Info>> Attendance5;
    ReactiveProperty<std::shared_ptr<BattlePassInfo>> BattlePass;
    std::map<int32_t, StoryStagePassServerData> StoryStagePassInfos;
    std::map<int32_t, AcademyPassServerData> AcademyPasInfos;

    std::map<int32_t, GachaInfo> Gachas;
    std::map<int32_t, IAPShopPurchaseInfo> IAPShopPurchaseInfos;
    std::map<int32_t, ShopTreasureInfo> ShopTreasureInfos;
    std::map<int32_t, RollingOfferInfo> RollingOfferInfos;
    PointShopInfo PointShop;
    bool IsGetedFirstIAPBonus = false;

    EventInfo GameEventDavudu, GameEventVavi, GameEventZozovu, GameEvent7, GameEventFarmingBonus;
    EventInfo BaseEventOnBoarding, GameEventRoullet, GameEventSkin;
    EventGachaBoardServerInfo GameEventGachaBoard;
    EventMarbleServerInfo GameEventMarble;

    std::map<int32_t, MailInfo> MailInfos;

    // By stage, with the server time of the fetch.
    std::map<int32_t, std::vector<LeaderboardInfo>> LeaderboardInfos;
    std::map<int32_t, double> LeaderboardRecTimes;
    std::map<int32_t, OlympiadLeaderboardWrapInfo> LeaderboardOlympiadInfos;

    bool IsGetedDormitoryInfos = false;             // fetched since the game started
    std::map<int32_t, int32_t> DormitoryItemInfos;  // furniture owned, by row
    List<DormitoryItemBatchInfo> DormitoryBatchInfos;
    std::map<int32_t, int32_t> DormitoryShopInfos;  // purchases by row
    DormitoryMainServerInfo DormitoryMainInfo;
};

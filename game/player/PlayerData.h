#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ItemInfo.h"
#include "game/net/ServerRecords.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/DeckInfo.h"
#include "game/player/records/DormitoryItemBatchInfo.h"
#include "game/player/records/EventInfo.h"
#include "game/player/records/ItemRecords.h"
#include "game/player/records/ProgressRecords.h"
#include "game/player/records/Records.h"
#include "game/player/records/ShopRecords.h"

struct MailInfo {
    int32_t Index = 0;
    double ExpireTime = 0;
    RewardInfos ItemInfos;
    std::string Message;
};

// The whole account. A new one is an account of which nothing is known.
struct PlayerData {
    std::string NickName;
    int32_t Stamina = 0;
    int64_t StaminaRecoveryStartTime = 0;  // server time, 0 while none comes back
    int32_t Portrait = 0;                  // an item
    int32_t PID = 0;                       // number of the last change that was applied
    bool Guest = false;
    std::string BirthDay;  // yyyyMMdd, or empty
    int32_t Ban = 0;       // the reason, 0 while the account may play

    Records<int32_t, CharacterInfo> CharacterInfos;  // by group
    std::vector<int32_t> CharacterGroups;            // the same heroes, in the order in which they came
    Records<uint32_t, EquipInfo> EquipInfos;         // by unique index, as costumes
    Records<int32_t, GemInfo> GemInfos;              // by row
    Records<int32_t, CardInfo> CardInfos;            // by group
    Records<uint32_t, CostumeInfo> CostumeInfos;
    Records<int32_t, ItemInfo> ItemInfos;  // by row
    Records<int32_t, DeckInfo> DeckInfos;  // by key
    std::vector<int32_t> TitleInfos, SkinInfos;

    // By row.
    Records<int32_t, ClassInfo> ClassInfos;
    Records<int32_t, StageInfo> StageInfos;
    Records<int32_t, CurriculumInfo> CurriculumDataInfos;
    std::vector<int32_t> CollectionInfos;
    std::map<int32_t, int32_t> SkillLevels;  // by skill group
    std::map<int32_t, int32_t> ComicsInfos;  // the highest one bought, by series
    AchievementInfo Achievement;
    struct AbilityTestInfo AbilityTestInfo;
    IntensiveMajorInfo IntensiveMajor;
    int32_t Tutorial = 0;
    std::vector<int32_t> Tutorial2;

    // Nothing until the server has sent them.
    std::shared_ptr<Attendance28Info> Attendance28;
    std::shared_ptr<Attendance7Info> Attendance7;
    std::shared_ptr<Attendance5Info> Attendance5;
    std::shared_ptr<BattlePassInfo> BattlePass;
    std::map<int32_t, StoryStagePassServerData> StoryStagePassInfos;
    std::map<int32_t, AcademyPassServerData> AcademyPasInfos;

    std::map<int32_t, GachaInfo> Gachas;
    std::map<int32_t, IAPShopPurchaseInfo> IAPShopPurchaseInfos;  // by ShopIndex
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
    std::map<int32_t, int64_t> LeaderboardRecTimes;
    std::map<int32_t, OlympiadLeaderboardWrapInfo> LeaderboardOlympiadInfos;

    bool IsGetedDormitoryInfos = false;             // fetched since the last whole account
    std::map<int32_t, int32_t> DormitoryItemInfos;  // furniture owned, by row
    std::vector<DormitoryItemBatchInfo> DormitoryBatchInfos;
    std::map<int32_t, int32_t> DormitoryShopInfos;  // purchases by row
    DormitoryMainServerInfo DormitoryMainInfo;
};

#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/fields/Fields.h"
#include "engine/base/math/Decimal.h"

// The account in the server's words: what replies carry and what the server stores. Times are milliseconds since
// 1970 on the server's clock (UTC).

// --- Belongings ---

struct ItemServerInfo {
    int32_t Count = 0;  // owned after the request
    FIELDS(Count)
};

// Something granted. What the two values mean depends on the kind of item: the unique index of a piece of
// equipment or a costume, the group of a hero, the row of a card, gem, skin, title or piece of furniture.
struct ItemServerFullInfo {
    int32_t DataIndex = 0;
    Decimal Value1, Value2;
    int32_t Count = 0;
    FIELDS(DataIndex, Value1, Value2, Count)
};

struct EquipServerInfo {
    int32_t DataIndex = 0;
    int32_t Level = 0;
    std::vector<int32_t> Gems;  // the gem row in each of three sockets; 0: empty, below: closed
    bool Lock = false;
    int32_t RandomSkillGroup = 0;
    int32_t EquipActorGroup = 0;  // who wears it, 0 for nobody
    FIELDS(DataIndex, Level, Gems, Lock, RandomSkillGroup, EquipActorGroup)
};

struct GemServerInfo {
    int32_t Level = 0;
    uint32_t EquipUId = 0;  // the equipment that it sits in, 0 when free
    FIELDS(Level, EquipUId)
};

struct CardServerInfo {
    int32_t DataIndex = 0;
    int32_t Level = 0;
    int32_t Count = 0;  // copies held for the next grade
    FIELDS(DataIndex, Level, Count)
};

struct CostumeServerInfo {
    int32_t DataIndex = 0;
    int32_t Option = 0;  // an effect row
    FIELDS(DataIndex, Option)
};

struct CharacterServerInfo {
    uint32_t Exp = 0;
    int32_t DataIndex = 0;             // the actor row of the present grade
    std::vector<uint32_t> EquipInfos;  // unique index by slot: the first is the weapon
    std::vector<int32_t> Cards;        // card group by slot
    uint8_t CardOpen = 0;
    int32_t Title = 0;
    uint32_t BattleCount = 0;
    int32_t Count = 0;  // surplus copies
    int32_t Skin = 0;
    int32_t Pass1Geted = 0, Pass2Geted = 0;  // claims of the two tracks of the hero's pass
    int32_t Story = 0;                       // highest node of the hero's story
    uint32_t Cos1 = 0, Cos2 = 0;
    int32_t StartSkill = 0;
    FIELDS(Exp, DataIndex, EquipInfos, Cards, CardOpen, Title, BattleCount, Count, Skin, Pass1Geted, Pass2Geted,
           Story, Cos1, Cos2, StartSkill)
};

// --- Progress ---

struct ClassServerInfo {
    int32_t Level = 0;
    FIELDS(Level)
};

struct CurriculumServerInfo {
    int32_t Level = 0;
    FIELDS(Level)
};

struct StageServerInfo {
    uint32_t ClearCount = 0;
    uint32_t BestScore = 0;
    uint8_t Fixed = 0;    // how many of the stage's fixed rewards are taken, always in order
    int32_t Mission = 0;  // a bit for each mission that was cleared
    FIELDS(ClearCount, BestScore, Fixed, Mission)
};

struct StageFinishMissionRewardServerInfo {
    int32_t Mission = 0;
    FIELDS(Mission)
};

struct AbilityTestStageServerInfo {
    uint32_t BestScore = 0;
    bool Geted = false;
    FIELDS(BestScore, Geted)
};

struct AbilityTestServerInfo {
    int32_t Season = 0;
    std::map<int32_t, AbilityTestStageServerInfo> StageInfos;
    int32_t CurrentGrade = 0;
    int32_t LastSeasonGrade = 0;
    bool IsLastSeasonGeted = false;
    FIELDS(Season, StageInfos, CurrentGrade, LastSeasonGrade, IsLastSeasonGeted)
};

struct Attendance28ServerInfo {
    int32_t DataIndex = 0;
    int32_t Geted = 0;  // days taken
    int64_t GetableTime = 0;
    FIELDS(DataIndex, Geted, GetableTime)
};

struct Attendance7ServerInfo : Attendance28ServerInfo {};

struct Attendance5ServerInfo {
    int32_t DataIndex = 0;
    int32_t Geted = 0;
    int32_t Geted2 = 0;  // days taken on the second track
    int64_t GetableTime = 0;
    FIELDS(DataIndex, Geted, Geted2, GetableTime)
};

struct BattlePassServerInfo {
    int32_t Season = 0;
    int32_t Exp = 0;
    bool IsOpen1 = false, IsOpen2 = false;  // the second and the third track are bought
    int32_t Getd1 = 0, Getd2 = 0, Getd3 = 0;
    FIELDS(Season, Exp, IsOpen1, IsOpen2, Getd1, Getd2, Getd3)
};

// Claims of a free and a bought track: a mark of n means that n - 1 rewards are taken; 0 or less on the second
// track that it is not bought.
struct StoryStagePassServerData {
    int32_t Geted1 = 0, Geted2 = 0;
    FIELDS(Geted1, Geted2)
};

struct AcademyPassServerData : StoryStagePassServerData {};

struct IntensiveMajorServerInfo {
    double StartTime = 0;
    int32_t Teacher = 0;
    std::map<int32_t, std::vector<int32_t>> Levels;  // by weapon type
    FIELDS(StartTime, Teacher, Levels)
};

// --- Shop and draws ---

struct GachaServerInfo {
    int32_t TotalCounter = 0;
    int32_t BonusCounter = 0;
    int32_t BonusGeted = 0;
    int32_t DailyAdGacha = 0;
    FIELDS(TotalCounter, BonusCounter, BonusGeted, DailyAdGacha)
};

struct IAPShopPurchaseServerInfo {
    int32_t Count = 0;
    int64_t ExpireTime = 0;
    Decimal Value1;      // for the student package: when its last daily reward was taken
    int32_t CountR = 0;  // purchases since the last reset
    FIELDS(Count, ExpireTime, Value1, CountR)
};

struct ShopTreasureServerInfo {
    int32_t Count = 0;
    int64_t ExpireTime = 0;  // the next reset
    int32_t CountR = 0;
    FIELDS(Count, ExpireTime, CountR)
};

struct PointShopServerInfo {
    uint32_t Exp = 0;
    double ExpireTime = 0;       // when the offer may be renewed, 0 without an offer
    std::vector<int32_t> Items;  // by slot
    std::vector<int32_t> Geted;  // slots that were bought
    FIELDS(Exp, ExpireTime, Items, Geted)
};

struct RollingOfferServerInfo {
    double EndTime = 0;  // on the Korea clock, nine hours ahead of all other times
    int32_t Geted = 0;
    FIELDS(EndTime, Geted)
};

// --- Events ---

struct EventServerInfo {
    int32_t Season = 0;           // 0: the event does not run
    std::vector<int32_t> Params;  // each event gives its slots their meaning
    FIELDS(Season, Params)
};

struct EventGachaBoardServerInfo {
    int32_t Season = 0;
    int32_t Round = 0;
    std::vector<int32_t> Geted;  // slots drawn
    std::vector<int32_t> Slots;
    FIELDS(Season, Round, Geted, Slots)
};

struct EventMarbleServerInfo {
    int32_t Season = 0;
    int32_t Current = 0;  // counted on past the number of cells
    int32_t Bonus = 0;
    FIELDS(Season, Current, Bonus)
};

// --- Mail, dormitory, rankings ---

struct MailServerInfo {
    int32_t Index = 0;
    double ExpireTime = 0;
    std::vector<ItemServerFullInfo> ItemInfos;
    std::string Message;
    FIELDS(Index, ExpireTime, ItemInfos, Message)
};

struct DormitoryMainServerInfo {
    double StartTime = 0;
    FIELDS(StartTime)
};

struct LeaderboardServerInfo {
    std::string UserId;
    std::string NickName;
    uint32_t Score = 0;
    int32_t Portrait = 0;
    FIELDS(UserId, NickName, Score, Portrait)
};

struct OlympiadDeckCharacterServerInfo {
    int32_t DataIndex = 0;
    int32_t Skin = 0;
    FIELDS(DataIndex, Skin)
};

struct LeaderboardOlympiadServerInfo : LeaderboardServerInfo {
    std::map<int32_t, OlympiadDeckCharacterServerInfo> DeckCharacterInfos;  // by slot of the deck
    FIELDS_OF(LeaderboardServerInfo, DeckCharacterInfos)
};

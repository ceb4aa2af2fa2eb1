#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ItemInfo.h"
#include "game/data/base/BaseTable.h"

// The level of a pass whose levels all take the same experience, and the way to the next one, 0 to 1.
int PassLevel(int exp, int expOfLevel, int maxLevel);
float PassLevelRate(int exp, int expOfLevel, int maxLevel);

// The two reward tracks of a hero's pass. Index is the hero's group, the first reward is that of level 1.
struct ActorPassData {
    static constexpr int32_t MAX_LEVEL = 35;

    int32_t Index = 0;
    std::vector<ItemInfo> Reward1Infos;
    std::vector<ItemInfo> Reward2Infos;

    FIELDS(Index, Reward1Infos, Reward2Infos)
};
class ActorPassTable : public BaseTable<ActorPassData> {
public:
    static int GetLevel(int exp);
    static float GetExpRate(int exp);
};

// A season of the battle pass: a free and two paid tracks, the first reward is that of level 1.
struct BattlePassData {
    static constexpr int32_t MAX_LEVEL = 65;

    int32_t Index = 0;
    int32_t Season = 0;
    std::string TeacherPortrait;
    std::string StartTime;
    std::string EndTime;
    std::vector<ItemInfo> Reward1Infos;
    std::vector<ItemInfo> Reward2Infos;
    std::vector<ItemInfo> Reward3Infos;

    FIELDS(Index, Season, TeacherPortrait, StartTime, EndTime, Reward1Infos, Reward2Infos, Reward3Infos)
};
class BattlePassTable : public BaseTable<BattlePassData> {};

// Rewards for rising through the academy's ranks.
struct AcademyPassData {
    struct RewardData {
        int32_t AcademyIndex = 0;  // the rank
        ItemInfo ItemInfo1;
        ItemInfo ItemInfo2;  // with the bought pass

        FIELDS(AcademyIndex, ItemInfo1, ItemInfo2)
    };

    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    std::string BannerImage;
    int32_t ShopIndex = 0;
    std::vector<RewardData> Rewards;
    ItemInfo ExplainInfo;

    FIELDS(Index, Name, Explain, BannerImage, ShopIndex, Column(Rewards, "Rewards[1]"), ExplainInfo)
};
class AcademyPassTable : public BaseTable<AcademyPassData> {};

// Rewards for clearing lessons.
struct StoryStagePassData {
    struct RewardData {
        int32_t StageIndex = 0;  // clear it to take the rewards
        std::string ActorPortrait;
        ItemInfo ItemInfo1;
        ItemInfo ItemInfo2;  // with the bought pass

        FIELDS(StageIndex, ActorPortrait, ItemInfo1, ItemInfo2)
    };

    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    std::string TeacherPortrait;
    std::string BannerImage;
    int32_t ShopIndex = 0;
    std::vector<RewardData> Rewards;

    FIELDS(Index, Name, Explain, TeacherPortrait, BannerImage, ShopIndex, Column(Rewards, "Rewards[1]"))
};
class StoryStagePassTable : public BaseTable<StoryStagePassData> {};

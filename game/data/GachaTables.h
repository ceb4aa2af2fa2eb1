#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "game/data/ItemInfo.h"
#include "game/data/base/BaseTable.h"

enum class eAchievementMissionType : int32_t;

ENUM(eGachaType, int32_t, None = 0, Actor, Weapon, ActorPickup, WeaponPickup, ActorSpecial)

// What a draw takes and counts for, by the type of its banner.
struct GachaKind {
    eGachaType Type;
    const int32_t& Ticket;  // an item; 0 for a special banner, which is bought
    eAchievementMissionType Mission;

    static const GachaKind* Of(eGachaType type);
    // In the order in which the player sees their tickets.
    static std::span<const GachaKind> WithTickets();
};

// A reward for having drawn so many times.
struct GachaBonusItemInfo : ItemInfo {
    int32_t GachaCount = 0;

    FIELDS_OF(ItemInfo, GachaCount)
};

// A banner to draw from. Index also names it in the account's records.
struct GachaMainData {
    int32_t Index = 0;
    eGachaType GachaType = eGachaType::None;
    int32_t GachaTypeValue1 = 0;  // the product that opens a special draw
    std::vector<int32_t> Blocks;
    int32_t MainBlock = 0;
    int32_t BonusBlock = 0;  // for a pickup: the one hero or weapon that it features
    int32_t BonusCount = 0;
    int32_t Cost = 0;  // of one ticket, in diamonds
    int32_t DailyAdGacha = 0;
    std::string Address;
    std::string StartTime;
    std::string EndTime;
    std::vector<GachaBonusItemInfo> BonusItemInfos;
    std::string BannerSprite;
    std::vector<int32_t> ChanceUpBlocks;
    int32_t SortOrder = 0;  // the highest comes first

    FIELDS(Index, GachaType, GachaTypeValue1, Blocks, MainBlock, BonusBlock, BonusCount, Cost, DailyAdGacha,
           Address, StartTime, EndTime, BonusItemInfos, BannerSprite, ChanceUpBlocks, SortOrder)
};
class GachaMainTable : public BaseTable<GachaMainData> {
public:
    // What a ticket costs, by the first banner that takes it; 0 when none does.
    int32_t PriceOf(int32_t ticket) const;
};

// Items that share a chance evenly.
struct GachaBlockData {
    int32_t Index = 0;
    std::vector<ItemInfo> ItemInfos;
    float Chance = 0;  // of the whole block, 1 is certain

    FIELDS(Index, ItemInfos, Chance)
};
class GachaBlockTable : public BaseTable<GachaBlockData> {};

// What one draw on a banner may bring, unless a guarantee is due.
struct GachaPrize {
    const ItemInfo* Item = nullptr;
    float Chance = 0;
    bool IsUp = false;  // the banner boasts of it
};
std::vector<GachaPrize> PrizesOf(const GachaMainData& banner, const GachaBlockTable& blocks);

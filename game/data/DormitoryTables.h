#pragma once

#include <cstdint>
#include <string>

#include "game/data/ItemInfo.h"
#include "game/data/base/BaseTable.h"

ENUM(eDormitoryItemType, int32_t, None = 0, Bottom, Wall, Item, Actor)
ENUM(eDormitoryItemGrade, int32_t, None = 0, A, B, C, D, E, F, S)
ENUM(eDormitoryComportLevel, int32_t, Shabby = 0, NotBad, Comfortable, Elegant, Fantastic)

// What furniture of a grade adds to the comfort of the room, and how comfortable a room with so much of it is.
int32_t GetComfortValue(eDormitoryItemGrade grade);
eDormitoryComportLevel GetComportLevel(int32_t totalValue);
std::string GetTextKey(eDormitoryComportLevel level);

// A piece of furniture, a floor or a wall.
struct DormitoryItemData {
    int32_t Index = 0;
    eDormitoryItemType DormitoryItemType = eDormitoryItemType::None;
    int32_t DormitoryItemTypeValue = 0;
    eDormitoryItemGrade DormitoryItemGrade = eDormitoryItemGrade::None;
    bool IsBase = false;  // the floor or wall that every room begins with
    std::string IconSprite;
    int32_t PaddingL = 0, PaddingR = 0, PaddingB = 0, PaddingT = 0;

    FIELDS(Index, DormitoryItemType, DormitoryItemTypeValue, DormitoryItemGrade, IsBase, IconSprite, PaddingL,
           PaddingR, PaddingB, PaddingT)
};
class DormitoryItemTable : public BaseTable<DormitoryItemData> {};

struct DormitoryShopData {
    int32_t Index = 0;
    int32_t BuyCount = 0;  // below 1: as often as one likes
    ItemInfo ShopItemInfo;
    ItemInfo ReqItemInfo;

    bool IsSoldOut(int32_t bought) const { return BuyCount > 0 && bought >= BuyCount; }

    FIELDS(Index, BuyCount, ShopItemInfo, ReqItemInfo)
};
class DormitoryShopTable : public BaseTable<DormitoryShopData> {};

#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <variant>
#include <vector>

#include "engine/base/math/Decimal.h"

struct ItemData;
struct ActorData;
struct CardData;
struct EquipData;
struct GemData;
struct ActorPortraitData;
struct ActorSkinData;
struct DormitoryItemData;
struct CostumeData;

// Whatever a list of rewards can show: items, and what the player then owns of them.
struct IRewardInfo {
    virtual ~IRewardInfo() = default;
    virtual std::string NameKey() const { return {}; }  // of what the player owns, as the key of its text
};

// The row that an item stands for, where its type has rows of their own; for a hero that the player has, the
// player's record.
using ItemExtraData = std::variant<std::monostate, const ActorData*, const CardData*, const EquipData*,
                                   const GemData*, const ActorPortraitData*, const ActorSkinData*,
                                   const DormitoryItemData*, const CostumeData*, std::shared_ptr<IRewardInfo>>;

// So many of one item: a reward, a price, a prize. What Value1 and Value2 mean depends on the type of the item.
struct ItemInfo : IRewardInfo {
    int32_t DataIndex = 0;
    Decimal Value1;
    Decimal Value2;
    int32_t Count = 0;
    const ItemData* Data = nullptr;
    ItemExtraData ExtraData;

    // The linked row if it is one of this table: item.Extra<CardData>().
    template <class Row>
    const Row* Extra() const {
        const auto* row = std::get_if<const Row*>(&ExtraData);
        return row ? *row : nullptr;
    }

    FIELDS(DataIndex, Value1, Value2, Count)
};

// In a table source an item is its index, how many, and Value1 and Value2 where they matter: "2:100",
// "11:1:10001".
template <>
struct TypeOfField<ItemInfo> {
    static const FieldType& Get();
};

// An item that turned into another one, as a gem does that the player has already.
struct ItemInfoConvert : ItemInfo {
    ItemInfo ConvertInfo;

    FIELDS_OF(ItemInfo, ConvertInfo)
};

// One entry of a step in a rolling offer.
struct ItemInfoRollingOffer : ItemInfo {
    int32_t ShopIndex = 0;  // the product that sells the step
    bool IsReqAd = false;

    FIELDS_OF(ItemInfo, ShopIndex, IsReqAd)
};

// A list of rewards as it is shown: what has no character of its own becomes one entry a kind. Items without a row
// are left out.
using RewardInfos = std::vector<std::shared_ptr<IRewardInfo>>;
RewardInfos Merge(const RewardInfos& sources);
std::vector<ItemInfo> Merge(std::span<const ItemInfo> sources);

// For lists of a table source, in which an entry without an item or a count only keeps a place free.
void DropEmptyItems(std::vector<ItemInfo>& items);

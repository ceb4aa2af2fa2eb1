/*
 * Tidies lists of rewards for display: entries that are alike become one with their counts added,
 * and empty ones can be dropped. The span version wraps its items and goes through the other
 * Merge, so both follow the same rules.
 */
#include "game/data/ItemInfo.h"

#include <algorithm>

#include "game/data/ItemTable.h"

namespace {

// Each of these is shown for itself.
bool IsUnique(eItemType type) {
    switch (type) {
    case eItemType::Actor:
    case eItemType::Equip:
    case eItemType::Gem:
    case eItemType::TeacherPortrait:
    case eItemType::ActorPortrait:
    case eItemType::ActorTitle:
    case eItemType::ActorSkin: return true;
    default: return false;
    }
}

// One entry for all that same() finds alike, with their counts added.
void AddSummed(std::vector<std::shared_ptr<ItemInfo>>& sums, const ItemInfo& item, auto same) {
    // The first entry found alike is copied and keeps its other values; later ones add only their
    // count, so 3 and 4 become 7. The sources are not changed.
    const auto sum = std::ranges::find_if(sums, [&](const auto& it) { return same(*it, item); });
    if (sum == sums.end())
        sums.push_back(std::make_shared<ItemInfo>(item));
    else
        (*sum)->Count += item.Count;
}

}  // namespace

RewardInfos Merge(const RewardInfos& sources) {
    RewardInfos merged;
    std::vector<std::shared_ptr<ItemInfo>> unique, cards, others;
    for (const auto& source : sources) {
        const auto item = std::dynamic_pointer_cast<ItemInfo>(source);
        // Conversions and rewards that are no items pass through unmerged and come first in the
        // result. Null entries are dropped.
        if (!item || std::dynamic_pointer_cast<ItemInfoConvert>(source)) {
            if (source) merged.push_back(source);
        } else if (!item->Data) {
            continue;
        } else if (IsUnique(item->Data->ItemType)) {
            unique.push_back(item);
        } else if (item->Data->ItemType == eItemType::Card) {
            // Cards are alike by Value1 alone; DataIndex is not compared.
            AddSummed(cards, *item, [](auto& a, auto& b) { return a.Value1 == b.Value1; });
        } else {
            AddSummed(others, *item, [](auto& a, auto& b) { return a.DataIndex == b.DataIndex; });
        }
    }
    // A sum may stand for several sources, so it does not keep the extra data of the first.
    for (const auto& sum : others) sum->ExtraData = {};
    for (const auto* group : {&unique, &cards, &others}) merged.insert(merged.end(), group->begin(), group->end());
    return merged;
}

std::vector<ItemInfo> Merge(std::span<const ItemInfo> sources) {
    RewardInfos rewards;
    for (const ItemInfo& item : sources) rewards.push_back(std::make_shared<ItemInfo>(item));
    std::vector<ItemInfo> merged;
    // The cast holds because only ItemInfo objects were put in.
    for (const auto& reward : Merge(rewards)) merged.push_back(static_cast<const ItemInfo&>(*reward));
    return merged;
}

void DropEmptyItems(std::vector<ItemInfo>& items) {
    // Either zero is enough to remove an entry; the rest keep their order.
    std::erase_if(items, [](const ItemInfo& item) { return item.DataIndex == 0 || item.Count == 0; });
}

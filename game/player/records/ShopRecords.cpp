/*
 * Turns a slot of the point shop into its offer, the item sold and the item asked for it. Both
 * getters go through OfferOf and pass on its null for a bad slot or unknown row.
 */
#include "game/player/records/ShopRecords.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/player/records/Records.h"

const RandomBoxData* PointShopInfo::OfferOf(int32_t slot) const {
    if (slot < 0 || size_t(slot) >= Items.size()) return nullptr;
    return Service<RandomBoxTable>().Find(Items[size_t(slot)]);
}
const ItemInfo* PointShopInfo::GetItemInfo(int32_t slot) const {
    const RandomBoxData* offer = OfferOf(slot);
    return offer ? &offer->BoxItemInfo : nullptr;
}
const ItemInfo* PointShopInfo::GetReqItemInfo(int32_t slot) const {
    const RandomBoxData* offer = OfferOf(slot);
    return offer ? &offer->ReqItemInfo : nullptr;
}
bool PointShopInfo::IsGetedItemInfo(int32_t slot) const {
    // Geted lists slots, not rows.
    return slot >= 0 && size_t(slot) < Items.size() && IsListed(Geted, slot);
}

/*
 * Builds and recounts the rows of the decoration panel and the shop. ShowTab picks the table rows
 * of one kind and makes a new list, whereas Refresh keeps the rows and only counts again, after
 * the room or the player's things have changed. Both go through the same CountLeft helpers, so a
 * row reads the same whichever way it was reached.
 */
#include "game/ui/screens/dormitory/DormitoryLists.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"

namespace {

// Owning 5 with 2 in the room leaves 3.
void CountLeft(DecorationCellInfo::Entry& entry, const DormitoryRoom& room, const PlayerDataManager& player) {
    const int32_t placed = room.CountOf(*entry.Data);
    entry.RemainCount = player.Items->GetDormitoryItemCount(*entry.Data) - placed;
    // Furniture is never marked as selected, since several pieces of one row can stand in the
    // room; its remaining count tells instead.
    entry.IsSelect = placed > 0 && entry.Data->DormitoryItemType != eDormitoryItemType::Item;
}

void CountLeft(ShopCellInfo::Entry& entry, const PlayerDataManager& player) {
    const int32_t bought = player.Items->GetDormitoryShopItemBuyCount(*entry.Data);
    // Has a meaning only for limited goods: a BuyCount of 5 with 2 bought leaves 3. Without a
    // limit it does not tell whether the goods are sold out, so IsSoldOut is asked separately.
    entry.RemainCount = entry.Data->BuyCount - bought;
    entry.IsSoldOut = entry.Data->IsSoldOut(bought);
    entry.IsCanBuy = !entry.IsSoldOut && player.Items->IsEnough(entry.Data->ReqItemInfo);
}

// For a student, Character has to be looked up before this call, or the row is left out.
bool IsAtHand(const DecorationCellInfo::Entry& entry, const PlayerDataManager& player) {
    const DormitoryItemData& row = *entry.Data;
    if (row.DormitoryItemType == eDormitoryItemType::Actor) return entry.Character != nullptr;
    // A base floor or wall is listed even if the player owns none, but base furniture has to be
    // owned like any other.
    const bool isGiven = row.IsBase && row.DormitoryItemType != eDormitoryItemType::Item;
    return isGiven || player.Items->GetDormitoryItemCount(row) > 0;
}

}  // namespace

void DecorationCellInfo::ShowTab(eDormitoryItemType tab, const DormitoryRoom& room,
                                 const PlayerDataManager& player) {
    std::vector<Entry> entries;
    for (const DormitoryItemData& row : Service<DormitoryItemTable>()) {
        if (row.DormitoryItemType != tab) continue;
        Entry entry{&row};
        if (tab == eDormitoryItemType::Actor)
            entry.Character = player.Heroes->GetCharacterInfoByGroup(row.DormitoryItemTypeValue);
        if (IsAtHand(entry, player)) entries.push_back(std::move(entry));
    }
    // Set before CountStudents, which reads it to decide whether to show a number.
    Tab = tab;
    // Counted before the list is assigned, so that whoever listens to it finds finished rows.
    for (Entry& entry : entries) CountLeft(entry, room, player);
    ItemCellInfos = std::move(entries);
    CountStudents(room);
}

void DecorationCellInfo::Refresh(const DormitoryRoom& room, const PlayerDataManager& player) {
    // No row is added or dropped here: something that has newly come to the player appears with
    // the next ShowTab.
    for (Entry& entry : ItemCellInfos) CountLeft(entry, room, player);
    ItemCellInfos.Refresh();
    CountStudents(room);
}

void DecorationCellInfo::CountStudents(const DormitoryRoom& room) {
    // The other tabs have no such number, and the text is emptied for them.
    const bool counts = Tab == eDormitoryItemType::Actor;
    ExtraInfo = counts ? Format("{0}/{1}", room.ActorCellInfos->size(), MostStudentsInDormitory) : "";
}

void ShopCellInfo::ShowTab(eDormitoryItemType tab, const PlayerDataManager& player) {
    std::vector<Entry> entries;
    for (const DormitoryShopData& row : Service<DormitoryShopTable>()) {
        const auto* sold = row.ShopItemInfo.Extra<DormitoryItemData>();
        // Goods that are no dormitory item are listed under the Item tab, with a null ItemData.
        const eDormitoryItemType kind = sold ? sold->DormitoryItemType : eDormitoryItemType::Item;
        // The new entry is counted at once through the reference emplace_back returns, before a
        // later one can move the vector's storage.
        if (kind == tab) CountLeft(entries.emplace_back(&row, sold), player);
    }
    ItemCellInfos = std::move(entries);
    Tab = tab;
    CountMoney(player);
}

void ShopCellInfo::Refresh(const PlayerDataManager& player) {
    // Being able to buy depends on money too, so one purchase can change other rows and all are
    // counted again.
    for (Entry& entry : ItemCellInfos) CountLeft(entry, player);
    ItemCellInfos.Refresh();
    CountMoney(player);
}

void ShopCellInfo::CountMoney(const PlayerDataManager& player) {
    Coins = player.Items->GetItemCount(ItemTable::DORMITORYCOIN_INDEX);
    Diamonds = player.Items->GetItemCount(ItemTable::DIA_INDEX);
}

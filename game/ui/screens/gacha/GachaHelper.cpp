/*
 * Decides which banners can be drawn from at this moment, what they feature and which ticket or
 * product pays for them, from the banner and block tables, the player's shop and the store.
 * IsOffered is the central rule, by which Offered filters and which AwaitingChoice demands as
 * well. A special banner hangs on its product and payment, the others on a ticket and, for
 * pickups, on their dates. Lookups of a single banner take the first match, so the order of the
 * table decides between several.
 */
#include "game/ui/screens/gacha/GachaHelper.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/services/InAppPurchasingController.h"

bool IsPickup(const GachaMainData& banner) {
    return banner.GachaType == eGachaType::ActorPickup || banner.GachaType == eGachaType::WeaponPickup;
}

// Of equal ones the special come first, and the pickups last.
std::vector<const GachaMainData*> GachaHelper::Offered() const {
    std::vector<const GachaMainData*> banners;
    for (const GachaMainData& banner : _banners)
        if (IsOffered(banner)) banners.push_back(&banner);
    StableSort(banners, [](const GachaMainData* it) {
        // Tuples sort upwards and false comes before true. At SortOrder 5 a special banner gives
        // (-5, false, false), an ordinary one (-5, true, false) and a pickup (-5, true, true), in
        // that order, while any banner at 7 precedes them all through its -7. Full ties keep the
        // order of the table.
        return std::tuple(-it->SortOrder, it->GachaType != eGachaType::ActorSpecial, IsPickup(*it));
    });
    return banners;
}

bool GachaHelper::IsOffered(const GachaMainData& banner) const {
    // The dates count for pickups alone; an ordinary banner is offered as long as its type has a
    // ticket.
    if (banner.GachaType != eGachaType::ActorSpecial)
        return TicketOf(banner) != 0 && (!IsPickup(banner) || _player.Shop->IsRunning(banner));
    const ShopData* product = ProductOf(banner);
    // Without its product or its bonus block the banner is not offered, not even to a player who
    // has paid.
    if (!product || !_blocks.ContainsKey(banner.BonusBlock)) return false;
    // Who has paid may choose however late: the offer itself may have ended since.
    return _player.Shop->IsValidSpecialPackageShopData(*product) ||
           (_player.Shop->TryGetSpecialPackageExpireTime(*product) && _store.HoldsPaymentFor(*product));
}

const GachaMainData* GachaHelper::AwaitingChoice() const {
    for (const GachaMainData& banner : _banners) {
        // Null for all types but the special one, so the test of the product also passes over the
        // other banners before anything is dereferenced.
        const ShopData* product = ProductOf(banner);
        if (product && IsOffered(banner) && _store.AwaitsChoice(*product)) return &banner;
    }
    return nullptr;
}

bool GachaHelper::IsAnyRunning(eGachaType type) const {
    return std::ranges::any_of(_banners, [&](const GachaMainData& it) {
        return it.GachaType == type && _player.Shop->IsRunning(it);
    });
}

const GachaMainData* GachaHelper::FirstWithAdDraws(eGachaType type) const {
    // DailyAdGacha is read from the banner's row, so a banner is found even when the player has no
    // ad draw left today.
    for (const GachaMainData& banner : _banners)
        if (banner.GachaType == type && banner.DailyAdGacha > 0) return &banner;
    return nullptr;
}

std::optional<int32_t> GachaHelper::FeaturedGroup(const GachaMainData& banner, int32_t item) const {
    const GachaBlockData* block = _blocks.Find(banner.BonusBlock);
    // The block must hold exactly one prize, and of the wanted kind; two heroes in a block mean
    // that none is featured. The size is tested before the first element is read.
    if (!block || block->ItemInfos.size() != 1 || block->ItemInfos[0].DataIndex != item) return {};
    return block->ItemInfos[0].Value1.To();
}

const ActorData* GachaHelper::GetPickupActorData(const GachaMainData& banner) const {
    const auto group = FeaturedGroup(banner, ItemTable::ACTOR_INDEX);
    // The type is tested as well, because an ordinary banner may also have a bonus block with a
    // single hero.
    return group && banner.GachaType == eGachaType::ActorPickup ? Service<ActorTable>().FirstOfGroup(*group)
                                                                : nullptr;
}

const EquipData* GachaHelper::GetPickupEquipData(const GachaMainData& banner) const {
    const auto group = FeaturedGroup(banner, ItemTable::EQUIP_INDEX);
    return group && banner.GachaType == eGachaType::WeaponPickup ? Service<EquipTable>().FirstOfGroup(*group)
                                                                 : nullptr;
}

const GachaMainData* GachaHelper::FirstOffering(eGachaType type, int32_t item,
                                                std::optional<int32_t> group) const {
    const auto isIt = [&](const ItemInfo& prize) { return prize.DataIndex == item && prize.Value1.To() == group; };
    for (const GachaMainData& banner : _banners) {
        const GachaBlockData* block = _blocks.Find(banner.MainBlock);
        // A main block that is not in the table offers nothing. The group is tested first, so isIt
        // never compares with an empty one.
        const bool offers = group ? block && std::ranges::any_of(block->ItemInfos, isIt) : banner.MainBlock == 0;
        if (banner.GachaType == type && offers) return &banner;
    }
    return nullptr;
}

const GachaMainData* GachaHelper::GetGachaMainData(const ActorData* hero) const {
    // A null hero becomes an empty group, which asks for a banner with no main block. The result
    // may be null, as for a hero whom no ordinary banner holds.
    return FirstOffering(eGachaType::Actor, ItemTable::ACTOR_INDEX,
                         hero ? std::optional(hero->Group) : std::nullopt);
}

const GachaMainData* GachaHelper::GetGachaMainData(const EquipData* weapon) const {
    return FirstOffering(eGachaType::Weapon, ItemTable::EQUIP_INDEX,
                         weapon ? std::optional(weapon->Group) : std::nullopt);
}

const ShopData* GachaHelper::ProductOf(const GachaMainData& banner) {
    return banner.GachaType == eGachaType::ActorSpecial
               ? Service<ShopTable>().FindByShopIndex(banner.GachaTypeValue1)
               : nullptr;
}

int32_t GachaHelper::TicketOf(const GachaMainData& banner) {
    // The 0 for a type without a kind is relied on by IsOffered, which turns such a banner down.
    const GachaKind* kind = GachaKind::Of(banner.GachaType);
    return kind ? kind->Ticket : 0;
}

std::vector<int32_t> GachaHelper::AllTickets() {
    std::vector<int32_t> tickets;
    for (const GachaKind& kind : GachaKind::WithTickets()) tickets.push_back(kind.Ticket);
    return tickets;
}

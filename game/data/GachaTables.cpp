/*
 * Links the type of a banner to its ticket and mission, and lists what a draw on it may bring.
 * Both the price of a ticket and the order in which tickets are shown rest on the one array of
 * kinds.
 */
#include "game/data/GachaTables.h"

#include <algorithm>

#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"

namespace {

constexpr int32_t NoTicket = 0;
// The first four entries must be those with tickets, as WithTickets cuts the array there. Ticket
// is a reference, so its number is read at the time of use.
const GachaKind Kinds[] = {
    {eGachaType::ActorPickup, ItemTable::SPECIALCHARACTERTICKET_INDEX,
     eAchievementMissionType::PickupCharacterGachaCount},
    {eGachaType::WeaponPickup, ItemTable::SPECIALWEAPONTICKET_INDEX,
     eAchievementMissionType::PickupEquipGachaCount},
    {eGachaType::Actor, ItemTable::NORMALCHARACTERTICKET_INDEX,
     eAchievementMissionType::NormalCharacterGachaCount},
    {eGachaType::Weapon, ItemTable::NORMALWEAPONTICKET_INDEX, eAchievementMissionType::NormalEquipGachaCount},
    {eGachaType::ActorSpecial, NoTicket, eAchievementMissionType::NormalCharacterGachaCount},
};

}  // namespace

const GachaKind* GachaKind::Of(eGachaType type) {
    const auto kind = std::ranges::find(Kinds, type, &GachaKind::Type);
    return kind == std::end(Kinds) ? nullptr : kind;
}

std::span<const GachaKind> GachaKind::WithTickets() { return std::span(Kinds).first<4>(); }

int32_t GachaMainTable::PriceOf(int32_t ticket) const {
    for (const GachaMainData& banner : *this)
        if (const GachaKind* kind = GachaKind::Of(banner.GachaType); kind && ticket && kind->Ticket == ticket)
            return banner.Cost;
    return 0;
}

std::vector<GachaPrize> PrizesOf(const GachaMainData& banner, const GachaBlockTable& blocks) {
    std::vector<GachaPrize> prizes;
    for (const int32_t index : banner.Blocks) {
        const GachaBlockData* block = blocks.Find(index);
        // Blocks without a row are passed over, so the chances may then add up to less.
        if (!block) continue;
        const bool isUp = (index == banner.BonusBlock && banner.MainBlock != 0) ||
                          std::ranges::count(banner.ChanceUpBlocks, index);
        // A block's chance of 0.03 with six items gives each 0.005. The prizes point into the
        // block table, which must outlive them.
        for (const ItemInfo& item : block->ItemInfos)
            prizes.push_back({&item, block->Chance / float(block->ItemInfos.size()), isUp});
    }
    return prizes;
}

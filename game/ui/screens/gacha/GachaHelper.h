#pragma once

#include "game/data/GachaTables.h"

class InAppPurchasingController;
class PlayerDataManager;
struct ActorData;
struct EquipData;
struct ShopData;

// What there is to know about banners. It keeps nothing, so every answer is that of the present moment.
class GachaHelper {
public:
    GachaHelper(GachaMainTable& banners, GachaBlockTable& blocks, PlayerDataManager& player,
                const InAppPurchasingController& store)
        : _banners(banners),
          _blocks(blocks),
          _player(player),
          _store(store) {}

    // Those that the screen offers now, in its order.
    std::vector<const GachaMainData*> Offered() const;
    bool IsOffered(const GachaMainData& banner) const;
    bool IsExistPickupActorGacha() const { return IsAnyRunning(eGachaType::ActorPickup); }
    bool IsExistPickupEquipGacha() const { return IsAnyRunning(eGachaType::WeaponPickup); }

    // The first of their kind that ads pay for.
    const GachaMainData* GetActorGachaMainData() const { return FirstWithAdDraws(eGachaType::Actor); }
    const GachaMainData* GetWeaponGachaMainData() const { return FirstWithAdDraws(eGachaType::Weapon); }

    // What a pickup banner features; nothing for any other.
    const ActorData* GetPickupActorData(const GachaMainData& banner) const;
    const EquipData* GetPickupEquipData(const GachaMainData& banner) const;
    // The first ordinary banner whose main block holds it; without one, the first that has no main block.
    const GachaMainData* GetGachaMainData(const ActorData* hero) const;
    const GachaMainData* GetGachaMainData(const EquipData* weapon) const;
    // The product that a special banner is bought with.
    static const ShopData* ProductOf(const GachaMainData& banner);
    // The special banner that is paid for and lacks only the player's choice of a hero; nothing when there is
    // none.
    const GachaMainData* AwaitingChoice() const;

    static int32_t TicketOf(const GachaMainData& banner);  // an item; 0 for a special banner
    static std::vector<int32_t> AllTickets();              // in the order of the screens

private:
    bool IsAnyRunning(eGachaType type) const;
    const GachaMainData* FirstWithAdDraws(eGachaType type) const;
    const GachaMainData* FirstOffering(eGachaType type, int32_t item, std::optional<int32_t> group) const;
    std::optional<int32_t> FeaturedGroup(const GachaMainData& banner, int32_t item) const;

    GachaMainTable& _banners;
    GachaBlockTable& _blocks;
    PlayerDataManager& _player;
    const InAppPurchasingController& _store;
};

bool IsPickup(const GachaMainData& banner);

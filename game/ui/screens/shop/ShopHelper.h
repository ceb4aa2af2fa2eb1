#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/base/Dates.h"
#include "engine/base/Reactive.h"

class MainServerHandler;
class PlayerDataManager;
class ShopTable;
enum class ePackageTrigger : int32_t;
struct ShopData;

// Decides which packages offer themselves, and knows the special ones that run out.
class ShopHelper {
public:
    ShopHelper(ShopTable& shop, PlayerDataManager& player, MainServerHandler& server)
        : _shop(shop),
          _player(player),
          _server(server) {}

    bool IsValidTrigger(const ShopData& row) const;
    // Tells the server of the packages of this kind that are due, which starts their time, and offers those that
    // have no place of their own. Ends with the reply, not with the popup. False when none is due, or the server
    // refuses. Heroes and gear go by the groups that are new.
    Task<bool> CheckShopPackageTrigger(ePackageTrigger trigger);
    Task<bool> CheckShopPackageTrigger(std::vector<const ShopData*> due);
    // Those that are due for heroes and gear that the player has just got, by their groups.
    std::vector<const ShopData*> GetValidDataCharacterOrEquip(std::span<const int32_t> heroes,
                                                              std::span<const int32_t> equips) const;

    // What can still be bought of them, the one that ends first in front.
    std::vector<const ShopData*> GetHaveSpecialPackages() const;
    // Seconds until the first one ends; nothing when there is none.
    std::optional<int64_t> GetMinValidSpecialPackageRemainTime() const;
    void ShowPackagePopup() { Offer(GetHaveSpecialPackages()); }
    void ShowStudentIDPackagePopup();

    // The popup of packages listens.
    ReactiveCommand<std::vector<const ShopData*>> WhenOffered;

private:
    void Offer(const std::vector<const ShopData*>& packages);
    DateTime EndOf(const ShopData* package) const;

    ShopTable& _shop;
    PlayerDataManager& _player;
    MainServerHandler& _server;
};

#pragma once

#include <functional>
#include <span>

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/screens/shop/packages/PackageCellInfo.h"

class CallUIEvent;
class ItemTable;
class MainServerHandler;
class PlayerDataManager;
class Purchases;
class ShopHelper;
class UIMessageBoxModel;

// What all screens with package cards share: the card of a row of the shop, and what its buttons do.
//
//     it.Cards = _packages.CardsOf(rows);
//     _packages.Sell(it, it.Cards, {});
class Packages {
public:
    Packages(PlayerDataManager& player, MainServerHandler& server, UIMessageBoxModel& boxes, Purchases& purchases,
             ShopHelper& shop, ItemTable& items)
        : _player(player),
          _server(server),
          _boxes(boxes),
          _purchases(purchases),
          _shop(shop),
          _items(items) {}

    PackageCellInfo CardOf(const ShopData& row) const;
    // Without those that are sold out for good.
    std::vector<PackageCellInfo> CardsOf(std::span<const ShopData* const> rows) const;
    // When the first of them ends; never when none does.
    DateTime NextEndOf(Rows<PackageCellInfo>& cards) const;

    struct Selling {
        // It was bought, or its daily reward was taken. Comes before the rewards, while the screen is open.
        std::function<void(const ShopData&)> WhenChanged = {};
        bool AsksAlways = false;  // see Buying
    };
    void Sell(CallUIEvent& it, Rows<PackageCellInfo>& cards, Selling how);

private:
    std::vector<PackageItemCellInfo> StudentBenefits() const;
    RewardInfos WithStudentBenefits(const RewardInfos& rewards) const;
    Task<> BuyAsync(CallUIEvent& it, const ShopData& row, Selling how);
    Task<> CelebrateAsync(RewardInfos rewards);
    Task<> ClaimDailyRewardAsync(CallUIEvent& it, const ShopData& row, Selling how);
    void Preview(const ShopData& row);

    PlayerDataManager& _player;
    MainServerHandler& _server;
    UIMessageBoxModel& _boxes;
    Purchases& _purchases;
    ShopHelper& _shop;
    ItemTable& _items;
    Scope _life;
};

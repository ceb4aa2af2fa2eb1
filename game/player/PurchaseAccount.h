#pragma once

#include "game/services/InAppPurchasingController.h"

class MainServerHandler;
class PlayerDataManager;

// Brings what the store sells into the player's account, by the request that belongs to it.
class PurchaseAccount : public IPurchaseAccount {
public:
    PurchaseAccount(MainServerHandler& server, PlayerDataManager& player) : _server(server), _player(player) {}

    Task<Answer> BuyAsync(const ShopData& row, IAPBuyItemExtraParam extra, Payment payment) override;
    bool IsActiveStudentIDPackage() const override;

private:
    MainServerHandler& _server;
    PlayerDataManager& _player;
};

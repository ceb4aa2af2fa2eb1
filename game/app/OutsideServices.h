#pragma once

#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/RemoteConfigController.h"

class MainServerHandler;
class PlayerDataManager;
class Services;

// What the outside services have to know of the game, from its server and the account.
class ServiceLinks : public IConfigServer, public IPurchaseAccount, public IReminderAccount {
public:
    ServiceLinks(MainServerHandler& server, PlayerDataManager& player) : _server(server), _player(player) {}

    void SetupDevAccount(bool isDeveloper) override;
    Task<std::optional<ConfigValues>> GetRemoteConfigAsync() override;

    Task<Answer> BuyAsync(const ShopData& row, IAPBuyItemExtraParam extra, Payment payment) override;
    bool IsActiveStudentIDPackage() const override;

    DateTime GetCurrentServerUTCTime() const override;
    std::optional<DateTime> IntensiveMajorEnd() const override;
    bool IsOnBoardingRunning() const override;

private:
    MainServerHandler& _server;
    PlayerDataManager& _player;
};

// Adds sign-in, configuration, store, ads, reminders and events, with the local providers behind them. A build for
// phones changes the providers here. The address is that of the game server.
void AddOutsideServices(Services& services, const std::string& server,
                        const RemoteConfigController::Settings& settings = {});

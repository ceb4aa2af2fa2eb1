#pragma once

#include "game/services/Providers.h"
#include "game/services/local/IServiceWindow.h"
#include "game/services/local/SecretFile.h"

class Device;

// A store that asks before it takes money that nobody has. What it sold stays with it until the game confirms.
class LocalStore : public IStore {
public:
    LocalStore(Device& device, IServiceWindow& window);

    Task<std::string> StartAsync(std::vector<const ShopData*> products) override;
    const std::vector<StoreProduct>& Products() const override { return _products; }
    Task<Order> BuyAsync(std::string productId) override;
    std::vector<StorePurchase> Unconfirmed() override;
    void Confirm(const StorePurchase& purchase) override;

private:
    struct Sales {
        std::map<std::string, std::string> Open;  // product and receipt
        FIELDS(Open)
    };
    SecretFile _file;
    Device& _device;
    IServiceWindow& _window;
    std::vector<StoreProduct> _products;
    std::map<std::string, std::string> _names;  // keys of the text table, by product
    Sales _sales;
};

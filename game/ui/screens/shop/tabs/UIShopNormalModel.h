#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/shop/packages/Packages.h"

class ShopTable;

// The shop's first two tabs: the student card, and below it shelves of goods for money or for ads.
class UIShopNormalModel final : public GameScreen<UIShopNormalModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIShopNormal", .From = eOrderFrom::Host, .Back = eBackKey::Pass, .Repeat = eRepeat::Forward};
    enum class eTab { Normal, Ad };

    struct Goods {
        const ShopData* Data = nullptr;  // what is bought
        ItemInfo Info;                   // what is shown
        std::string TextButton;
        bool IsSoldOut = false;
    };
    struct Shelf {
        std::string Name;  // a key of the text table
        Rows<Goods> ItemCellInfos;
    };
    struct Showing : CallUIEvent {
        explicit Showing(eTab tab) : Tab(tab) {}
        ReactiveProperty<eTab> Tab;
        Rows<PackageCellInfo> PackageCell;  // the student card
        std::array<Shelf, 3> Shelves;       // those that a tab doesn't need are empty
    };

    UIShopNormalModel(ScreenServices& services, ShopTable& shop, Packages& packages, Purchases& purchases)
        : GameScreen(services),
          _shop(shop),
          _packages(packages),
          _purchases(purchases) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void WhenForwarded(Showing& it, Showing& request) { it.Tab = request.Tab.Value(); }

private:
    std::vector<Goods> GoodsOf(int32_t group, eTab tab) const;
    Goods ForMoney(const ShopData& row) const;
    Goods ForAnAd(const ShopData& row) const;

    ShopTable& _shop;
    Packages& _packages;
    Purchases& _purchases;
};

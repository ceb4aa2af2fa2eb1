#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/shop/packages/Packages.h"

class Marks;

// Offers a few packages over whatever is open, one a page, or else the student card. It opens for whatever
// ShopHelper offers.
class UIShopPackagePopUpModel final : public GameScreen<UIShopPackagePopUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIShopPackagePopUp", .Dim = true};
    struct Showing : CallUIEvent {
        explicit Showing(std::vector<const ShopData*> offered) : Offered(std::move(offered)) {}
        std::vector<const ShopData*> Offered;
        Rows<PackageCellInfo> MainCellInfos, StudentCard;
    };

    UIShopPackagePopUpModel(ScreenServices& services, Packages& packages, Purchases& purchases, ShopHelper& shop,
                            Marks& marks);
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);

private:
    Packages& _packages;
    Purchases& _purchases;
    Marks& _marks;
    Scope _life;
};

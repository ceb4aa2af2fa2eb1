/*
 * Serves the shop's package tabs with one screen, told apart by the type in its Showing. Opening
 * only wires up the selling; the list is built by ShowAccount, which a forwarded request also runs
 * after it has changed the type and the top outfit.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/shop/packages/Packages.h"

class Marks;
class ShopTable;
// The underlying type is given so that the enum can be held by value here without its definition.
enum class ePackageType : int32_t;

// The shop's three tabs of packages: the usual ones, the player's special ones, and outfits.
class UIShopPackageModel final : public GameScreen<UIShopPackageModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIShopPackage", .From = eOrderFrom::Host, .Back = eBackKey::Pass, .Repeat = eRepeat::Forward};
    struct Showing : CallUIEvent {
        explicit Showing(ePackageType type, int32_t topOrderIndex = 0)
            : PackageType(type),
              TopOrderIndex(topOrderIndex) {}
        // This and TopOrderIndex stay writable because WhenForwarded replaces them.
        ePackageType PackageType;
        int32_t TopOrderIndex;  // the outfit whose package comes first
        Rows<PackageCellInfo> PackageCellInfos;
    };

    UIShopPackageModel(ScreenServices& services, ShopTable& shop, Packages& packages, Purchases& purchases,
                       Marks& marks)
        : GameScreen(services),
          _shop(shop),
          _packages(packages),
          _purchases(purchases),
          _marks(marks) {}

    void WhenOpenView(Showing& it) { _packages.Sell(it, it.PackageCellInfos, {}); }
    void ShowAccount(Showing& it);
    void WhenForwarded(Showing& it, Showing& request);

private:
    bool IsValidShopData(const ShopData& row) const;
    // The rows must point into the shop table itself, as their addresses settle ties.
    void Sort(std::vector<const ShopData*>& rows, const Showing& it) const;

    ShopTable& _shop;
    Packages& _packages;
    Purchases& _purchases;
    Marks& _marks;
};

/*
 * Opens a pop-up for the rows that ShopHelper offers and keeps it to those that can still be
 * bought. Offered is the source of it all: a purchase erases its row there, and ShowAccount drops
 * the ended ones and builds the cards anew from the rest.
 */
#include "game/ui/screens/shop/packages/UIShopPackagePopUpModel.h"

#include "game/data/ShopTables.h"
#include "game/player/Marks.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/screens/shop/ShopHelper.h"

UIShopPackagePopUpModel::UIShopPackagePopUpModel(ScreenServices& services, Packages& packages,
                                                 Purchases& purchases, ShopHelper& shop, Marks& marks)
    : GameScreen(services),
      _packages(packages),
      _purchases(purchases),
      _marks(marks) {
    // Bound to the model and not to a showing, so offers are heard while no pop-up is open.
    shop.WhenOffered.Subscribe([this](const auto& rows) { _ui.Open<UIShopPackagePopUpModel>(rows); }, _life);
}

void UIShopPackagePopUpModel::WhenOpenView(Showing& it) {
    // Rows are told apart by address, so Offered must hold the same pointers that the cards carry.
    const Packages::Selling how{.WhenChanged = [&it](const ShopData& row) { std::erase(it.Offered, &row); },
                                .AsksAlways = true};
    _packages.Sell(it, it.MainCellInfos, how);
    _packages.Sell(it, it.StudentCard, how);
    _marks.SetRedDotSpecialPackageVisit(false);
}

// It closes with the last of them.
void UIShopPackagePopUpModel::ShowAccount(Showing& it) {
    std::erase_if(it.Offered, [this](const ShopData* row) { return _purchases.HasEnded(*row); });
    if (it.Offered.empty()) return it.Close();
    std::vector<PackageCellInfo> pages, student;
    for (const ShopData* row : it.Offered)
        (row->PackageType == ePackageType::StudentID ? student : pages).push_back(_packages.CardOf(*row));
    // The student card waits behind the packages. With two packages and the student card on offer,
    // two pages show; the card remains in Offered and appears when both packages are gone.
    if (!pages.empty()) student.clear();
    it.MainCellInfos.Replace(std::move(pages));
    it.StudentCard.Replace(std::move(student));
    // Reads the new cards, so it must follow Replace. The end of the student card is not counted.
    it.ShowsUntil = _packages.NextEndOf(it.MainCellInfos);
}

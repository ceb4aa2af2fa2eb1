#include "game/ui/screens/shop/packages/UIShopPackagePopUpModel.h"

#include "game/data/ShopTables.h"
#include "game/player/Marks.h"
#include "game/ui/screens/shop/ShopHelper.h"

UIShopPackagePopUpModel::UIShopPackagePopUpModel(ScreenServices& services, Packages& packages, ShopHelper& shop,
                                                 Marks& marks)
    : GameScreen(services),
      _packages(packages),
      _marks(marks) {
    shop.WhenOffered.Subscribe([this](const auto& rows) { _ui.Open<UIShopPackagePopUpModel>(rows); }, _life);
}

void UIShopPackagePopUpModel::WhenOpenView(Showing& it) {
    const Packages::Selling how{.WhenChanged = [this, &it](const ShopData& row) { Withdraw(it, row); },
                                .AsksAlways = true};
    _packages.Sell(it, it.MainCellInfos, how);
    _packages.Sell(it, it.StudentCard, how);
    SetupPackage(it);
    _marks.SetRedDotSpecialPackageVisit(false);
}

void UIShopPackagePopUpModel::SetupPackage(Showing& it) {
    std::vector<PackageCellInfo> pages, student;
    for (const ShopData* row : it.Offered)
        (row->PackageType == ePackageType::StudentID ? student : pages).push_back(_packages.CardOf(*row));
    if (!pages.empty()) student.clear();
    it.MainCellInfos = std::move(pages);
    it.StudentCard = std::move(student);
}

void UIShopPackagePopUpModel::Withdraw(Showing& it, const ShopData& row) {
    std::erase(it.Offered, &row);
    if (it.Offered.empty())
        it.Close();
    else
        SetupPackage(it);
}

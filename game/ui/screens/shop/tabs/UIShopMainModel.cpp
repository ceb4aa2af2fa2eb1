#include "game/ui/screens/shop/tabs/UIShopMainModel.h"

#include "game/data/ShopTables.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/shop/tabs/UIShopNormalModel.h"
#include "game/ui/screens/shop/tabs/UIShopPackageModel.h"
#include "game/ui/screens/shop/tabs/UIShopTreasureModel.h"

namespace {

UIShopMainModel::eEventType ShopTabOf(eContentsType content) {
    using enum UIShopMainModel::eEventType;
    switch (content) {
    case eContentsType::ShopAd: return Tab_Ad;
    case eContentsType::ShopPackage: return Tab_Package;
    case eContentsType::ShopSpecial: return Tab_SpecialPackage;
    case eContentsType::ShopSkin: return Tab_Skin;
    case eContentsType::ShopTreasure: return Tab_Treasure;
    default: return Tab_Normal;
    }
}

}  // namespace

UIShopMainModel::Showing::Showing(ContentLink link)
    : Link(link),
      Tabs(*this, {{"UI_Shop_Tab_Normal", ChildOf<UIShopNormalModel>(UIShopNormalModel::eTab::Normal)},
                   {"UI_Shop_Tab_Ad", ChildOf<UIShopNormalModel>(UIShopNormalModel::eTab::Ad)},
                   {"UI_Shop_Tab_Package", ChildOf<UIShopPackageModel>(ePackageType::Normal)},
                   {"UI_Shop_Tab_Special", ChildOf<UIShopPackageModel>(ePackageType::Special)},
                   {"UI_Shop_Tab_Skin", ChildOf<UIShopPackageModel>(ePackageType::Skin, link.Place.value_or(0))},
                   {"UI_Shop_Tab_Treasure", ChildOf<UIShopTreasureModel>()}}) {}

UIShopMainModel::UIShopMainModel(UIController& ui, LobbyNavigation& navigation, ITutorial& tutorial)
    : ScreenModel(ui),
      _tutorial(tutorial) {
    navigation.OpenWith(
        Screen.Id, [&ui](ContentLink link) -> Task<bool> { co_return ui.Open<UIShopMainModel>(link) != nullptr; });
}

Task<> UIShopMainModel::WhenOpenView(Showing& it) {
    co_await FollowLinkAsync(it);
    co_await _tutorial.StartTutorial(eTutorialType::ShopNormalPackageFree);
}

void UIShopMainModel::WhenForwarded(Showing& it, Showing& request) {
    it.Link = request.Link;
    if (it.View) it.Life.Start(FollowLinkAsync(it));
}

Task<> UIShopMainModel::FollowLinkAsync(Showing& it) {
    const eEventType tab = ShopTabOf(it.Link.Content);
    const TabChild skins = ChildOf<UIShopPackageModel>(ePackageType::Skin, it.Link.Place.value_or(0));
    co_await it.Tabs.ChangeAsync(int(tab), tab == eEventType::Tab_Skin ? skins : TabChild());
}

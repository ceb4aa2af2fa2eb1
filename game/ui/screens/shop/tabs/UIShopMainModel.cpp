/*
 * Opens the shop on the tab that a content link asks for, and moves an open shop when another link
 * arrives. The constructor registers the opener with the lobby's navigation; opening and
 * forwarding then both lead to FollowLinkAsync, which works from the link kept in the Showing. The
 * outfit tab reads that same link while it is being opened, so the link must be stored before the
 * tab changes.
 */
#include "game/ui/screens/shop/tabs/UIShopMainModel.h"

#include "game/data/ShopTables.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/shop/tabs/UIShopNormalModel.h"
#include "game/ui/screens/shop/tabs/UIShopPackageModel.h"
#include "game/ui/screens/shop/tabs/UIShopTreasureModel.h"

namespace {

// Content that has no tab of its own lands on the normal tab.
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

// With the outfit of the present link at its top.
TabChild OutfitTab() {
    return {UIShopPackageModel::Screen.Id, [](CallUIEvent& host) {
                // Read when the tab opens, not when the row of tabs is built, so a later link
                // brings its own outfit. A link without a place gives 0.
                const int32_t outfit = static_cast<UIShopMainModel::Showing&>(host).Link.Place.value_or(0);
                return host.Model().UI().OpenChild<UIShopPackageModel>(host, ePackageType::Skin, outfit);
            }};
}

}  // namespace

// The entries must keep the order of eEventType, whose values serve as tab indices: Tab_Skin is
// fifth there and the outfit tab is fifth here.
UIShopMainModel::Showing::Showing(ContentLink link)
    : Link(link),
      Tabs(*this, {{"UI_Shop_Tab_Normal", ChildOf<UIShopNormalModel>(UIShopNormalModel::eTab::Normal)},
                   {"UI_Shop_Tab_Ad", ChildOf<UIShopNormalModel>(UIShopNormalModel::eTab::Ad)},
                   {"UI_Shop_Tab_Package", ChildOf<UIShopPackageModel>(ePackageType::Normal)},
                   {"UI_Shop_Tab_Special", ChildOf<UIShopPackageModel>(ePackageType::Special)},
                   {"UI_Shop_Tab_Skin", OutfitTab()},
                   {"UI_Shop_Tab_Treasure", ChildOf<UIShopTreasureModel>()}}) {}

UIShopMainModel::UIShopMainModel(UIController& ui, LobbyNavigation& navigation, ITutorial& tutorial)
    : ScreenModel(ui),
      _tutorial(tutorial) {
    // The lambda refers to the controller itself, not to a local, so it stays usable after the
    // constructor while the controller lives.
    navigation.OpenWith(
        Screen.Id, [&ui](ContentLink link) -> Task<bool> { co_return ui.Open<UIShopMainModel>(link) != nullptr; });
}

Task<> UIShopMainModel::WhenOpenView(Showing& it) {
    co_await FollowLinkAsync(it);
    co_await _tutorial.StartTutorial(eTutorialType::ShopNormalPackageFree);
}

void UIShopMainModel::WhenForwarded(Showing& it, Showing& request) {
    it.Link = request.Link;
    // Without a view the link is only stored, and WhenOpenView follows whichever link it finds
    // when it runs.
    if (it.View) it.Life.Start(FollowLinkAsync(it));
}

Task<> UIShopMainModel::FollowLinkAsync(Showing& it) {
    const eEventType tab = ShopTabOf(it.Link.Content);
    if (tab == eEventType::Tab_Skin && it.Tabs.CurrentTab == int(tab))
        it.Tabs.Reopen();  // for another outfit
    else
        co_await it.Tabs.ChangeAsync(int(tab));
}

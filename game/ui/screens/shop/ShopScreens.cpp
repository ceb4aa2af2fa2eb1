/*
 * Gathers what the shop brings to the game's set of screens: its view and cell types, its services
 * and models, and a list of samples that open its screens. ShopScreens returns these as three
 * functions, so nothing is set up until its caller runs them. The samples open models that
 * AddShopModels enters, and two helpers prepare rows or offers first, so that their screens have
 * something to show without a real purchase or trigger.
 */
#include "game/ui/screens/shop/ShopScreens.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/ServerRecords.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/shop/offers/UIBattleFailGuideView.h"
#include "game/ui/screens/shop/offers/UIIAPFirstBonusView.h"
#include "game/ui/screens/shop/offers/UIRollingOfferView.h"
#include "game/ui/screens/shop/packages/PackageCells.h"
#include "game/ui/screens/shop/packages/UIShopPackagePopUpView.h"
#include "game/ui/screens/shop/packages/UISkinPreviewView.h"
#include "game/ui/screens/shop/tabs/UIShopMainView.h"
#include "game/ui/screens/shop/tabs/UIShopNormalView.h"
#include "game/ui/screens/shop/tabs/UIShopPackageView.h"
#include "game/ui/screens/shop/tabs/UIShopTreasureView.h"

namespace {

void AddShopComponents() {
    // Each class is entered under a string equal to its own name, so renaming a class means
    // changing both. The table is static and therefore outlives the call, whatever
    // AddComponentKinds keeps of it.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIShopMainView>("UIShopMainView"),
        KindOf<UIShopNormalView>("UIShopNormalView"),
        KindOf<UIShopItemRowListSlotCell>("UIShopItemRowListSlotCell"),
        KindOf<UIShopNormalItemSlotCell>("UIShopNormalItemSlotCell"),
        KindOf<UIShopPackageView>("UIShopPackageView"),
        KindOf<UIShopTreasureView>("UIShopTreasureView"),
        KindOf<UIShopTreasureSlotCell>("UIShopTreasureSlotCell"),
        KindOf<UIShopPackageBaseSlotCell>("UIShopPackageBaseSlotCell"),
        KindOf<UIShopPackageItemSlotCell>("UIShopPackageItemSlotCell"),
        KindOf<UIShopStudentIDPackageSlotCell>("UIShopStudentIDPackageSlotCell"),
        KindOf<UIShopPackagePopUpView>("UIShopPackagePopUpView"),
        KindOf<UISkinPreviewView>("UISkinPreviewView"),
        KindOf<UIRollingOfferView>("UIRollingOfferView"),
        KindOf<UIRollingOfferBannerSlotCell>("UIRollingOfferBannerSlotCell"),
        KindOf<UIRollingOfferItemSlotCell>("UIRollingOfferItemSlotCell"),
        KindOf<UIIAPFirstBonusView>("UIIAPFirstBonusView"),
        KindOf<UIBattleFailGuideView>("UIBattleFailGuideView"),
    };
    AddComponentKinds(kinds);
}

void AddShopModels(Services& services) {
    // The two helpers take references to a table, the player data and the server handler in their
    // constructors, so the container has to be able to supply those.
    services.Add<ShopHelper>();
    services.Add<RollingOfferHelper>();
    services.Add<Packages>();
    services.Add<UIShopMainModel>();
    services.Add<UIShopNormalModel>();
    services.Add<UIShopPackageModel>();
    services.Add<UIShopTreasureModel>();
    services.Add<UIShopPackagePopUpModel>();
    services.Add<UISkinPreviewModel>();
    services.Add<UIRollingOfferModel>();
    services.Add<UIIAPFirstBonusModel>();
    services.Add<UIBattleFailGuideModel>();
}

void OpenSamplePackages(UIController& ui, ePackageType type) {
    std::vector<const ShopData*> rows = Service<ShopTable>().GetValues();
    // Rows are picked by type alone. Triggers, earlier purchases and expiry aren't asked about, so
    // the sample shows packages that this player might not be offered.
    std::erase_if(rows, [type](const ShopData* row) { return row->PackageType != type; });
    ui.Open<UIShopPackagePopUpModel>(rows);
}

void OpenSampleOffers(UIController& ui) {
    auto& player = Service<PlayerDataManager>();
    // The end of a rolling offer is kept in Korean time, so five hours are added to the Korean
    // clock and not to UTC.
    const auto end = double((player.GetCurrentServerKrTime() + 5 * OneHour).Milliseconds);
    // One record is written for each row of the table, due or not, with one step taken, so that
    // the screen has both a finished step and an open one.
    for (const RollingOfferData& row : Service<RollingOfferTable>())
        player.Shop->SetupRollingOfferInfos({{row.Index, {.EndTime = end, .Geted = 1}}});
    ui.Open<UIRollingOfferModel>();
}

std::vector<ScreenSample> ShopSamples(UIController& ui) {
    // The returned function runs after this one has ended, so it holds its own copy of the
    // content. The controller is held by reference and has to outlive the samples.
    const auto tab = [&ui](eContentsType content) {
        return [&ui, content] { ui.Open<UIShopMainModel>(ContentLink{content, std::nullopt}); };
    };
    // This row is looked up while the list is built, unlike those of the package samples, so the
    // table must be loaded and hold at least one skin by then. The sample keeps just the pointer.
    const ActorSkinData* skin = &*Service<ActorSkinTable>().begin();
    return {
        {"Shop", "Tabs", [&ui] { ui.Open<UIShopMainModel>(); }, true},
        {"Shop", "Goods", tab(eContentsType::ShopNormal), true},
        {"Shop", "Ads", tab(eContentsType::ShopAd), true},
        {"Shop", "Packages", tab(eContentsType::ShopPackage), true},
        {"Shop", "Special", tab(eContentsType::ShopSpecial), true},
        {"Shop", "Treasure", tab(eContentsType::ShopTreasure), true},
        {"Shop", "Offered", [&ui] { OpenSamplePackages(ui, ePackageType::Special); }},
        {"Shop", "Student", [&ui] { OpenSamplePackages(ui, ePackageType::StudentID); }},
        {"Shop", "Outfit", [&ui, skin] { ui.Open<UISkinPreviewModel>(skin); }},
        {"Shop", "Steps", [&ui] { OpenSampleOffers(ui); }},
        {"Shop", "FirstBuy", [&ui] { ui.Open<UIIAPFirstBonusModel>(); }},
        {"Shop", "Defeat", [&ui] { ui.Open<UIBattleFailGuideModel>(); }},
    };
}

}  // namespace

ScreenFamily ShopScreens() {
    return {.AddComponents = AddShopComponents, .AddModels = AddShopModels, .Samples = ShopSamples};
}

/*
 * Draws the offers and the countdowns of their two groups. Rows and reset times reach it through
 * bindings that end with the showing, so a rebuild by the model shows up without a call to the
 * view.
 */
#include "game/ui/screens/shop/tabs/UIShopTreasureView.h"

#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ShopTables.h"

void UIShopTreasureSlotCell::Show(UIShopTreasureModel::Offer& offer) {
    const ShopTreasureData& row = *offer.Data;
    const Thing thing(row.ItemInfo);
    ShowIconOf(thing, *ImageItem);
    PortraitRim->SetActive(thing.As<ActorData>());  // a portrait is cut off at its edges
    TextName->Set(ExplainGetter::GetName(row.ItemInfo));
    TextCount->Set("x" + TransformNumber(row.ItemInfo.Count));
    RemainCountRoot->SetActive(offer.Remain.has_value());
    // With 3 of 5 left this reads 3/5. When Remain is empty the text still gets a value, but its
    // root is hidden.
    TextRemainCount->Set(Format("{0}/{1}", offer.Remain.value_or(0), row.LimitCount));
    SoldOut->SetActive(offer.IsSoldOut());
    // A sold-out offer without a reset keeps its button on, and BuyAsync ignores the tap.
    ButtonBuy->Off = offer.IsSoldOut() && row.ResetTiming != eShopResetTiming::None;
    ReqItemSlotCellBuy->SetupPrice(Thing(row.ReqItemInfo), offer.Held, row.ReqItemInfo.Count);
}

void UIShopTreasureView::Initialize(UIShopTreasureModel::Showing& it) {
    // The subscription keeps the countdown's address, so it must be given an object of the view
    // and not a local.
    const auto show = [&it](UIShopTreasureModel::GroupCellInfo& group, SceneObject& root, UICountdown& countdown) {
        ShowRows(group.Offers, root, it.Life);
        group.Reset.Subscribe([&countdown](DateTime reset) { countdown.Setup(reset); }, it.Life);
    };
    ShowRows(it.CurrencyCellInfos, *ItemContainer, it.Life);
    show(it.GoldGroupInfo, *GoldRoot, *GoldExireTimeRoot);
    show(it.SilverGroupInfo, *SilverRoot, *SilverExireTimeRoot);
}

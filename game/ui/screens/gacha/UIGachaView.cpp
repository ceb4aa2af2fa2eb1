/*
 * Draws the gacha screen from its Showing. Initialize ties each part to the data it depends on:
 * the lists to their rows, the title and draw buttons to the banner, and the costs and bonus texts
 * to CurrentInfo. A change of banner also loads that banner's own sub view, which arrives later
 * than the rest because it is awaited.
 */
#include "game/ui/screens/gacha/UIGachaView.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/gacha/UIGachaSubView.h"

void UIGachaTabSlotCell::Show(UIGachaModel::TabCellInfo& tab) {
    ImageTab->ShowIcon("GatchaBannerAtlas", tab.Data->BannerSprite);
    State->Setup(tab.IsSelect);
    RedDot->SetActive(tab.IsRedDot);
    PickUp->SetActive(IsPickup(*tab.Data));
    ActorSpecial->SetActive(tab.Data->GachaType == eGachaType::ActorSpecial);

    // Shows hours and minutes and drops the seconds: 5025 seconds read "01:23", and anything under
    // a minute reads "00:00". At zero or below the text is blank.
    const auto count = [this](int64_t seconds) {
        TextActorSpecialTimer->Set(seconds > 0 ? Format("{0:00}:{1:00}", seconds / 3600, seconds / 60 % 60) : "");
    };
    // Wipes the time of a tab drawn here earlier, since a tab without Expires starts no countdown
    // that would replace it.
    count(0);
    if (tab.Expires) Countdown(Service<PlayerDataManager>(), *tab.Expires, count, Shown());
}

void UIGachaBonusRewardSlotCell::Show(UIGachaModel::BonusRewardCellInfo& cell) {
    TextCount->Set(std::to_string(cell.Info->GachaCount));
    RewardSlotCell->Setup(cell.Info, cell.Claim);
}

void UIGachaView::Initialize(UIGachaModel::Showing& it) {
    ShowRows(it.CurrencyCellInfos, *ItemContainer, it.Life);
    it.TabCellInfos.Subscribe([this, &it](eRows) { CentreTabs(it.TabCellInfos.size()); }, it.Life);
    ShowRows(it.TabCellInfos, *ScrollView, it.Life);
    ShowRows(it.BonusRewardCellInfos, *BonusRewardContainer, it.Life);
    it.Banner.Subscribe([this, &it](const GachaMainData*) { ShowBanner(it); }, it.Life);
    it.CurrentInfo.Subscribe([this](const UIGachaModel::CellInfo& info) { ShowInfo(info); }, it.Life);
}

// More than there is room for scroll.
void UIGachaView::CentreTabs(size_t count) {
    UIRect& list = ScrollView->Rectangle();
    const float room = list.Object().Parent()->Get<UIRect>()->LaidOutSize().X;
    // With cells of 100 and a spacing of 10, three tabs take 3 * 110 + 20 = 350. The list gets
    // that width if the parent has it, or else the parent's whole width.
    list.Size.X =
        std::min(room, float(count) * (ScrollView->CellSize + ScrollView->Spacing) + 2 * ScrollView->Spacing);
}

void UIGachaView::ShowBanner(UIGachaModel::Showing& it) {
    const GachaMainData* banner = it.Banner;
    const bool isSpecial = banner && banner->GachaType == eGachaType::ActorSpecial;
    // With no banner, all three draw buttons are hidden. An ActorSpecial banner swaps the single
    // and tenfold draws for its one button.
    ButtonGacha1->SetActive(banner && !isSpecial);
    ButtonGacha10->SetActive(banner && !isSpecial);
    ButtonSpecialActor->Object().SetActive(isSpecial);
    SubViewRoot->Clear();  // each banner has a copy of its own, and none may stand under another one's title
    if (!banner) return;

    TextTitle->Set(TextTable::Get("UI_Gacha_Title_" + EnumName(banner->GachaType)));
    // The end date is passed on only for a banner that also has a StartTime.
    RectTExpireTimeRoot->Setup(GetDateFromyyyyMMdd(banner->StartTime.empty() ? "" : banner->EndTime),
                               eDeadline::GameClock);
    it.Life.Start(ShowSubViewAsync(it));
}

Task<> UIGachaView::ShowSubViewAsync(UIGachaModel::Showing& it) {
    // ShowBanner starts this only with a banner chosen, so the pointer is not null. The row is
    // taken before the wait, so the lines after it still speak of the banner that was loaded if
    // another is chosen meanwhile.
    const GachaMainData& banner = *it.Banner.Value();
    // A sub view that was not shown ends the task here, so its banner is not marked as seen.
    if (!co_await SubViewRoot->ShowAsync(banner.Address, it.Life)) co_return;
    if (auto* subView = SubViewRoot->Figure()->Get<UIGachaSubView>())
        subView->Setup(it, Service<UIGachaModel>().MarkSeen(banner));
}

void UIGachaView::ShowInfo(const UIGachaModel::CellInfo& info) {
    TextBonus->Set(info.BonusText);
    BonusRewardRoot->SetActive(!info.BonusRewardText.empty());
    TextBonusRewardCount->Set(info.BonusRewardText);
    ButtonAdGacha->SetActive(!info.AdText.empty());
    TextButtonAdGacha->Set(info.AdText);
    // A missing Cost both disables the button and puts a dash where the price would be.
    ButtonSpecialActor->Off = !info.Cost;
    TextSpecialActor->Set(info.Cost.value_or("-"));
    if (const ItemData* ticket = Service<ItemTable>().Find(info.TicketItemIndex)) {
        ReqItemSlotCellGacha1->SetupPrice(ticket, info.CurrentTicketCount, 1);
        ReqItemSlotCellGacha10->SetupPrice(ticket, info.CurrentTicketCount, 10);
    }
}

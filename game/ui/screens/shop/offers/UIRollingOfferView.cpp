/*
 * Draws the rolling offers: a strip of banners, the details of the selected one and the list of
 * its steps. Initialize binds the strip and starts OpenAsync, which first presents a new offer, if
 * there is one, and only then binds the steps. After that the model's rows drive the view: a
 * change of the banners runs ShowCurrent, and new steps make their cells grow in.
 */
#include "game/ui/screens/shop/offers/UIRollingOfferView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "game/core/SoundController.h"
#include "game/data/ShopTables.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/shop/packages/PackageCells.h"

namespace {
constexpr std::string_view BannerAtlas = "RollingOfferBannerAtlas";
}  // namespace

void UIRollingOfferBannerSlotCell::Show(UIRollingOfferModel::Banner& banner) {
    const bool hasPicture = banner.Data && !banner.Data->BannerImage.empty();
    // The strip takes the image name with an "S" added, the big picture in ShowCurrent takes it
    // bare: "A" here means the icons "AS" and "A". The letter is added only to a name that is
    // there, so an empty place does not ask for an icon "S".
    ImageBanner->ShowIcon(BannerAtlas, hasPicture ? banner.Data->BannerImage + "S" : "");
    Empty->SetActive(!banner.Data);
    Select->SetActive(banner.IsSelect);
    RedDot->SetActive(banner.IsRedDot);
}

void UIRollingOfferItemSlotCell::Show(UIRollingOfferModel::Step& step) {
    using enum UIRollingOfferModel::eStepKind;
    using enum UIRollingOfferModel::eStepState;
    const bool isTaken = step.State == Taken;
    ShowPackageItems(step.Rewards, *ContainerSub, isTaken);
    // PlayShow starts the body at zero, so a cell that is shown again without growing must be put
    // back to full size here.
    Body->SetLocalScale({1, 1, 1});
    Bg1->SetActive(!isTaken && step.Kind != Paid);
    Bg1_1->SetActive(!isTaken && step.Kind == Paid);
    Bg2->SetActive(isTaken);
    SoldOutRoot->SetActive(isTaken);
    Current->SetActive(step.State == Available);
    RedDot->SetActive(step.State == Available && step.Kind != Paid);
    LockRoot->SetActive(step.State == Locked);
    ButtonAdBuyRoot->SetActive(!isTaken && step.Kind == Ad);
    // A free step shares this button with the paid ones; only an ad has its own. A locked step
    // keeps its button, a taken one has neither.
    ButtonBuyRoot->SetActive(!isTaken && step.Kind != Ad);
    TextBuyName->Set(step.ButtonBuyName);
    EfficiencyRoot->SetActive(!step.TextEfficiency.empty());
    TextEfficiency->Set(step.TextEfficiency);
    // The arrow joins a step to the one before it, so step 1 has none.
    ContainerArrow->SetActive(step.Number > 1);
}

void UIRollingOfferItemSlotCell::PlayShow() {
    Body->SetLocalScale({0, 0, 1});
    // Each cell starts 0.1 s after the one before: cell 0 at once, cell 3 after 0.3 s, full size
    // at 0.5 s.
    TweenTo(ScaleOf(*Body), Vec3{1, 1, 1}, 0.2f).After(float(Index()) * 0.1f).Play(Clock::Real, Shown());
}

void UIRollingOfferView::Initialize(UIRollingOfferModel::Showing& it) {
    ShowRows(it.BannerCellInfos, *ScrollViewBanner, it.Life, {.Step = 0});
    it.BannerCellInfos.Subscribe([this, &it](eRows) { ShowCurrent(it.BannerCellInfos); }, it.Life);
    it.Life.Start(OpenAsync(it));
}

Task<> UIRollingOfferView::OpenAsync(UIRollingOfferModel::Showing& it) {
    if (it.ShowInfo) co_await PresentAsync(it);
    ShowRows(it.RollingCellInfos, *ScrollViewItem, *EmptyObject, it.Life, {.Step = 0});
    const auto grow = [this](eRows what) {
        // Other changes, such as a step that was just taken, must not make the whole list grow
        // again.
        if (what != eRows::New) return;
        for (auto* cell : ScrollViewItem->Cells<UIRollingOfferItemSlotCell>())
            if (cell->Object().ActiveSelf()) cell->PlayShow();
    };
    it.RollingCellInfos.Subscribe(grow, it.Life);
}

Task<> UIRollingOfferView::PresentAsync(UIRollingOfferModel::Showing& it) {
    // Held to the end of the coroutine, so the screen stays busy through all the waits below.
    const Guard busy = it.Busy("Show");
    ImageShowBanner->ShowIcon(BannerAtlas, it.ShowInfo->BannerImage);
    TextShowName->SetKey(it.ShowInfo->Name);
    Panel->SetActive(false);
    co_await Service<UITransitionModel>().LiftedAsync(it.Life);
    ShowRoot->SetActive(true);
    SFX::Play(SFX::Gacha2);
    co_await Play("Show", it.Life);
    co_await Delay(0.1, Clock::Real, it.Life);
    ShowRoot->SetActive(false);
    Panel->SetActive(true);
}

void UIRollingOfferView::ShowCurrent(Rows<UIRollingOfferModel::Banner>& banners) {
    const UIRollingOfferModel::Banner* banner = banners.Selected();
    Panel->SetActive(banner != nullptr);
    if (!banner) return;
    const auto place = int(banners.IndexOf(*banner));
    // Scrolls only when another offer is selected, so a refresh of the same one leaves the strip
    // where the player put it. _current starts as null, which makes the first selection scroll
    // too.
    if (std::exchange(_current, banner->Data) != banner->Data) ScrollViewBanner->JumpTo(place, eEdge::Middle);
    // Empty places have null Data and are not counted: three offers and two empty places make
    // three pages. The selected banner itself must have Data, as the lines below read it
    // unchecked.
    ScrollViewBannerPage->Setup(int(std::ranges::count_if(banners, &UIRollingOfferModel::Banner::Data)), place);
    ImageCurrentBanner->ShowIcon(BannerAtlas, banner->Data->BannerImage);
    TextName->SetKey(banner->Data->Name);
    ExpireTimeRoot->Setup(banner->End.value_or(DateTime::Largest()), eDeadline::GameClock);
    Unlimited->SetActive(!banner->End);
}

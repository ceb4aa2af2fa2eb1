/*
 * Runs the two tracks of a pass for the screen that owns it. Setup must come first, because offers
 * and purchases use the opening it stores. Show then takes the pass, derives its claims, figure
 * and price, and publishes them through RewardMainInfos and RewardCellInfos, which UIPassPanel
 * listens to. Offer builds the sales list from that same state.
 */
#include "game/ui/screens/passes/PassTracks.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/passes/UIPassItemListModel.h"

bool Pass::HasReward() const {
    for (size_t i = 0; i < Rows.size(); i++)
        if (Rows[i].IsReached && Claims.IsLeft(int32_t(i))) return true;
    return false;
}

// The track that is further behind decides: of 30 rows with 30 and 12 taken, the smaller count is
// 12, so the pass isn't complete. A pass without rows counts as complete.
bool Pass::IsComplete() const { return std::min(Claims.Taken1(), Claims.Taken2()) >= std::ssize(Rows); }

void PassTracks::Setup(CallUIEvent& it, std::function<Task<bool>()> claim) {
    _it = &it;
    RewardCellInfos.WhenPressed = [&it, claim](const PassRow& row, std::string_view button) {
        if (row.PressClaims(button)) it.Life.Start(claim());
    };
}

void PassTracks::Show(Pass pass, eRows what) {
    _pass = std::move(pass);
    SetClaims(_pass.Rows, _pass.Claims);
    // Capped at the number of rows so that the index below stays in range. With 5 taken the figure
    // goes to row 4 and the head gets none; with 0 taken it stands in the head.
    const int32_t taken = std::min(_pass.Claims.Taken1(), int32_t(_pass.Rows.size()));
    if (taken > 0) _pass.Rows[size_t(taken - 1)].Figure = _pass.FigureAddress;
    const Purchases& purchases = Service<Purchases>();
    RewardMainInfos = Head{!_pass.Claims.IsOpen2(), purchases.PriceText(_pass.Product),
                           purchases.ValueText(_pass.Product), taken == 0 ? _pass.FigureAddress : ""};
    // A new pass is set with the focus of its free track, while the same pass has its rows
    // replaced.
    if (what == eRows::New)
        RewardCellInfos.Set(_pass.Rows, PassTrack::Free(_pass.Claims).Focus());
    else
        RewardCellInfos.Replace(_pass.Rows);
}

void PassTracks::Offer() {
    const Head& head = RewardMainInfos;
    // Nothing is offered when the paid track is already open or the product has no price text.
    if (!head.IsPass2Lock || !head.Pass2Cost) return;
    std::vector<ItemInfo> paid;
    for (const PassRow& row : _pass.Rows)
        if (row.Reward2) paid.push_back(*row.Reward2);
    const auto list = Service<UIController>().OpenChild<UIPassItemListModel>(
        *_it, PassOffer{.Title = _pass.OfferTitle,
                        .Cost = *head.Pass2Cost,
                        .ItemInfos = std::move(paid),
                        .OnBuyPass = [this] { _it->Life.Start(BuyAsync()); }});
    // What was paid for earlier may arrive while the player reads.
    const auto isBought = [product = _pass.Product] { return Service<Purchases>().IsSoldOut(*product); };
    // The product is captured by itself, as a later Show may replace _pass while the list is still
    // open.
    list->Life.Start(CloseWhenAsync(*list, isBought));
}

// While a tutorial plays nothing is saved, so the offer can still come at a later visit.
void PassTracks::OfferOnce(const LocalSetting& visited) {
    auto& settings = Service<LocalSettingsController>();
    if (!RewardMainInfos->IsPass2Lock || settings.GetValue(visited, false) || Service<ITutorial>().IsPlaying())
        return;
    settings.Save(visited, true);
    Offer();
}

Task<> PassTracks::BuyAsync() {
    const Buying how{.SuccessText = _pass.SuccessText};
    // A purchase that wasn't tried leaves the list open to choose again; every other result closes
    // it.
    if (co_await Service<Purchases>().BuyAsync(*_it, _pass.Product, how) != eBought::NotTried)
        Service<UIController>().Close("UIPassItemList");
}

void UIPassPanel::Setup(PassTracks& tracks, Scope& scope) {
    tracks.RewardMainInfos.Subscribe([this, &scope](const PassTracks::Head& head) { Show(head, scope); }, scope);
    ShowRows(tracks.RewardCellInfos, *ScrollView2, scope);
}

void UIPassPanel::Show(const PassTracks::Head& head, Scope& scope) {
    Item2Lock->SetActive(head.IsPass2Lock);
    Item2Buy->Object().SetActive(head.IsPass2Lock);
    // Without a price the button is off and shows "-" in place of the cost.
    Item2Buy->Off = !head.Pass2Cost;
    Item2BuyCost->Set(head.Pass2Cost.value_or("-"));
    DiscountObject->SetActive(!head.TextEfficiency.empty());
    TextDiscount->Set(head.TextEfficiency);
    HeaderFigure->Show(head.FigureAddress, scope);
}

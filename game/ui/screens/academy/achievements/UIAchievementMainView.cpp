/*
 * Connects the state of the missions screen to its widgets. Initialize subscribes to the
 * properties and rows once, and later changes reach the widgets through those subscriptions, which
 * are bound to the scope of the showing. The two Show methods draw a single row each, while the
 * track's bar and its reward popup have handlers of their own.
 */
#include "game/ui/screens/academy/achievements/UIAchievementMainView.h"

#include "engine/base/Text.h"
#include "game/data/ProgressTables.h"

namespace {

// Both anchors get the same X, so a place of 0.5 pins the rect to the middle of its parent without
// stretching it.
void PutOnTrack(UIRect& rect, float place) {
    rect.Anchor.Min.X = place;
    rect.Anchor.Max.X = place;
}

}  // namespace

void UIAchievementSlotCell::Show(MissionRow& row) {
    State->Setup(StateOf(row.Claim()));
    TextDesc->Set(row.Explain);
    // A mission without a reward reads "+0pt".
    TextPoint->Set(Format("+{0}pt", row.Reward ? row.Reward->Count : 0));
    TextProgress->Set(row.ProgressText());
    // The button goes away as soon as the points wait or are taken, even where CanGo still holds.
    ButtonGoto->SetActive(row.CanGo && row.Claim() == eClaim::Open);
}

void UIAchievementRewardSlotCell::Show(UIAchievementMainModel::RewardCellInfo& row) {
    PutOnTrack(*Get<UIRect>(), row.Place);
    RectTNormal->SetActive(row.Claim == eClaim::Open);
    RectTGetable->SetActive(row.Claim == eClaim::Getable);
    RectTGeted->SetActive(row.Claim == eClaim::Geted);
    TextScore->Set(Format("{0}pt", row.Data->GoalValue));
}

void UIAchievementMainView::Initialize(UIAchievementMainModel::Showing& it) {
    using eTab = UIAchievementMainModel::eEventType;
    ShowRows(it.TabCellInfos, *TabSlotCells, it.Life);
    it.CurrentTab.Subscribe(
        [this](eTab tab) {
            NormalRoot->SetActive(tab != eTab::Tab_Accumulate);
            AccumulateRoot->SetActive(tab == eTab::Tab_Accumulate);
            // Only the weekly tab has an icon of its own; the other two get the daily one.
            ImagePoint->ShowIcon("ItemIconAtlas",
                                 tab == eTab::Tab_Weekly ? "AchievementWeeklyPoint" : "AchievementDailyPoint");
        },
        it.Life);
    ShowRows(it.AchievementCellInfos, *AchievementContainer, it.Life);
    ShowTrack(it);

    ShowRows(it.AccCellInfos, *ScrollView, it.Life);
    it.AccButtonEnable.Subscribe([this](bool isOn) { ButtonGetAll->Off = !isOn; }, it.Life);
}

void UIAchievementMainView::ShowTrack(UIAchievementMainModel::Showing& it) {
    ShowRows(it.RewardCellInfos, *RewardSlotCells, it.Life);
    it.ProgressPercent.Subscribe(
        [this, &it](float share) {
            constexpr float seconds = 0.3f;
            const auto fill = [this](float value) { ImageProgressFront->Fill = value; };
            // The tween starts from the fill on screen, not from the last target: a new share that
            // arrives at 0.4 on the way to 0.6 goes on from 0.4. A share above 1 fills the bar and
            // no more.
            TweenValue(ImageProgressFront->Fill, std::clamp(share, 0.f, 1.f), seconds, fill)
                .Play(Clock::Real, _fills.Renew(it.Life));
        },
        it.Life);
    it.PopupItemInfo.Subscribe(
        [this, &it](std::optional<size_t> node) {
            RectTPopupItemContainer->Object().SetActive(node.has_value());
            // The node is an index into the rows of the track, so it must be below their present
            // count.
            if (node) ShowPreview(it.RewardCellInfos[*node]);
        },
        it.Life);
}

void UIAchievementMainView::ShowPreview(const UIAchievementMainModel::RewardCellInfo& node) {
    constexpr size_t most = 2;
    PutOnTrack(*RectTPopupItemContainer, node.Place);
    BindCells<UIItemSlotCell>(node.Data->RewardInfos | std::views::take(most), *PopupItemSlotCells,
                              [](UIItemSlotCell& cell, const ItemInfo& reward) { cell.Setup(reward); });
}

/*
 * Lets the rewards appear in turn. Show fills a cell while it is still invisible and starts
 * AppearAsync, which waits for the row's time and then calls Burst for the picture, sound and
 * effects. A converted reward gets a second Burst with what it became. The hint follows
 * IsRevealed, which the model sets.
 */
#include "game/ui/framework/popups/UICommonRewardView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "game/core/SoundController.h"
#include "game/data/ItemTable.h"

namespace {

bool IsEventMaterial(const IRewardInfo& reward) {
    const auto* item = dynamic_cast<const ItemInfo*>(&reward);
    return item && (item->DataIndex == ItemTable::EVENTDAVUDUMATERIAL_INDEX ||
                    item->DataIndex == ItemTable::EVENTSEIRMATERIAL_INDEX);
}

}  // namespace

void UICommonRewardView::Initialize(UICommonRewardModel::Showing& it) {
    const bool quest = it.Reason == UICommonRewardModel::eReason::Quest;
    Quest->SetActive(quest);
    Normal->SetActive(!quest);
    it.IsRevealed.Subscribe([this](bool revealed) { Hint->SetActive(revealed); }, it.Life);
    ShowRows(it.Rewards, *Container, it.Life);
}

void UICommonRewardSlotCell::Show(UICommonRewardModel::RewardRow& row) {
    Root->Alpha = 0;
    ItemSlotCell->Setup(*row.Info);  // its pictures come before its turn
    if (RectTEventRoot) RectTEventRoot->SetActive(IsEventMaterial(*row.Info));
    // The shared pointer goes along, so the reward stays alive while the coroutine waits.
    Shown().Start(AppearAsync(row.Info, row.At, Shown()));
}

Task<> UICommonRewardSlotCell::AppearAsync(std::shared_ptr<IRewardInfo> reward, double after, Scope& scope) {
    if (after > 0) co_await Delay(after, Clock::Real, scope);
    Burst(*reward, scope);
    // A converted reward that is third in line appears at 0.2 seconds and changes at 0.9.
    const auto* converted = dynamic_cast<const ItemInfoConvert*>(reward.get());
    if (!converted) co_return;
    co_await Delay(UICommonRewardModel::ConvertAfter, Clock::Real, scope);
    Burst(converted->ConvertInfo, scope);
}

void UICommonRewardSlotCell::Burst(const IRewardInfo& reward, Scope& scope) {
    ItemSlotCell->Setup(reward);
    Root->Alpha = 1;
    Fx->Play();
    SFX::Play(SFX::CommonReward);
    ImageAdditive->Tint.A = 1;
    SceneObject& root = Root->Object();
    // Back to full size, so the shake doesn't build on a scale that an earlier one left behind.
    root.SetLocalScale({1, 1, 1});
    // The flash fades between 0.2 and 0.4, so it is over before a conversion bursts at 0.7.
    Sequence()
        .Append(Shake(ScaleOf(root), Strength, 0.3f).Ease(eEase::InBounce))
        .Insert(0.2f, TweenTo(AlphaOf(*ImageAdditive), 0, 0.2f).Ease(eEase::OutBounce))
        .Play(Clock::Real, scope);
}

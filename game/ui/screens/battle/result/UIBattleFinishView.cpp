/*
 * Draws the end of a battle in two stages. Initialize fills the header, the shares and the
 * missions, and binds the reward rows, while ShowRewards follows the model's flag and swaps the
 * missions for the rewards and the buttons. A story leaves the damage shares out.
 */
#include "game/ui/screens/battle/result/UIBattleFinishView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"

namespace {

void Pop(SceneObject& object, Scope& scope) {
    Shake(ScaleOf(object), 0.5f, 0.3f).Ease(eEase::InBounce).Play(Clock::Real, scope);
}

}  // namespace

void UIBattleFinishView::Initialize(Finish& it) {
    ShowHeader(it);
    DamageShares->Object().SetActive(!it.Result.Story);
    if (!it.Result.Story) DamageShares->Setup(it.Shares, it.Life);
    BindCells<UIRect>(it.Result.Missions, *RectTMissionContainer,
                      [](UIRect& cell, const std::string& name) { cell.Object().GetBelow<UIText>()->Set(name); });
    ShowRows(it.Rewards, *RectTRewardContainer, it.Life);
    it.IsShowRewards.Subscribe([this, &it](bool isShown) { ShowRewards(it, isShown); }, it.Life);
}

void UIBattleFinishView::ShowHeader(Finish& it) {
    const BattleResult& result = it.Result;
    // Just one of the three is active: a finished battle shows the end even if it was also won.
    Group1End->SetActive(result.IsBattleFinish);
    Group1Victory->SetActive(!result.IsBattleFinish && result.IsBattleResult);
    Group1Fail->SetActive(!result.IsBattleFinish && !result.IsBattleResult);
    // The backgrounds copy the state of their groups, so the groups must be set first.
    Group1EndBg->SetActive(Group1End->ActiveSelf());
    Group1VictoryBg->SetActive(Group1Victory->ActiveSelf());
    Group1FailBg->SetActive(Group1Fail->ActiveSelf());
    TextMent->Set(it.Ment);
    // An empty address means that there is no story hero to show, and the teacher stands there
    // instead.
    ImageTeacherPortrait->SetActive(it.IllustAddress.empty());
    SetIllustData->Show(it.IllustAddress);

    RectTScoreGroup->SetActive(result.BattleScore.has_value());
    TextScore->Set(Format("{0:N0}", result.BattleScore.value_or(0)));
    Pop(TextScore->Object(), it.Life);
}

void UIBattleFinishView::ShowRewards(Finish& it, bool isShown) {
    RectTMissionGroup->SetActive(!isShown);
    RectTRewardGroup->SetActive(isShown);
    ButtonClose->SetActive(isShown);
    ButtonRetry->SetActive(isShown && it.Result.IsEnableRetry);
    // Hidden by default. With a cost to show, Setup in the subscription below brings it up and
    // repeats whenever the held count changes.
    ReqItemSlotCellRetry->Object().SetActive(false);
    if (const ItemInfo* cost = it.RetryInfo; cost && isShown)
        it.CurrentRetryInfoCount.Subscribe(
            [this, cost](int32_t held) { ReqItemSlotCellRetry->Setup(Thing(*cost), held, cost->Count); }, it.Life);
    // Asks the result and not the rows, because the model raises the flag before it fills the
    // rows.
    const bool isEmpty = isShown && it.Result.Rewards.empty();
    if (!it.Result.PrizesWaitKey.empty()) RectTStageFailed->Get<UIText>()->SetKey(it.Result.PrizesWaitKey);
    // Must come before SetActive, so that the label pops only when it turns from hidden to shown.
    if (isEmpty && !RectTStageFailed->ActiveSelf()) Pop(*RectTStageFailed, it.Life);
    RectTStageFailed->SetActive(isEmpty);
}

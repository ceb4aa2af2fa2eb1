#include "game/ui/screens/battle/hud/UIBattleMonsterLimiterModel.h"

#include "engine/animation/ObjectTweens.h"

// Game time, so that nobody misses it over a pause or a pick.
void UIBattleMonsterLimiterModel::WhenOpenView(Showing& it) {
    After(2, Clock::Game, [&it] { it.Close(); }, it.Timer.Renew(it.Life));
}

void UIBattleMonsterLimiterModel::WhenForwarded(Showing& it, Showing& request) {
    it.Info = request.Info.Value();
    WhenOpenView(it);
}

void UIBattleMonsterLimiterView::Initialize(UIBattleMonsterLimiterModel::Showing& it) {
    it.Info.Subscribe([this, &it](const auto& info) { Show(info, _slide.Renew(it.Life)); }, it.Life);
}

void UIBattleMonsterLimiterView::Show(const UIBattleMonsterLimiterModel::CellInfo& info, Scope& slide) {
    if (info.LayoutType != 1 && info.LayoutType != 2) return;
    const bool isFirst = info.LayoutType == 1;
    LayoutGroup1->Object().SetActive(isFirst);
    LayoutGroup2->Object().SetActive(!isFirst);
    (isFirst ? Text1 : Text2)->Set(info.Text);
    UIRect& group = *(isFirst ? LayoutGroup1 : LayoutGroup2);
    group.At = {0, -50};
    TweenTo(FieldOf(group, &UIRect::At), {}, 0.3f).Play(Clock::Real, slide);
}

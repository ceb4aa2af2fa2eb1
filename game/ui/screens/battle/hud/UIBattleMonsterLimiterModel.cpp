#include "game/ui/screens/battle/hud/UIBattleMonsterLimiterModel.h"

#include "game/ui/screens/battle/hud/UIBattleControlModel.h"

// Game time, so that nobody misses it over a pause or a pick.
void UIBattleMonsterLimiterModel::WhenOpenView(Showing& it) {
    After(2, Clock::Game, [&it] { it.Close(); }, it.Timer.Renew(it.Life));
}

void UIBattleMonsterLimiterModel::WhenForwarded(Showing& it, Showing& request) {
    it.Info = request.Info.Value();
    WhenOpenView(it);
}

void UIBattleMonsterLimiterView::Initialize(UIBattleMonsterLimiterModel::Showing& it) {
    HideWithControls(it);
    it.Info.Subscribe([this](const auto& info) { Show(info); }, it.Life);
}

// Each word slides in when it is switched on, also where it follows another of its kind.
void UIBattleMonsterLimiterView::Show(const UIBattleMonsterLimiterModel::CellInfo& info) {
    LayoutGroup1->SetActive(false);
    LayoutGroup2->SetActive(false);
    const bool isFirst = info.LayoutType == 1;
    (isFirst ? Text1 : Text2)->Set(info.Text);
    (isFirst ? LayoutGroup1 : LayoutGroup2)->SetActive(true);
}

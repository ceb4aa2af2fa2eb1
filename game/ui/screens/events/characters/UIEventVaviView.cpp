/*
 * Shows the trays and the progress, and lends the model the effect of a tray that is taken. The
 * hook is set in Initialize, so the model can await the effect without knowing the view.
 */
#include "game/ui/screens/events/characters/UIEventVaviView.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"

void UIEventVaviMainSlotCell::Show(UIEventVaviModel::MainCellInfo& row) {
    Tray->SetActive(row.Claim != eClaim::Geted);
    RedDotObject->SetActive(row.Claim == eClaim::Getable);
    // The model gives each cell a reward, so the pointer is followed without a check.
    RewardSlotCell->Setup(Thing(*row.Reward));
    ReqItemSlotCell->Setup(row.Material, GetCommaText(row.Cost));
}

void UIEventVaviView::Initialize(UIEventVaviModel::Showing& it) {
    Get<UICharacterEventFrame>()->Show(it);
    ShowRows(it.CellInfos, *ContainerMainSlotCell, it.Life);
    it.ProgressValue.Subscribe(
        [this](int32_t percent) {
            TextMainProgress->Set(Format(TextTable::Get("Acheivment_Event_Davudu_Complete_Rate"), percent));
        },
        it.Life);
    it.WhenPlayGetFx = [this, &it](int32_t slot) { return PlayGetFxAsync(slot, it.Life); };
}

Task<> UIEventVaviView::PlayGetFxAsync(int32_t slot, Scope& scope) {
    // Relies on the cells standing in the order of their slots. A slot without a cell makes at()
    // throw.
    const auto cells = ContainerMainSlotCell->GetAllBelow<UIEventVaviMainSlotCell>();
    co_await cells.at(size_t(slot))->TweenPlayer->PlayAsync(scope);
}

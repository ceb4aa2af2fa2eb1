/*
 * Draws the costume screen anew whenever the model assigns MainInfo. One subscription covers the
 * sheet, the set block and the buttons, so they change together.
 */
#include "game/ui/screens/costumes/UICostumeView.h"

#include "engine/base/Services.h"
#include "game/data/ExplainGetter.h"
#include "game/ui/framework/cells/SlotCell.h"

void UICostumeView::Initialize(UICostumeModel::Showing& it) {
    it.MainInfo.Subscribe(
        [this, &it](const UICostumeModel::CellInfo& info) {
            // Info is never reassigned, so the sheet relies on MainInfo to learn that the costume
            // behind it has changed.
            CostumeSheet->Setup(*it.Info);
            ShowSet(info);
            // Just one of these two buttons shows at a time.
            ButtonEquip->SetActive(!info.IsWorn);
            ButtonUnequip->SetActive(info.IsWorn);
            ButtonChangeOption->SetActive(info.IsOptionChangeable);
            ButtonGradeUp->SetActive(info.IsGradeUpable);
        },
        it.Life);
}

void UICostumeView::ShowSet(const UICostumeModel::CellInfo& info) {
    SetBlock->SetActive(info.Set);
    // The lines below read through Set, which is null for a costume without one.
    if (!info.Set) return;
    TextSetName->SetKey(info.Set->Name);
    TextSetOption->Set(Service<ExplainGetter>().Get(*info.Set));
    TextSetOption->Tint.A = info.IsSetActive ? 1 : 0.7f;
    SetActive->SetActive(info.IsSetActive);
    BindCells<UIMarkedCostume>(info.SetCostumeDatas, *SetMembers, [](auto& cell, auto* row) { cell.Setup(row); });
}

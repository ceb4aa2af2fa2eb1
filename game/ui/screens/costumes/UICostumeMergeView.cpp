/*
 * Draws the merge screen from the reactive fields of its Showing. Initialize ties each field to a
 * part of the view for as long as the opening lives: the step picks one of two roots, the rows
 * drive the selection panel, and the confirmed material drives the merge button and the preview of
 * results.
 */
#include "game/ui/screens/costumes/UICostumeMergeView.h"

#include "engine/animation/ObjectTweens.h"

void UICostumeMergeSlotCell::Show(UICostumeMergeModel::CellInfo& row) {
    ItemSlotCell->Setup(row.Info->Data);
    Selected->SetActive(row.IsSelect);
}

void UICostumeMergeView::Initialize(UICostumeMergeModel::Showing& it) {
    it.Base.Subscribe([this](const CostumeData* base) { Base->Setup(base); }, it.Life);
    ShowRows(it.CellInfos, *ScrollView, *Empty, it.Life, {.Step = 0});
    it.CellInfos.Subscribe([this, &it](eRows) { ShowSelected(it.CellInfos); }, it.Life);
    it.MaterialInfo.Subscribe([this, &it](const OwnedCostume&) { ShowMaterial(it); }, it.Life);
    it.Step.Subscribe(
        [this](UICostumeMergeModel::eStep step) {
            Root1->SetActive(step == UICostumeMergeModel::eStep::Merge);
            Root2->SetActive(step == UICostumeMergeModel::eStep::ChooseMaterial);
        },
        it.Life);
}

void UICostumeMergeView::ShowSelected(Rows<UICostumeMergeModel::CellInfo>& rows) {
    const UICostumeMergeModel::CellInfo* row = rows.Selected();
    SelectRoot->SetActive(!rows.empty());
    SelectInfo->Object().SetActive(row);
    SelectHint->SetActive(!row);
    ButtonConfirm->Off = !row;
    if (row) SelectInfo->Setup(*row->Info);
}

void UICostumeMergeView::ShowMaterial(UICostumeMergeModel::Showing& it) {
    const OwnedCostume& material = it.MaterialInfo.Value();
    Material->Setup(material ? material->Data : nullptr);
    ButtonMerge->Off = !material;
    // CycleAsync has no end of its own, so it runs in a scope that is replaced here before another
    // cycle can start on the same group.
    Scope& cycle = _cycle.Renew(it.Life);
    Preview->Get<Group>()->Alpha = 0;
    // The test for empty results also protects CycleAsync, whose modulo would divide by zero.
    if (material && !it.Results.empty()) cycle.Start(CycleAsync(it.Results, cycle));
}

// One possible result after the other fades in and out.
Task<> UICostumeMergeView::CycleAsync(CostumeRows results, Scope& scope) {
    constexpr float fade = 0.3f, rest = 0.5f;
    for (size_t turn = 0;; turn++) {
        // With three results, turns 0, 1, 2 and 3 show results 0, 1, 2 and 0.
        Preview->Setup(results[turn % results.size()]);
        for (const float alpha : {1.f, 0.f}) {
            co_await TweenTo(AlphaOf(*Preview->Get<Group>()), alpha, fade).Play(Clock::Real, scope);
            co_await Delay(rest, Clock::Real, scope);
        }
    }
}

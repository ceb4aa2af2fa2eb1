/*
 * Runs the merge screen, which moves between two steps: the merge itself and the choice of a
 * material. A tap only selects a row; Confirm makes it the material, and Button_Merge then asks,
 * sends the request and ends with the result. ShowAccount rebuilds the choice from the account
 * while keeping what is still valid.
 */
#include "game/ui/screens/costumes/UICostumeMergeModel.h"

#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/costumes/UICostumeResultModel.h"

void UICostumeMergeModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) { it.CellInfos.Select(row); };
}

void UICostumeMergeModel::ShowAccount(Showing& it) {
    const std::vector<OwnedCostume> materials = MergeMaterials(_player, *it.Info);
    // Points into the present rows, so it must be read before Replace puts new ones there.
    const CellInfo* selected = it.CellInfos.Selected();
    std::vector<CellInfo> rows;
    for (const OwnedCostume& material : materials)
        rows.push_back({material, selected && selected->Info == material});
    it.CellInfos.Replace(std::move(rows));

    // The previews are drawn by chance, so they are drawn again only when the base's row changes.
    // The comparison has to come before Base is updated.
    if (it.Base.Value() != it.Info->Data) it.Results = MergePreviews(*it.Info->Data);
    it.Base = it.Info->Data;
    // Drops a chosen material that can no longer be used, for instance because it is now worn or
    // gone.
    if (std::ranges::count(materials, it.MaterialInfo.Value()) == 0) it.MaterialInfo = nullptr;
}

Task<> UICostumeMergeModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button_Material: it.Step = eStep::ChooseMaterial; break;
    case eEventType::Button_Goto1: it.Step = eStep::Merge; break;
    case eEventType::Button_Merge: co_await MergeAsync(it); break;
    case eEventType::Confirm:
        if (const CellInfo* row = it.CellInfos.Selected()) {
            it.MaterialInfo = row->Info;
            it.Step = eStep::Merge;
        }
        break;
    }
}

bool UICostumeMergeModel::OnEscape(Showing& it) {
    // False leaves the escape unhandled here; while choosing, it merely leads back to the merge
    // step.
    if (it.Step.Value() == eStep::Merge) return false;
    it.Step = eStep::Merge;
    return true;
}

// Asks before something is lost that was paid for, or that belongs to a set.
Task<bool> UICostumeMergeModel::IsMeantAsync(Showing& it) {
    const CostumeData& base = *it.Info->Data;
    // Needs a chosen material, which MergeAsync has checked.
    if (base.IsCashItem || it.MaterialInfo.Value()->Data->IsCashItem) {
        const eAnswer answer = co_await _boxes.AskAsync("UI_CostumeView_Combine_Cash_Title",
                                                        "UI_CostumeView_Combine_Cash_Content", it.Life);
        if (answer != eAnswer::Ok) co_return false;
    }
    if (!PlayerItems::GetCostumeSetData(base)) co_return true;
    co_return co_await _boxes.AskAsync("UI_CostumeView_Combine", "UI_CostumeView_Combine_Confirm", it.Life) ==
        eAnswer::Ok;
}

Task<> UICostumeMergeModel::MergeAsync(Showing& it) {
    // A copy of its own, so the request names this material even if the choice is cleared while a
    // question is open.
    const OwnedCostume material = it.MaterialInfo.Value();
    if (!material) co_return;
    if (!co_await IsMeantAsync(it)) co_return;
    const CostumeData* before = it.Info->Data;
    if (co_await RequestAsync(
            it, _server, CS_CharacterMergeCostume{.Uid = it.Info->UniqueIndex, .Material = material->UniqueIndex}))
        co_await EndWithResultAsync(it, before, it.Info, "UI_CostumeView_Result_Combine");
}

/*
 * Offers the next grade of a costume's line and, once the player agrees, asks the server for it.
 * The screen then ends with a result that compares the old row with the upgraded costume.
 */
#include "game/ui/screens/costumes/UICostumeGradeUpModel.h"

#include "game/data/ItemTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/costumes/UICostumeResultModel.h"

void UICostumeGradeUpModel::ShowAccount(Showing& it) {
    const CostumeData& row = *it.Info->Data;
    // An Epic costume asks for a grade past the last, finds no row and gets a null Next, which On
    // refuses.
    it.Offer = CellInfo{&row, CostumeOf(row.Group, eCostumeGrade(int32_t(row.Grade) + 1)),
                        CostIn(ItemTable::COSTUME_GRADEUP_DEFINE, row.GradeUpThreadCount())};
}

Task<> UICostumeGradeUpModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_GradeUp || !it.Offer->Next || !it.Offer->Cost.IsEnough()) co_return;
    const eAnswer answer =
        co_await _boxes.AskAsync("UI_CostumeView_Upgrade", "UI_CostumeView_Upgrade_Confirm", it.Life);
    if (answer != eAnswer::Ok) co_return;
    // Kept from before the request, as the record's own row is read again for the result.
    const CostumeData* before = it.Info->Data;
    if (co_await RequestAsync(it, _server, CS_CharacterGradeUpCostume{.Uid = it.Info->UniqueIndex}))
        co_await EndWithResultAsync(it, before, it.Info, "UI_CostumeView_Result_Upgrade");
}

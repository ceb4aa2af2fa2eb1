/*
 * Runs the change scene, which is given the function that opens the result and is closed once its
 * task is done, and fills the result screen once from the costume as it is now.
 */
#include "game/ui/screens/costumes/UICostumeResultView.h"

#include "game/ui/screens/gear/shared/UIWorkshop.h"

Task<> UICostumeResultAnmView::PlayAsync(UICostumeResultAnmModel::Showing& it) {
    co_await UIWorkshop::PlayAsync(it, it.Before, "Show", it.OpenResult);
    it.Close();
}

void UICostumeResultView::Initialize(UICostumeResultModel::Showing& it) {
    TextTitle->SetKey(it.TitleKey);
    ItemSlotCell->Setup(it.Info->Data);
    CostumeGrade->Setup(it.Info->Data);
    TextCostumeName->SetKey(it.Info->Data->Name);
    TextOption->Set(OptionText(*it.Info));
}

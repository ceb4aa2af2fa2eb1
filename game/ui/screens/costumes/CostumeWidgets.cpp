/*
 * Fills the costume widgets from a table row or an owned record. The grade and type marks take
 * null as the order to hide, and UIMarkedCostume uses that to show one of them and suppress the
 * other. UICostumeSheet shows both, and needs a record whose Data is set.
 */
#include "game/ui/screens/costumes/CostumeWidgets.h"

#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/screens/costumes/CostumeRules.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UICostumeGrade::Setup(const CostumeData* costume) {
    Object().SetActive(costume);
    if (!costume) return;
    Normal->SetActive(costume->Grade == eCostumeGrade::Normal);
    Rare->SetActive(costume->Grade == eCostumeGrade::Rare);
    Epic->SetActive(costume->Grade == eCostumeGrade::Epic);
}

void UICostumeType::Setup(const CostumeData* costume) {
    Object().SetActive(costume);
    if (!costume) return;
    Head->SetActive(costume->Position == eCostumePos::Head);
    Back->SetActive(costume->Position == eCostumePos::Back);
}

void UIMarkedCostume::Setup(const CostumeData* costume) {
    SlotCell->Object().SetActive(costume);
    if (costume) SlotCell->Setup(costume);
    // Both marks are set up each time, so the one not wanted is hidden even if it was visible
    // before.
    CostumeGrade->Setup(ShowsType ? nullptr : costume);
    CostumeType->Setup(ShowsType ? costume : nullptr);
}

void UICostumeSheet::Setup(const CostumeInfo& costume) {
    SlotCell->Setup(costume.Data);
    CostumeGrade->Setup(costume.Data);
    CostumeType->Setup(costume.Data);
    // Tells that the costume belongs to a set, not that the set is complete on a hero; IsSetActive
    // answers that.
    Set->SetActive(PlayerItems::GetCostumeSetData(*costume.Data));
    TextName->SetKey(costume.Data->Name);
    TextBattlePoint->Set(PowerText(costume.Data->BattlePoint));
    TextOption->Set(OptionText(costume));
}

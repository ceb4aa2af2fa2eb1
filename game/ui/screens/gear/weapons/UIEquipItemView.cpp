/*
 * Draws one weapon and its sockets. Initialize settles once what a preview must hide; after that
 * ShowGrade drives the sheet, the arrows and the buttons, while the sockets follow their own rows.
 * FirstSocket finds a cell by the state that Show gave it, so it depends on the cells having been
 * drawn.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemView.h"

#include "game/data/GearTables.h"

void UIEquipItemGemSlotCell::Show(UIEquipItemModel::EquipGemCellInfo& socket) {
    using enum eUIStateType;
    // Closed is tested first, so it wins over the other two states.
    UiState->Setup(socket.IsLocked ? Disable : socket.Gem ? Active : Normal);
    // A filled socket takes the colour of its gem, any other that of the weapon's type.
    ImageType->Tint = socket.Gem ? GetColor(socket.Gem->Data->GemColor) : GetColor(socket.Weapon->WeaponType);
    if (socket.Gem) GemLine->Setup(*socket.Gem, *socket.Weapon);
}

void UIEquipItemView::Initialize(UIEquipItemModel::Showing& it) {
    Buttons->SetActive(!it.IsDummy);
    Sockets->SetActive(!it.IsDummy);
    UIState_ItemLock->Object().SetActive(!it.IsDummy);
    it.ShowGrade.Subscribe(
        [this, &it](const EquipData* showGrade) {
            ShowWeapon(*it.Info, *showGrade);
            if (!it.IsDummy) ShowButtons(it);
        },
        it.Life);
    ShowRows(it.EquipGemCellInfos, *GemSlotCells, it.Life);
}

void UIEquipItemView::ShowWeapon(const EquipInfo& weapon, const EquipData& showGrade) {
    WeaponSheet->Setup(weapon, showGrade);
    SpecialSkill->Setup(weapon.SpecialSkillData2 ? &weapon : nullptr);
    // Adding one turns a grade's value into a count, so a value of 2 is passed as 3.
    GradeShapes->Setup(int(eEquipGrade::Epic) + 1, int(showGrade.Grade) + 1);
    // GradeBeside gives no row past either end of the family, which hides that arrow.
    ButtonGradeLeft->SetActive(GradeBeside(showGrade, -1));
    ButtonGradeRight->SetActive(GradeBeside(showGrade, 1));
}

void UIEquipItemView::ShowButtons(const UIEquipItemModel::Showing& it) {
    using enum eUIStateType;
    UIState_EquipButton->Setup(it.IsEquipedSelf ? Active : it.IsCanEquip ? Normal : Disable);
    UIState_ItemLock->Setup(it.Info->IsLock ? Active : Disable);
    // Goes by the weapon's own row, so browsing to another grade doesn't change whether the button
    // shows.
    ButtonGradeUp->SetActive(!IsMaxGrade(*it.Info->Data));
    ButtonLevelUp->SetActive(it.Info->Level < EquipInfo::GetMaxLevel());
}

UIEquipItemGemSlotCell* UIEquipItemView::FirstSocket(eUIStateType state) const {
    for (UIEquipItemGemSlotCell* cell : GemSlotCells->GetAllBelow<UIEquipItemGemSlotCell>())
        if (cell->UiState->CurrentState == state) return cell;
    return nullptr;
}

/*
 * Shows one weapon with its sockets and actions, and lets tutorials find a socket by its state.
 * ShowWeapon draws what depends on the grade on show, ShowButtons what depends on the weapon
 * itself. Both run when ShowGrade reports a change, except that a preview skips the buttons.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/gems/UIGemLine.h"
#include "game/ui/screens/gear/weapons/UIEquipItemModel.h"
#include "game/ui/screens/gear/weapons/UIWeaponSheet.h"

// A socket: open and empty (Normal), filled (Active) or closed (Disable).
struct UIEquipItemGemSlotCell final : SlotCell<UIEquipItemModel::EquipGemCellInfo> {
    Ref<UIState> UiState;
    Ref<UIImage> ImageType;
    // Set up only while the socket holds a gem.
    Ref<UIGemLine> GemLine;
    FIELDS(UiState, ImageType, GemLine)
    void Show(UIEquipItemModel::EquipGemCellInfo& socket) override;
};

class UIEquipItemView final : public UIViewOf<UIEquipItemModel::Showing> {
public:
    Ref<UIWeaponSheet> WeaponSheet;
    Ref<UISpecialWeaponTemplateSlotCell> SpecialSkill;
    Ref<UIGradeSlotCell> GradeShapes;
    Ref<SceneObject> ButtonGradeLeft, ButtonGradeRight, ButtonLevelUp, ButtonGradeUp;
    // Buttons and Sockets are whole groups, hidden for a preview. GemSlotCells is the object that
    // holds the socket cells.
    Ref<SceneObject> Buttons, Sockets, GemSlotCells;
    // The equip button is Active when this hero wears the weapon, Normal when the hero could, and
    // otherwise Disable. The lock uses only Active and Disable.
    Ref<UIState> UIState_EquipButton, UIState_ItemLock;
    FIELDS_OF(UIView, WeaponSheet, SpecialSkill, GradeShapes, ButtonGradeLeft, ButtonGradeRight, ButtonLevelUp,
              ButtonGradeUp, Buttons, Sockets, GemSlotCells, UIState_EquipButton, UIState_ItemLock)

    // For tutorials: the first such socket, or nothing.
    UIEquipItemGemSlotCell* GetLockEquipItemGemSlotCell() const { return FirstSocket(eUIStateType::Disable); }
    UIEquipItemGemSlotCell* GetUnlockEmptyEquipItemGemSlotCell() const {
        return FirstSocket(eUIStateType::Normal);
    }

private:
    void Initialize(UIEquipItemModel::Showing& it) override;
    void ShowWeapon(const EquipInfo& weapon, const EquipData& showGrade);
    void ShowButtons(const UIEquipItemModel::Showing& it);
    // Gives null when no cell is in that state, so callers have to test the result.
    UIEquipItemGemSlotCell* FirstSocket(eUIStateType state) const;
};

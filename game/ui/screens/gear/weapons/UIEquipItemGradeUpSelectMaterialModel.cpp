/*
 * Runs a picker over a list of candidate weapons that is set when the screen opens. A tap only
 * selects a row for the info panel; the add and remove events then act on that selected row, and
 * confirming copies the picks into Answer and closes. A pick is held twice, as a flag on its row
 * and as an entry in Picked, so Pick changes both together.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialModel.h"

#include "game/ui/framework/popups/UIMessageBoxModel.h"

UIEquipItemGradeUpSelectMaterialModel::Showing::Showing(const std::vector<Weapon>& candidates, size_t remainCount)
    : RemainCount(remainCount) {
    std::vector<CellInfo> rows;
    for (const Weapon& weapon : candidates) rows.push_back({weapon});
    MaterialCellInfos = std::move(rows);
    MaterialCellInfos.WhenTapped = [this](const CellInfo& row) { MaterialCellInfos.Select(row); };
}

void UIEquipItemGradeUpSelectMaterialModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button_Add: Pick(it, true); break;
    case eEventType::Button_Remove: Pick(it, false); break;
    case eEventType::Button_CloseInfo: it.MaterialCellInfos.SelectNone(); break;
    case eEventType::Confirm:
        // Answer is filled only here, so leaving the screen another way gives an empty one.
        // Confirming with nothing picked keeps the screen open.
        it.Answer = it.Picked;
        if (!it.Answer.empty()) it.Close();
        break;
    }
}

bool UIEquipItemGradeUpSelectMaterialModel::OnEscape(Showing& it) {
    if (!it.MaterialCellInfos.Selected()) return false;
    it.MaterialCellInfos.SelectNone();
    return true;
}

void UIEquipItemGradeUpSelectMaterialModel::Pick(Showing& it, bool isPicked) {
    CellInfo* row = it.MaterialCellInfos.Selected();
    // Keeps a repeated add from putting the same weapon into Picked twice.
    if (!row || row->IsPicked == isPicked) return;
    // With a RemainCount of 2 and two weapons picked, a third add only shows the message, and the
    // row stays selected.
    if (isPicked && it.Picked.size() >= it.RemainCount)
        return _boxes.Tell("UI_EquipView_Weapon_Upgrade_Material_Setting_Impossible_Title",
                           "UI_EquipView_Weapon_Upgrade_Material_Setting_Impossible_Content");
    row->IsPicked = isPicked;
    if (isPicked)
        it.Picked.push_back(row->Info);
    else
        std::erase(it.Picked, row->Info);
    // Comes after Picked has changed, because the view reads its count from there when the rows
    // report a change.
    it.MaterialCellInfos.SelectNone();
}

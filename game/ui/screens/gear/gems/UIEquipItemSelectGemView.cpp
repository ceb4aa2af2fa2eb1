/*
 * Draws the tabs, the gem rows and the button of the gem choice. Initialize binds them to the
 * model, and the two cells each draw one row when it is shown. Taps are handled in the model, so
 * the cells just reflect its IsSelect flags.
 */
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemView.h"

void UIEquipItemSelectGemTabSlotCell::Show(UIEquipItemSelectGemModel::TabCellInfo& tab) {
    ImageIcon->ShowIcon("GemIconAtlas", tab.Icon);
    Get<Toggle>()->Set(tab.IsSelect);
}

void UIEquipItemSelectGemSlotCell::Show(UIEquipItemSelectGemModel::CellInfo& row) {
    // Both pointers are read without a check, so a row needs a gem and a weapon. GemsOf fills in
    // both.
    GemLine->Setup(*row.Info, *row.Weapon);
    ImageGemBack->Tint = GetColor(row.Info->Data->GemColor);
    RectTEquipItem->SetActive(row.GemOwnerEquip != nullptr);
    if (row.GemOwnerEquip) ImageEquipItem->ShowIcon("EquipIconAtlas", row.GemOwnerEquip->Data->IconSprite);
    Selected->SetActive(row.IsSelect);
}

void UIEquipItemSelectGemView::Initialize(UIEquipItemSelectGemModel::Showing& it) {
    it.TextTitle.Subscribe([this](const std::string& title) { TextTitle->Set(title); }, it.Life);
    ShowRows(it.TabInfos, *Tabs, it.Life);
    ShowRows(it.GemCellInfos, *ScrollView, *Empty, it.Life);
    // Without a chosen gem the button is off, which matches the model's own check before it sends.
    it.Selected.Subscribe([this](const auto& gem) { ButtonEquipActive->Off = !gem; }, it.Life);
}

UIEquipItemSelectGemSlotCell* UIEquipItemSelectGemView::GetFirstActiveSlotCell(int32_t dataIndex) const {
    auto& rows = static_cast<UIEquipItemSelectGemModel::Showing&>(*Showing()).GemCellInfos;
    // Searches the rows of the present colour, so the right tab must be open first.
    const SceneObject* cell =
        Cell("ScrollView", rows, [dataIndex](const auto& row) { return row.Info->DataIndex == dataIndex; });
    return cell ? cell->Get<UIEquipItemSelectGemSlotCell>() : nullptr;
}

/*
 * Lists the obtainable Epic costumes of the selected tab's place, and opens a preview for the one
 * tapped.
 */
#include "game/ui/screens/costumes/UICostumeListModel.h"

#include "game/ui/screens/costumes/CostumeRules.h"
#include "game/ui/screens/costumes/UICostumePreviewModel.h"

void UICostumeListModel::WhenOpenView(Showing& it) {
    it.Tabs = std::vector<TabRow>{{.Name = "UI_EquipView_Tab_Head"}, {.Name = "UI_EquipView_Tab_Back"}};
    it.Tabs.WhenTapped = [&it](const TabRow& tab) {
        it.Tabs.Select(tab);
        const eCostumePos position = it.Tabs[0].IsSelect ? eCostumePos::Head : eCostumePos::Back;
        it.CellInfos = ObtainableCostumes(position, eCostumeGrade::Epic);
    };
    // Comes after WhenTapped is set, since this tap is what selects the head tab and fills the
    // first list.
    it.Tabs.Tap(it.Tabs[0]);
    it.CellInfos.WhenTapped = [this](const CostumeData* row) { _ui.Open<UICostumePreviewModel>(row); };
}

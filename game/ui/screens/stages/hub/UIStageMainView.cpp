/*
 * Draws the tab buttons from their marks, and follows the current tab with the matching background
 * and title.
 */
#include "game/ui/screens/stages/hub/UIStageMainView.h"

void UIStageMainTabSlotCell::Show(UIStageMainModel::TabCellInfo& row) {
    RectTNormal->SetActive(!row.IsSelect);
    RectTActive->SetActive(row.IsSelect);
    Lock->Setup(row.IsLock);
}

void UIStageMainView::Initialize(UIStageMainModel::Showing& it) {
    ShowRows(it.TabCellInfos, *TabSlotCells, it.Life);
    it.Tabs.CurrentTab.Subscribe(
        [this, &it](int tab) {
            for (SceneObject& background : TabBackgroundList->Children())
                background.SetActive(background.Index() == tab);
            // Without a tab there is no button to take a name from, so the title keeps its last
            // text.
            if (tab != TabHost::None) TextTabName->SetKey(it.Tabs.Buttons[size_t(tab)].Name);
        },
        it.Life);
}

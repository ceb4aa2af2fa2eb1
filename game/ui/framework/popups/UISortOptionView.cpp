/*
 * Draws an option in its normal or active look, with the name set in both.
 */
#include "game/ui/framework/popups/UISortOptionView.h"

void UISortOptionSlotCell::Show(SortOption& row) {
    RectTNormal->SetActive(!row.IsSelect);
    RectTActive->SetActive(row.IsSelect);
    TextNormal->Set(row.Name);
    TextActive->Set(row.Name);
    ImageArrow->FlipY = row.IsUp;  // drawn pointing down
    ImageArrow->Tint = row.IsSelect ? ColorArrowUp : ColorArrowDown;
}

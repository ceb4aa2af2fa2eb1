/*
 * Fills the popup once as it opens; the result is const, so nothing needs to be followed.
 */
#include "game/ui/screens/gear/shared/LevelUpResult.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UILevelUpResultView::Initialize(LevelUpResultShowing& it) {
    const LevelUpResult& result = it.Result;
    ItemSlotCell->Setup(result.What);
    TextLevelUp->Set(GainedLevelText(result.Level, result.PrevLevel));
    TextOption->Set(result.Option);
    // Only a missing count hides the text; a count of 0 is still shown.
    TextTryCount->Object().SetActive(result.TryCount.has_value());
    if (result.TryCount)
        TextTryCount->Set(Format("{0} {1}", TextTable::Get("UI_Orb_Craft_Maximum_Count"), *result.TryCount));
}

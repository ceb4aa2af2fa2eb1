/*
 * Declares the tooltip's view, filled from a Showing in one pass, and the cell that shows one of
 * its sources as a line of text.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIView.h"

struct UITooltipSourceSlotCell final : SlotCell<UITooltipModel::SourceRow> {
    Ref<UIText> TextMain;
    FIELDS(TextMain)
    void Show(UITooltipModel::SourceRow& row) override;
};

struct UITooltipView final : UIViewOf<UITooltipModel::Showing> {
    /* The two JP texts split the number of TextCount into paid and free. They count only while
       JPCurrencyRoot is active. */
    Ref<UIText> TextHeader, TextHeader2, TextTitle, TextExplain, TextCount, TextCountJPPaid, TextCountJPFree;
    Ref<UIItemSlotCell> ItemSlotCell;
    /* Buttons is active as long as SkinPreviewRoot or ConsumeRoot is. */
    Ref<SceneObject> CountRoot, JPCurrencyRoot, SkinPreviewRoot, ConsumeRoot, Buttons, SourceRoot,
        ContaninerSource;
    Ref<SceneObject> RectTTutorialFocusArea;
    FIELDS_OF(UIView, TextHeader, TextHeader2, TextTitle, TextExplain, TextCount, TextCountJPPaid, TextCountJPFree,
              ItemSlotCell, CountRoot, JPCurrencyRoot, SkinPreviewRoot, ConsumeRoot, Buttons, SourceRoot,
              ContaninerSource, RectTTutorialFocusArea)

private:
    void Initialize(UITooltipModel::Showing& it) override;
};

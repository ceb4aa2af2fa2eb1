/*
 * Copies what a Showing holds into the tooltip's texts, item cell and source rows. Optional parts
 * are switched by whether their value is there, the buttons by what the model answers.
 */
#include "game/ui/framework/popups/UITooltipView.h"

#include "engine/base/Text.h"

void UITooltipSourceSlotCell::Show(UITooltipModel::SourceRow& row) { TextMain->Set(row.Main); }

void UITooltipView::Initialize(UITooltipModel::Showing& it) {
    const auto& model = static_cast<UITooltipModel&>(it.Model());
    TextHeader->Set(it.Header1);
    TextHeader2->Set(it.Header2);
    TextTitle->Set(it.Title);
    TextExplain->Set(it.Explain);
    ItemSlotCell->Setup(it.What);
    // After Setup, so that the picture of its own is the one set last.
    if (it.Picture) ItemSlotCell->ImageItem->ShowIcon(it.Picture->Atlas, it.Picture->Sprite);
    CountRoot->SetActive(it.Count.has_value());
    TextCount->Set(GetCommaText(it.Count.value_or(0)));
    JPCurrencyRoot->SetActive(it.CountPaid.has_value());
    TextCountJPPaid->Set(GetCommaText(it.CountPaid.value_or(0)));
    // Count includes the paid ones: 120 held with 50 paid leave 70 free.
    TextCountJPFree->Set(GetCommaText(it.Count.value_or(0) - it.CountPaid.value_or(0)));
    SkinPreviewRoot->SetActive(model.IsPreviewable(it.What));
    ConsumeRoot->SetActive(model.IsConsumable(it));
    // Reads both roots back, so they have to be set before.
    Buttons->SetActive(SkinPreviewRoot->ActiveSelf() || ConsumeRoot->ActiveSelf());
    SourceRoot->SetActive(!it.Sources.empty());
    ShowRows(it.Sources, *ContaninerSource, it.Life);
}

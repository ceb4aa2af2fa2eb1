/*
 * Builds the rows that describe a card's options and puts them on screen. Both OptionsOf overloads
 * run through ListOptions and differ in the lookup they pass: one asks for the text at a level,
 * the other for the difference between two levels. A caller may send the rows through
 * WithoutLocked before ShowOptions binds one cell to each.
 */
#include "game/ui/screens/gear/cards/CardOptions.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/screens/gear/cards/CardRules.h"

namespace {

CardOptions ListOptions(const CardData& card, const std::function<std::string(int32_t option)>& explain) {
    CardOptions options;
    for (int32_t option = 0; option < CardOptionCount; option++) {
        // For an Epic card no option needs more than it has, so each row gets Normal, which IsLock
        // reads as open. Below Epic, index 4 keeps Epic as its UnlockGrade and counts as locked.
        const eEquipGrade needed = UnlockGradeOf(option);
        // Indexes start at 0 but the player sees them from 1, so index 3 is shown as option 4.
        options.push_back({.Name = Format(TextTable::Get("UI_EquipView_Card_Option"), option + 1),
                           .Explain = explain(option),
                           .UnlockGrade = card.Grade < needed ? needed : eEquipGrade::Normal});
    }
    return options;
}

}  // namespace

CardOptions OptionsOf(const CardData& card, int32_t level) {
    return ListOptions(card, [&](int32_t option) { return Service<ExplainGetter>().Get(card, option, level); });
}

CardOptions OptionsOf(const CardData& card, int32_t prevLevel, int32_t level) {
    return ListOptions(
        card, [&](int32_t option) { return Service<ExplainGetter>().GetDiff(card, option, prevLevel, level); });
}

CardOptions WithoutLocked(CardOptions options) {
    const std::string locked =
        Format("<color=#575757>{0}</color>", TextTable::Get("UI_EquipView_Card_Option_Lock"));
    // Building the row anew also resets UnlockGrade to Normal, so IsLock turns false: the cell
    // then shows no grade badge and keeps the grey that is written into the text.
    for (OptionCellInfo& option : options)
        if (option.IsLock()) option = {.Name = option.Name, .Explain = locked};
    return options;
}

void UICardItemOptionSlotCell::Setup(const OptionCellInfo& option) {
    TextName->Set(option.Name);
    // A locked text loses its own colour tags, which leaves ColorExplainLock as its colour.
    TextExplain->Set(option.IsLock() ? RemoveRichColorTag(option.Explain) : option.Explain);
    TextExplain->Tint = option.IsLock() ? ColorExplainLock : ColorExplainNormal;
    ImageGrade->Object().SetActive(option.IsLock());
    ImageGrade->Tint = GetColor(option.UnlockGrade);
    TextGrade->SetKey(GetTextKey(option.UnlockGrade));
    NewTag->SetActive(option.IsNew);
}

void ShowOptions(const CardOptions& options, SceneObject& container) {
    BindCells<UICardItemOptionSlotCell>(options, container, [](auto& cell, const auto& row) { cell.Setup(row); });
}

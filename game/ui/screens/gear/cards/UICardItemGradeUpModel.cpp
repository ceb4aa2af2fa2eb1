/*
 * Raises a card by one grade and shows what it gained. OfferOf prepares the next row, its
 * explanation and whether the player can pay; On trusts that offer, sends the request and opens
 * the result popup from the workshop scene. The result popup is also opened after exceeding, so it
 * chooses its texts by the grade the card now has.
 */
#include "game/ui/screens/gear/cards/UICardItemGradeUpModel.h"

#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"

namespace {

// The one that begins to work with this grade.
std::optional<size_t> OptionOpenedBy(eEquipGrade grade) {
    // Normal is kept out of the search because it would match index 0, which is open from the
    // start. Rare gives 3, Epic gives 4, and other grades give nothing.
    for (int32_t option = 0; option < CardOptionCount && grade != eEquipGrade::Normal; option++)
        if (UnlockGradeOf(option) == grade) return size_t(option);
    return std::nullopt;
}

}  // namespace

void UICardItemGradeUpResultModel::WhenOpenView(Showing& it) {
    const CardData& row = *it.Info->Data;
    // The option that this grade opens isn't masked: it is locked only while the card's grade is
    // below the needed one, and here the two are equal.
    it.Options = WithoutLocked(OptionsOf(row, it.Info->Level));
    it.TitleKey = "UI_EquipView_Card_Upgrade_Upgrade_Success";
    // No option unlocks at Legendary, so OptionOpenedBy would find none; this branch marks them
    // all as new instead.
    if (row.Grade == eEquipGrade::Legendary) {
        it.TitleKey = "UI_Card_Exceed_Result_Tilte";
        it.ExplainKey = "UI_Card_Exceed_Result_Content";
        for (OptionCellInfo& option : it.Options) option.IsNew = true;
    } else if (const auto opened = OptionOpenedBy(row.Grade)) {
        it.ExplainKey = "UI_EquipView_Card_Upgrade_NewOption";
        it.Options[*opened].IsNew = true;
    } else {
        it.ExplainKey = "UI_EquipView_Card_Upgrade_IncreaseOption";
    }
    PlayAsResult(it);
}

UICardItemGradeUpModel::CellInfo UICardItemGradeUpModel::OfferOf(const CardInfo& card) const {
    const CardData& row = *card.Data;
    // Grades are neighbouring enum values, so the next is one higher. IsMaxGrade stops this at
    // Epic, which leaves Legendary to the exceed popup.
    const CardData* next = IsMaxGrade(row) ? nullptr : RowOfGrade(row, eEquipGrade(int32_t(row.Grade) + 1));
    // An empty offer has a null Next and IsCanGradeUp false, so the view shows the top grade and
    // On ignores the button.
    if (!next) return {};
    const std::optional<size_t> opened = OptionOpenedBy(next->Grade);
    const int32_t gold = _player.Items->GetItemCount(ItemTable::GOLD_INDEX);
    // The new option is read from the next row, where it is already open, at the card's present
    // level. Copies and gold must both suffice: with enough gold but one copy short, IsCanGradeUp
    // stays false.
    return {.Next = next,
            .TextExplainNextGrade = opened ? OptionsOf(*next, card.Level)[*opened].Explain
                                           : TextTable::Get("UI_EquipView_Card_Upgrade_FactorIncrease"),
            .CurrentHaveGold = gold,
            .IsCanGradeUp = card.Count >= card.GetGradeUpReqCount() && gold >= row.GradeUpGold};
}

Task<> UICardItemGradeUpModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_GradeUp || !it.MainCellInfo.Value().IsCanGradeUp) co_return;
    if (!co_await RequestAsync(it, _server, CS_CardGradeUp{.CardGroup = it.Info->Data->Group})) co_return;
    co_await UIWorkshop::PlayAsync(it, it.Info->Data, "GradeUp",
                                   [&] { _ui.Open<UICardItemGradeUpResultModel>(it.Info); });
}

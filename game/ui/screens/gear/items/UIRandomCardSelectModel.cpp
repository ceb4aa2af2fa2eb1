/*
 * Lists one row for each group of cards, lets the player pick one and a number of copies, and
 * claims them. The filter popup hands nothing back to the list: it saves its choices to the local
 * settings as it closes, and ListCards reads them there. That is why FilterAsync waits for the
 * popup before it compares the settings with what they were.
 */
#include "game/ui/screens/gear/items/UIRandomCardSelectModel.h"

#include <set>

#include "engine/base/Services.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/cells/FilterChoices.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/gear/cards/UICardItemModel.h"

void UIRandomCardSelectFilterModel::WhenOpenView(Showing& it) {
    FilterChoices types;
    // Both ends are included, so Boss and Student must stay the first and the last of the types on
    // offer.
    for (auto type = int32_t(eCardType::Boss); type <= int32_t(eCardType::Student); type++)
        types[type] = {.Name = GetTextKey(eCardType(type))};

    // Read before the choices are offered, since each group is handed its own field of this
    // filter.
    it.Filter = CardFilter::Read(_settings);
    OfferChoices(it.CardType, it.Filter.CardType, std::move(types));
    OfferChoices(it.Get, it.Filter.Get,
                 {{CardFilter::Yes, {"UI_CharacterFilter_Owned", "UI", "MarkDone"}},
                  {CardFilter::No, {"UI_CharacterFilter_NotOwned", "UI", "Lock"}}});
    OfferChoices(
        it.FullGrade, it.Filter.FullGrade,
        {{CardFilter::Yes, {"UI_CardSelect_FullGradeO"}}, {CardFilter::No, {"UI_CardSelect_FullGradeX"}}});
}

void UIRandomCardSelectFilterModel::WhenCloseView(Showing& it) { it.Filter.Save(_settings); }

void UIRandomCardSelectModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) { it.CellInfos.Select(row); };
}

void UIRandomCardSelectModel::ShowAccount(Showing& it) {
    // The selection is carried over by comparing table rows, before Replace drops the list that
    // `selected` comes from. A card that is no longer listed loses it.
    const CellInfo* selected = it.CellInfos.Selected();
    std::vector<CellInfo> cards = ListCards();
    for (CellInfo& card : cards) card.IsSelect = selected && card.Data == selected->Data;
    it.CellInfos.Replace(std::move(cards));
    it.Count.SetRange(0, _player.Items->GetItemCount(ItemTable::RANDOMCARDSELECT_DEFINE_INDEX));
}

// Each card by the first of its rows that may be chosen.
std::vector<UIRandomCardSelectModel::CellInfo> UIRandomCardSelectModel::ListCards() const {
    const CardFilter filter = CardFilter::Read(_settings);
    std::vector<CellInfo> cards;
    std::set<int32_t> seen;
    for (const CardData& row : Service<CardTable>()) {
        // A banned row is skipped before its group is noted, so the group can still be listed by a
        // later row. Of three rows with the first one banned, the second stands for the card. If
        // the filter then refuses that one, the third isn't tried, as the group has been seen.
        if (row.IsBanRandomSelect || !seen.insert(row.Group).second) continue;
        const auto owned = _player.Items->GetCardInfo(row.Group);
        if (filter.Keeps(row, owned.get())) cards.push_back({.Data = &row, .IsGeted = owned != nullptr});
    }
    return cards;
}

Task<> UIRandomCardSelectModel::On(Showing& it, eEventType event) {
    // The filter works without a chosen card, so it comes before the check that the other two
    // buttons need.
    if (event == eEventType::Button_Filter) co_return co_await FilterAsync(it);
    const CellInfo* chosen = it.CellInfos.Selected();
    if (!chosen) co_return;
    if (event == eEventType::Button_Preview) _ui.Open<UICardItemModel>(*chosen->Data);
    // The group goes along by value: the rows may be replaced while the question is open, and
    // `chosen` with them.
    if (event == eEventType::Button_Confirm && !it.Count.IsNothing()) co_await TakeAsync(it, chosen->Data->Group);
}

Task<> UIRandomCardSelectModel::FilterAsync(Showing& it) {
    const CardFilter before = CardFilter::Read(_settings);
    co_await _ui.OpenAsync<UIRandomCardSelectFilterModel>(it.Life);
    // An unchanged filter leaves the list and its selection alone. After a change the rows are new
    // and none of them is selected.
    if (CardFilter::Read(_settings) != before) it.CellInfos = ListCards();
}

Task<> UIRandomCardSelectModel::TakeAsync(Showing& it, int32_t cardGroup) {
    if (co_await _boxes.AskAsync("UI_CardSelect_Title", "UI_CardSelect_Content", it.Life) != eAnswer::Ok)
        co_return;
    co_await ClaimAndCloseAsync(it, _server,
                                CS_ItemRandomCardSelect{.Group = cardGroup, .Count = it.Count.Take()});
}

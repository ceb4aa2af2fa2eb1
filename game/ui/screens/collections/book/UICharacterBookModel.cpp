/*
 * Builds the card album from the book table and the player's items. ShowAccount makes the rows of
 * a section afresh through CellInfosOf, and an opening forwarded with another section takes the
 * same path. The main model holds one tab for each section and lights its red dot while an entry
 * there can be claimed.
 */
#include "game/ui/screens/collections/book/UICharacterBookModel.h"

#include "engine/base/StableSort.h"
#include "game/data/GearTables.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/ui/framework/popups/Claiming.h"

void UICharacterBookModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& row) {
        // The request is sent only when TapClaims returns true, and it runs within the life of
        // this showing.
        if (TapClaims(&row.Data->RewardInfo, row.Claim))
            it.Life.Start(ClaimAsync(it, _server, CS_CollectionGet{.DataIndex = row.Data->Index}));
    };
    // The row's button does just what a tap on the row does.
    it.CellInfos.WhenPressed = [&it](CellInfo& row, std::string_view) { it.CellInfos.Tap(row); };
}

void UICharacterBookModel::WhenForwarded(Showing& it, Showing& request) {
    // The type must be set first, because ShowAccount reads it to pick the rows.
    it.BookType = request.BookType.Value();
    ShowAccount(it);
}

std::vector<UICharacterBookModel::CellInfo> UICharacterBookModel::CellInfosOf(eCharacterBookType type) const {
    std::vector<CellInfo> rows;
    for (const CharacterBookData& entry : Service<CharacterBookTable>()) {
        if (entry.CharacterBookType != type) continue;
        CellInfo& row = rows.emplace_back(&entry);
        row.Claim = ClaimFrom(_player.Items->IsGetedCollection(entry), _player.Items->IsGetableCollection(entry));
        for (const int32_t group : entry.CardGroups) {
            // A group without a row still gets a cell, with a null card that counts as not owned.
            const CardData* card = Service<CardTable>().FirstOfGroup(group);
            row.CardCellInfos.push_back({card, card && _player.Items->IsHaveCard(*card)});
        }
    }
    StableSort(rows, [](const CellInfo& row) {
        // False sorts before true: claimable rows give (false, false), open ones (true, false) and
        // claimed ones (true, true). Rows of equal rank stay in table order.
        return std::pair(row.Claim != eClaim::Getable, row.Claim == eClaim::Geted);
    });
    return rows;
}

// --- The frame ---

namespace {

// The position here is also the tab's number, both in the constructor and for the red dots, so the
// order must match the tabs.
constexpr eCharacterBookType Sections[] = {eCharacterBookType::Student, eCharacterBookType::Teacher,
                                           eCharacterBookType::Boss};

}  // namespace

UICharacterBookMainModel::Showing::Showing()
    : Tabs(*this, {{"UI_Book_Tab_Student", ChildOf<UICharacterBookModel>(Sections[0])},
                   {"UI_Book_Tab_Teacher", ChildOf<UICharacterBookModel>(Sections[1])},
                   {"UI_Book_Tab_Boss", ChildOf<UICharacterBookModel>(Sections[2])}}) {}

void UICharacterBookMainModel::ShowAccount(Showing& it) {
    for (size_t tab = 0; tab < std::size(Sections); tab++)
        it.Tabs.Buttons[tab].IsRedDot = std::ranges::any_of(Service<CharacterBookTable>(), [&](const auto& entry) {
            return entry.CharacterBookType == Sections[tab] && _player.Items->IsGetableCollection(entry);
        });
    it.Tabs.Buttons.Refresh();
}

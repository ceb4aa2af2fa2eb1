/*
 * Fills a hero's title list when the popup opens and sends the chosen title to the server on
 * confirm. WhenOpenView builds the rows and marks the one worn; a tap only moves the selection in
 * Titles, which ConfirmAsync later reads. Nothing about the hero changes before the server has
 * been asked.
 */
#include "game/ui/screens/lobby/popups/UIChangeTitleModel.h"

#include "game/data/ActorTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/PacketTypes.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/heroes/BonusRows.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

namespace {

// A Title of 0 in the record means the hero's own title from its data: with Title 0 and
// Data->Title 12 the result is 12, with Title 30 it is 30.
int32_t WornTitle(const CharacterInfo& hero) { return hero.Title ? hero.Title : hero.Data->Title; }

}  // namespace

void UIChangeTitleModel::WhenOpenView(Showing& it) {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    if (!hero) return;
    it.SubIllustName = hero->GetSubIllustName();
    std::vector<TitleRow> rows;
    for (const TitleData* title : _player.Heroes->GetAllTitles(*hero)) {
        TitleRow& row = rows.emplace_back(title);
        // In a dummy showing no row begins as selected or owned.
        row.IsSelect = !it.IsDummy && title->Index == WornTitle(*hero);
        // The hero's own title counts as owned even if IsHaveTitle doesn't list it.
        row.IsHave =
            !it.IsDummy && (title->Index == hero->Data->Title || _player.Heroes->IsHaveTitle(title->Index));
        const auto bonuses = BonusRowsOf(*title);
        row.EffectName = bonuses.empty() ? "ERROR" : bonuses.front().Name;
        row.EffectValue = bonuses.empty() ? "ERROR" : bonuses.front().Value;
    }
    it.Titles = std::move(rows);
    it.Titles.WhenTapped = [&it](const TitleRow& row) { it.Titles.Select(row); };
}

Task<> UIChangeTitleModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Confirm) co_await ConfirmAsync(it);
}

Task<> UIChangeTitleModel::ConfirmAsync(Showing& it) {
    // Points into it.Titles, so it is read only before the wait for the server.
    const TitleRow* chosen = it.Titles.Selected();
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    if (!chosen || !hero) co_return;
    const int32_t title = chosen->Data->Index;
    // Reverse of WornTitle: if the own title is 12, choosing 12 sends 0 and choosing 30 sends 30.
    const int32_t sent = title == hero->Data->Title ? 0 : title;  // the hero's own one needs no name
    Sending how;
    // A title the player lacks is sent all the same; if the server refuses it with this code, the
    // box tells how the title is earned.
    if (!chosen->IsHave)
        how.OnError[int32_t(eErrorCode::FailCharacterChangeTitle)] = [this, whence = chosen->Data->Explain] {
            _boxes.Tell("UI_ChangeTitle_NotEarned", whence);
        };
    // Choosing the title already worn closes the popup without a request. Otherwise it closes only
    // when RequestAsync gives true, and stays open for another choice when not.
    if (title == WornTitle(*hero) ||
        co_await RequestAsync(it, _server, CS_CharacterChangeTitle{.Group = it.ActorGroup, .Title = sent}, how))
        it.Close();
}

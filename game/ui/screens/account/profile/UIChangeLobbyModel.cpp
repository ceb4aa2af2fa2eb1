/*
 * Runs the choice of the lobby's hero. WhenOpenView builds the class tabs and opens the first one;
 * SelectClass then lists that class's heroes, and a tap on an owned one changes the figure on
 * display. Nothing is saved until ConfirmAsync, which stores the group in the local settings and
 * has the lobby set up its new actor.
 */
#include "game/ui/screens/account/profile/UIChangeLobbyModel.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/lobby/UILobbyModel.h"

void UIChangeLobbyModel::WhenOpenView(Showing& it) {
    std::vector<ClassRow> tabs;
    for (const ClassData& row : Service<ClassTable>()) tabs.push_back({&row});
    it.TabCellInfos = std::move(tabs);
    it.TabCellInfos.WhenTapped = [this, &it](const ClassRow& tab) { SelectClass(it, tab); };
    it.CellInfos.WhenTapped = [&it](const HeroRow& row) {
        // Info is null for a hero the player doesn't have, so such a row can't be selected. The
        // figure changes only when Select returns true.
        if (row.Info && it.CellInfos.Select(row)) it.Figure = row.Info->GetAddressUI();
    };
    if (!it.TabCellInfos.empty()) SelectClass(it, it.TabCellInfos[0]);
}

void UIChangeLobbyModel::SelectClass(Showing& it, const ClassRow& tab) const {
    it.TabCellInfos.Select(tab);
    const int32_t present = _lobby.ChosenActorGroup();
    const auto standing = _player.Heroes->GetCharacterInfoByGroup(present);
    // The figure below is taken from this record, so without it rows and figure are left as they
    // were.
    if (!standing) return;

    std::vector<HeroRow> rows;
    for (const ActorData& row : Service<ActorTable>()) {
        // Taking level 1 only keeps a hero's higher levels from adding more cells.
        if (row.ClassIndex != tab.Data->Index || row.Level != 1) continue;
        // The hero now in the lobby is both marked and selected from the start. If he belongs to
        // another class, no row of this tab is selected.
        const bool isLobby = row.Group == present;
        rows.push_back({&row, _player.Heroes->GetCharacterInfoByGroup(row.Group), isLobby, isLobby});
    }
    it.CellInfos = std::move(rows);
    // Goes back to the hero now in the lobby, whichever class is open, as a new tab discards the
    // earlier choice.
    it.Figure = standing->GetAddressUI();
}

Task<> UIChangeLobbyModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Confirm) co_await ConfirmAsync(it);
}

Task<> UIChangeLobbyModel::ConfirmAsync(Showing& it) {
    const HeroRow* chosen = it.CellInfos.Selected();
    if (!chosen || !chosen->Info) co_return;
    const int32_t group = chosen->Data->Group;
    // Confirming the hero already saved skips the work and just closes.
    if (group != _settings.GetValue(eLocalSettingType::LobbyActorGroup, 0)) {
        // Held until the lobby has finished its setup, and released at the end of this block,
        // before Close.
        const Guard busy = it.Busy("Confirm");
        _settings.Save(eLocalSettingType::LobbyActorGroup, group);
        _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeChangeLobbyCharacter);
        co_await _lobby.SetupLobbyActorAsync(group);
    }
    it.Close();
}

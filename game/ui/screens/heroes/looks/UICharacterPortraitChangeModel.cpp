/*
 * Lists the portraits that belong to one hero, marks the usable ones and the current one, and
 * saves the player's choice to the local settings. A tap just moves the selection; nothing is
 * stored before the button is pressed.
 */
#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeModel.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"

void UICharacterPortraitChangeModel::WhenOpenView(Showing& it) {
    // Without the hero no rows and no tap handler are set up.
    if (!_player.Heroes->GetCharacterInfoByGroup(it.ActorGroup)) return;
    const ActorPortraitData* current = _player.Heroes->GetCharacterPortrait(it.ActorGroup);
    std::vector<CellInfo> rows;
    // A default portrait needs no item, the others do. The current one is recognised by its
    // address in this table.
    for (const ActorPortraitData& portrait : Service<ActorPortraitTable>())
        if (portrait.TargetActorGroup == it.ActorGroup)
            rows.push_back({.Data = &portrait,
                            .IsActive = portrait.IsDefault || _player.Items->GetItemInfo(portrait),
                            .IsSelect = &portrait == current});
    it.CellInfos = std::move(rows);
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) { it.CellInfos.Select(row); };
}

void UICharacterPortraitChangeModel::On(Showing& it, eEventType event) {
    // A locked portrait can be selected to look at, so its use is checked before saving.
    if (event != eEventType::Button_Change || !it.IsEnableButtonChange()) return;
    _settings.Save({eLocalSettingType::ActorPortrait, it.ActorGroup}, it.CellInfos.Selected()->Data->Index);
    it.Close();
}

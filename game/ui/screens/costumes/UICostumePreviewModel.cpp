/*
 * Looks up the hero chosen in the lobby as the preview opens and keeps its skin; without such a
 * hero SkinData stays null.
 */
#include "game/ui/screens/costumes/UICostumePreviewModel.h"

#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/lobby/UILobbyModel.h"

void UICostumePreviewModel::WhenOpenView(Showing& it) {
    if (const auto hero = _player.Heroes->GetCharacterInfoByGroup(_lobby.ChosenActorGroup()))
        it.SkinData = hero->SkinData;
}

#include "game/ui/screens/costumes/UICostumePreviewModel.h"

#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/lobby/UILobbyModel.h"

void UICostumePreviewModel::WhenOpenView(Showing& it) {
    if (const auto hero = _player.GetCharacterInfoByGroup(_lobby.ChosenActorGroup())) it.SkinData = hero->SkinData;
}

/*
 * Works out what can be done with one costume and carries out the player's choice. ShowAccount
 * derives all flags and the set from the player's data and assigns them in one go, and On either
 * opens a further screen for the same costume or sends a request to the server.
 */
#include "game/ui/screens/costumes/UICostumeModel.h"

#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/costumes/UICostumeChangeOptionModel.h"
#include "game/ui/screens/costumes/UICostumeGradeUpModel.h"
#include "game/ui/screens/costumes/UICostumeMergeModel.h"

void UICostumeModel::ShowAccount(Showing& it) {
    const CostumeData& row = *it.Info->Data;
    // May be null, in which case the set counts as inactive.
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    // Both limits go by the order of the grades: Rare itself cannot change options, and Epic
    // itself cannot go up.
    CellInfo info{.IsWorn = _player.Heroes->WearerOf(*it.Info) != nullptr,
                  .IsOptionChangeable = row.Grade > eCostumeGrade::Rare,
                  .IsGradeUpable = row.Grade < eCostumeGrade::Epic,
                  .Set = PlayerItems::GetCostumeSetData(row),
                  .IsSetActive = hero && IsSetActive(_player, *hero, row)};
    // Without a set the list of members stays empty.
    if (info.Set)
        for (const int32_t group : info.Set->Groups) info.SetCostumeDatas.push_back(CostumeOf(group, row.Grade));
    it.MainInfo = std::move(info);
}

Task<> UICostumeModel::On(Showing& it, eEventType event) {
    const uint32_t costume = it.Info->UniqueIndex;
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button_Merge: _ui.Open<UICostumeMergeModel>(it.Info); break;
    case eEventType::Button_ChangeOption: _ui.Open<UICostumeChangeOptionModel>(it.Info); break;
    case eEventType::Button_GradeUp: _ui.Open<UICostumeGradeUpModel>(it.Info); break;
    case eEventType::Button_Equip:
        // The opening closes only when the request yields true; otherwise it stays as it is.
        if (co_await RequestAsync(it, _server, CS_CharacterEquipCostume{.Group = it.ActorGroup, .Uid = costume}))
            it.Close();
        break;
    case eEventType::Button_Unequip:
        if (co_await RequestAsync(it, _server, CS_CharacterUnequipCostume{.Group = it.ActorGroup, .Uid = costume}))
            it.Close();
        break;
    }
}

/*
 * Drives the screen of one weapon: wearing it, locking it, filling its sockets and browsing its
 * grades. ShowAccount works out the button flags, the grade on show and the socket rows from the
 * player's data, and the view draws from those. Events either open another screen or send a
 * request. After a success, equip and unequip close the screen, while the lock and gem requests
 * settle the view.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemModel.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/GearTables.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemModel.h"
#include "game/ui/screens/gear/gems/UIGemItemModel.h"
#include "game/ui/screens/gear/gems/UIGemSlotOpenModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemLevelUpModel.h"

// Builds a weapon from a table row alone. IsDummy makes the view hide the action buttons, the lock
// and the sockets.
UIEquipItemModel::Showing::Showing(const EquipData& preview)
    : Info(PlayerItems::CreateEquipInfo(preview)),
      IsDummy(true) {
    // Info is const only as a pointer, so the level of the weapon it points to can still be set.
    Info->Level = EquipInfo::GetMaxLevel();
}

void UIEquipItemModel::WhenOpenView(Showing& it) {
    it.EquipGemCellInfos.WhenTapped = [this, &it](const EquipGemCellInfo& socket) {
        // The socket is passed by value, because ShowAccount may replace the rows while the
        // request is still pending.
        it.Life.Start(TapSocketAsync(it, socket));
    };
    it.EquipGemCellInfos.WhenPressed = [this](const EquipGemCellInfo& socket, std::string_view) {
        if (socket.Gem) _ui.Open<UIGemItemModel>(socket.Gem);
    };
}

// It goes back to the weapon's own grade only when that has changed.
void UIEquipItemModel::ShowAccount(Showing& it) {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    // Both flags are set before ShowGrade tells the view, whose ShowButtons reads them. Without a
    // hero both are false.
    it.IsCanEquip = hero && Fits(*it.Info->Data, *hero->Data);
    // The first test matters: a missing hero and a weapon that nobody wears would otherwise
    // compare equal as null.
    it.IsEquipedSelf = hero && hero == _player.Heroes->GetEquipCharacterInfo(*it.Info);
    // The exchange stores the present row and gives back the former one. If they match, a notice
    // is enough to redraw the level and the lock, and a browsed grade stays on show. On the first
    // call Grade is still null, so the weapon's own row is set.
    if (std::exchange(it.Grade, it.Info->Data) == it.Info->Data)
        it.ShowGrade.Notify();
    else
        it.ShowGrade = it.Info->Data;

    std::vector<EquipGemCellInfo> sockets;
    // A negative entry marks a closed socket. The size before each push is the socket's index, so
    // the third entry gets 2; TapSocketAsync later sends that index as the slot.
    for (const int32_t socket : it.Info->Gems)
        sockets.push_back({int32_t(sockets.size()), it.Info->Data, _player.Items->GetGemInfo(socket), socket < 0});
    it.EquipGemCellInfos.Replace(std::move(sockets));
}

Task<> UIEquipItemModel::TapSocketAsync(Showing& it, EquipGemCellInfo socket) {
    const uint32_t weapon = it.Info->UniqueIndex;
    // Counts a gem that is loose or sits in another weapon. When there is none, because the player
    // has no gems or all are in this weapon, a message takes the place of the gem chooser.
    const auto isElsewhere = [weapon](const auto& gem) { return gem.second->EquipUniqueIndex != weapon; };
    if (socket.IsLocked) {
        _ui.Open<UIGemSlotOpenModel>(it.Info);
    } else if (socket.Gem) {
        const CS_UnequipGem request{
            .UId = weapon, .GemDataIndex = socket.Gem->DataIndex, .Slot = socket.SlotIndex};
        if (co_await RequestAsync(it, _server, request)) it.View->Settle();
    } else if (std::ranges::any_of(_player.Items->GetAllGemInfos(), isElsewhere)) {
        _ui.Open<UIEquipItemSelectGemModel>(it.Info, socket.SlotIndex);
    } else {
        _boxes.Tell("UI_EquipView_Orb_Change_Title", "UI_EquipView_Orb_None");
    }
}

Task<> UIEquipItemModel::EquipAsync(Showing& it) {
    if (!it.IsCanEquip || it.IsEquipedSelf) co_return;
    // Asks first when a hero already wears the weapon. The line above has ruled out this screen's
    // own hero, so it must be another one. Any answer but Ok leaves things as they are.
    if (_player.Heroes->GetEquipCharacterInfo(*it.Info) &&
        co_await _boxes.AskAsync("UI_Equip_Waring_Title", "UI_Equip_Waring_Content", it.Life) != eAnswer::Ok)
        co_return;
    if (!co_await RequestAsync(it, _server, CS_Equip{.Group = it.ActorGroup, .Uid = it.Info->UniqueIndex}))
        co_return;
    _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeAnyEquip);
    it.Close();
}

void UIEquipItemModel::Browse(Showing& it, int32_t steps) {
    // Steps from the grade on show, not from the weapon's own, so repeated taps walk along the
    // family. Past either end there is no row, and the grade stays.
    if (const EquipData* row = GradeBeside(*it.ShowGrade.Value(), steps)) it.ShowGrade = row;
}

Task<> UIEquipItemModel::On(Showing& it, eEventType event) {
    const uint32_t weapon = it.Info->UniqueIndex;
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button_Equip: co_await EquipAsync(it); break;
    case eEventType::Button_UnEquip:
        if (co_await RequestAsync(it, _server, CS_Unequip{.Group = it.ActorGroup, .Uid = weapon})) it.Close();
        break;
    case eEventType::Button_LevelUp: _ui.Open<UIEquipItemLevelUpModel>(it.Info); break;
    case eEventType::Button_GradeUp: _ui.Open<UIEquipItemGradeUpModel>(it.Info); break;
    case eEventType::Button_Lock:
    case eEventType::Button_UnLock: {
        // One request serves both buttons: State is true for Button_Lock and false for
        // Button_UnLock.
        const CS_EquipLock request{.Uid = weapon, .State = event == eEventType::Button_Lock};
        if (co_await RequestAsync(it, _server, request)) it.View->Settle();
        break;
    }
    case eEventType::Button_GradeLeft: Browse(it, -1); break;
    case eEventType::Button_GradeRight: Browse(it, 1); break;
    }
}

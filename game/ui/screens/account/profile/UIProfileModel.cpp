/*
 * Fills the player's card and handles its buttons. WhenOpenView sets the account's fixed data,
 * ShowAccount the values that can change, and Collections counts what the player owns against what
 * the tables hold. On opens the screens for name, portrait and academy pass, or copies the user
 * ID.
 */
#include "game/ui/screens/account/profile/UIProfileModel.h"

#include <set>

#include "engine/base/Services.h"
#include "engine/platform/Device.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/services/AuthService.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/account/profile/UIChangeNickNameModel.h"
#include "game/ui/screens/account/profile/UIChangeProfileModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

void UIProfileModel::WhenOpenView(Showing& it) {
    // Without a signed-in user both texts keep their UNKNOWN.
    if (const AuthUser* user = _auth.GetUserInfo()) {
        it.CreateTime = DateTime{user->CreateTime}.Text("yyyy.MM.dd");
        it.UserId = user->Id;
    }
}

// Writes only reactive values and rows, so the view follows when this runs again on an open
// screen.
void UIProfileModel::ShowAccount(Showing& it) {
    it.NickName = NameOf(_player, _auth);
    it.Portrait = PortraitSprite(_player.Data.Portrait);
    it.Rank = _player.Progress->GetAcademyRankText();
    // Capped at 1, so a rate of 1.2 shows as a full bar and 100%.
    it.RankExpRate = std::min(_player.Progress->GetCurrentAcadamyRankRate(), 1.f);
    it.CellInfos.Replace(Collections());
}

std::vector<UIProfileModel::CollectionRow> UIProfileModel::Collections() const {
    // Sets, because several rows can share a group: groups 7, 7 and 9 count as two.
    std::set<int32_t> heroes, cards;
    for (const ActorData& row : Service<ActorTable>())
        if (row.ClassIndex > 0) heroes.insert(row.Group);
    for (const CardData& row : Service<CardTable>()) cards.insert(row.Group);

    std::vector<CollectionRow> rows;
    // The icon index is the number of rows so far, giving 0, 1 and 2. The order of the calls below
    // must therefore match the order of the icons in the cell.
    const auto add = [&rows](const char* name, size_t owned, size_t all) {
        rows.push_back({TextTable::Get(name), Format("{0}/{1}", owned, all), rows.size()});
    };
    add("UI_ProfileView_GetCharacter", _player.Heroes->GetAllCharacterInfos().size(), heroes.size());
    add("UI_ProfileView_GetCard", _player.Items->GetAllCardInfos().size(), cards.size());
    // Gems are counted by table row, not by group.
    add("UI_ProfileView_GetOrb", _player.Items->GetAllGemInfos().size(), Service<GemTable>().Values().size());
    constexpr size_t places = 6;
    // Three counted rows are filled up with three locked ones. A seventh row would be cut off by
    // this, so raise the number with the rows.
    rows.resize(places, {.IsLock = true});
    return rows;
}

Task<> UIProfileModel::On(Showing& it, eEventType event) {
    switch (event) {
        using enum eEventType;
    case None: break;
    case Button_ChangeNickName: _ui.Open<UIChangeNickNameModel>(); break;
    case Button_ChangeProfile: _ui.Open<UIChangeProfileModel>(); break;
    case Button_AcademyPass: co_await _navigation.OpenAsync("UIAcademyRankPass"); break;
    case Button_CopyUserId:
        // The clipboard gets the same text that the card shows.
        _device.SetClipboard(it.UserId);
        _boxes.Tell("UI_Option_UID_Copy_Title", "UI_Option_UID_Copy_Content");
        break;
    }
}

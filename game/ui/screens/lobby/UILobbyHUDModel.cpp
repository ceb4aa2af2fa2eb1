/*
 * Fills the HUD's Showing and turns taps into navigation. WhenOpenView starts what lasts as long
 * as the opening: the currency bar, the newcomer's observer and the check for late purchases.
 * ShowAccount writes the player's values anew, and the view follows them as reactive properties.
 * Questions to the player run as tasks on the opening's Life.
 */
#include "game/ui/screens/lobby/UILobbyHUDModel.h"

#include "engine/platform/App.h"
#include "game/data/ItemTable.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/Stamina.h"
#include "game/services/InAppPurchasingController.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

void UILobbyHUDModel::WhenOpenView(Showing& it) {
    const int32_t currencies[] = {ItemTable::STAMINA_INDEX, ItemTable::DIA_INDEX, ItemTable::GOLD_INDEX};
    FollowCurrencies(it.ItemCellInfos, currencies, _player, it.Life);
    it.ItemCellInfos.WhenTapped = [this](const ItemCellInfo& row) { OnClickItemSlotCell(row); };
    _onBoarding.StartEventOnBoardingObserver(it.Life);
    // Runs as a task, so the HUD doesn't wait for the store to open.
    it.Life.Start(CheckIAPPendingShopData(it));
}

void UILobbyHUDModel::ShowAccount(Showing& it) {
    it.NickName = NameOf(_player, _auth);
    it.Portrait = PortraitSprite(_player.Data.Portrait);
    it.AcademyRank = _player.Progress->GetAcademyRankText();
    const auto event = _player.GetEventOnBoardingInfo();
    // Stays true without a record, too. If TOTAL_DAY were 7, day 6 would count and day 7 no
    // longer.
    it.IsQuest = !event || event->GetActiveDay() < EventOnBoardingData::TOTAL_DAY;
}

void UILobbyHUDModel::On(Showing&, eEventType event) {
    // Has no default, so a compiler can warn about a new event type that isn't handled here.
    switch (event) {
        using enum eEventType;
    case None: return;
    case Menu_Lobby: return _navigation.ChangeMenu(eLobbyMenu::Lobby);
    case Menu_Formation: return _navigation.ChangeMenu(eLobbyMenu::Formation);
    case Menu_Character: return _navigation.ChangeMenu(eLobbyMenu::Character);
    case Menu_Gacha: return _navigation.ChangeMenu(eLobbyMenu::Gacha);
    case Menu_Shop: return _navigation.ChangeMenu(eLobbyMenu::Shop);
    case Button_Option: return _navigation.Goto(eContentsType::Option);
    case Button_ChangeProfile: return _navigation.Goto(eContentsType::Profile);
    }
}

// With a maximum of 100, a stamina of 99 opens the refill screen and 100 brings just an
// explanation.
void UILobbyHUDModel::OnClickItemSlotCell(const ItemCellInfo& row) {
    if (row.Data->Index != ItemTable::STAMINA_INDEX)
        _navigation.Goto(eContentsType::ShopNormal);  // from another tab of the shop, too
    else if (row.Value < MAXSTAMINA)
        _navigation.Open("UILackStamina");
    else
        _boxes.Tell("UI_StaminaCharge_Title", "UI_StaminaCharge_Guide");
}

// What the store delivered while no screen waited for it.
Task<> UILobbyHUDModel::CheckIAPPendingShopData(Showing& it) {
    // Each box is awaited before the next is shown, so several purchases don't pile up. The answer
    // makes no difference.
    for (const ShopData* bought : co_await _store.CheckPendingShopData())
        co_await _boxes.AskAsync(ArrivedLate(*bought), it.Life);
}

// Reports the key as handled at once, though the answer comes later in AskToQuitAsync.
bool UILobbyHUDModel::OnEscape(Showing& it) {
    it.Life.Start(AskToQuitAsync(it));
    return true;
}

Task<> UILobbyHUDModel::AskToQuitAsync(Showing& it) {
    const eAnswer answer = co_await _boxes.AskAsync("UI_GameExit_Title", "UI_GameExit_Guide", it.Life);
    if (answer == eAnswer::Ok) _app.Quit();
}

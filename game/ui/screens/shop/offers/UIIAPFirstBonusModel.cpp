/*
 * Lets the player claim the gifts for a first purchase, or sends him to the normal shop if he has
 * yet to buy. ShowAccount works out which applies, and On starts the matching path. A claim runs
 * in the model's scope, closes the screen once the server has answered, shows the rewards, and
 * then checks for packages that suit the heroes just gained.
 */
#include "game/ui/screens/shop/offers/UIIAPFirstBonusModel.h"

#include <algorithm>

#include "game/core/LocalSettingsController.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/ShopHelper.h"

void UIIAPFirstBonusModel::WhenOpenView(Showing&) { _settings.Save(eLocalSettingType::FirstPurchaseVisit, true); }

void UIIAPFirstBonusModel::ShowAccount(Showing& it) {
    it.IsGetable = !_player.Shop->IsGetedFirstIAPBonus() && _player.Shop->GetRealCashPurchaseCount() > 0;
}

void UIIAPFirstBonusModel::On(Showing& it, eEventType event) {
    if (event == eEventType::ButtonGet)
        _life.Start(ClaimAsync(it));
    else
        LeaveFor(eContentsType::ShopNormal, it);
}

bool UIIAPFirstBonusModel::OnEscape(Showing&) { return _navigation.BlockReasons.Any(); }

Task<> UIIAPFirstBonusModel::ClaimAsync(Showing& it) {
    // Keeps the Showing alive across the request, which may outlast the screen; it is still used
    // afterwards to close.
    const auto kept = it.shared_from_this();
    // Taken before the request, so that the heroes gained can be told by difference: {3, 7} before
    // and {3, 7, 12} after leaves {12}.
    const std::vector<int32_t> known = _player.Heroes->GetHaveCharacterGroups();
    const auto reply = co_await RequestAsync(it, _server, CS_IAPFirstBonus(), {.OutlivesScreen = true});
    if (!reply) co_return;
    std::vector<int32_t> newcomers = _player.Heroes->GetHaveCharacterGroups();
    std::erase_if(newcomers, [&known](int32_t hero) { return std::ranges::count(known, hero) > 0; });
    it.Close();
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), _life);
    co_await _shop.CheckShopPackageTrigger(_shop.GetValidDataCharacterOrEquip(newcomers, {}));
}

/*
 * Sells pass levels for diamonds and draws the popup that does it. ShowAccount brings in the
 * player's pass and diamonds and limits the count, each change of the count redraws the price, and
 * On sends the purchase. The popup closes once the player has answered the success message.
 */
#include "game/ui/screens/passes/battle/UIBattlePassBuyLevelModel.h"

#include "engine/base/Services.h"
#include "game/data/CommonTable.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

int32_t UIBattlePassBuyLevelModel::Showing::Price() const {
    return AddLevel.Current * CommonTable::Data().BattlePassBuyLevelCost;
}

void UIBattlePassBuyLevelModel::ShowAccount(Showing& it) {
    const auto& pass = _player.Data.BattlePass;
    // A pass of another season is not taken over, so the popup keeps the season it was opened for.
    if (pass && pass->Season == it.Info.Season) it.Info = *pass;
    const int32_t left = BattlePassData::MAX_LEVEL - it.Info.GetLevel();
    // Set before the range, because a change of the count runs the view's price lambda, which
    // reads it.
    it.Diamonds = _player.Items->GetItemCount(ItemTable::DIA_INDEX);
    // With 3 levels left the range is 1 to 3; with none left it is 0 to 0, and nothing can be
    // bought.
    it.AddLevel.SetRange(std::min(left, 1), left);
}

Task<> UIBattlePassBuyLevelModel::On(Showing& it, eEventType) {
    if (!it.IsEnableBuy()) co_return;
    if (!co_await RequestAsync(it, _server,
                               CS_BattlePassBuyLevel{.Season = it.Info.Season, .BuyLevel = it.AddLevel.Take()}))
        co_return;
    co_await _boxes.AskAsync({.Title = TextTable::Get("UI_BattlePass_Purcahse_Complete_Title"),
                              .Text = TextTable::Get("UI_BattlePass_Purcahse_Complete_Content")},
                             it.Life);
    it.Close();
}

void UIBattlePassBuyLevelView::Initialize(UIBattlePassBuyLevelModel::Showing& it) {
    SliderLevel->Setup(it.AddLevel, it.Life);
    // Info and Diamonds are read through the reference at each run, not captured as they were at
    // the start.
    const auto price = [this, &it](int32_t levels) {
        TextCurrentLevel->Set(Format("Lv.{0}", it.Info.GetLevel()));
        TextAddLevel->Set(Format("+{0}", levels));
        ReqItemSlotCell->Setup(Service<ItemTable>().Find(ItemTable::DIA_INDEX), it.Diamonds, it.Price());
        ButtonBuy->Off = !it.IsEnableBuy();
    };
    it.AddLevel.Current.Subscribe(price, it.Life);
}

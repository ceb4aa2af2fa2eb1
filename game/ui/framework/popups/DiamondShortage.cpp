/*
 * Waits for the answer to a message box and goes to ShopNormal only on Ok; a refusal or a closed
 * box changes nothing here.
 */
#include "game/ui/framework/popups/DiamondShortage.h"

#include "engine/base/Services.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"

Task<> OfferDiamondsAsync(CallUIEvent& it) {
    const eAnswer answer = co_await Service<UIMessageBoxModel>().AskAsync(
        "UI_Gacha_Shortage_Dia_Title", "UI_Gacha_Shortage_Dia_Content", it.Life, "UI_Gacha_ToShop");
    if (answer == eAnswer::Ok) Service<ILobbyNavigation>().Goto(eContentsType::ShopNormal);
}

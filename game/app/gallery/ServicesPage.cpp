/*
 * Puts sign-in, purchases and reminders behind buttons and shows on the page how each went. Every
 * action is a coroutine that returns a string, be it a failure or a result. ShowServicesAsync ties
 * the buttons to these actions, and TellAsync awaits the string and writes it to the text. Sign-in
 * and purchases end with the count of diamonds, read from the player data after the reply has
 * come.
 */
#include "game/app/gallery/ServicesPage.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "engine/ui/UIText.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/local/LocalServices.h"

namespace {

std::string Diamonds() {
    return Format("{0} diamonds", Service<PlayerDataManager>().Items->GetItemCount(ItemTable::DIA_INDEX));
}

Task<std::string> SignInAsync() {
    auto& auth = Service<AuthService>();
    if (!co_await auth.SignInWithGoogleAsync()) co_return "Nobody is signed in";
    // Built only after the sign-in has succeeded, since the account type is asked from the service
    // that did it.
    const CS_Login login{.DUID = Service<Device>().Id, .AccountType = auth.GetAccountType()};
    const auto reply = co_await Service<MainServerHandler>().Send(login);
    co_return reply.Error ? Format("Error {0}", reply.Error) : Diamonds();
}

// The first row that is paid for in this way.
Task<std::string> BuyAsync(eCurrencyType currency) {
    const auto& rows = Service<ShopTable>().GetValues();
    // The rows are pointers, which the projection follows by itself. The iterator found here
    // therefore needs two dereferences below.
    const auto row = std::ranges::find(rows, currency, &ShopData::CurrencyType);
    if (row == rows.end()) co_return "The shop has nothing like that";
    const auto result = co_await Service<InAppPurchasingController>().BuyItem(**row);
    co_return result.Failure ? std::string(EnumName(*result.Failure)) : Diamonds();
}

Task<std::string> RemindAsync() {
    auto& settings = Service<LocalSettingsController>();
    // The setting is on only while the notifications are built. Afterwards it gets back its former
    // value, or false if it had none.
    const bool accepts = settings.GetValue(eLocalSettingType::AcceptPush, false);
    settings.Save(eLocalSettingType::AcceptPush, true);
    Service<PushMessageService>().BuildAllLocalNotifications();
    settings.Save(eLocalSettingType::AcceptPush, accepts);
    co_return "<size=16>" + Service<LocalReminders>().List();
}

// Both parameters are taken by value, as the coroutine runs on after the handler that started it
// has returned.
Task<> TellAsync(Task<std::string> outcome, Ref<UIText> text) {
    const std::string told = co_await std::move(outcome);
    // The text may have gone during the wait, so it is tested only now.
    if (text) text->Set(told);
}

}  // namespace

Task<> ShowServicesAsync(SceneObject& page, Scope& scope) {
    const Ref<UIText> text = &PartOf<UIText>(page, "TextOutcome");
    const auto on = [&](std::string_view button, std::function<Task<std::string>()> start) {
        // The action and the text are copied into the handler, which is called long after this
        // helper has ended. Each press starts a task of its own.
        WhenPressed(page, button, [start, text, &scope] { scope.Start(TellAsync(start(), text)); }, scope);
    };
    on("ButtonSignIn", &SignInAsync);
    on("ButtonBuy", [] { return BuyAsync(eCurrencyType::RealCash); });
    on("ButtonAd", [] { return BuyAsync(eCurrencyType::Ad); });
    on("ButtonRemind", &RemindAsync);
    // Comes last, so that the buttons are bound before this wait begins.
    co_await Service<InAppPurchasingController>().InitializePurchasing();
}

/*
 * Swaps a costume's option through the server and shows the result in time with a tween. On checks
 * the cost, sends the request, renews the cost and then leaves the new text to a timer while the
 * tween plays.
 */
#include "game/ui/screens/costumes/UICostumeChangeOptionModel.h"

#include "game/data/ItemTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// Seconds into the view's tween: the line stands on edge then.
constexpr double OptionTurnsAt = 0.3;

MaterialCost CostOfChange() { return CostIn(ItemTable::COSTUME_CHANGEOPTION_DEFINE, 1); }

}  // namespace

void UICostumeChangeOptionModel::ShowAccount(Showing& it) {
    it.BaseOption = OptionText(*it.Info);
    it.Cost = CostOfChange();
}

Task<> UICostumeChangeOptionModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_ChangeOption || !it.Cost.Value().IsEnough()) co_return;
    if (!co_await RequestAsync(it, _server, CS_CharacterChangeOptionCostume{.Uid = it.Info->UniqueIndex}))
        co_return;
    // Held until the coroutine ends, so the screen stays busy for the whole tween.
    const Guard busy = it.Busy("ChangeOption");
    it.Cost = CostOfChange();
    After(OptionTurnsAt, Clock::Real, [&it] { it.BaseOption = OptionText(*it.Info); }, it.Life);
    co_await it.View->Play("TweenChangeOption", it.Life);
}

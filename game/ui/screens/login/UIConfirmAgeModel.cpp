/*
 * Lets the player pick a date from three lists and sends it as the birthday. The lists write
 * straight into the Showing's Year, Month and Day, which On reads at the confirm button. On then
 * checks the date, asks once more and tells the server.
 */
#include "game/ui/screens/login/UIConfirmAgeModel.h"

#include "engine/base/Services.h"
#include "engine/platform/Device.h"
#include "engine/ui/DropDown.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

Task<> UIConfirmAgeModel::On(Showing& it, eEventType event) {
    if (event != eEventType::ButtonConfirm) co_return;

    // Year 2000, month 1, day 1 give "20000101"; the zeros keep it at eight digits.
    const std::string day = Format("{0:0000}{1:00}{2:00}", it.Year, it.Month, it.Day);
    const std::string title = TextTable::Get("UI_ConfirmAge_Title");
    // The lists offer 31 days in every month, so 31 February can be picked and has to be caught
    // here.
    if (!GetDateFromyyyyMMdd(day).IsReal())
        co_return co_await _boxes.OpenConfirm(title, TextTable::Get("UI_ConfirmAge_Error"));
    const std::string text = Format(TextTable::Get("UI_ConfirmAge_Confirm"), it.Year, it.Month, it.Day);
    if (co_await _boxes.AskAsync({.Title = title, .Text = text, .Button2 = "UI_Cancle"}, it.Life) != eAnswer::Ok)
        co_return;
    // The player's progress takes the day only after the server has; on failure the popup stays
    // open.
    if (!co_await RequestAsync(it, _server, CS_AccountBirthDay{.Day = day})) co_return;
    _player.Progress->SetupBirthDay(day);
    it.Close();
}

void UIConfirmAgeView::Initialize(UIConfirmAgeModel::Showing& it) {
    // Fills a list with the values from first to last, both included, rising or falling, and ties
    // it to chosen. With first 2030 and last 1930 the step is -1: year 2000 selects index 30, and
    // picking index 10 sets 2030 - 10 = 2020.
    const auto offer = [&it](DropDown& list, int& chosen, int first, int last) {
        std::vector<std::string> options;
        const int step = first < last ? 1 : -1;
        for (int value = first; value != last + step; value += step) options.push_back(std::to_string(value));
        list.SetOptions(std::move(options));
        list.Select((chosen - first) * step);
        // Writes into a field of the Showing, so the subscription ends with the Showing's life.
        list.WhenChosen.Subscribe([&chosen, first, step](int index) { chosen = first + index * step; }, it.Life);
    };
    const int now = Service<Device>().UtcNow().ToDeviceClock().Year();
    // Newest year first, reaching back a hundred years: 101 entries.
    offer(*Dropdownyyyy, it.Year, now, now - 100);
    offer(*DropdownMM, it.Month, 1, 12);
    offer(*Dropdowndd, it.Day, 1, 31);
}

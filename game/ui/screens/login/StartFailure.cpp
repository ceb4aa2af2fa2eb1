#include "game/ui/screens/login/StartFailure.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "game/core/SmallLine.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

std::string StartFailureText(eStartFault fault, const std::string& detail) {
    const char* words = fault == eStartFault::Connection ? "UI_Start_Fail_Content" : "UI_Start_Broken_Content";
    return WithSmallLine(TextTable::Get(words), detail);
}

Task<> UntilDoneAsync(std::string step, eStartFault fault, std::function<Task<bool>()> run, Scope& scope) {
    while (true) {
        const auto outcome = co_await Settle(run());
        if (outcome.WasCancelled) throw Cancelled();
        if (outcome.Error) ReportError(outcome.Error);
        if (outcome.Value.value_or(false)) co_return;
        const MessageBox box{.Title = TextTable::Get("UI_Error_Title"),
                             .Text = StartFailureText(fault, step),
                             .Button1 = "UI_Start_Retry",
                             .Button2 = "UI_Start_Quit",
                             .Above = eOrderFrom::Overlay};
        if (co_await Service<UIMessageBoxModel>().AskAsync(box, scope) != eAnswer::Ok) {
            Service<App>().Quit();
            throw Cancelled();
        }
    }
}

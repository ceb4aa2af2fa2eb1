/*
 * Sorts the errors of a start into kinds the player can act on, puts them into words, and repeats
 * a step until it works or the player gives up. UntilDoneAsync uses the other two for the text of
 * its box.
 */
#include "game/ui/screens/login/StartFailure.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "game/core/SmallLine.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

eStartFault FaultOf(const std::exception_ptr& error, eStartFault usually) {
    // A step that merely gave false has no error, and rethrowing a null pointer is undefined.
    if (!error) return usually;
    try {
        std::rethrow_exception(error);
    } catch (const WriteError&) {
        return eStartFault::Device;
    } catch (const AssetError&) {
        return eStartFault::Connection;
    } catch (...) {
        return usually;
    }
}

std::string StartFailureText(eStartFault fault, const std::string& detail) {
    const char* words = fault == eStartFault::Connection ? "UI_Start_Fail_Content"
                        : fault == eStartFault::Device   ? "UI_Start_Full_Content"
                                                         : "UI_Start_Broken_Content";
    return WithSmallLine(TextTable::Get(words), detail);
}

Task<> UntilDoneAsync(std::string step, eStartFault fault, std::function<Task<bool>()> run, Scope& scope) {
    while (true) {
        // Calls run anew in each round, since a finished task can't be awaited again.
        const auto outcome = co_await Settle(run());
        if (outcome.WasCancelled) throw Cancelled();
        if (outcome.Error) ReportError(outcome.Error);
        // After an error there is no value, which counts as false here.
        if (outcome.Value.value_or(false)) co_return;
        // For a step "Store" that threw "timeout" the small line reads "Store: timeout"; for a
        // plain false it is just "Store".
        const std::string why = outcome.Error ? ": " + MessageOf(outcome.Error) : "";
        const MessageBox box{.Title = TextTable::Get("UI_Error_Title"),
                             .Text = StartFailureText(FaultOf(outcome.Error, fault), step + why),
                             .Button1 = "UI_Start_Retry",
                             .Button2 = "UI_Start_Quit",
                             .Above = eOrderFrom::Overlay};
        // Any answer but Ok means leaving. The throw keeps the caller from going on should Quit
        // return.
        if (co_await Service<UIMessageBoxModel>().AskUntilAnsweredAsync(box, scope) != eAnswer::Ok) {
            Service<App>().Quit();
            throw Cancelled();
        }
    }
}

/*
 * Shows one message box, then leaves the battle and throws Cancelled, so a caller that awaits it
 * never runs on past it.
 */
#include "game/battle/modes/ContestBattleController.h"

#include "game/battle/flow/Battles.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

Task<> ContestBattleController::LeaveForNewSeasonAsync(const char* explainKey) {
    co_await Result.Boxes.AskAsync(
        {.Title = TextTable::Get("UI_Olympiad_SeasaonChange_Title"), .Text = TextTable::Get(explainKey)}, Life);
    Battles.Leave();
    throw Cancelled();
}

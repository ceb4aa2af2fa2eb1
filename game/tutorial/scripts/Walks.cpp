/*
 * Walks the player from the orientation to the lobby, over the roster to a hero and on to the
 * hero's tabs. Each step waits for the screen that the next one needs, so they can be strung
 * together.
 */
#include "game/tutorial/scripts/Walks.h"

#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/roster/UIClassMainView.h"

Task<> LeaveOrientation(TutorialRun& run) {
    Service<UIController>().Close("UIEventOnBoarding");
    co_await run.WaitForCloseUI("UIEventOnBoarding");
}

Task<bool> WalkToHero(TutorialRun& run, int32_t actorGroup) {
    auto& ui = Service<UIController>();
    co_await run.OpenCircle({"UILobbyHUD", "ButtonCharacter"}, 150);
    co_await run.WaitForOpenUI("UIClassMain");
    Service<UIClassMainModel>().ShowEverybody(*ui.Find<UIClassMainModel>());
    // Ownership is checked before the cell is asked for. On false the roster is still open, and
    // the caller has to end the run, as with FinishWith.
    if (!Service<PlayerDataManager>().Heroes->GetCharacterInfoByGroup(actorGroup)) co_return false;
    SceneObject* cell = ui.GetView<UIClassMainView>("UIClassMain")->GetSlotCell(actorGroup);
    co_await run.OpenBox(cell, TutorialRun::Click);
    co_await run.WaitForOpenUI("UICharacterInfo");
    co_return true;
}

// This is no coroutine: the page and the tab's index are looked up at the call, and the task of
// OpenCircle is handed on. The character screen must therefore be open already when it is called.
Task<> OpenHeroTab(TutorialRun& run, eHeroTab tab, float radius, TutorialRun::eClick click) {
    const auto& page = *Service<UIController>().Find<UICharacterInfoModel>();
    return run.OpenCircle(page.View->Cell("RectTTabSlotCellContainer", size_t(page.IndexOf(tab))), radius, click);
}

// The screen that holds the button is closed too, but only after the player has closed the result.
Task<> RaiseLevel(TutorialRun& run, GuideTarget button, float radius, ScreenId result) {
    co_await run.OpenCircle(button, radius);
    co_await run.WaitForPlayerToOpen(result, button.Screen());
    co_await run.WaitForCloseUI(result);
    Service<UIController>().Close(button.Screen());
}

Task<> FinishWith(TutorialRun& run, std::string lastLine) {
    co_await run.OpenMent(std::move(lastLine));
    co_await run.Finish();
}

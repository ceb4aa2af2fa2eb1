#include "game/tutorial/scripts/Walks.h"

#include "engine/base/Services.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/heroes/roster/UIClassMainView.h"

Task<> LeaveOrientation(TutorialRun& run) {
    Service<UIController>().Close(ScreenId::UIEventOnBoarding);
    co_await run.WaitForCloseUI(ScreenId::UIEventOnBoarding);
}

Task<bool> WalkToHero(TutorialRun& run, int32_t actorGroup) {
    using enum ScreenId;
    auto& ui = Service<UIController>();
    co_await run.OpenCircle({UILobbyHUD, "ButtonCharacter"}, 150);
    co_await run.WaitForOpenUI(UIClassMain);
    Service<UIClassMainModel>().ShowEverybody(*ui.Find<UIClassMainModel>());
    SceneObject* cell = ui.GetView<UIClassMainView>(UIClassMain)->GetSlotCell(actorGroup);
    if (!cell) co_return false;
    co_await run.OpenBox(cell, TutorialRun::Click);
    co_await run.WaitForOpenUI(UICharacterInfo);
    co_return true;
}

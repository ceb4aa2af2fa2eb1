#pragma once

#include "engine/base/Services.h"
#include "game/tutorial/TutorialRun.h"
#include "game/ui/framework/stack/UIController.h"

enum class eHeroTab;

// The way from the lobby to a hero's screen, as the tutorials of growth share it.

constexpr int32_t FirstHero = 10001;  // Zozovu, whom everybody has

// Back to the lobby from the orientation, whose buttons start most of them.
Task<> LeaveOrientation(TutorialRun& run);
// Over the menu and the roster. False when the player doesn't have the hero.
Task<bool> WalkToHero(TutorialRun& run, int32_t actorGroup = FirstHero);

Task<> OpenHeroTab(TutorialRun& run, eHeroTab tab, float radius, TutorialRun::eClick click = TutorialRun::Click);

// He raises the level of a thing, and looks at the result. After a refusal he may try again.
Task<> RaiseLevel(TutorialRun& run, GuideTarget button, float radius, ScreenId result);

// An open screen, for its finders. Ask again after each step: meanwhile it may have closed.
template <class View>
const View& Shown(ScreenId screen) {
    const View* view = Service<UIController>().GetView<View>(screen);
    if (!view) throw GuideSteps::Failed(screen.Name() + " has closed");
    return *view;
}

// When there is nothing to be done: says so, and lets the player go on all the same.
Task<> FinishWith(TutorialRun& run, std::string lastLine);
constexpr const char* NoFirstHero = "Tutorial_Exception_Zozovu";

// What must hold before a walk begins: its opener has paid for it.
template <eTutorialType Opener>
bool IsAfter() {
    return Service<ITutorial>().IsCleared(Opener);
}
// The same for one that isn't repeated, even when it is forced.
template <eTutorialType Opener, eTutorialType Walk>
bool IsOnceAfter() {
    return IsAfter<Opener>() && !Service<ITutorial>().IsCleared(Walk);
}

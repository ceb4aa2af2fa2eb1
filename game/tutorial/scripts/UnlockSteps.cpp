/*
 * Supplies the steps that the unlocking tutorials have in common: the check before one begins, the
 * playing of the lock's effect, the press that leads into the new screen, and the rewards at the
 * end.
 */
#include "game/tutorial/scripts/UnlockSteps.h"

#include "engine/base/Services.h"
#include "engine/scene/SceneObject.h"
#include "game/player/ContentLocks.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/widgets/UIComplexButton.h"

bool CanUnlock(eContentsType content, ScreenId from) {
    return !Service<ContentLocks>().IsLockContents(content, true) && Service<UIController>().IsOpen(from);
}

// The screen must be open before its button can be found. A missing button, or one with no
// UIUnlockFxPlayer below it, ends the run as Failed.
Task<> PlayUnlockFx(TutorialRun& run, GuideTarget button, float radius) {
    co_await run.WaitForOpenUI(button.Screen());
    run.Mark(button, radius);
    const SceneObject* object = button.Find();
    auto* lock = object ? object->GetBelow<UIUnlockFxPlayer>() : nullptr;
    if (!lock) throw TutorialRun::Stopped{eTutorialEnd::Failed};
    // Whether the tutorial is cleared is asked when the run ends, not now, so a run cleared on its
    // way leaves the lock open. The lock is held as a Ref and tested, as its screen may be gone by
    // then.
    run.Life.WhenEnds([lock = Ref<UIUnlockFxPlayer>(lock), type = run.Type()] {
        if (lock && !Service<ITutorial>().IsCleared(type)) lock->Setup(true);
    });
    co_await lock->Play(run.Life);
}

Task<> LeadInto(TutorialRun& run, GuideTarget button, ScreenId screen) {
    run.KeepHandsOff();
    run.Press(button);
    co_await run.LookAt(screen, 1);
}

// The flag is set only once the reward step has completed; a run that stops during it leaves the
// flag as it was.
Task<> FinishUnlock(TutorialRun& run) {
    co_await run.OpenRewardUI();
    run.ChecksOffers = true;
}

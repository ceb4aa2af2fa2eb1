#pragma once

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"
#include "game/data/TutorialType.h"

// Lets a button start a tutorial, and marks it while that is still to be done. Hiding it stops no tutorial.
struct UITutorialTrigger final : Component {
    eTutorialType TutorialType = eTutorialType::None;
    bool IsForce = false;  // also plays one that is cleared
    Ref<SceneObject> Getable;
    FIELDS(TutorialType, IsForce, Getable)

    void OnClickButton();
    std::span<const Operation> Operations() const override;
    bool NeedsItsParts() const override { return true; }

private:
    void WhenEnabled() override;
    ScopeSlot _follows;
};

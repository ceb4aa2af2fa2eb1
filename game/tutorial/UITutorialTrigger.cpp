/*
 * Starts a tutorial at the press of a button and keeps its mark in step with whether that tutorial
 * is cleared.
 */
#include "game/tutorial/UITutorialTrigger.h"

#include "engine/base/Services.h"
#include "game/ui/framework/stack/ITutorial.h"

std::span<const Operation> UITutorialTrigger::Operations() const {
    static constexpr Operation operations[] = {Do<&UITutorialTrigger::OnClickButton>("OnClickButton")};
    return operations;
}

// The guide may also have come here from somewhere else.
void UITutorialTrigger::WhenEnabled() {
    auto& tutorial = Service<ITutorial>();
    const auto setGetable = [this, &tutorial](eTutorialType) {
        Getable->SetActive(!tutorial.IsCleared(TutorialType));
    };
    // Renewed each time it is enabled, so that subscriptions don't pile up. Both families are
    // followed, as TutorialType may belong to either.
    Scope& scope = _follows.Renew(Life());
    tutorial.Current.Subscribe(setGetable, scope);
    tutorial.CurrentOnDevice.Subscribe(setGetable, scope);
}

void UITutorialTrigger::OnClickButton() { Life().Start(Service<ITutorial>().StartAsync(TutorialType, IsForce)); }

#include "game/tutorial/UITutorialTrigger.h"

#include "engine/base/Services.h"
#include "game/ui/framework/stack/ITutorial.h"

std::span<const Operation> UITutorialTrigger::Operations() const {
    static constexpr Operation operations[] = {Do<&UITutorialTrigger::OnClickButton>("OnClickButton")};
    return operations;
}

void UITutorialTrigger::OnClickButton() { Life().Start(OnClickButtonAsync()); }

Task<> UITutorialTrigger::OnClickButtonAsync() {
    co_await Service<ITutorial>().StartAsync(TutorialType, IsForce);
    if (Active()) SetGetable();
}

void UITutorialTrigger::SetGetable() { Getable->SetActive(!Service<ITutorial>().IsCleared(TutorialType)); }

#pragma once

#include "engine/base/Reactive.h"
#include "game/data/TutorialType.h"

// The tutorials, as screens start and ask for them. By itself it has none.
class ITutorial {
public:
    virtual ~ITutorial() = default;

    // True when its script ran to the end. One that is done, locked or unknown doesn't begin.
    virtual Task<bool> StartTutorial(eTutorialType) { co_return false; }

    ReactiveProperty<eTutorialType> Current{eTutorialType::None};
    bool IsPlaying() const { return Current != eTutorialType::None; }
};

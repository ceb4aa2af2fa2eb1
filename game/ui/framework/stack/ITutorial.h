#pragma once

#include <any>

#include "engine/base/Reactive.h"
#include "game/data/TutorialType.h"

// Refused: it is unknown, locked or done, or another one of its family is playing.
enum class eTutorialEnd { Completed, Refused, Cancelled, Failed };

// The tutorials, as screens start and ask for them. By itself it has no scripts and refuses every start.
class ITutorial {
public:
    virtual ~ITutorial() = default;

    // Forced, it also plays what is done. The context is what its script points at, such as the battle.
    virtual Task<eTutorialEnd> StartAsync(eTutorialType, bool /*isForce*/ = false, std::any /*context*/ = {}) {
        co_return eTutorialEnd::Refused;
    }
    // True when its script ran to the end.
    Task<bool> StartTutorial(eTutorialType type) {
        co_return co_await StartAsync(type) == eTutorialEnd::Completed;
    }

    // For what only its tutorial still keeps locked. False when it can't begin and none is playing: then the lock
    // has to tell of itself.
    Task<bool> OpensAsync(eTutorialType type);

    // A battle closes, and with it the tutorial that explains it.
    virtual void EndBattleTutorial() {}

    bool IsCleared(eTutorialType type) const;

    // One that the account keeps and one that the device keeps may play side by side.
    ReactiveProperty<eTutorialType> Current{eTutorialType::None}, CurrentOnDevice{eTutorialType::None};
    bool IsPlaying() const { return Current != eTutorialType::None; }
    bool IsPlayingClientTutorial() const { return CurrentOnDevice != eTutorialType::None; }

    // Of the scripted battles: how far one has come, 0 to 19.
    ReactiveProperty<int32_t> BattleControlUIStep{0};
};

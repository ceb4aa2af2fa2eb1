/*
 * Asks the account's progress about cleared tutorials, and starts one to open what it keeps
 * locked.
 */
#include "game/ui/framework/stack/ITutorial.h"

#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

bool ITutorial::IsCleared(eTutorialType type) const {
    return Service<PlayerDataManager>().Progress->IsClearTutorial(type);
}

Task<bool> ITutorial::OpensAsync(eTutorialType type) {
    // Cancelled and Failed count as begun too.
    co_return co_await StartAsync(type) != eTutorialEnd::Refused || IsPlaying();
}

/*
 * Ties the softened music and the optional closing timer to the popup's Life, so both end with it.
 */
#include "game/ui/framework/popups/ResultPopup.h"

#include "engine/base/Services.h"
#include "game/ui/framework/stack/CallUIEvent.h"

void PlayAsResult(CallUIEvent& it, const char* sound, std::optional<double> closesAfter) {
    it.Life.Hold(Service<SoundController>().Duck());
    SFX::Play(sound);
    if (closesAfter) After(*closesAfter, Clock::Real, [&it] { it.Close(); }, it.Life);
}

/*
 * Plays the scene in which a thing is worked on, and opens the result after it. PlayAsync shows
 * the scene, waits for its clip, opens the result, and hides the scene once no screen lacks its
 * view. Hear turns the clip's events into sparks and sounds on the way.
 */
#include "game/ui/screens/gear/shared/UIWorkshop.h"

#include <algorithm>

#include "game/core/SoundController.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

Task<> UIWorkshop::PlayAsync(CallUIEvent& it, Thing subject, std::string clip, std::function<void()> openResult) {
    UIWorkshop* workshop = it.View ? it.View->Object().GetBelow<UIWorkshop>() : nullptr;
    if (!workshop) co_return openResult();
    // Lives until the coroutine ends, so the opening stays busy past the clip, until the result
    // can be seen.
    const Guard busy = it.Busy("LevelUpAnm");
    const Icon icon = IconOf(subject);
    workshop->ImageSubject->ShowIconIgnoreActive(icon.Atlas, icon.Sprite);
    workshop->Object().SetActive(true);
    const auto hear = [workshop](const std::string& event) { workshop->Hear(event); };
    co_await workshop->Get<Animator>()->PlayAsync({.Clip = std::move(clip), .Hear = hear}, it.Life);
    openResult();
    const auto isOpen = [&ui = it.Model().UI()] {
        // A screen without a view has been opened but can't be seen yet.
        return std::ranges::none_of(ui.AllEvents(), [](const auto& screen) { return !screen->View; });
    };
    co_await Until(isOpen, it.Life);
    workshop->Object().SetActive(false);
}

void UIWorkshop::Skip() {
    Animator& scene = *Get<Animator>();
    // Replays the current clip from its end rather than breaking off PlayAsync, which still has
    // the result to open.
    scene.Play(scene.Playing(), {}, 1);
}

void UIWorkshop::Hear(const std::string& event) {
    if (event == "Sparks")
        Sparks->Play();
    else
        SFX::Play(event);
}

std::span<const Operation> UIWorkshop::Operations() const {
    static constexpr Operation operations[] = {Do<&UIWorkshop::Skip>("Skip")};
    return operations;
}

#include "game/ui/screens/gear/shared/UIWorkshop.h"

#include "game/core/SoundController.h"
#include "game/ui/framework/stack/UIView.h"

Task<> UIWorkshop::PlayAsync(CallUIEvent& it, Thing subject, std::string clip) {
    UIWorkshop* workshop = it.View ? it.View->Object().GetBelow<UIWorkshop>() : nullptr;
    if (!workshop) co_return;
    const Guard busy = it.Busy("LevelUpAnm");
    const Icon icon = IconOf(subject);
    workshop->ImageSubject->ShowIconIgnoreActive(icon.Atlas, icon.Sprite);
    workshop->Object().SetActive(true);
    const auto hear = [workshop](const std::string& event) { workshop->Hear(event); };
    co_await workshop->Get<Animator>()->PlayAsync({.Clip = std::move(clip), .Hear = hear}, it.Life);
    workshop->Object().SetActive(false);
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

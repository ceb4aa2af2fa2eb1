#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Beside.h"
#include "engine/ui/UIImage.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/Thing.h"

class CallUIEvent;

// The scene over a popup in which a thing is worked on, between the reply and the result. A tap skips it. The
// template "Workshop" is one, without its props and clips. Of a clip's events "Sparks" lets them fly; any other
// is the name of a sound.
class UIWorkshop final : public Component, public Beside<Animator> {
public:
    Ref<UIImage> ImageSubject;
    Ref<ParticlePlayer> Sparks;
    FIELDS(ImageSubject, Sparks)

    // Plays in this opening's view, which is busy meanwhile, and then opens the result. It stays until that is
    // seen: the popup below still offers what has just been done. Without a workshop the result comes at once.
    static Task<> PlayAsync(CallUIEvent& it, Thing subject, std::string clip, std::function<void()> openResult);

    void Skip();  // to the end of the clip
    std::span<const Operation> Operations() const override;

private:
    void Hear(const std::string& event);
};

#pragma once

#include "engine/scene/SceneObject.h"

class UIHeroView;
enum class eCostumeViewPos : int32_t;

// Where a costume hangs on a hero's figure, in a battle or on a screen. One that has no place of its own moves
// with the body. The figure itself where it lacks the place.
template <class HeroView>
SceneObject& CostumeAnchorOf(const HeroView& hero, eCostumeViewPos position) {
    // In the order of eCostumeViewPos.
    SceneObject* const anchors[] = {hero.Back ? hero.Back->Parent() : nullptr,
                                    hero.Head.Get(),
                                    hero.OverHead.Get(),
                                    hero.Back.Get(),
                                    hero.Tail.Get(),
                                    hero.Ground.Get()};
    SceneObject* anchor = size_t(position) < std::size(anchors) ? anchors[size_t(position)] : nullptr;
    return anchor ? *anchor : hero.Object();
}

// Something that a hero wears, with one look for screens and one for battles: the templates "Costume_...".
class Costume final : public Component {
public:
    Ref<SceneObject> UI, World;  // may be one object
    FIELDS(UI, World)

    void SetupForUI(const UIHeroView& hero, eCostumeViewPos position);
    // Behind the hero when the depth is above 0, in front when it is below.
    void SetupForWorld(SceneObject& anchor, float depth);

private:
    void HangOn(SceneObject& anchor, bool isOnScreen);
};

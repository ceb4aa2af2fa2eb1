#pragma once

#include "engine/scene/SceneObject.h"

class UIHeroView;
enum class eCostumeViewPos : int32_t;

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

/*
 * Hangs a costume on an anchor with its position and scale reset, and switches on its look for a
 * screen or for a battle.
 */
#include "game/ui/framework/heroes/Costume.h"

#include "engine/world/SpriteRenderer.h"
#include "game/data/CostumeTables.h"
#include "game/ui/framework/heroes/UIHeroView.h"

void Costume::SetupForUI(const UIHeroView& hero, eCostumeViewPos position) {
    HangOn(CostumeAnchorOf(hero, position), true);
    if (position == eCostumeViewPos::None) Object().SetFirst();
}

void Costume::SetupForWorld(SceneObject& anchor, float depth) {
    HangOn(anchor, false);
    SortingGroup& group = Get<SortingGroup>() ? *Get<SortingGroup>() : Object().Add<SortingGroup>();
    // Depth 2 gives 0 - 1 = -1, depth -2 gives 1 - 0 = 1, and 0 stays 0.
    group.SortingOrder = (depth < 0) - (depth > 0);
}

// One look goes off before the other goes on: where both are one object, the reverse order would
// leave it hidden.
void Costume::HangOn(SceneObject& anchor, bool isOnScreen) {
    SceneObject& object = Object();
    object.SetParent(&anchor);
    object.SetLocalPosition({});
    object.SetLocalScale({1, 1, 1});
    object.SetLayerBelow(anchor.Layer);
    (isOnScreen ? World : UI)->SetActive(false);
    (isOnScreen ? UI : World)->SetActive(true);
    object.SetActive(true);
}

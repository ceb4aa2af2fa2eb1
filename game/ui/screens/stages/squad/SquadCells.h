#pragma once

#include "engine/ui/UIImage.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/stages/squad/Squads.h"

// A hero on the bench.
struct UIFormationActorSlotCell final : SlotCell<SquadRow> {
    Ref<UIHeroCard> Card;
    Ref<UIStateButton> ButtonFavorite;
    FIELDS(Card, ButtonFavorite)
    void Show(SquadRow& row) override;
};

// One of the three slots. It is a Draggable and a DropTarget.
struct UIFormationDeckSlotCell final : SlotCell<SquadRow> {
    Ref<UIHeroCard> Card;
    Ref<SceneObject> RectTEmpty, RectTNormal, RectTLeader, RectTDummy, StartSkillRoot, ButtonRemove;
    Ref<UIImage> ImageStartSkill;
    FIELDS(Card, RectTEmpty, RectTNormal, RectTLeader, RectTDummy, StartSkillRoot, ButtonRemove, ImageStartSkill)
    void Show(SquadRow& row) override;
};

// Ties slots and bench to an opening. `empty` is shown while nobody sits on the bench.
void ShowSquad(SquadShowing& it, SceneObject& slots, RecycledList& bench, SceneObject& empty);

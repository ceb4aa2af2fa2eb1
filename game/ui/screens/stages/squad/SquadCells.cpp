/*
 * Fills the cells of heroes in slots and on the bench from their SquadRow, and ties drag and drop
 * to the opening. A drop changes no cell by itself: it executes SwapSlotCell, whose subscriber in
 * Squads edits the deck and sets the rows anew.
 */
#include "game/ui/screens/stages/squad/SquadCells.h"

#include "engine/ui/Draggable.h"
#include "game/data/SkillTables.h"
#include "game/ui/framework/heroes/FigureSlot.h"

namespace {

void ShowSquadHero(UIHeroCard& card, const SquadRow& row, bool isRun) {
    card.Setup(*row.Info, row.BattlePoint);
    card.Figure->SetRun(isRun);
    card.Figure->Wear(row.CostumeDatas);
}

}  // namespace

void UIFormationActorSlotCell::Show(SquadRow& row) {
    ShowSquadHero(*Card, row, false);
    ButtonFavorite->State->Setup(row.IsFavorite ? eUIStateType::Active : eUIStateType::Disable);
}

void UIFormationDeckSlotCell::Show(SquadRow& row) {
    RectTEmpty->SetActive(!row.Info);
    RectTNormal->SetActive(bool(row.Info));
    // An empty slot ends here, since the card and the badges below need a hero.
    if (!row.Info) return;
    ShowSquadHero(*Card, row, true);
    RectTLeader->SetActive(Index() == 0);
    RectTDummy->SetActive(row.IsDummy);
    ButtonRemove->SetActive(row.IsRemovable);
    StartSkillRoot->SetActive(row.StartSkillData);
    if (row.StartSkillData) ImageStartSkill->ShowIcon("SkillIconAtlas", row.StartSkillData->IconSprite);
}

void ShowSquad(SquadShowing& it, SceneObject& slots, RecycledList& bench, SceneObject& empty) {
    ShowRows(it.DeckCellInfos, slots, it.Life);
    ShowRows(it.ActorCellInfos, bench, empty, it.Life, {.Step = 0});
    for (auto* slot : slots.GetAllBelow<UIFormationDeckSlotCell>()) {
        // A drop on nothing, or on something that isn't a slot, is ignored, as is one while the
        // screen is blocked. Both indices are read at the moment of the drop, not when it is
        // subscribed.
        const auto swap = [&it, slot](DropTarget* target) {
            const auto* other = target ? target->Get<UIFormationDeckSlotCell>() : nullptr;
            if (other && !it.BlockReasons.Any()) it.SwapSlotCell.Execute(slot->Index(), other->Index());
        };
        Draggable& drag = *slot->Get<Draggable>();
        drag.SetEnabled(!it.DummyInfo);
        drag.WhenDropped.Subscribe(swap, it.Life);
    }
}

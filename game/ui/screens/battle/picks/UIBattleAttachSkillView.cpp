/*
 * Fills the pick with its title, party and cards, and then follows the model through two
 * subscriptions: the number of rerolls and the chosen card. Both end with the life of the popup.
 */
#include "game/ui/screens/battle/picks/UIBattleAttachSkillView.h"

#include "game/battle/flow/BattleController.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"

void UIBattleAttachSkillView::Initialize(UIBattleAttachSkillModel::Showing& it) {
    const LevelUps& levels = it.Battle->LevelUps;
    // At ExpLevel 0 the player has level 1 on screen, and the title says 2.
    TextTitle->Set(
        Format(TextTable::Get("UI_Battle_LevelUp"), levels.ExpLevel + 2));  // shown from 1, and the next
    SFX::Play("SFX_BattleLevelUp");
    if (it.Battle->IsPickGuided()) UIRect::Of(*Body)->Anchor = {{0.5f, 1}, {0.5f, 1}};  // above the guide's words
    it.Party.Show(*HeroSlotCellContainer, it.Life);
    ShowRows(it.Cards, *Container, it.Life);
    RectTAutoRoot->SetActive(it.IsActiveAuto);

    const auto offerReroll = [this](int32_t count) {
        ButtonReroll->SetActive(count > 0);
        TextReroll->Set(Format(TextTable::Get("UI_Battle_Reroll"), count));
    };
    levels.SkillAttachRerollCount.Subscribe(offerReroll, it.Life);
    const auto select = [this](size_t chosen) {
        // Cells that are switched off hold no card of this draw, so they get no effect.
        for (auto* cell : Container->GetAllBelow<UIBattleAttachSkillSlotCell>())
            if (cell->Object().ActiveSelf()) cell->PlaySelectFx(cell->Index() == chosen);
    };
    it.WhenSelect.Subscribe(select, it.Life);
}

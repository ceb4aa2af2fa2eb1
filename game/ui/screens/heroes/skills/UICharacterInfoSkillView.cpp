/*
 * Connects the skill tab's Showing with its cells and the material count, and lends the model a
 * function that plays the level-up effect on the cell of a given skill.
 */
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillView.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"

void UICharacterInfoSkillSmallSlotCell::Show(UICharacterInfoSkillModel::CellInfo& row) {
    // PlayLevelUpAsync finds the cell by this number, so it has to be set with each row shown.
    SkillGroup = row.Data->Group;
    ImageIcon->ShowIcon("SkillIconAtlas", row.Data->IconSprite);
    TextLevel->Set(Format("Lv.{0}", row.Data->Level));
    TextName->SetKey(row.Data->Name);
    StartSkill->SetActive(row.IsStartSkill);
}

void UICharacterInfoSkillView::Initialize(UICharacterInfoSkillModel::Showing& it) {
    Owner->Setup(*it.Portrayed);
    ShowRows(it.CellInfos, *Group1SlotCells, it.Life);
    ShowRows(it.CellInfo2s, *Group2SlotCells, it.Life);
    const ItemData* material = Service<ItemTable>().Find(ItemTable::SKILLLEVELUP_INDEX);
    it.MaterialCount.Subscribe(
        [this, material](int32_t count) { MaterialItemSlotCell->Setup(material, GetCommaText(count)); }, it.Life);
    // The model calls this after raising a skill. It holds the view and the Showing by reference,
    // so it must not be called once either is gone.
    it.PlayLevelUp = [this, &it](int32_t skillGroup) { return PlayLevelUpAsync(skillGroup, it.Life); };
}

Task<> UICharacterInfoSkillView::PlayLevelUpAsync(int32_t skillGroup, Scope& scope) {
    // Looks through the cells of both groups and plays on the first that fits. If none shows the
    // skill, the task ends without an effect.
    for (auto* cell : Object().GetAllBelow<UICharacterInfoSkillSmallSlotCell>()) {
        if (cell->SkillGroup != skillGroup) continue;
        cell->ParticleLevelUp->Play();
        co_await cell->TweenerMono->PlayAsync(scope);
        co_return;
    }
}

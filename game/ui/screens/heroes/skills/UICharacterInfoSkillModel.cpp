/*
 * Lists a hero's skills in two groups of cells and opens a popup for the tapped one. ShowAccount
 * refills both groups and the material count from the player's data. OfferAsync waits for the
 * popup and, if the skill's level has changed, refreshes the tab and has the view play its effect.
 * For a dummy hero the skills are shown at level 1 and nothing is refreshed afterwards.
 */
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillModel.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpModel.h"

namespace {

// The first kind that fits wins, so the hero's own groups go before the flags of the skill: a
// passive skill that is also flagged as an attack gets the passive header. The text is empty when
// none fits.
std::string SkillHeaderOf(const ActorData& hero, const SkillData& skill) {
    const std::pair<bool, const char*> kinds[] = {
        {skill.Group == hero.PassiveSkillGroup, "UI_SkillType_PassiveSkill_Content"},
        {skill.Group == hero.PartyPassiveSkillGroup, "UI_SkillType_FormationSkill_Content"},
        {skill.Group == hero.OnFieldSkillGroup, "UI_SkillType_VexmoralSkill_Content"},
        {skill.Group == hero.SpecialSkillGroup, "UI_SkillType_FinishSkill_Content"},
        {skill.IsAttackSkill, "UI_SkillType_BaseSkill_Content"},
        {skill.IsSupportSkill, "UI_SkillType_Support_Content"},
    };
    for (const auto& [fits, key] : kinds)
        if (fits) return TextTable::Get(key);
    return {};
}

}  // namespace

void UICharacterInfoSkillModel::WhenOpenView(Showing& it) {
    it.Portrayed = it.Hero.Of(_player);
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& skill) { it.Life.Start(OfferAsync(it, skill)); };
    it.CellInfo2s.WhenTapped = it.CellInfos.WhenTapped;
}

void UICharacterInfoSkillModel::On(Showing&, eEventType event) {
    if (event == eEventType::Button_Help) _ui.Open<UICharacterInfoSkillHelpModel>();
}

std::vector<UICharacterInfoSkillModel::CellInfo> UICharacterInfoSkillModel::ListSkills(
    const Showing& it, const std::vector<int32_t>& groups) const {
    const auto hero = it.Hero.Of(_player);
    const bool isDummy = it.Hero.IsDummy();
    std::vector<CellInfo> rows;
    // A group without a row at the level asked for is left out. Dummies are looked up at level 1
    // instead of the player's level, and none of their skills is marked as the start skill.
    for (const int32_t group : groups)
        if (const SkillData* skill =
                Service<SkillTable>().OfLevel(group, isDummy ? 1 : _player.Heroes->GetSkillLevel(group)))
            rows.push_back({skill, SkillHeaderOf(*hero->Data, *skill), !isDummy && group == hero->StartSkill});
    return rows;
}

void UICharacterInfoSkillModel::ShowAccount(Showing& it) {
    const ActorData& hero = *it.Hero.Of(_player)->Data;
    it.CellInfos.Replace(ListSkills(it, hero.AllSkillGroups));
    // ListSkills keeps the sequence of the groups, so this is also the sequence of the cells.
    it.CellInfo2s.Replace(ListSkills(it, {hero.SpecialSkillGroup, hero.OnFieldSkillGroup, hero.PassiveSkillGroup,
                                          hero.PartyPassiveSkillGroup}));
    it.MaterialCount = _player.Items->GetItemCount(ItemTable::SKILLLEVELUP_INDEX);
}

// Takes the cell by value, because ShowAccount can replace the rows while the popup is open.
Task<> UICharacterInfoSkillModel::OfferAsync(Showing& it, CellInfo skill) {
    const int32_t group = skill.Data->Group;
    SkillToShow shown{.ActorGroup = it.Hero.Group(), .SkillGroup = group, .Header = skill.HeaderText};
    // With a level given, the popup describes that one and doesn't look up the player's.
    if (it.Hero.IsDummy()) shown.DummyLevel = 1;
    co_await _ui.OpenAsync<UICharacterSkillLevelUpModel>(it.Life, shown);
    // The copied cell still points to the row from before the popup, so an equal level means that
    // nothing was raised.
    if (it.Hero.IsDummy() || _player.Heroes->GetSkillLevel(group) == skill.Data->Level) co_return;

    // Held until the effect has ended. The rows are refilled first, so the effect plays on a cell
    // that has the new level.
    const Guard busy = it.Busy("LevelUp");
    ShowAccount(it);
    co_await it.PlayLevelUp(group);
}

/*
 * Runs the popup that describes one skill, raises it and makes it the hero's start skill. The
 * chosen number of levels drives it: when Levels.Current reports a value, ShowChoice works out the
 * text, the cost and whether it can be paid, and LevelUpAsync sends that number. Both changes are
 * requests to the server, and the start skill is read back from the player's data afterwards. A
 * skill with a DummyLevel is just described.
 */
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpModel.h"

#include "game/battle/flow/Battles.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/skills/SkillCosts.h"

void UICharacterSkillLevelUpModel::WhenOpenView(Showing& it) {
    const int32_t group = it.Skill.SkillGroup;
    // Set before the early return, so that it holds for dummies too.
    it.CanGoto = !_battles.Current();
    // A dummy has no level among the player's heroes, so ShowChoice, which asks for one, isn't
    // subscribed.
    if (const auto level = it.Skill.DummyLevel) {
        it.MainCellInfo = Describe(it.Skill, *level, *level);
        return;
    }

    const SkillData* first = Service<SkillTable>().FirstOfGroup(group);
    it.CanBeStartSkill = first && first->IsAttackSkill;
    // Each value reported has the whole cell worked out again for that many levels.
    it.Levels.Current.Subscribe([this, &it](int32_t) { ShowChoice(it); }, it.Life);
}

void UICharacterSkillLevelUpModel::ShowAccount(Showing& it) {
    if (it.Skill.DummyLevel) return;
    const int32_t group = it.Skill.SkillGroup,
                  material = _player.Items->GetItemCount(ItemTable::SKILLLEVELUP_INDEX);
    it.IsStartSkill = StartSkillOf(it) == group;
    // The upper bound depends on the skill's level and the material in hand, so it is worked out
    // again whenever the account is shown.
    it.Levels.SetRange(1, AffordableSkillLevels(group, _player.Heroes->GetSkillLevel(group), material));
}

Task<> UICharacterSkillLevelUpModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_LevelUp) co_await LevelUpAsync(it);
    if (event == eEventType::Button_StartSkill) co_await ToggleStartSkillAsync(it);
    if (event == eEventType::Button_Goto) LeaveFor(eContentsType::Farming, it);
}

// What a hero does when its own offer to take over is accepted grows with its other entrance, and is told there.
UICharacterSkillLevelUpModel::CellInfo UICharacterSkillLevelUpModel::Describe(const SkillToShow& shown,
                                                                              int32_t level,
                                                                              int32_t aimedAt) const {
    const auto& skills = Service<SkillTable>();
    // The text is that of the level aimed at, while Level below keeps the present one: at level 3
    // with 2 levels chosen, the text is of level 5 and Level is 3.
    const SkillData* skill = skills.OfLevel(shown.SkillGroup, aimedAt);
    std::string explain = _explains.Get(skill);
    const ActorData* hero = Service<ActorTable>().FirstOfGroup(shown.ActorGroup);
    // The second group's text is added at the same level, and left out if it has no row there.
    if (hero && hero->OnFieldSkillGroup == shown.SkillGroup)
        if (const SkillData* offer = skills.OfLevel(hero->OnFieldSkillGroup2, aimedAt))
            explain += "\n" + _explains.Get(offer);
    return {.Data = skill,
            .SkillName = ExplainGetter::GetName(skill),
            .SkillExplain = std::move(explain),
            .Level = level};
}

void UICharacterSkillLevelUpModel::ShowChoice(Showing& it) {
    const int32_t group = it.Skill.SkillGroup;
    const int32_t level = _player.Heroes->GetSkillLevel(group);
    const bool isMaxLevel = level >= MaxSkillLevel(group);
    // At the last level there is nothing to choose: with 0 levels the text is that of the present
    // level and the cost is 0.
    const int32_t levels = isMaxLevel ? 0 : it.Levels.Current.Value();

    CellInfo choice = Describe(it.Skill, level, level + levels);
    choice.CurrentMaterialCount = _player.Items->GetItemCount(ItemTable::SKILLLEVELUP_INDEX);
    // At level 3 with 2 levels chosen, and rows 3 and 4 costing 10 and 20, this is 30; a material
    // of 35 then allows the raise.
    choice.ReqMaterialCount = CostOfSkillLevels(group, level, levels);
    choice.IsMaxLevel = isMaxLevel;
    // The last level needs its own test, because its cost of 0 could be paid with any count.
    choice.CanLevelUp = !isMaxLevel && choice.CurrentMaterialCount >= choice.ReqMaterialCount;
    it.MainCellInfo = std::move(choice);
}

int32_t UICharacterSkillLevelUpModel::StartSkillOf(const Showing& it) const {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.Skill.ActorGroup);
    // 0 stands for no start skill, and is also the answer for a hero that the player lacks.
    return hero ? hero->StartSkill : 0;
}

Task<> UICharacterSkillLevelUpModel::LevelUpAsync(Showing& it) {
    // Goes by the last choice that ShowChoice worked out, where the last level and the cost are
    // weighed.
    if (!it.MainCellInfo.Value().CanLevelUp) co_return;
    // Closes on success alone; after a failed request the popup stays open. The skill tab compares
    // the levels once it has closed.
    if (co_await RequestAsync(it, _server,
                              CS_SkillLevelUp{.Group = it.Skill.SkillGroup, .Count = it.Levels.Current.Value()}))
        it.Close();
}

Task<> UICharacterSkillLevelUpModel::ToggleStartSkillAsync(Showing& it) {
    if (!it.CanBeStartSkill || !_player.Heroes->GetCharacterInfoByGroup(it.Skill.ActorGroup)) co_return;
    const int32_t group = it.Skill.SkillGroup;
    const int32_t present = StartSkillOf(it);
    // Asks just when another skill would be replaced, not when there is none yet or when this one
    // is being taken off.
    if (present != 0 && present != group) {
        const eAnswer answer = co_await _boxes.AskAsync("UI_Skill_StartSkill_Change_Title",
                                                        "UI_Skill_StartSkill_Change_Content", it.Life);
        if (answer != eAnswer::Ok) co_return;
    }
    // Works as a toggle: if skill 7 is the start skill, tapping it sends 0 and clears it; if there
    // is none, it sends 7.
    if (!co_await RequestAsync(
            it, _server, CS_SetStartSkill{.Actor = it.Skill.ActorGroup, .Group = present == group ? 0 : group}))
        co_return;
    it.IsStartSkill = StartSkillOf(it) == group;
    // IsStartSkill is set before this, so whoever is told finds the new state.
    it.WhenRefreshStartSkill.Execute();
    it.View->Settle();
}

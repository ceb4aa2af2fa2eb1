#include "game/ui/screens/battle/result/UIBattlePauseModel.h"

#include "game/battle/flow/Battles.h"
#include "game/core/SoundController.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"

void UIBattlePauseModel::WhenOpenView(Showing& it) {
    it.Life.Hold(_ui.BlurBeneath(it));
    it.Life.Hold(it.Battle->Game.Sound.Duck(0.5f));
    for (const BattleUnitInfo* unit : it.Battle->HeroInfos) {
        HeroRow& row = it.Party.emplace_back(unit->AsHero());
        ListSkills(row.Actives, *row.Hero, eSkillType::ActiveSkill);
        ListSkills(row.Supports, *row.Hero, eSkillType::SupportSkill);
    }
}

void UIBattlePauseModel::ListSkills(Rows<SkillRow>& rows, const BattleHeroInfo& hero, eSkillType type) {
    constexpr size_t places = 3;
    std::vector<SkillRow> skills;
    for (const auto& [skill, launcher] : hero.SkillLaunchers)
        if (type == eSkillType::ActiveSkill ? skill->IsAttackSkill
                                            : skill->IsSupportSkill && !skill->IsAttackSkill)
            skills.push_back({skill, type});
    skills.resize(places);
    rows = std::move(skills);
    rows.WhenTapped = [this](SkillRow& row) {
        if (row.Skill) _ui.Open<UITooltipModel>(Thing(SkillOfKind{row.Skill, row.Type}));
    };
}

// It stays, and so does the battle, until the cover has closed over both.
Task<> UIBattlePauseModel::On(Showing& it, eEventType event) {
    if (event != eEventType::CloseBattle) co_return;
    if (co_await _boxes.AskAsync("UI_Battle_Exit_Title", "UI_Battle_Exit_Content", it.Life) != eAnswer::Ok)
        co_return;
    it.Life.Hold(it.Busy("CloseBattle"));
    it.Battle->Battles.Leave();
}

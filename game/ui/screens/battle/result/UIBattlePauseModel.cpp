/*
 * Fills the pause screen with the party's skills and the teachers whose stack is full, and asks
 * before it leaves the battle. Blur and ducked sound last as long as the showing.
 */
#include "game/ui/screens/battle/result/UIBattlePauseModel.h"

#include "game/battle/flow/Battles.h"
#include "game/core/SoundController.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"

void UIBattlePauseModel::WhenOpenView(Showing& it) {
    it.Life.Hold(_ui.BlurBeneath(it));
    it.Life.Hold(it.Battle->Game.Sound.Duck());
    it.Party.List(*it.Battle, _ui);

    // The rows point at the battle's own entries, which must stay in place while the screen is
    // open.
    std::vector<const CombineTeacherSkillInfo*> teachers;
    for (const CombineTeacherSkillInfo& teacher : it.Battle->CombineTeachers.CombineTeacherCurrent)
        if (teacher.IsMaxStack()) teachers.push_back(&teacher);
    it.Teachers = std::move(teachers);
    it.Teachers.WhenTapped = [this](const CombineTeacherSkillInfo* teacher) {
        if (const SkillData* skill = teacher->CombineSkillData)
            _ui.Open<UITooltipModel>(Thing(SkillOfKind{skill, eSkillType::CombineTeacherSkill}));
    };
}

// It stays, and so does the battle, until the cover has closed over both.
Task<> UIBattlePauseModel::On(Showing& it, eEventType event) {
    if (event != eEventType::CloseBattle) co_return;
    // Any answer but Ok leaves the pause as it was.
    if (co_await _boxes.AskAsync("UI_Battle_Exit_Title", "UI_Battle_Exit_Content", it.Life) != eAnswer::Ok)
        co_return;
    // Held by Life, so no second request gets in after this returns.
    it.Life.Hold(it.Busy("CloseBattle"));
    it.Battle->Battles.Leave();
}

/*
 * Ducks the sound, plays a jingle and stays busy through a tutorial, then closes on its own if the
 * showing is automatic and otherwise waits for the player. The view fills the teacher's portrait,
 * figure and lines from the same showing. Model and view both allow for a teacher without a skill.
 */
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"

#include "engine/base/Services.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/battle/picks/SkillCard.h"

Task<> UIBattleCombineTeacherSkillResultModel::WhenOpenView(Showing& it) {
    // Life keeps the hold, so the sound stays ducked after this task has returned.
    it.Life.Hold(_sound.Duck());
    SFX::Play(SFX::Gacha2);
    {
        // The braces end the busy state before the quiet wait starts.
        const Guard guided = it.Busy("Tutorial");
        co_await _tutorial.StartAsync(eTutorialType::BattleTeacherCombineActive, false, &it);
    }
    if (!it.IsActiveAuto) co_return;
    co_await QuietAsync(it, 2);
    it.Close();
}

void UIBattleCombineTeacherSkillResultModel::On(Showing& it, eEventType event) {
    if (event == eEventType::ButtonSkillTooltip && it.Skill)
        _ui.Open<UITooltipModel>(Thing(SkillOfKind{it.Skill, eSkillType::CombineTeacherSkill}));
}

void UIBattleCombineTeacherSkillResultView::Initialize(UIBattleCombineTeacherSkillResultModel::Showing& it) {
    const TeacherData& teacher = it.Teacher;
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", teacher.GetPortrait(0));
    Figure->Show("UIHero_" + teacher.Portrait, it.Life);
    TextMent1->SetKey(teacher.BattleWaveStartMent);
    TextMent2->Set(Format(TextTable::Get("UI_TeacherHelp_Skill_Guide"), TextTable::Get(teacher.Name)));

    RectTTutorialFocusArea->SetActive(it.Skill);
    // The area is hidden by now, so its icon and texts can stay unset.
    if (!it.Skill) return;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", it.Skill->IconSprite);
    TextSkillName->SetKey(it.Skill->Name);
    TextSkillExplain->Set(Service<ExplainGetter>().Get(it.Skill));
}

/*
 * Looks up the teacher of a defense stage's first wave, shows portrait and name, and closes the
 * screen after UpkeepTime.
 */
#include "game/ui/screens/battle/hud/UIBattleDefenseStartModel.h"

#include "engine/base/Services.h"
#include "game/data/StageTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/ResultPopup.h"

UIBattleDefenseStartModel::Showing::Showing(const StageData* stage) {
    // Teacher stays null for a stage without waves or a wave the table does not know.
    if (stage->BattleWaves.empty()) return;
    if (const BattleWaveData* wave = Service<BattleWaveTable>().Find(stage->BattleWaves.front()))
        Teacher = Service<TeacherTable>().Find(wave->Teacher);
}

void UIBattleDefenseStartModel::WhenOpenView(Showing& it) { PlayAsResult(it); }

void UIBattleDefenseStartView::Initialize(UIBattleDefenseStartModel::Showing& it) {
    // Set before the early return, so the screen also closes when there is no teacher to show.
    After(UpkeepTime, Clock::Real, [&it] { it.Close(); }, it.Life);
    if (!it.Teacher) return;
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", it.Teacher->GetPortrait(0));
    TextName->Set(TextTable::Get(it.Teacher->Name));
}

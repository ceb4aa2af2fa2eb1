#include "game/ui/screens/passes/LevelUpPanels.h"

#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"

void UILevelUpPanelView::Initialize(LevelUpPanelShowing& it) {
    TextLevel->Set(it.TextLevel);
    if (!it.NewSkill || !TextOption) return;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", it.NewSkill->IconSprite);
    TextOption->Set(TextTable::Get(it.NewSkill->Explain));
}

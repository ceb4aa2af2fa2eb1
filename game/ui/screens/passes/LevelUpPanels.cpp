/*
 * Writes the level into the panel and, where there is both a new skill and a text for it, the
 * skill's icon and explanation.
 */
#include "game/ui/screens/passes/LevelUpPanels.h"

#include "engine/base/Services.h"
#include "game/data/ExplainGetter.h"
#include "game/data/SkillTables.h"

void UILevelUpPanelView::Initialize(LevelUpPanelShowing& it) {
    TextLevel->Set(it.TextLevel);
    if (!it.NewSkill || !TextOption) return;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", it.NewSkill->IconSprite);
    TextOption->Set(Service<ExplainGetter>().Get(*it.NewSkill));
}

/*
 * Binds a lesson's weak points to cells in a container, for the lessons tab and the weak point
 * screen alike.
 */
#include "game/ui/screens/stages/lessons/UIStoryStageWeakPointModel.h"

#include "game/data/StageTables.h"
#include "game/ui/framework/cells/SlotCell.h"

void ShowWeakPoints(const StageData& lesson, SceneObject& container) {
    const auto show = [](UIStoryStageWeakPointSlotCell& cell, const StageWeakPointData& point) {
        cell.ImageIcon->ShowIcon("SkillIconAtlas", point.Icon);
        // The text is optional, so a cell without it shows just the icon.
        if (cell.TextExplain) cell.TextExplain->SetKey(point.Explain);
    };
    BindCells<UIStoryStageWeakPointSlotCell>(lesson.WeakPointDatas, container, show);
}

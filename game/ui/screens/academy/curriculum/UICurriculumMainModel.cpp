/*
 * Sets up the two course tabs, which open the same child model with a different track, and puts
 * the red dots on them.
 */
#include "game/ui/screens/academy/curriculum/UICurriculumMainModel.h"

#include "game/data/AcademyTables.h"
#include "game/player/Marks.h"
#include "game/ui/screens/academy/curriculum/UICurriculumModel.h"

UICurriculumMainModel::Showing::Showing(eEventType start)
    : Start(start),
      Tabs(*this, {{"UI_Rudevavev_Curriculum_Battle", ChildOf<UICurriculumModel>(eCurriculumType::Battle)},
                   {"UI_Rudevavev_Curriculum_Support", ChildOf<UICurriculumModel>(eCurriculumType::Support)}}) {}

void UICurriculumMainModel::ShowAccount(Showing& it) {
    Rows<TabRow>& tabs = it.Tabs.Buttons;
    // The enum value serves as the index, so the tabs in the constructor must keep the order of
    // eEventType.
    tabs[size_t(eEventType::Tab_Battle)].IsRedDot = _marks.IsOn(eReddotType::CurriculumBattle);
    tabs[size_t(eEventType::Tab_Support)].IsRedDot = _marks.IsOn(eReddotType::CurriculumSupport);
    tabs.Refresh();
}

#include "game/ui/screens/academy/curriculum/UICurriculumMainModel.h"

#include "game/data/AcademyTables.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/academy/curriculum/UICurriculumModel.h"

UICurriculumMainModel::Showing::Showing(eEventType start)
    : Start(start),
      Tabs(*this, {{"UI_Rudevavev_Curriculum_Battle", ChildOf<UICurriculumModel>(eCurriculumType::Battle)},
                   {"UI_Rudevavev_Curriculum_Support", ChildOf<UICurriculumModel>(eCurriculumType::Support)}}) {}

// Every course costs something, so the items tell of all that changes a dot.
void UICurriculumMainModel::WhenOpenView(Showing& it) {
    _player.WhenChangeItemInfo.Follow([this, &it] { RefreshTab(it); }, it.Life);
    On(it, it.Start);
}

void UICurriculumMainModel::RefreshTab(Showing& it) {
    Rows<TabRow>& tabs = it.Tabs.Buttons;
    tabs[size_t(eEventType::Tab_Battle)].IsRedDot = _marks.IsOn(eReddotType::CurriculumBattle);
    tabs[size_t(eEventType::Tab_Support)].IsRedDot = _marks.IsOn(eReddotType::CurriculumSupport);
    tabs.Refresh();
}

/*
 * Bundles the academy screens into one ScreenFamily. It carries a function that registers the
 * component kinds of views and cells, one that adds the helpers and models as services, and one
 * that lists the samples. A new screen of the academy needs its view and its cells in the first
 * and its model in the second, and a sample if it is to be listed there.
 */
#include "game/ui/screens/academy/AcademyScreens.h"

#include "engine/base/Services.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ProgressTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/academy/AcademyHelper.h"
#include "game/ui/screens/academy/AcademySamples.h"
#include "game/ui/screens/academy/achievements/AchievementHelper.h"
#include "game/ui/screens/academy/achievements/UIAchievementMainView.h"
#include "game/ui/screens/academy/attendance/AttendanceViews.h"
#include "game/ui/screens/academy/classes/UIClassLevelUpView.h"
#include "game/ui/screens/academy/classes/UIClassListView.h"
#include "game/ui/screens/academy/classes/UIClassTeacherView.h"
#include "game/ui/screens/academy/curriculum/CurriculumViews.h"
#include "game/ui/screens/academy/hub/UIRudevavevView.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

// The name is a string of its own beside the type, so renaming a class does not change the name it
// is registered under. Both have to be kept in step by hand.
void AddAcademyComponents() {
    // Static storage keeps the array valid after this function has returned, so a view of it would
    // not dangle.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIRudevavevSlotCell>("UIRudevavevSlotCell"),
        KindOf<UIRudevavevView>("UIRudevavevView"),
        KindOf<UIAchievementSlotCell>("UIAchievementSlotCell"),
        KindOf<UIAchievementRewardSlotCell>("UIAchievementRewardSlotCell"),
        KindOf<UIAchievementMainView>("UIAchievementMainView"),
        KindOf<UIAttendanceSlotCell>("UIAttendanceSlotCell"),
        KindOf<UIAttendance28View>("UIAttendance28View"),
        KindOf<UIAttendance7View>("UIAttendance7View"),
        KindOf<UIAttendance5TopSlotCell>("UIAttendance5TopSlotCell"),
        KindOf<UIAttendance5View>("UIAttendance5View"),
        KindOf<UICurriculumMainView>("UICurriculumMainView"),
        KindOf<UICurriculumSlotCell>("UICurriculumSlotCell"),
        KindOf<UICurriculumBottomSlotCell>("UICurriculumBottomSlotCell"),
        KindOf<UICurriculumView>("UICurriculumView"),
        KindOf<UIClassSkillCard>("UIClassSkillCard"),
        KindOf<UIClassListSlotCell2>("UIClassListSlotCell2"),
        KindOf<UIClassListSlotCell>("UIClassListSlotCell"),
        KindOf<UIClassListView>("UIClassListView"),
        KindOf<UIClassTeacherSlotCell>("UIClassTeacherSlotCell"),
        KindOf<UIClassTeacherView>("UIClassTeacherView"),
        KindOf<UIClassLevelUpSlotCell>("UIClassLevelUpSlotCell"),
        KindOf<UIClassLevelUpView>("UIClassLevelUpView"),
        KindOf<UIClassLevelUpResultView>("UIClassLevelUpResultView"),
    };
    AddComponentKinds(kinds);
}

// No constructor arguments are named here, although AchievementHelper, for one, takes the server,
// the player and a table by reference. Those have to be found among the services.
void AddAcademyModels(Services& services) {
    // The two helpers are shared: UIAchievementMainModel claims through the first and celebrates
    // ranks through the second, and the rank already shown is remembered in that one
    // AcademyHelper.
    services.Add<AchievementHelper>();
    services.Add<AcademyHelper>();
    services.Add<UIRudevavevModel>();
    services.Add<UIAchievementMainModel>();
    services.Add<UIAttendance28Model>();
    services.Add<UIAttendance7Model>();
    services.Add<UIAttendance5Model>();
    services.Add<UICurriculumMainModel>();
    services.Add<UICurriculumModel>();
    services.Add<UIClassListModel>();
    services.Add<UIClassTeacherModel>();
    services.Add<UIClassLevelUpModel>();
    services.Add<UIClassLevelUpResultModel>();
}

}  // namespace

// Hands over the functions without calling them, so nothing is registered until the receiver of
// the family does so.
ScreenFamily AcademyScreens() {
    return {.AddComponents = AddAcademyComponents, .AddModels = AddAcademyModels, .Samples = AcademySamples};
}

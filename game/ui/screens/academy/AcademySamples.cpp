/*
 * Lists ready-made states of the academy screens, each with a heading, a name and an action that
 * opens it. Where a screen depends on attendance or class progress, a helper first writes a
 * made-up record into the player data and then opens the screen, so that the model finds the
 * record there. The samples share one player, so a record stays after its sample is closed, and
 * the missions and studies show whatever the account holds.
 */
#include "game/ui/screens/academy/AcademySamples.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ProgressTables.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/OnceFilled.h"
#include "game/ui/screens/academy/achievements/UIAchievementMainModel.h"
#include "game/ui/screens/academy/attendance/UIAttendance28Model.h"
#include "game/ui/screens/academy/attendance/UIAttendance5Model.h"
#include "game/ui/screens/academy/attendance/UIAttendance7Model.h"
#include "game/ui/screens/academy/classes/UIClassLevelUpModel.h"
#include "game/ui/screens/academy/classes/UIClassListModel.h"
#include "game/ui/screens/academy/classes/UIClassTeacherModel.h"
#include "game/ui/screens/academy/curriculum/UICurriculumMainModel.h"
#include "game/ui/screens/academy/hub/UIRudevavevModel.h"

namespace {

// The season's boards.
constexpr int32_t LongBoard = 1, NewcomersBoard = 2, ReturnBoard = 3, TeachersBoard = 14;

// Open is given no tab here, so the tab is chosen through On, and only when there is a filled
// showing to change.
void OpenSampleMissions(UIController& ui, UIAchievementMainModel::eEventType tab) {
    OnceFilled(ui.Open<UIAchievementMainModel>(),
               [tab](UIAchievementMainModel::Showing& it) { Service<UIAchievementMainModel>().On(it, tab); });
}

void OpenSampleMonth(UIController& ui) {
    Service<PlayerDataManager>().Missions->SetupAttendance28({.DataIndex = LongBoard, .Geted = 11});
    ui.Open<UIAttendance28Model>();
}

// The weekly boards are set up as a list of records, here a list of one, with two days already
// taken.
void OpenSampleWeek(UIController& ui, int32_t board) {
    Service<PlayerDataManager>().Missions->SetupAttendance7({{.DataIndex = board, .Geted = 2}});
    ui.Open<UIAttendance7Model>();
}

// Geted is left at its default; board 0 stands for a teacher not yet chosen.
void OpenSampleHomeroom(UIController& ui, int32_t board) {
    Service<PlayerDataManager>().Missions->SetupAttendance5({.DataIndex = board});
    ui.Open<UIAttendance5Model>();
}

// Puts the first class of the table at the given level and returns its row for the screen to open
// with. The table must not be empty, as its first row is read unchecked.
const ClassData* SampleClassAt(int32_t level) {
    const ClassData& first = *Service<ClassTable>().begin();
    Service<PlayerDataManager>().Progress->SetupClassInfo({{first.Index, {level}}});
    return &first;
}

}  // namespace

// The actions hold ui by reference and run later, so it has to outlive the returned list.
std::vector<ScreenSample> AcademySamples(UIController& ui) {
    using eMissions = UIAchievementMainModel::eEventType;
    using eTrack = UICurriculumMainModel::eEventType;
    return {
        {"Homework", "Daily", [&ui] { OpenSampleMissions(ui, eMissions::Tab_Daily); }},
        {"Homework", "Weekly", [&ui] { OpenSampleMissions(ui, eMissions::Tab_Weekly); }},
        {"Homework", "Lasting", [&ui] { OpenSampleMissions(ui, eMissions::Tab_Accumulate); }},
        {"Roll call", "Month", [&ui] { OpenSampleMonth(ui); }},
        {"Roll call", "New", [&ui] { OpenSampleWeek(ui, NewcomersBoard); }},
        {"Roll call", "Back", [&ui] { OpenSampleWeek(ui, ReturnBoard); }},
        {"Roll call", "Choice", [&ui] { OpenSampleHomeroom(ui, 0); }},
        {"Roll call", "Chosen", [&ui] { OpenSampleHomeroom(ui, TeachersBoard); }},
        {"Studies", "Menu", [&ui] { ui.Open<UIRudevavevModel>(); }},
        {"Studies", "Battle", [&ui] { ui.Open<UICurriculumMainModel>(eTrack::Tab_Battle); }},
        {"Studies", "Support", [&ui] { ui.Open<UICurriculumMainModel>(eTrack::Tab_Support); }},
        {"Classes", "List", [&ui] { ui.Open<UIClassListModel>(); }},
        {"Classes", "Teacher", [&ui] { ui.Open<UIClassTeacherModel>(SampleClassAt(4)); }},
        {"Classes", "Next", [&ui] { ui.Open<UIClassLevelUpModel>(SampleClassAt(4)); }},
        {"Classes", "Last", [&ui] { ui.Open<UIClassLevelUpModel>(SampleClassAt(ClassInfo::MaxLevel)); }},
        {"Classes", "Raised", [&ui] { ui.Open<UIClassLevelUpResultModel>(SampleClassAt(5), 5); }},
    };
}

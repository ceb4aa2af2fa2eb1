/*
 * Fills the three attendance boards from their models. Each Initialize ties rows and properties to
 * widgets for the life of the showing, so a refreshed record redraws the board without further
 * calls. The five-day board also switches between picking a teacher and showing the chosen one.
 */
#include "game/ui/screens/academy/attendance/AttendanceViews.h"

#include <algorithm>

#include "game/data/ProgressTables.h"

namespace {

// The handler keeps a reference to the image, which therefore has to outlive the scope.
void FollowPortrait(ReactiveProperty<std::string>& portrait, UIImage& image, Scope& scope) {
    portrait.Subscribe([&image](const std::string& name) { image.ShowIcon("TeacherPortraitAtlas", name); }, scope);
}

}  // namespace

void UIAttendance28View::Initialize(UIAttendance28Model::Showing& it) {
    FollowPortrait(it.TeacherPortrait, *ImageTeacherPortrait, it.Life);
    ShowRows(it.CellInfos, *Container, it.Life, Appearing());
    it.CellInfos.Subscribe(
        [this, &it](eRows) {
            // One waiting day is enough for the first text; with none, the board says that today's
            // is taken.
            const bool waits = std::ranges::count(it.CellInfos, eClaim::Getable, &AttendanceDay::Claim) > 0;
            TextMent->SetKey(waits ? "UI_Attendance_Board_Ment" : "UI_Attendance_Board_Taken_Ment");
        },
        it.Life);
}

void UIAttendance7View::Initialize(UIAttendance7Model::Showing& it) {
    constexpr float bonusDelay = 0.35f;
    ShowRows(it.CellInfos, *SlotCells, it.Life, Appearing());
    ShowRows(it.BonusCellInfo, *Bonus, it.Life);
    // This runs once, over the cells found below Bonus at this moment, so it has to follow the
    // ShowRows that fills it.
    for (auto* bonus : Bonus->GetAllBelow<UIAttendanceSlotCell>()) bonus->Appear(bonusDelay);
    it.Title.Subscribe([this](const std::string& title) { TextTitle->Set(title); }, it.Life);
    it.IllustAddress.Subscribe(
        [this](const std::string& address) {
            // An empty address leaves the illustration as it is.
            if (!address.empty()) SetIllustData->Show(address);
        },
        it.Life);
}

void UIAttendance5TopSlotCell::Show(UIAttendance5Model::TopCellInfo& row) {
    ImagePortrait->ShowIcon("TeacherPortraitAtlas", row.Data->MainIllust);
    IsSelect->SetActive(row.IsSelect);
}

void UIAttendance5View::Initialize(UIAttendance5Model::Showing& it) {
    ShowTeachers(it);
    ShowRows(it.MainCellInfos, *ContainerMain, *SelectGuideRoot, it.Life);
    // Without a teacher chosen or looked at there are no days, and the whole main part stays
    // hidden.
    it.MainCellInfos.Subscribe([this, &it](eRows) { ContentsMain->SetActive(!it.MainCellInfos.empty()); },
                               it.Life);
    ShowRows(it.MainExCellInfos, *ContainerMainEx, it.Life);
    it.IsActiveStudentIDPackage.Subscribe([this](bool isActive) { MainExLock->SetActive(!isActive); }, it.Life);
    ShowRows(it.BonusCellInfo, *Bonus, it.Life);
    FollowPortrait(it.BonusPortrait, *ImageTeacherPortrait2, it.Life);
}

void UIAttendance5View::ShowTeachers(UIAttendance5Model::Showing& it) {
    ShowRows(it.TopCellInfos, *ContainerTop, it.Life);
    it.TopCellInfos.Subscribe(
        [this, &it](eRows) {
            // The button is there only while the week's choice is open, and it stays off until a
            // teacher is selected.
            ButtonSelectTeacher->Object().SetActive(
                std::ranges::any_of(it.TopCellInfos, &UIAttendance5Model::TopCellInfo::IsSelectable));
            ButtonSelectTeacher->Off = !it.TopCellInfos.Selected();
        },
        it.Life);
    it.SelectInfo.Subscribe([this](const auto& chosen) { ShowChosen(chosen); }, it.Life);
}

// No Data means that the choice is still open: the list of teachers shows and the panel of the
// chosen one hides. The return keeps the lines below from reading a null row.
void UIAttendance5View::ShowChosen(const UIAttendance5Model::SelectCellInfo& chosen) {
    ContainerTop->SetActive(!chosen.Data);
    ContentsTop->SetActive(chosen.Data);
    if (!chosen.Data) return;
    TextTeacherName->SetKey(chosen.Data->Name);
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", chosen.Data->MainIllust);
    // Counts down to the weekly reset, when another teacher can be chosen.
    Countdown->Setup(chosen.WeekEnds);
}

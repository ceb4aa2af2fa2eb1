/*
 * Declares the views of the three attendance boards and the cell for a teacher in the five-day
 * board's list. The day cells are shared and come from their own header. The views hold only
 * widget references; what they show lives in each model's Showing.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/screens/academy/attendance/UIAttendance28Model.h"
#include "game/ui/screens/academy/attendance/UIAttendance5Model.h"
#include "game/ui/screens/academy/attendance/UIAttendance7Model.h"
#include "game/ui/screens/academy/attendance/UIAttendanceSlotCell.h"

struct UIAttendance28View final : UIViewOf<UIAttendance28Model::Showing> {
    Ref<UIImage> ImageTeacherPortrait;
    Ref<SceneObject> Container;
    /* Its text depends on whether a day waits, so it changes along with the rows. */
    Ref<UIText> TextMent;
    FIELDS_OF(UIView, ImageTeacherPortrait, Container, TextMent)
    void Initialize(UIAttendance28Model::Showing& it) override;
};

struct UIAttendance7View final : UIViewOf<UIAttendance7Model::Showing> {
    Ref<UIText> TextTitle;
    /* Days and bonus have separate containers because they are separate row lists. */
    Ref<SceneObject> SlotCells, Bonus;
    Ref<UISetIllustData> SetIllustData;
    FIELDS_OF(UIView, TextTitle, SlotCells, Bonus, SetIllustData)
    void Initialize(UIAttendance7Model::Showing& it) override;
};

/* A teacher to pick from, with a mark on the one selected. */
struct UIAttendance5TopSlotCell final : SlotCell<UIAttendance5Model::TopCellInfo> {
    Ref<UIImage> ImagePortrait;
    Ref<SceneObject> IsSelect;
    FIELDS(ImagePortrait, IsSelect)
    void Show(UIAttendance5Model::TopCellInfo& row) override;
};

struct UIAttendance5View final : UIViewOf<UIAttendance5Model::Showing> {
    /* ContainerTop and ContentsTop take turns: the list of teachers, or the one chosen for the
       week. MainExLock covers the case of no active student ID package. */
    Ref<SceneObject> ContainerTop, ContentsTop, ContentsMain, ContainerMain, ContainerMainEx, MainExLock, Bonus,
        SelectGuideRoot;
    Ref<UIText> TextTeacherName;
    /* The first shows the chosen teacher; the second follows BonusPortrait, which is also set for
       a teacher who is only looked at. */
    Ref<UIImage> ImageTeacherPortrait, ImageTeacherPortrait2;
    Ref<UICountdown> Countdown;
    Ref<Button> ButtonSelectTeacher;
    FIELDS_OF(UIView, ContainerTop, ContentsTop, ContentsMain, ContainerMain, ContainerMainEx, MainExLock, Bonus,
              SelectGuideRoot, TextTeacherName, ImageTeacherPortrait, ImageTeacherPortrait2, Countdown,
              ButtonSelectTeacher)

private:
    void Initialize(UIAttendance5Model::Showing& it) override;
    void ShowTeachers(UIAttendance5Model::Showing& it);
    /* Handles both states of the choice, so it also takes an info without Data. */
    void ShowChosen(const UIAttendance5Model::SelectCellInfo& chosen);
};

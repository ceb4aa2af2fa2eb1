/*
 * Declares the cell that draws a day or a bonus on the attendance boards.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/screens/academy/attendance/AttendanceDays.h"

// A day on a board. The template "AttendanceDay" is one.
struct UIAttendanceSlotCell final : SlotCell<AttendanceDay> {
    Ref<SceneObject> RectTNormal, RectTGetable, RectTGeted, MarkGeted;
    Ref<UIItemSlotCell> ItemSlotCell;
    // TextName is optional, so check it before use; the other two are expected to be there.
    Ref<UIText> TextDay, TextCount, TextName;
    // Tints for the texts, the second once the day is taken.
    Color ColorDayNormal, ColorDayGeted;
    FIELDS(RectTNormal, RectTGetable, RectTGeted, MarkGeted, ItemSlotCell, TextDay, TextCount, Optional(TextName),
           ColorDayNormal, ColorDayGeted)
    void Show(AttendanceDay& row) override;
};

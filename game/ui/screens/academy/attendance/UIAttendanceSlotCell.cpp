/*
 * Draws one day or bonus, with the look following the claim state.
 */
#include "game/ui/screens/academy/attendance/UIAttendanceSlotCell.h"

#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"

void UIAttendanceSlotCell::Show(AttendanceDay& row) {
    const bool isGeted = row.Claim == eClaim::Geted;
    RectTNormal->SetActive(row.Claim == eClaim::Open);
    RectTGetable->SetActive(row.Claim == eClaim::Getable);
    RectTGeted->SetActive(isGeted);
    MarkGeted->SetActive(isGeted);

    ItemSlotCell->Setup(Thing(*row.Info));
    // The grey is written in both cases, so a cell that is shown again with another row loses it.
    for (UIImage* image : ItemSlotCell->Object().GetAllBelow<UIImage>()) image->Grey = isGeted ? 1 : 0;

    // A bonus has no day text and keeps what the template says.
    if (!row.Day.empty()) TextDay->Set(row.Day);
    TextCount->Set("x" + TransformNumber(row.Info->Count));
    if (TextName) TextName->Set(ExplainGetter::GetName(*row.Info));
    // The check skips a TextName that the template lacks.
    for (const Ref<UIText>& text : {TextDay, TextCount, TextName})
        if (text) text->Tint = isGeted ? ColorDayGeted : ColorDayNormal;
}

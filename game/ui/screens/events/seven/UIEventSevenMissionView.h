/*
 * Draws the seven-day event by binding its three lists of rows to three containers. The day cell
 * is the only cell declared here, and all its flags come ready from the model.
 */
#pragma once

#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/screens/events/seven/UIEventSevenMissionModel.h"

struct UIEventSevenMissionDaySlotCell final : SlotCell<UIEventSevenMissionModel::DayCellInfo> {
    Ref<UIText> TextDay;
    Ref<SceneObject> ClearObject, LockObject, SelectObject, RedDotObject;
    FIELDS(TextDay, ClearObject, LockObject, SelectObject, RedDotObject)

    void Show(UIEventSevenMissionModel::DayCellInfo& row) override {
        /* Days count from 0 in the model, so day 0 reads as 1. */
        TextDay->Set(std::to_string(row.Day + 1));
        /* The flags are independent of each other, so a tab can be selected and clear at once. */
        ClearObject->SetActive(row.IsClear);
        LockObject->SetActive(row.IsLock);
        SelectObject->SetActive(row.IsSelect);
        RedDotObject->SetActive(row.IsRedDot);
    }
};

struct UIEventSevenMissionView final : UIViewOf<UIEventSevenMissionModel::Showing> {
    Ref<UIText> TextTitle;
    Ref<UICountdown> Countdown;
    Ref<UIImage> ImageTeacherPortrait;
    /* ContainerFinal shows a list too, though it has a single row, so the final reward is drawn
       and tapped like a mission. */
    Ref<SceneObject> ContainerDay, ContainerMission, ContainerFinal;
    FIELDS_OF(UIView, TextTitle, Countdown, ImageTeacherPortrait, ContainerDay, ContainerMission, ContainerFinal)

    void Initialize(UIEventSevenMissionModel::Showing& it) override {
        ShowSeason(it, *TextTitle, *Countdown);
        ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", "Teacher_DemonLord_02");
        ShowRows(it.DayCellInfos, *ContainerDay, it.Life);
        /* Of the three lists, only the missions are given Appearing. */
        ShowRows(it.MissionCellInfos, *ContainerMission, it.Life, Appearing());
        ShowRows(it.MissionFinalCellInfo, *ContainerFinal, it.Life);
    }
};

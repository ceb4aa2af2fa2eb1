/*
 * Declares the cells and views of the event with the teachers' baskets. The main view stands
 * beside the shared frame and holds what the frame lacks: the teachers, the page of one basket and
 * its curtain. The rows reach the cells through Show, and the view keeps just enough state to know
 * when the curtain has to play.
 */
#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Beside.h"
#include "game/ui/screens/events/characters/UICharacterEventFrame.h"
#include "game/ui/screens/events/characters/UIEventDavuduModel.h"

struct UIEventDavuduMainSlotCell final : SlotCell<UIEventDavuduModel::MainCellInfo> {
    Ref<UIImage> ImageTeacher;
    Ref<UIText> TextName;
    Ref<SceneObject> CompleteObject, RedDotObject;
    FIELDS(ImageTeacher, TextName, CompleteObject, RedDotObject)
    void Show(UIEventDavuduModel::MainCellInfo& row) override;
};

struct UIEventDavuduTeacherMissionSlotCell final : SlotCell<UIEventDavuduModel::TeacherMissionCellInfo> {
    // Takes the claim along with the reward, so the cell can show whether it is open, claimable or
    // taken.
    Ref<UIRewardSlotCell> RewardSlotCell;
    Ref<UIText> TextStep;
    FIELDS(RewardSlotCell, TextStep)
    void Show(UIEventDavuduModel::TeacherMissionCellInfo& row) override;
};

struct UIEventDavuduView final : UIViewOf<UIEventDavuduModel::Showing>, Beside<UICharacterEventFrame> {
    Ref<SceneObject> ContainerMainSlotCell, TeacherMissionRootObject, ContainerTeacherMission;
    Ref<SceneObject> AnmCards;  // a child for each fifth of the basket, and one for the empty one
    Ref<UIImage> ImageTeacherIcon;
    Ref<UIText> TextTeacherName, TextTeacherMent, TextTeacherProgress;
    Ref<UIReqItemSlotCell> ReqMaterialSlotCell2;
    // Has an active and a disabled look. The disabled one contains a button of its own, which
    // ShowTeacher switches separately.
    Ref<UIState> ButtonInsertMaterial;
    Ref<Animator> AnimatorTeacherMission;
    FIELDS_OF(UIView, ContainerMainSlotCell, TeacherMissionRootObject, ContainerTeacherMission, AnmCards,
              ImageTeacherIcon, TextTeacherName, TextTeacherMent, TextTeacherProgress, ReqMaterialSlotCell2,
              ButtonInsertMaterial, AnimatorTeacherMission)

private:
    void Initialize(UIEventDavuduModel::Showing& it) override;
    void ShowTeacher(const UIEventDavuduModel::TeacherMissionWrapCellInfo& page, Scope& scope);

    // The percent shown last. It is empty before the first page, as 0 is a percent that can be
    // shown.
    std::optional<int32_t> _oldProgessValue;
    // The curtain has a scope of its own within the life of the Showing, taken anew for each play.
    ScopeSlot _curtain;
};

struct UIEventDavuduResultView final : UIViewOf<UIEventDavuduResultModel::Showing> {
    Ref<UIImage> ImageTeacherPortrait;
    FIELDS_OF(UIView, ImageTeacherPortrait)

private:
    void Initialize(UIEventDavuduResultModel::Showing& it) override;
};

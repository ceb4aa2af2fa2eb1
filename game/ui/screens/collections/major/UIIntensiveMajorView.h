/*
 * Declares the screen's view and the two kinds of cell that its lists are filled with. The cells
 * get one row at a time through Show, while the view is driven by the subscriptions made in
 * Initialize. The code uses the Refs without null checks, so they have to be bound before Show or
 * Initialize runs. A new member belongs in the FIELDS list of its type as well, as the present
 * ones do.
 */
#pragma once

#include "engine/animation/Animator.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorModel.h"

// A weapon on the overview; the type None stands for a locked slot.
struct UIIntensiveMajorMainSlotCell final : SlotCell<UIIntensiveMajorModel::MainSlotCellInfo> {
    Ref<UIState> State;  // Active, or Disable while locked
    Ref<UIText> TextName, TextLevel;
    Ref<UIImage> ImageWeapon;
    Ref<SceneObject> MaxLevel, RedDot;
    FIELDS(State, TextName, TextLevel, ImageWeapon, MaxLevel, RedDot)
    void Show(UIIntensiveMajorModel::MainSlotCellInfo& cell) override;
};

struct UIIntensiveMajorSlotCell final : SlotCell<UIIntensiveMajorModel::MajorSlotCellInfo> {
    Ref<UIText> TextLevel, TextExplain;
    Ref<UIImage> ImageLevel;
    // Tints the level image when the slot's weapon type is None; otherwise the colour follows the
    // weapon.
    Color ColorDisable;
    FIELDS(TextLevel, TextExplain, ImageLevel, ColorDisable)
    void Show(UIIntensiveMajorModel::MajorSlotCellInfo& slot) override;
};

struct UIIntensiveMajorView final : UIViewOf<UIIntensiveMajorModel::Showing> {
    // SliderGetRewardTime is an image, not a slider: its Fill takes the rate of the study time.
    Ref<UIImage> ImageTeacher, SliderGetRewardTime, ImageMajorWeapon;
    Ref<UIText> TextTeacherName, TextMaxTime, TextProgressMaxTime, TextRewardRate, TextGetRewardTime;
    Ref<UIState> UIState_RewardButton;  // Active: claimable; Disable: not yet
    Ref<Animator> BoardAnimator;        // "Play3" for teacher 3
    // Container_MainSlotCell and PageMajor exclude each other; ShowMajor switches them together.
    Ref<SceneObject> Container_MainSlotCell, PageMajor, Container_MajorSlotCell;
    Ref<UIText> TextMajor, TextMajorTotalLevel, TextEnchantButton;
    Ref<Button> ButtonEnchant;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    FIELDS_OF(UIView, ImageTeacher, SliderGetRewardTime, ImageMajorWeapon, TextTeacherName, TextMaxTime,
              TextProgressMaxTime, TextRewardRate, TextGetRewardTime, UIState_RewardButton, BoardAnimator,
              Container_MainSlotCell, PageMajor, Container_MajorSlotCell, TextMajor, TextMajorTotalLevel,
              TextEnchantButton, ButtonEnchant, ReqItemSlotCell)

    // For the tutorial to point at. None before the cells are there.
    SceneObject* GetMainSlotCell(eWeaponType weapon) const;

private:
    void Initialize(UIIntensiveMajorModel::Showing& it) override;
    void ShowTeacher(const TeacherData* teacher);
    void ShowTime(const StudyTime& time);
    void ShowMajor(const UIIntensiveMajorModel::MajorCellInfo& major);
};

/*
 * Declares the onboarding view and the cells for its steps, its day rewards and the single items
 * within both. Rows reach the cells through Show, and the step and day cells fill their item cells
 * in turn. A step cell is also driven directly by the view, which calls PlayReward while the hero
 * walks.
 */
#pragma once

#include "engine/ui/ScrollView.h"
#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/events/orientation/UIEventOnBoardingModel.h"

// A reward that says what it is when it is tapped.
class UIEventOnBoardingRewardItemSlotCell final : public Component {
public:
    Ref<UIRewardSlotCell> RewardSlotCell;
    FIELDS(RewardSlotCell)

    void Setup(const ItemInfo& item, eClaim claim);
    // Passes the claim as Open and drops the result, so a tap here starts no claim.
    void OnClickSlotCell() { TapClaims(_item, eClaim::Open); }
    std::span<const Operation> Operations() const override;

private:
    // Not owned, and null until Setup has run.
    const ItemInfo* _item = nullptr;
};

// A step of the path. Its reward floats above the hero, and lower elsewhere.
class UIEventOnBoardingSlotCell final : public SlotCell<UIEventOnBoardingModel::CellInfo> {
public:
    // A Group, so that fading and taps can be set for all the rewards at once. Its rect is what
    // rises and sinks.
    Ref<Group> ContainerReward;
    // Getables is on only while the reward can be claimed, and FinalNode takes the place of
    // ContainerReward on the last step.
    Ref<SceneObject> FinalNode, Before, Current, After, Getables;
    Ref<UIText> TextName;
    // The active color belongs to the step where the hero stands, or to which he is walking.
    Color ColorNameNormal, ColorNameActive;
    FIELDS(ContainerReward, FinalNode, Before, Current, After, Getables, TextName, ColorNameNormal,
           ColorNameActive)

    // The hero comes to it, or leaves it.
    void PlayReward(float seconds, bool isCurrent);

private:
    void Show(UIEventOnBoardingModel::CellInfo& row) override;
    // Draws the rewards of _data, so Show must have set that first.
    void ShowClaim(eClaim claim);

    // Null for a row without data, which then has an empty name and no rewards.
    const AchievementData* _data = nullptr;
};

struct UIEventOnBoardingDayRewardListSlotCell final : SlotCell<UIEventOnBoardingModel::DayRewardCellInfo> {
    // One of the two backgrounds is on at a time, by whether the row is taken.
    Ref<SceneObject> ImageBgNormal, ImageBgGeted, RewardSlotCells;
    Ref<UIText> TextName;
    FIELDS(ImageBgNormal, ImageBgGeted, RewardSlotCells, TextName)
    void Show(UIEventOnBoardingModel::DayRewardCellInfo& row) override;
};

struct UIEventOnBoardingView final : UIViewOf<UIEventOnBoardingModel::Showing> {
    Ref<SceneObject> DaySlotCells, LastRewardSlotCells, ButtonGetLastReward, LastRewardGetable;
    Ref<UIText> TextLastReward, TextProgress, TextChapter, TextName, TextExplain;
    Ref<UIState> ToggleDayRewardList;
    Ref<ScrollView> ScollView;
    Ref<SceneObject> Container;
    // This rect is what moves along the path. The figure itself, with its run and idle, is
    // UIHeroPositionAnchor.
    Ref<UIRect> UIHeroPosition;
    Ref<FigureSlot> UIHeroPositionAnchor;
    Ref<UIImage> ImageScrollBg;
    Ref<SceneObject> CurrentMissionGoto, CurrentMissionTutorial, CurrentMissionGetable, CurrentMissionGeted;
    // The root is switched off while the list has no rows.
    Ref<SceneObject> DayRewardListRoot, ConainerDayRewardSlotCell;
    FIELDS_OF(UIView, DaySlotCells, LastRewardSlotCells, ButtonGetLastReward, LastRewardGetable, TextLastReward,
              TextProgress, TextChapter, TextName, TextExplain, ToggleDayRewardList, ScollView, Container,
              UIHeroPosition, UIHeroPositionAnchor, ImageScrollBg, CurrentMissionGoto, CurrentMissionTutorial,
              CurrentMissionGetable, CurrentMissionGeted, DayRewardListRoot, ConainerDayRewardSlotCell)

private:
    void Initialize(UIEventOnBoardingModel::Showing& it) override;
    void ShowDay(const UIEventOnBoardingModel::MainInfo& main);
    void ShowMission(const UIEventOnBoardingModel::MainInfo& main);
    void StandOn(UIEventOnBoardingSlotCell& step);
    // Not called by the view itself but through it.WhenToMove.
    Task<> WalkAsync(UIEventOnBoardingModel::Showing& it);
    UIEventOnBoardingSlotCell* Step(size_t slot) const;
};

/*
 * Ties scene objects to the code that draws the ability test tab, its reward popup and its field
 * skill popup. Each view gets the Showing of its model in Initialize and hands the rows to
 * ShowRows, and a SlotCell for that row type draws one row in Show. The Ref members are repeated
 * in the FIELDS line of their struct, so a new one belongs in both places.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/modes/abilitytest/AbilityTestPopups.h"
#include "game/ui/screens/modes/abilitytest/UIAbilityTestModel.h"

struct UIAbilityTestSlotCell final : SlotCell<UIAbilityTestModel::StageCellInfo> {
    Ref<UIImage> ImageBackground, ScoreFill;
    Ref<FigureSlot> BossViewPosition;
    Ref<UIText> TextName, TextProgress;
    Ref<UIRewardSlotCell> RewardSlotCell;
    FIELDS(ImageBackground, ScoreFill, BossViewPosition, TextName, TextProgress, RewardSlotCell)
    void Show(UIAbilityTestModel::StageCellInfo& row) override;
    // Only the boss in the middle moves.
    void SetMoving(bool isMoving);

private:
    // Takes the address by value, because a reference could dangle once the coroutine is suspended
    // and the row is replaced.
    Task<> ShowBossAsync(std::string address);

    // Remembers the last SetMoving call for a figure that arrives later. It is false at first, so
    // a boss stands still until its cell is found in the middle.
    bool _isMoving = false;
};

struct UIAbilityTestView final : UIViewOf<UIAbilityTestModel::Showing> {
    Ref<SceneObject> Details, NoSeason, Grade, KeepMark, GradeUpMark;
    Ref<UIText> TextSeasonName, TextExplain, TextRemainTime, TextGrade, TextCurrentScore, TextKeepScore,
        TextGradeUpScore, TextRecommendBattlePoint;
    Ref<UIImage> ImageTheme, GradeFill;
    Ref<Carousel> ScrollView;
    FIELDS_OF(UIView, Details, NoSeason, Grade, KeepMark, GradeUpMark, TextSeasonName, TextExplain, TextRemainTime,
              TextGrade, TextCurrentScore, TextKeepScore, TextGradeUpScore, TextRecommendBattlePoint, ImageTheme,
              GradeFill, ScrollView)

private:
    void Initialize(UIAbilityTestModel::Showing& it) override;
    // Called just when a grade is present; otherwise the subscriber hides the Grade part.
    void ShowGrade(const GradeCellInfo& grade);
    void ShowStages(UIAbilityTestModel::Showing& it);
    // Runs on each move of the carousel, so it should stay cheap. It sets the flag on all cells,
    // which saves tracking the previous middle.
    void LetTheMiddleMove();
};

struct UIAbilityTestRewardInfoSlotCell final : SlotCell<UIAbilityTestRewardInfoModel::CellInfo> {
    Ref<UIText> TextName;
    Ref<UIImage> ImageGrade;
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> CurrentGrade;
    FIELDS(TextName, ImageGrade, ItemSlotCell, CurrentGrade)
    void Show(UIAbilityTestRewardInfoModel::CellInfo& row) override;
};

struct UIAbilityTestRewardInfoView final : UIViewOf<UIAbilityTestRewardInfoModel::Showing> {
    Ref<UIText> TextGrade;
    Ref<SceneObject> Container;
    FIELDS_OF(UIView, TextGrade, Container)

private:
    void Initialize(UIAbilityTestRewardInfoModel::Showing& it) override;
};

// The row is a bare pointer that Show dereferences, so the list must hold no null.
struct UIAbilityTestFieldSkillSlotCell final : SlotCell<const SkillData*> {
    Ref<UIImage> ImageSkill;
    Ref<UIText> TextName, TextExplain;
    FIELDS(ImageSkill, TextName, TextExplain)
    void Show(const SkillData*& skill) override;
};

struct UIAbilityTestFieldSkillView final : UIViewOf<UIAbilityTestFieldSkillModel::Showing> {
    Ref<SceneObject> Container;
    FIELDS_OF(UIView, Container)

private:
    void Initialize(UIAbilityTestFieldSkillModel::Showing& it) override {
        ShowRows(it.CellInfos, *Container, it.Life);
    }
};

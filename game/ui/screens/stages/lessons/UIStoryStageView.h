/*
 * Declares the lessons tab's view and the cells of its lists. Lessons, skills, missions and score
 * rewards are slot cells that redraw from their rows, while monsters are plain components filled
 * by the view. The view remembers the lesson whose head it shows, to tell a new selection from a
 * mere update.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/stages/lessons/UIStoryStageModel.h"

// Cells are reused for other rows, so Show sets each state both on and off and leaves nothing from
// the row before.
struct UIStoryStageSlotCell final : SlotCell<UIStoryStageModel::CellInfo> {
    Ref<SceneObject> ImageNormal, ImageDummy, ImageDefense, ImageDestroy, ImageBossRush;
    // One for each kind of lesson, used for both title and level.
    Color ColorTextNormal, ColorTextDummy, ColorTextDefense, ColorTextDestroy, ColorTextBossRush;
    Ref<UIText> TextTitle, TextLevel;
    // These marks are independent of one another and may be on together, such as the lock and the
    // selection.
    Ref<SceneObject> ClearObject, LockObject, SelectObject, RedDotObject, TutorialObject;
    FIELDS(ImageNormal, ImageDummy, ImageDefense, ImageDestroy, ImageBossRush, ColorTextNormal, ColorTextDummy,
           ColorTextDefense, ColorTextDestroy, ColorTextBossRush, TextTitle, TextLevel, ClearObject, LockObject,
           SelectObject, RedDotObject, TutorialObject)
    void Show(UIStoryStageModel::CellInfo& row) override;
};

// Has no Show: the view's ShowAdvice sets the image from a sprite name in the lesson's data.
struct UIStoryStageMonsterSlotCell final : Component {
    Ref<UIImage> ImageSprite;
    FIELDS(ImageSprite)
};

// The row is the pointer itself. It must not be null, as Show reads the icon through it.
struct UIStoryStageSkillSlotCell final : SlotCell<const SkillData*> {
    Ref<UIImage> ImageSkill;
    FIELDS(ImageSkill)
    void Show(const SkillData*& skill) override;
};

struct UIStoryStageMissionSlotCell final : SlotCell<UIStoryStageModel::MissionCellInfo> {
    // Opposites: exactly one of the two is on.
    Ref<SceneObject> RectTNormal, RectTGeted;
    Ref<UIText> TextName, TextRewardCount;
    Ref<UIItemSlotCell> RewardSlotCell;
    FIELDS(RectTNormal, RectTGeted, TextName, TextRewardCount, RewardSlotCell)
    void Show(UIStoryStageModel::MissionCellInfo& row) override;
};

// Its rewards are heard as "Item1", "Item2" and so on.
struct UIStoryStageScoreRewardSlotCell final : SlotCell<ScoreRewardRow> {
    // Items is the container for the reward cells, and Normal and Geted are opposites.
    Ref<SceneObject> Normal, Geted, Items;
    Ref<UIText> TextName;
    FIELDS(Normal, Geted, Items, TextName)
    void Show(ScoreRewardRow& row) override;
};

struct UIStoryStageView final : UIViewOf<UIStoryStageModel::Showing> {
    Ref<Carousel> ScrollView;
    Ref<SceneObject> Details;
    // Played anew whenever a lesson is selected.
    Ref<TweenMono> UITweens;
    // One is shown. Each holds the places of its figures.
    Ref<SceneObject> Group1Root, GroupDummyRoot, GroupDefenseRoot, GroupDestroyRoot, GroupBossRushRoot;
    // The hero that the lesson brings along, apart from the figures of its opponents in the groups
    // above.
    Ref<UISetIllustData> ActorIllust;
    Ref<UIText> TextStageIndex, TextStageName, TextStageBossName, TextTip, TextBestScore, TextMaterialCount,
        TextLevelControlValue;
    Ref<UIImage> TipTeacherPortrait, ImageMaterialIcon;
    // The leading colons are needed, since the field ScrollView above hides the type of that name
    // inside this struct.
    Ref<::ScrollView> ScrollViewContents;
    // Skills, missions and score rewards follow the model's rows; weak points and monsters are
    // filled by ShowAdvice when the lesson changes.
    Ref<SceneObject> ContainerSkill, ContainerWeakPoint, ContainerMonster, ContainerMission, ContainerScoreReward;
    Ref<SceneObject> ButtonWeakPoint, ButtonBattleStart, Cost, ButtonRanking, Scores, RedDotSocreReward, Lock;
    // Hidden for a locked lesson; otherwise its state tells whether the level is above 100
    // percent.
    Ref<UIStateButton> ButtonLevelControl;
    FIELDS_OF(UIView, ScrollView, Details, UITweens, Group1Root, GroupDummyRoot, GroupDefenseRoot,
              GroupDestroyRoot, GroupBossRushRoot, ActorIllust, TextStageIndex, TextStageName, TextStageBossName,
              TextTip, TextBestScore, TextMaterialCount, TextLevelControlValue, TipTeacherPortrait,
              ImageMaterialIcon, ScrollViewContents, ContainerSkill, ContainerWeakPoint, ContainerMonster,
              ContainerMission, ContainerScoreReward, ButtonWeakPoint, ButtonBattleStart, Cost, ButtonRanking,
              Scores, RedDotSocreReward, Lock, ButtonLevelControl)

private:
    using EtcCellInfo = UIStoryStageModel::EtcCellInfo;
    void Initialize(UIStoryStageModel::Showing& it) override;
    // The scope should be the Showing's Life, so that the figures do not depend on a screen that
    // has gone.
    void ShowHead(const EtcCellInfo& info, Scope& scope);
    void ShowAdvice(const StageData& lesson);
    // Unlike the two above, runs for each new EtcInfo.
    void ShowButtons(const EtcCellInfo& info);

    // Compared by address alone and never dereferenced; null until the first details arrive.
    const StageData* _lesson = nullptr;  // whose head is shown
};
